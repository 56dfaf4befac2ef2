/*
 * Fills a small bubble with a currency's name and text, hangs it below a node of the screen and
 * takes it away at the next touch.
 */
#include "Hud/MoneyHUDInfo.h"

#include "Toolkit/readUI.h"
#include "engine/Player.h"
#include "engine/View.h"

#include <algorithm>

namespace {

constexpr float kGap = 20;

} // namespace

Ref<MoneyHUDInfo> MoneyHUDInfo::createFromUIFile()
{
    return readUI<MoneyHUDInfo>("item_info");
}

void MoneyHUDInfo::onUILoaded()
{
    enableTouchWithPriority(kLowestZ); // before everybody else
}

void MoneyHUDInfo::refresh(const std::string& name, const std::string& description)
{
    m_name->setString(name);
    m_desc->setString(description);
    Player::of(this)->run("only_desc");
}

void MoneyHUDInfo::showUnder(const Node* node, Node* parent)
{
    const Size board = m_board->boundingBox().size;
    const Point place = node->parent()->toWorld(node->position());
    // The centre stays half a board from the right edge: on a screen 1000 wide, a board of 300
    // stops at x 850, even under a button at 960.
    setPosition(parent->toLocal(
        {std::min(place.x, View::designSize().width - board.width / 2), place.y - board.height / 2 - kGap}));
    m_tail->setVisible(true);
    parent->addChild(this);
}

bool MoneyHUDInfo::onTouchBegan(Touch*, TouchEvent*)
{
    removeFromParent();
    return false;
}
