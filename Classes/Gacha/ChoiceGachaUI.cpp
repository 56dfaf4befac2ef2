/*
 * Lets the player pick one resident of a gacha and buy exactly that one. The list is built only
 * while an event offers the gacha and has choices left; choosing a card opens the popup over it,
 * which shows the resident, fixes the price and starts the purchase. The purchase comes back
 * through send(), which passes the request to the server and closes the list. Both screens keep a
 * pointer to the same GachaInfo, which must outlive them, and ask for the event anew each time,
 * since it can end while they are open.
 */
#include "Gacha/ChoiceGachaUI.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Events/EventMgr.h"
#include "Events/eventEnd.h"
#include "Gacha/GachaEvents.h"
#include "Gacha/GachaStrip.h"
#include "Gacha/PullPayment.h"
#include "Gacha/farmGachas.h"
#include "Hud/IconUtil.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/Payment.h"
#include "Modes/StageInterface.h"
#include "Residents/ResidentMgr.h"

namespace {

/// Also those whom the player does not have show themselves; they have no level yet.
class ChoiceGachaTableItem : public ResidentTableItem
{
public:
    void setResidentInfo(const ResidentFacts& resident) override
    {
        // The base class gets an altered copy that passes for owned. The level has to be set
        // afterwards and from the original, because the copy says owned for everyone.
        ResidentFacts shown = resident;
        shown.isOwned = true;
        shown.isNew = false;
        ResidentTableItem::setResidentInfo(shown);
        m_level->setVisible(resident.isOwned);
    }
};

GachaChoiceEvent* eventOf(const GachaInfo& gacha)
{
    // Null once the event is no longer valid, so callers must check it on each use.
    return EventMgr::instance()->getValidGachaChoiceEvent(gacha.gachaId);
}

bool isLeft(const GachaInfo& gacha)
{
    const GachaChoiceEvent* event = eventOf(gacha);
    return event && event->getLeftCount() > 0;
}

void closeChoice()
{
    if (auto* choice = StageInterface::m_instance->shown<ChoiceGachaUI>())
        choice->close();
}

} // namespace

// --- The choice --------------------------------------------------------------------------------------------

Ref<ChoiceGachaUI> ChoiceGachaUI::createFromUIFile(const GachaInfo& gacha)
{
    // Checked before the screen is loaded. Null can thus mean a finished event or a failed
    // loading; only the first is told to the player.
    if (!isLeft(gacha)) {
        GachaStrip::tellIsOver();
        return nullptr;
    }
    const auto screen = readUI<ChoiceGachaUI>("gacha_select_collection");
    if (screen)
        screen->m_gacha = &gacha;
    else
        logAssert("ChoiceGachaUI loading failed.");
    return screen;
}

ResidentPicker::Cards ChoiceGachaUI::cards() const
{
    Cards cards;
    cards.card = loaderFor<ChoiceGachaTableItem>();
    return cards;
}

std::vector<int> ChoiceGachaUI::listResidents()
{
    std::vector<int> ids;
    // Keeps the order of the gacha and leaves out prizes whose id belongs to no resident.
    for (const GachaOutputInfo& prize : m_gacha->probList)
        if (DataMgr::instance()->getResidentInfo(static_cast<int>(prize.id)))
            ids.push_back(static_cast<int>(prize.id));
    return ids;
}

void ChoiceGachaUI::showBonus(ResidentBonusUI& badge, const ResidentFacts& resident)
{
    badge.showRankingBonus(resident.id, resident.level);
}

void ChoiceGachaUI::onOpened()
{
    m_gems->setString(std::to_string(InventoryMgr::instance()->getGemFromQueue()));
}

void ChoiceGachaUI::choose(const ResidentFacts& resident)
{
    if (const auto popup = ChoiceGachaPopup::createFromUIFile(*m_gacha))
        popup->openOverList(resident.id);
}

// --- The one who is chosen ---------------------------------------------------------------------------------

Ref<ChoiceGachaPopup> ChoiceGachaPopup::createFromUIFile(const GachaInfo& gacha)
{
    const auto popup = read<ChoiceGachaPopup, ResidentBonusUI>(false, "gacha_select_popup");
    if (popup)
        popup->m_gacha = &gacha;
    return popup;
}

void ChoiceGachaPopup::onUILoaded()
{
    ResidentEditPopupUI::onUILoaded();
    on("onPick", [this] {
        // A tap that comes while the popup is not open must not start a purchase.
        if (isOpen())
            onPick();
    });
}

std::optional<ResidentFacts> ChoiceGachaPopup::facts() const
{
    auto resident = ResidentEditPopupUI::facts();
    // A resident not owned yet has no progress to take the figure from, so the experience needed
    // at level 1 is filled in.
    if (resident && !resident->isOwned)
        resident->expNeeded = DataMgr::instance()->getResidentInfo(m_residentId)->getLevelUpExp(1);
    return resident;
}

void ChoiceGachaPopup::show(const ResidentFacts& resident)
{
    ResidentSheet::show(resident);
    showBonusRewards(resident.level);
    m_bonus->showRankingBonus(resident.id, resident.level);
    // Follows the badge, so showRankingBonus() has to come first: it settles whether the badge is
    // visible.
    m_bonusNote->setVisible(m_bonus->isVisible());
    // fixPrice() sets the price that the label here and onPick() then read by fixedPrice(). The
    // player so pays what was shown.
    IconUtil::showPrice(m_priceIcon, fixPrice(), true);
    m_price->setString(std::to_string(fixedPrice().value));
    showTimeLeft(*m_timeLeft, EventMgr::instance()->getGachaEventRemainTime(m_gacha->gachaId));
}

void ChoiceGachaPopup::onPick()
{
    // A resident at the highest level would gain nothing from another copy, so this stops before
    // any payment.
    if (ResidentMgr::instance()->isMaxLevel(m_residentId))
        return StageInterface::m_instance->showMessage(STR::get("MAIL_RESIDENT_LEVEL_MAX"), 0, 0);
    const bool lacksGems = payment::hasGem({fixedPrice()}) && !payment::isAffordable({fixedPrice()});
    // Worked out before buyPull(), which may change both the gems and the offer. In either case
    // the purchase does not go through and the player is led to another screen, so the list must
    // not stay in the way.
    const bool leadsElsewhere = lacksGems || !isOffered();
    buyPull();
    if (leadsElsewhere)
        closeChoice();
}

bool ChoiceGachaPopup::isOffered() const
{
    // The gacha must be open and the event must have choices left; either can change while the
    // popup is shown.
    return farmGachas::isOpen(*m_gacha) && isLeft(*m_gacha);
}

void ChoiceGachaPopup::send(const PullPayment& paid)
{
    const GachaChoiceEvent* event = eventOf(*m_gacha); // one that has just ended is refused and paid back
    Comm::instance()->gachaChoicePickCost(event ? event->eventId : 0, {m_gacha->gachaId}, m_residentId,
                                          paid.attachment());
    // A successful request closes the list here; onPick() does so for the cases that don't get
    // this far.
    closeChoice();
}
