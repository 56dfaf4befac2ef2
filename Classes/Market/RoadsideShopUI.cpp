/*
 * Shows the stand of the farm on screen as a scrolling row of boxes, with arrows to neighbouring
 * friends' stands. open() empties the market's model and asks the server for the stand;
 * onLoadingDone() then fills the row, and later changes arrive through refresh(). A listing screen
 * for a single slot may lie on top, and its end is reported to onListingUIClosed(). Travelling
 * closes this screen first and only then sets the flag that opens the next farm's stand.
 */
#include "Market/RoadsideShopUI.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/fillText.h"
#include "Base/make_string.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Market/RoadsideShop.h"
#include "Market/RoadsideShopMgr.h"
#include "Market/RoadsideShopModUI.h"
#include "Market/RoadsideShopRegUI.h"
#include "Market/dealing.h"
#include "Social/PortraitMgr.h"
#include "Social/SocialMgr.h"
#include "Tutorial/TutorialMgr.h"

#include <utility>

namespace {

constexpr int kListingTag = 1;
constexpr int kWidthOfTitle = 215;
constexpr int kWidthOfFriend = 88;

// The member pointer chooses the side, so both arrows share one search that starts from the farm
// on screen. The result may be null.
const Friend* nextFriend(Friend* (SocialMgr::*side)(std::int64_t, int, int))
{
    return (SocialMgr::instance()->*side)(EnvMgr::instance()->homeUserId, RoadsideShopMgr::kUnlockLevel,
                                          InventoryMgr::instance()->getLevel());
}

} // namespace

// --- The row -----------------------------------------------------------------------------------------------

void BoxTableLayer::reload(RoadsideShopUI* screen)
{
    if (!m_boxes)
        m_boxes = make<ItemList<BoxIcon>>(
            this, ListLayout{.item = "freemarket_box", .direction = ScrollView::Direction::Horizontal});
    const RoadsideShopMgr* market = RoadsideShopMgr::instance();
    // While the stand can still grow, one box more than it has slots is shown: 6 slots give 7
    // boxes. Buying the last possible slot leaves the count at 7, now without the extra one, so
    // the boxes are refreshed and not rebuilt.
    const int count = market->slotCount + market->canExpand();
    if (count == m_boxes->count())
        m_boxes->refresh(); // each box keeps its slot, and so a purchase that is under way
    else
        m_boxes->show(count, [screen](BoxIcon& box, int i) { box.setSlot(screen, i + 1); });
}

void BoxTableLayer::offsetToEnd()
{
    // The list is made by the first reload(), so that has to come before this call and before
    // highlightLastBox().
    m_boxes->scrollTo(m_boxes->count());
}

void BoxTableLayer::highlightLastBox()
{
    // Items count from 0 and slots from 1: with 7 slots the newest one is item 6, and a box for
    // buying another would be item 7.
    if (BoxIcon* box = m_boxes->item(RoadsideShopMgr::instance()->slotCount - 1))
        box->highlight();
}

// --- The screen --------------------------------------------------------------------------------------------

Ref<RoadsideShopUI> RoadsideShopUI::createFromUIFile()
{
    // The class table lets the UI file create the row as a BoxTableLayer, the type that m_boxes
    // expects.
    auto screen = readUI<RoadsideShopUI>("freemarket_hj", ClassTable().add<BoxTableLayer>("BoxTableLayer"));
    if (!screen)
        logAssert("RoadsideShopUI loading failed.");
    return screen;
}

void RoadsideShopUI::onUILoaded()
{
    on("onClose", [this] { leave(); });
    // The neighbour is looked up at the tap, because it depends on the current farm and level;
    // jumpTo() copes with null.
    on("onLeftFollowing", [this] { jumpTo(nextFriend(&SocialMgr::getLeftFriend)); });
    on("onRightFollowing", [this] { jumpTo(nextFriend(&SocialMgr::getRightFriend)); });
    showTitle();
    showArrows();
}

bool RoadsideShopUI::open()
{
    if (isOpen())
        return false;
    RoadsideShopMgr::instance()->clearStand(); // the last one may have gone with its farm, unclosed
    UILayerModal::open();
    // The wish has been met. Left set, it would open the stand of the next farm too.
    g_openAfterGetUserHome = false;
    player()->run("loading");
    Comm::instance()->roadshopGet();
    if (!EnvMgr::instance()->isUnclesHome())
        m_link = SslComm::instance()->connect();
    // Reading the flag also clears it, so portraits that arrive within the same second cost one
    // redraw. The arrows need their own call, as refresh() leaves them alone.
    schedule("checkPortrait", every(1), [this](float) {
        if (!std::exchange(Stage::g_portraitSection[PORTRAIT_ROADSIDE_SHOP], false))
            return;
        refresh();
        showArrows();
    });
    return true;
}

void RoadsideShopUI::onLoadingDone()
{
    refresh();
    player()->run("normal");
}

void RoadsideShopUI::refresh()
{
    m_boxes->reload(this);
    // The item on the open listing screen may just have been bought by somebody else.
    if (auto* listing = firstChild<RoadsideShopModUI>())
        listing->closeIfSold();
}

