#include "Events/eventEnd.h"

#include "Base/STR.h"
#include "Events/EventInfo.h"
#include "Events/EventMgr.h"
#include "Modes/StageInterface.h"
#include "Toolkit/MsgBox.h"
#include "Toolkit/UILayer.h"

namespace {

constexpr const char* kWatch = "closeWhenOver";

/// Null when it stands there already.
MsgBox* showNotice()
{
    StageInterface* stage = StageInterface::m_instance;
    const auto notice = stage ? MsgBox::createWithFormat(STR::get("COUPON_EVENT_CLOSE")) : nullptr;
    if (notice)
        stage->addChild(notice, stage->dialogZ());
    return notice.get();
}

} // namespace

void tellEventIsOver()
{
    showNotice();
}

void closeWithNotice(UILayer* screen)
{
    if (!screen)
        return;
    const auto close = [screen = Weak<UILayer>(screen)] {
        if (screen && screen->isOpen())
            screen->close();
    };
    if (MsgBox* notice = showNotice())
        notice->setSelector(close);
    else
        close();
}

void closeWhenOver(UILayer& screen, const EventInfo& event)
{
    screen.schedule(kWatch, every(1), [&screen, id = event.eventId](float) {
        if (const EventInfo* watched = EventMgr::instance()->getEventById(id); watched && watched->isEnable())
            return;
        screen.unschedule(kWatch);
        screen.close();
        tellEventIsOver();
    });
}
