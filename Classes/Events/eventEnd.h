// What becomes of a screen when its event is over, and how the player is told.
#pragma once

class EventInfo;
class UILayer;

/// Does nothing while he is being told so already.
void tellEventIsOver();
/// The screen, if there is one, stays until he has read why it goes.
void closeWithNotice(UILayer* screen);
/// For a screen that no refresher of the stage closes: from now on it watches its event by itself.
void closeWhenOver(UILayer& screen, const EventInfo& event);
