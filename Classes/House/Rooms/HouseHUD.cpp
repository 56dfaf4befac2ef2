/*
 * Drives the buttons, counters and marks that lie over a room, both at home and on a visit. Once
 * its layout is loaded, each button's selector is tied to a handler; most handlers first ask
 * whether a guide is pointing at the shop or the residents button, and if so repeat the guide
 * instead of acting. What is shown gets fetched afresh from the managers by the refresh methods,
 * so these have to be called after a change. Much of the work is passed on to the current
 * StageHouse, which must exist by then.
 */
#include "House/Rooms/HouseHUD.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Base/make_string.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Data/priceKinds.h"
#include "Events/EventMgr.h"
#include "House/Progress/HouseAchieveUI.h"
#include "House/Progress/HouseTutorialMgr.h"
#include "House/Residents/HouseResidentMgr.h"
#include "House/Rooms/House.h"
#include "House/Rooms/HouseInventoryMgr.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/HouseScoreBonusEvent.h"
#include "House/Rooms/StageHouse.h"
#include "House/Visits/HouseSocialMgr.h"
#include "Hud/levelGauge.h"
#include "Inventory/InventoryMgr.h"
#include "Mail/GuestBookMgr.h"
#include "Social/PortraitMgr.h"
#include "Social/ProfileUI.h"
#include "Social/homeOwner.h"
#include "Social/showPeople.h"
#include "Toolkit/MsgBox.h"
#include "Toolkit/readUI.h"
#include "Tutorial/CutscenePlayer.h"

#include <algorithm>
#include <set>
#include <utility>

namespace {

constexpr float kFullGauge = 39;
constexpr float kCutsceneSeconds = 0.33f; // until it looks again whether that is over
constexpr int kWidestName = 92;
constexpr int kMostTicketsShown = 99;

StageHouse& stage()
{
    // There is no test for null, so call this only while a house stage exists.
    return *StageHouse::g_stageHouse;
}

int gachaTickets()
{
    const HouseMgr* house = HouseMgr::instance();
    std::set<int> kinds; // several gachas take the same
    // The gacha is tested too, because getGachaInfo() can return null even for an index within the
    // size.
    for (int i = 0; i < house->getGachaInfoSize(); ++i)
        if (const HouseGachaInfo* gacha = house->getGachaInfo(i);
            gacha && gacha->price.kind == priceKinds::kHouseShareData)
            kinds.insert(gacha->price.id);
    int tickets = 0;
    // Each kind is counted once: two gachas that take the same kind, of which the player has 3,
    // add up to 3 and not 6.
    for (const int kind : kinds)
        tickets += HouseInventoryMgr::instance()->getUserHouseShareData(kind);
    return tickets;
}

} // namespace

Ref<HouseHUD> HouseHUD::createFromUIFile()
{
    auto hud = readUI<HouseHUD>("house_hud", ClassTable().add<HudIcon>("hud_icon"));
    if (!hud)
        logAssert("Failed to load house_hud.");
    return hud;
}

HouseHUD::HouseHUD() : ExFarmHUD("house_gacha_new", "ui_interior_score_bonus")
{
    // The HUD made last is the one that others reach through this global.
    g_houseHUD = this;
}

void HouseHUD::onUILoaded()
{
    ExFarmHUD::onUILoaded();
    // The handlers keep copies of these pointers, so the members must be filled before this line;
    // a button exchanged later would not be noticed.
    const JellButton *shop = m_shopBtn, *residents = m_residentBtn;
    // The button's own name is left out of its list: if the guide points at the shop, the shop
    // must open, and only a guide at the residents button holds it back. The same goes the other
    // way round on the next line.
    onUnlessPointedAt({residents}, "shop", [] { stage().openShop(); });
    onUnlessPointedAt({shop}, "onResidentEdit", [] { stage().openHouseResidentUI(); });
    onUnlessPointedAt({shop, residents}, "home", [this] { onFarm(); });
    onUnlessPointedAt({shop, residents}, "on_gacha_btn", [this] { onGacha(); });
    onUnlessPointedAt({shop, residents}, "on_expand_btn", [] { stage().openExpandShop(); });
    onUnlessPointedAt({shop, residents}, "on_visitor", [] { stage().openVisitor(); });
    onUnlessPointedAt({shop, residents}, "onAchieveBtn", [this] { onAchieve(); });
    // These two can be pressed while a thing is moved.
    onUnlessPointedAt({shop, residents}, "onMissionBtn", [] {
        stage().cancelMove();
        stage().openDailyMissionUI();
    });
    on("onCollectionBtn", [] {
        stage().cancelMove();
        stage().openHouseResidentBookUI();
    });
    // From here on the handlers act directly, even while a guide points somewhere.
    on("on_profile", [this] { onProfile(); });
    on("on_other_profile", [this] { onProfile(); });
    on("room", [this] { onRoom(); });
    on("onFollow", [] { homeOwner::follow(); });
    on("onUnfollow", [this] { onUnfollowBtn(); });
    on("onLike", [this] { onLikeBtn(); });
}

