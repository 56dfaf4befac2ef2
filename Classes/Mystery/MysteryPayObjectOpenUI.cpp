/*
 * Asks for gems before a locked event object opens. The object is marked as touched while the
 * dialog stands; close() releases it, and only then may onOpen() have it paid for.
 */
#include "Mystery/MysteryPayObjectOpenUI.h"

#include "Comm/Comm.h"
#include "Events/EventMgr.h"
#include "Events/eventEnd.h"
#include "Farm/Stage.h"
#include "Inventory/oneTapDeals.h"
#include "Mystery/MysteryEvents.h"
#include "Mystery/MysteryObject.h"

#include <utility>

Ref<MysteryPayObjectOpenUI> MysteryPayObjectOpenUI::createFromUIFile()
{
    return readUI<MysteryPayObjectOpenUI>("mystery_pay_object_open");
}

void MysteryPayObjectOpenUI::onUILoaded()
{
    UILayerModal::onUILoaded();
    // Without a running event the price and the time left keep what the UI file gives them.
    if (const MysteryPayObjectEvent* event = EventMgr::instance()->getValidMysteryPayObjectEvent()) {
        m_price->setString(std::to_string(event->m_unlockPrice));
        showTimeLeft(*m_timeLeft, event->getRemainTime());
    }
    on("onClose", [this] { close(); });
    on("onOpen", [this] { onOpen(); });
    on("onProbability", [] {
        Stage::g_stage->showPacketLoading();
        Comm::instance()->getGachaNoticeUrl();
    });
}

void MysteryPayObjectOpenUI::setObject(MysteryPayObject* object)
{
    m_object = object;
}

void MysteryPayObjectOpenUI::onOpen()
{
    const Weak<MysteryPayObject> object = m_object;
    // The order of the conditions counts: close() clears isTouched, and pay() turns away an object
    // that still has it set. If closing fails or the object is gone, nothing is paid.
    if (isOpen() && !oneTapDeals::areResting() && close() && object)
        object->pay();
}

bool MysteryPayObjectOpenUI::close()
{
    // Emptied in the same step, so a second close() does not release an object that has been
    // touched again since.
    if (const auto object = std::exchange(m_object, nullptr))
        object->isTouched = false;
    return UILayerModal::close();
}
