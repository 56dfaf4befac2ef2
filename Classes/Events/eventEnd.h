// The end of an event: how the player sees it coming, how he is told, and what becomes of a screen.
#pragma once

#include "Engine.h"

#include <cstdint>
#include <string>

class EventInfo;
class UILayer;

/// "Time left: 2d 5h" from now on; with a '\n' between, in two lines. Whatever is paid for and ends with an
/// event shows it.
void showTimeLeft(Label& label, std::int64_t seconds, char between = ' ');
/// The same where there is little room: "8 left · 2d". The text alone when nothing ends. To be asked for anew
/// each minute.
std::string withTimeLeft(const std::string& text, std::int64_t seconds);

/// Does nothing while he is being told so already.
void tellEventIsOver();
/// The screen, if there is one, stays until he has read why it goes.
void closeWithNotice(UILayer* screen);
/// For a screen that no refresher of the stage closes: from now on it watches its event by itself.
void closeWhenOver(UILayer& screen, const EventInfo& event);
