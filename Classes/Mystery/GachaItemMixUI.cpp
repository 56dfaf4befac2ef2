/*
 * Lets the player put items into the pot and sends them off as a draw. The slots themselves are
 * the only record of the choice: chosen() counts them anew each time, and what is available or
 * fits follows from that. Every change ends in refresh(), which brings buttons, counts and the
 * indicator into line. Nothing is subtracted from the player's items here until a draw is
 * requested, and then it is the request that carries the price.
 */
#include "Mystery/GachaItemMixUI.h"

#include "Base/STR.h"
#include "Comm/Comm.h"
#include "Events/EventMgr.h"
#include "Events/eventEnd.h"
#include "Gacha/PullPayment.h"
#include "Inventory/Payment.h"
#include "Modes/StageInterface.h"
#include "Mystery/GachaItemMixEvent.h"
#include "Mystery/GachaItemMixPopup.h"
#include "Toolkit/InfoUI.h"
#include "Toolkit/currencyIcons.h"

#include <algorithm>
#include <numeric>

namespace {

// The two limits agree: with five places and three kinds, 3, 1 and 1 is the most uneven mixture
// possible.
constexpr int kMostOfAKind = 3;
constexpr int kFewestKinds = 3;

GachaItemMixEvent* runningEvent()
{
    return EventMgr::instance()->getValidGachaItemMixEvent();
}

int total(const std::map<int, int>& counts)
{
    return std::accumulate(counts.begin(), counts.end(), 0,
                           [](int sum, const auto& entry) { return sum + entry.second; });
}

} // namespace

// --- A place in the pot ------------------------------------------------------------------------------------

void MixItem::onUILoaded()
{
    on("onRemove", [this] {
        if (m_item == kEmpty)
            return;
        // The place is emptied before onTaken, because the pot counts its slots again in that
        // call.
        setItem(kEmpty);
        onTaken();
    });
}

// Does not call onTaken, so the pot can set and empty places from within refresh() without
// starting it again.
void MixItem::setItem(int kind)
{
    m_item = kind;
    if (kind != kEmpty)
        m_icon->showPicture(currencyIcons::ofEventCurrency(kind, false));
    Player::of(this)->run(kind == kEmpty ? "empty" : "full");
}

// --- The pot -----------------------------------------------------------------------------------------------

Ref<GachaItemMixUI> GachaItemMixUI::createFromUIFile()
{
    return readUI<GachaItemMixUI>("theme_gacha", ClassTable().add<MixItem>("MixItem"));
}

void GachaItemMixUI::onUILoaded()
{
    UILayerModal::onUILoaded();
    // The number in the selector is the kind itself, starting at 1.
    on("onSelect{n}", [this](int kind) { addSlot(kind); });
    on("onReset", [this] { reset(); });
    on("onPick", [this] { pick(); });
    on("onClose", [this] { close(); });
    on("onTip", [] {
        StageInterface::m_instance->presentOnTop(GachaItemMixTip::createFromUIFile(), stageZ::kDialog);
    });
    on("onGachaList", [] { GachaItemMixListUI::present(); });
    for (MixItem* slot : m_slots)
        slot->onTaken = [this] { refresh(); };
    for (int kind = 1; Picture * icon : m_icons)
        icon->showPicture(currencyIcons::ofEventCurrency(kind++, false));
}

// The event is checked before the screen opens. The reset at the end clears the slots and also
// does the first refresh.
bool GachaItemMixUI::open()
{
    const GachaItemMixEvent* event = runningEvent();
    if (!event || !UILayerModal::open())
        return false;
    closeWhenOver(*this, *event);
    showTimeLeft(*m_timeLeft, event->getRemainTime());
    reset();
    return true;
}

// --- What lies in it ---------------------------------------------------------------------------------------

GachaItemMixUI::Counts GachaItemMixUI::chosen() const
{
    // Holds only kinds that lie in the pot, so its size is the number of different kinds.
    Counts counts;
    for (const MixItem* slot : m_slots)
        if (slot->item() != MixItem::kEmpty)
            ++counts[slot->item()];
    return counts;
}

// What the player has, less what is already in the pot. It falls below 0 when his count drops
// while items are chosen.
int GachaItemMixUI::available(int kind) const
{
    return GachaItemMixEventMgr::instance()->getItem(kind) - chosen()[kind];
}