bool RoadsideShopUI::close()
{
    // When the base class refuses to close, the screen is still up and needs both its link and the
    // model.
    if (!UILayerModal::close())
        return false;
    m_link = nullptr;
    RoadsideShopMgr::instance()->clearStand();
    return true;
}

void RoadsideShopUI::onLeaving()
{
    if (RoadsideShop* stand = Stage::g_stage->roadsideShop())
        stand->animateNotice();
    if (EnvMgr::instance()->isUnclesHome())
        TutorialMgr::readyTutorial("STAGE_UNCLE");
}

void RoadsideShopUI::askForNews()
{
    Comm::instance()->roadshopGet();
}

void RoadsideShopUI::leave()
{
    if (close())
        g_openAfterGetUserHome = false;
}

void RoadsideShopUI::showTitle()
{
    const EnvMgr* env = EnvMgr::instance();
    const std::string& title = STR::get("ROAD_SHOP_TITLE");
    if (env->isUnclesHome())
        return m_farmName->setString(fillText(title, {STR::get("UNCLE")}));
    // The owner stays null on the own farm and for a person who is not found; the nickname from
    // EnvMgr then stands in for the farm name.
    const Person* owner = env->isOwnHome() ? nullptr : SocialMgr::instance()->findPerson(env->homeUserId);
    // The bare title goes into the label first, to be measured: if it is 75 wide, 215 - 75 leaves
    // 140 for the name. The shortened name is then read back from the label and put into the
    // title.
    m_farmName->setString(title);
    make_string::trunc(m_farmName, owner ? owner->farmName : env->homeNickname,
                       kWidthOfTitle - static_cast<int>(m_farmName->size().width));
    m_farmName->setString(fillText(title, {m_farmName->text()}));
}

// --- The friends' stands -----------------------------------------------------------------------------------

void RoadsideShopUI::Arrow::show(const Friend& person)
{
    PortraitMgr::instance()->show(portrait, person.imgUrl, person.userId);
    level->setString(std::to_string(person.level));
    make_string::trunc(name,
                       person.userId == EnvMgr::kUncleId
                           ? STR::get("UNCLE")
                           : SocialMgr::instance()->getFarmName(person.userId, STR::get("GAME_NAME")),
                       kWidthOfFriend);
}

void RoadsideShopUI::showArrows()
{
    const bool mayTravel = InventoryMgr::instance()->getLevel() >= RoadsideShopMgr::kUnlockLevel &&
                           !SocialMgr::instance()->friends.empty();
    const Friend* left = mayTravel ? nextFriend(&SocialMgr::getLeftFriend) : nullptr;
    const Friend* right = mayTravel ? nextFriend(&SocialMgr::getRightFriend) : nullptr;
    m_arrows->setVisible(left || right);
    if (left)
        m_left.show(*left);
    if (right)
        m_right.show(*right);
}

void RoadsideShopUI::jumpTo(const Friend* person)
{
    // This calls close() and not leave(), which would clear the flag. The flag is set only once
    // the screen has really closed.
    if (!person || !close())
        return;
    g_openAfterGetUserHome = true;
    Comm::instance()->getUserHome(person->userId, false);
}

// --- For the boxes -----------------------------------------------------------------------------------------

void RoadsideShopUI::showRoadsideShopRegUI(int slot)
{
    // Both listing screens carry the same tag, so a second tap finds the first screen and loads
    // nothing.
    if (!childByTag(kListingTag))
        showListingUI(RoadsideShopRegUI::createFromUIFile(), slot);
}

void RoadsideShopUI::showRoadsideShopModUI(int slot)
{
    if (!childByTag(kListingTag))
        showListingUI(RoadsideShopModUI::createFromUIFile(), slot);
}

void RoadsideShopUI::showListingUI(const Ref<ListingUI>& screen, int slot)
{
    if (!screen)
        return;
    addChild(screen, 0, kListingTag);
    screen->setSlot(slot);
    screen->open();
    // It stays false until onListingUIClosed(), which every listing screen therefore has to reach.
    m_dispatchable = false;
}

void RoadsideShopUI::onListingUIClosed()
{
    m_dispatchable = true;
    refresh();
}

void RoadsideShopUI::expandConfirmed()
{
    RoadsideShopMgr* market = RoadsideShopMgr::instance();
    // The stand is asked first, so no gems are taken when it cannot grow.
    if (!market->canExpand() ||
        !dealing::spend(PlumvexCaller::MONEY_U_ROADSHOP_SLOT_EXPAND_RoadshopSlotExpand, CURRENCY_GEM,
                        DataMgr::factors().roadShopGemToExpandSlot))
        return;
    // The new slot counts at once, without waiting for the server. The refresh below builds the
    // row from this number, and scrolling and highlighting need that row.
    ++market->slotCount;
    Comm::instance()->roadshopSlotExpandCost();
    Stage::g_stage->refreshRoadsideShop(false);
    m_boxes->offsetToEnd();
    m_boxes->highlightLastBox();
}
