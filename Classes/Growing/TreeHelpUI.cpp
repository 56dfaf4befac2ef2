/*
 * Keeps the portrait and name of a tree's helper floating at the tree and handles taps on them.
 * open() fills the popup and starts two timers: update() follows the tree and decides whether the
 * name fits, and refreshPortrait() looks once a second for a portrait flag that all these popups
 * share. A tap leads through replyHelp() to thank() at home or offerVisit() elsewhere. Sibling
 * popups under the same parent are compared with each other, so they must share one coordinate
 * space.
 */
#include "Growing/TreeHelpUI.h"

#include "Base/ScreenLog.h"
#include "Base/make_string.h"
#include "Farm/Stage.h"
#include "Growing/FruitTree.h"
#include "Map/MapLayer.h"
#include "Social/PortraitMgr.h"
#include "Social/VisitButton.h"
#include "engine/Touch.h"

namespace {

constexpr const char* kCheckPortrait = "refreshPortrait";
constexpr int kNameWidth = 100;
constexpr int kVisitTag = 1;
constexpr Point kVisitPlace{0, 20};

} // namespace

Ref<TreeHelpUI> TreeHelpUI::createFromUIFile()
{
    const auto popup = readUI<TreeHelpUI>("social_help_portrait");
    if (!popup)
        logAssert("TreeHelpUI loading failed.");
    return popup;
}

TreeHelpUI::TreeHelpUI() = default;
TreeHelpUI::~TreeHelpUI() = default;

void TreeHelpUI::setMapObject(FruitTree* tree)
{
    m_tree = tree;
}

bool TreeHelpUI::open()
{
    if (!UILayerModaless::open())
        return false;
    m_letter->setVisible(EnvMgr::instance()->isOwnHome());
    refresh();
    // Places the popup at once instead of leaving it at its old position until the first scheduled
    // update.
    update(0);
    scheduleUpdate();
    schedule(kCheckPortrait, every(1), [this](float) { refreshPortrait(); });
    return true;
}

bool TreeHelpUI::close()
{
    if (!UILayerModaless::close())
        return false;
    // Comes last, since the parent may hold the last reference; touch no member after it.
    removeFromParent();
    return true;
}

void TreeHelpUI::refresh()
{
    // Helper id 0 means that nobody has helped, so there is nothing to show.
    if (!m_tree || m_tree->helperId() == 0)
        return;
    make_string::trunc(m_name, m_tree->helperNickname(), kNameWidth);
    PortraitMgr::instance()->show(m_portrait, m_tree->helperImgUrl(), m_tree->helperId());
}

void TreeHelpUI::refreshPortrait()
{
    // Read and cleared in one step: the first popup to see the flag must refresh the others too,
    // as they will find it false.
    if (!std::exchange(Stage::g_portraitSection[PORTRAIT_TREE_HELP], false))
        return;
    for (const Ref<Node>& sibling : parent()->children()) // the popups of all trees have this one flag
        if (auto* popup = dynamic_cast<TreeHelpUI*>(sibling.get()))
            popup->refresh();
}

void TreeHelpUI::update(float)
{
    const Node* anchor = m_tree ? m_tree->getHelperUIPosNode() : nullptr;
    // Without a tree, anchor or map the popup stays where it is. A tree at (300, 200) with its
    // anchor at (0, 80) gives the map point (300, 280).
    if (const MapLayer* map = anchor ? m_tree->mapLayer() : nullptr)
        setPosition(map->convertMapPosToLayerPos(m_tree->position() + anchor->position()));
    // Must follow the move, because the test compares positions.
    m_name->setVisible(hasRoomForName());
}

/// Where trees stand side by side, the names of those in front go first.
bool TreeHelpUI::hasRoomForName() const
{
    const auto place = [](const TreeHelpUI& popup) {
        // Compares y first, then x: (50, 10) comes before (20, 30), and at equal y the smaller x
        // comes first.
        return std::pair(popup.position().y, popup.position().x);
    };
    const auto box = [](const TreeHelpUI& popup) {
        const Rect name = popup.m_name->boundingBox();
        // The label's box is relative to its own popup, so the position is added before boxes of
        // two popups are compared.
        return Rect(name.origin + popup.position(), name.size);
    };
    return std::ranges::none_of(parent()->children(), [&](const Ref<Node>& sibling) {
        const auto* other = dynamic_cast<const TreeHelpUI*>(sibling.get());
        // Only visible names block: if A hides B, then C, which overlaps B alone, keeps its name.
        // A popup never blocks itself, since its place is not less than itself.
        return other && other->m_name->isVisible() && place(*other) < place(*this) &&
               box(*other).intersects(box(*this));
    });
}

bool TreeHelpUI::pbTouchBegan(Touch* touch)
{
    if (!m_tree)
        return false;
    if (!m_portrait->hit(touch->location())) {
        // A touch beside the portrait withdraws the visit button and is not claimed.
        removeChildByTag(kVisitTag);
        return false;
    }
    replyHelp();
    return true;
}

void TreeHelpUI::replyHelp()
{
    // thank() and offerVisit() use m_tree unchecked and rely on this test.
    if (m_tree)
        EnvMgr::instance()->isOwnHome() ? thank() : offerVisit();
}

void TreeHelpUI::thank()
{
    m_tree->sendHelpReply();
    player()->run("click");
    // The reply is already sent by now; closing waits for the clip so that it can be seen.
    player()->onEnd([this] { close(); });
    setZ(stageZ::kDialog);
}

void TreeHelpUI::offerVisit()
{
    // A button that is already there is kept, so repeated taps do not stack them.
    const auto button = childByTag(kVisitTag) ? nullptr : VisitButton::createFromUIFile();
    if (!button)
        return;
    button->setPosition(kVisitPlace);
    button->userId = m_tree->helperId();
    addChild(button, 0, kVisitTag);
}