void HouseHUD::onUnlessPointedAt(std::vector<const JellButton*> buttons, const char* selector,
                                 std::function<void()> handler)
{
    on(selector, [buttons = std::move(buttons), handler = std::move(handler)] {
        // Asked at each press and not when the handler is set, since a guide may start or end in
        // between. One pointing button is enough to hold the handler back.
        if (std::ranges::any_of(buttons, &JellButton::isIndicating))
            HouseTutorialMgr::instance()->runIndicatorGuide("STAGE_HOUSE");
        else
            handler();
    });
}

// --- Shown and hidden --------------------------------------------------------------------------------------

void HouseHUD::show(HOUSE_HUD_MODE mode)
{
    if (isShown())
        return;
    if (CutscenePlayer::isPlaying()) {
        // Tries again until the cutscene is over. Each try begins with the isShown() test, so if
        // several are pending, those after the first find it shown and do nothing.
        run(sequence({delay(kCutsceneSeconds), call([=, this] { show(mode); })}));
        return;
    }
    const bool isAtHome = StageHouse::isOwnHouse();
    comeIn(isAtHome ? "home_show" : "home_other");
    if (isAtHome)
        refreshBanner();
    else
        showGuestBookNewTap(GuestBookMgr::instance()->isNewTap());
}

void HouseHUD::hide()
{
    if (isShown())
        goAway("home_hide");
}

void HouseHUD::hideAll()
{
    hide();
    setVisible(false);
}

void HouseHUD::suddenHide()
{
    // Unlike hide(), this does not ask whether the HUD is shown.
    goAway("home_disappear");
}

void HouseHUD::setMenusEnabled(bool enabled)
{
    m_bannerMenu->setEnabled(enabled);
    m_menuUp->setEnabled(enabled);
    for (JellButton* button : {m_visitorBtn.get(), m_residentBtn.get(), m_achieveBtn.get(), m_shopBtn.get(),
                               m_gachaBtn.get(), m_homeBtn.get(), m_roomBtn.get(), m_expandBtn.get()})
        button->setEnabled(enabled);
}

// --- What it shows -----------------------------------------------------------------------------------------

void HouseHUD::refresh()
{
    m_levelIcon->setHouseHudIcon();
    m_levelIcon->setLevel(HouseInventoryMgr::instance()->getLevel());
    refreshGauge();
    refreshOwner();
    setResidentCount();
    refreshGachaTicket();
}

void HouseHUD::refreshGauge()
{
    const InventoryMgr* wallet = InventoryMgr::instance();
    const int level = wallet->getLevel();
    // At the highest level there is no next one to reach, so the experience table is not asked and
    // the need is 0.
    const int need = level < DataMgr::factors().userMaxLevel ? DataMgr::instance()->getNeedExp(level) : 0;
    showLevelGauge(*m_gauge, wallet->getExp(), need, kFullGauge);
}

void HouseHUD::refreshOwner()
{
    const EnvMgr* session = EnvMgr::instance();
    PortraitMgr::instance()->showOwn(m_portrait);
    m_otherHelpRequested->setVisible(session->isHelped);
    // Everything above is brought up to date on visits as well; what follows describes the
    // neighbor and has no meaning at home.
    if (StageHouse::isOwnHouse())
        return;
    showPortrait(m_otherPortrait, session->homeUserId, session->homeImageUrl);
    m_otherLevel->setString(std::to_string(HouseInventoryMgr::instance()->getNeighborLevel()));
    if (session->isUnclesHome())
        m_otherName->setString(STR::get("UNCLE"));
    else
        make_string::trunc(m_otherName, session->homeNickname, kWidestName);
    refreshFollow();
    refreshLike();
}

void HouseHUD::setResidentCount()
{
    const HouseResidentMgr* lodgers = HouseResidentMgr::instance();
    // Residents still waiting for a place count too: 5 in the house and 2 undisposed show as 7.
    m_residentCount->setString(
        std::to_string(lodgers->getHouseResidentCount() + lodgers->getUndisposedCount()));
}

void HouseHUD::setVisitorCount(bool show)
{
    const HouseSocialMgr* people = HouseSocialMgr::instance();
    // The count is read only if there is visitor data. Without it, or with show false, the number
    // is 0 and the badge disappears.
    const int visitors = show && people->getHouseVisitor() ? people->getTodayVisitorCount() : 0;
    m_visitorBadge->setVisible(visitors > 0);
    m_visitorCount->setString(std::to_string(visitors));
}

void HouseHUD::refreshGachaTicket()
{
    const int tickets = gachaTickets();
    m_ticketBadge->setVisible(tickets > 0);
    // 99 is still written out; 100 becomes "99+".
    m_ticketCount->setString(tickets > kMostTicketsShown ? "99+" : std::to_string(tickets));
}

