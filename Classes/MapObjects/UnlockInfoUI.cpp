/*
 * Shows one shared hint bubble at a node of the map. Each static show() gets the bubble from
 * hintFor(), which loads it at first use, then sets the text and only then calls showAt(), because
 * the place depends on the width of the text. While the bubble fades, update() corrects its scale
 * in every frame.
 */
#include "MapObjects/UnlockInfoUI.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/fillText.h"
#include "Farm/Stage.h"
#include "Map/MapLayer.h"
#include "Toolkit/readUI.h"
#include "engine/Player.h"
#include "engine/View.h"

namespace {

constexpr int kOverAllObjects = kHighestZ - 2;
/// The bubble is so much wider than its text on each side, and so stays whole on the screen.
constexpr float kMargin = 7;

} // namespace

bool UnlockInfoUI::show(int level, Node* target, Point offset)
{
    UnlockInfoUI* hint = hintFor(target);
    if (!hint)
        return false;
    hint->setUnlockLevel(level);
    hint->showAt(*target, offset);
    return true;
}

bool UnlockInfoUI::show(const std::string& text, Node* target, Point offset)
{
    UnlockInfoUI* hint = hintFor(target);
    if (!hint)
        return false;
    hint->setMsg(text);
    hint->showAt(*target, offset);
    return true;
}

UnlockInfoUI* UnlockInfoUI::hintFor(const Node* target)
{
    if (!target || !target->parent()) {
        logError("UnlockInfoUI has no target node.");
        return nullptr;
    }
    if (g_unlockInfoUI)
        return g_unlockInfoUI;
    MapLayer* map = Stage::g_stage ? Stage::g_stage->mapLayer() : nullptr;
    const auto hint = map ? readUI<UnlockInfoUI>("unlock_info_ui") : nullptr;
    if (!hint) {
        logAssert("UnlockInfoUI loading failed.");
        return nullptr;
    }
    map->getMap()->addChild(hint, kOverAllObjects);
    g_unlockInfoUI = hint;
    return hint;
}

void UnlockInfoUI::setUnlockLevel(int level)
{
    setMsg(level > 0 ? fillText(STR::get("UNLOCK_LEVEL_INDICATE"), {level}) : STR::get("LOCKED_INDICATE"));
}

void UnlockInfoUI::setMsg(const std::string& text)
{
    m_message->setString(text);
    m_board->setSize({m_message->size().width + 2 * kMargin, m_message->size().height + 2 * kMargin});
}

void UnlockInfoUI::showAt(const Node& target, Point offset)
{
    // The offset grows with the zoom: at a scale of 2, an offset of 10 moves the bubble by 20 on
    // the screen.
    Point world = target.parent()->toWorld(target.position()) + offset * parent()->scale();
    // Half the width of the board from setMsg(). A text 100 wide gives 50 + 7 = 57, so the bubble
    // is placed at least 57 from the edge it would cross.
    const float reach = m_message->size().width / 2 + kMargin;
    const float screenWidth = View::designSize().width;
    if (world.x + reach > screenWidth)
        world.x = screenWidth - reach;
    else if (world.x < reach)
        world.x = reach;
    setPosition(parent()->toLocal(world));
    keepSize();
    show();
}

void UnlockInfoUI::show()
{
    setVisible(true);
    Player* player = Player::of(this);
    if (!player->runAlone("fade_out"))
        return;
    player->onEnd([this] { unscheduleUpdate(); });
    scheduleUpdate();
}

void UnlockInfoUI::update(float)
{
    keepSize();
}

void UnlockInfoUI::keepSize()
{
    // Cancels the scale of the map: at a zoom of 2 the content is drawn at 0.5.
    m_top->setScale(1 / parent()->scale());
}

void UnlockInfoUI::onExit()
{
    Layer::onExit();
    // A bubble that leaves must not clear the pointer to another one.
    if (g_unlockInfoUI == this)
        g_unlockInfoUI = nullptr;
}