/// Whether five things of enough kinds can still come together with one more of this kind.
bool GachaItemMixUI::fits(int kind) const
{
    Counts counts = chosen();
    const int free = kSlots - total(counts);
    // The increment adds the kind before the size is read, so the order of the conditions matters.
    // With two each of kinds 1 and 2, one place is free: another 1 would leave only two kinds and
    // is refused, while a 3 makes three kinds and fits.
    return free > 0 && ++counts[kind] <= kMostOfAKind && std::ssize(counts) + free - 1 >= kFewestKinds;
}

void GachaItemMixUI::addSlot(int kind)
{
    if (!fits(kind) || available(kind) < 1)
        return;
    for (MixItem* slot : m_slots)
        if (slot->item() == MixItem::kEmpty) {
            slot->setItem(kind);
            // Leaves after the first empty place, so one tap adds one item.
            return refresh();
        }
}

void GachaItemMixUI::reset()
{
    for (MixItem* slot : m_slots)
        slot->setItem(MixItem::kEmpty);
    refresh();
}

GachaItemMixUI::Draw GachaItemMixUI::checkPickStatus() const
{
    const Counts counts = chosen();
    if (total(counts) < kSlots || counts.size() < kFewestKinds)
        return Draw::None;
    // A single ORDER_MASS item is enough to make the draw special.
    return counts.contains(GachaItemMixEventMgr::ORDER_MASS) ? Draw::Special : Draw::Normal;
}

void GachaItemMixUI::refresh()
{
    for (MixItem* slot : m_slots) // the server may know of fewer
        if (slot->item() != MixItem::kEmpty && available(slot->item()) < 0)
            slot->setItem(MixItem::kEmpty);

    const Draw draw = checkPickStatus();
    m_normalButton->setEnabled(draw == Draw::Normal);
    m_specialButton->setEnabled(draw == Draw::Special);
    player()->run(draw == Draw::Special ? "super" : "normal");
    // Four kinds can be chosen, but the indicator is full at three.
    m_kindsIndicator->setProgress(std::min(static_cast<int>(chosen().size()), kFewestKinds));
    for (int kind = 1; kind <= kKinds; ++kind) {
        const auto place = static_cast<std::size_t>(kind - 1);
        m_counts[place]->setString("x" + std::to_string(available(kind)));
        // Depends only on what fits. A kind the player has none of keeps its button enabled, and
        // addSlot turns the tap away.
        m_buttons[place]->setEnabled(fits(kind));
    }
}

bool GachaItemMixUI::onTouchBegan(Touch* touch, TouchEvent* event)
{
    // A disabled button does not act on a tap, so the hint is shown from here. The touch still
    // goes on to the screen afterwards.
    for (JellButton* button : m_buttons)
        if (isVisible() && !button->isEnabled() && button->hit(touch->location())) {
            if (const Ref<InfoUI> info = InfoUI::createFromUIFile(false))
                info->showToUI(toLocal(m_info->parent()->toWorld(m_info->position())),
                               STR::get("GACHA_MIX_COOKIE_MAX"), this);
            button->highlight();
        }
    return UILayerModal::onTouchBegan(touch, event);
}

// --- The draw ----------------------------------------------------------------------------------------------

void GachaItemMixUI::pick()
{
    refresh(); // he may have fewer things by now
    const Draw draw = checkPickStatus();
    if (!isOpen() || draw == Draw::None)
        return;
    const GachaItemMixEvent* event = runningEvent();
    // The event can end while the screen is open; then the player is told so and nothing is sent.
    if (!event) {
        close();
        return tellEventIsOver();
    }
    StageInterface::m_instance->showPacketLoading();
    std::vector<int> kinds;
    // Kept slot by slot, in order and with repeats, unlike the counts by kind that make up the
    // price. No slot is empty here, as a draw needs all of them filled.
    for (const MixItem* slot : m_slots)
        kinds.push_back(slot->item());
    GachaItemMixEventMgr::instance()->setDetailItems(kinds);

    PriceList price;
    for (const auto& [kind, count] : chosen())
        price.push_back(payment::eventCurrency(EVENT_CURRENCY_TYPE{kind}, count));
    const int gachaId = draw == Draw::Special ? event->m_specialGachaId : event->m_normalGachaId;
    // Sent before the screen closes, while the slots still hold the choice.
    Comm::instance()->gachaItemMix(event->eventId, gachaId, chosen(), PullPayment(price).attachment());
    close();
}