void HouseHUD::showSoundEffect(const std::string& type, std::int64_t id)
{
    static int& turn = classWide(0);
    if (type == "HOUSE_OBJECT")
        SoundMgr::instance()->playEff(turn++ % 2 == 0 ? "silo_in_1.mp3" : "silo_in_2.mp3");
    else if (type == "CURRENCY" && id == CURRENCY_GEM)
        SoundMgr::instance()->playEff("fx_get_dia.mp3");
    else if (type == "ETC")
        SoundMgr::instance()->playEff("xp_up.mp3");
}

// --- What is new -------------------------------------------------------------------------------------------

void HouseHUD::refreshGachaNewMark()
{
    const HouseMgr* house = HouseMgr::instance();
    refreshGachaMark(house->existNewEventGacha(), house->getGachaRefreshNeedTime());
}

void HouseHUD::refreshBanner()
{
    const EventMgr* events = EventMgr::instance();
    // Both are needed: an event that is running shows no banner while the house on screen is not
    // enabled.
    showBanner(EnvMgr::instance()->homeHouseEnabled && events->getValidHouseScoreBonusEvent(),
               events->getHouseScoreBonusEventRefreshTime());
}

void HouseHUD::openOffer()
{
    // Asked again at the press, since the event may have ended after the banner appeared.
    const HouseScoreBonusEvent* event = EventMgr::instance()->getValidHouseScoreBonusEvent();
    if (!event)
        return;
    stage().cancelMove(); // the banner can come while a thing is moved
    stage().openGacha();
    // Comes after openGacha(), because the list must be open before it can be scrolled.
    stage().scrollGacha(event->firstGacha());
}

// --- On a visit --------------------------------------------------------------------------------------------

void HouseHUD::refreshFollow()
{
    if (!EnvMgr::instance()->isUnclesHome())
        return showFollowBtn(!homeOwner::isFollowed());
    // The uncle can be neither followed nor unfollowed, so both menus go.
    m_menuFollow->setVisible(false);
    m_menuUnfollow->setVisible(false);
}

void HouseHUD::showFollowBtn(bool follow)
{
    m_menuFollow->setVisible(follow);
    m_menuUnfollow->setVisible(!follow);
}

void HouseHUD::processFollowingAdd()
{
    homeOwner::onFollowed();
    HouseSocialMgr::instance()->followingAdd();
    showFollowBtn(false);
}

void HouseHUD::onUnfollowBtn()
{
    // If nothing was undone, the social list and the button stay as they are.
    if (!homeOwner::unfollow())
        return;
    HouseSocialMgr::instance()->unregistFollowing(EnvMgr::instance()->homeUserId);
    showFollowBtn(true);
}

void HouseHUD::onLikeBtn()
{
    homeOwner::like();
    // Reads isLiked again, so it has to follow like().
    refreshLike();
}

void HouseHUD::refreshLike()
{
    if (!StageHouse::isOwnHouse())
        m_likeBtn->setEnabled(!EnvMgr::instance()->isLiked);
}

void HouseHUD::onRoom()
{
    const std::int64_t player = EnvMgr::instance()->userId;
    // Three cases for the player's own house: one that exists is first checked by the server, one
    // that he may open but has not yet is entered directly, and otherwise he is offered the way to
    // his farm. The id is captured by value because the box is answered after this method has
    // returned.
    if (EnvMgr::instance()->myHouseEnabled)
        Comm::instance()->houseValidCheck(player);
    else if (House::canEnterOwn())
        HouseMgr::instance()->moveStage(player);
    else
        MsgBox::show(STR::get("ROOM_IS_LOCKED_MOVE_FARM"), MsgBox::OK_CANCEL,
                     [player] { StageHouse::goToFarm(player); });
}

// --- Buttons -----------------------------------------------------------------------------------------------

void HouseHUD::onFarm()
{
    // Must precede the question, or the box would be closed along with the rest. Its answer leads
    // to the farm of the home on screen, which on a visit is the neighbor's.
    stage().closeAllUI();
    MsgBox::show(STR::get("BACK_FARM"), MsgBox::OK_CANCEL,
                 [] { StageHouse::goToFarm(EnvMgr::instance()->homeUserId); });
}

void HouseHUD::onGacha()
{
    stage().openGacha();
    // The mark is looked at before it is hidden below. The server hears of it only if it was up,
    // so opening the gachas again sends nothing more.
    if (m_gachaNew->isVisible())
        Comm::instance()->houseAlarmGachaOff();
    showGachaNewMark(false);
}

void HouseHUD::onAchieve()
{
    stage().present(HouseAchieveUI::createFromUIFile(), houseZ::kScreen);
}

void HouseHUD::onProfile()
{
    stage().present(ProfileUI::createFromUIFile(), houseZ::kScreen);
}
