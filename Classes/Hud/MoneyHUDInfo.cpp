#include "Hud/MoneyHUDInfo.h"

#include "Base/ScreenLog.h"
#include "Toolkit/toolkitClasses.h"
#include "engine/Player.h"
#include "engine/View.h"

#include <algorithm>

namespace {

constexpr float kGap = 20;

} // namespace

Ref<MoneyHUDInfo> MoneyHUDInfo::createFromUIFile()
{
    auto info = UIFile::readAs<MoneyHUDInfo>("item_info", toolkitClasses().add<MoneyHUDInfo>("item_info"));
    if (!info)
        logAssert("MoneyHUDInfo loading failed.");
    return info;
}

bool MoneyHUDInfo::onAssignUIFileMember(Node*, const std::string& name, Node* node)
{
    return assignMember(name, node, {{"name", m_name}, {"desc", m_desc}, {"board", m_board}});
}

void MoneyHUDInfo::onUIFileLoaded(Node*)
{
    enableTouchWithPriority(kLowestZ); // before everybody else
}

void MoneyHUDInfo::refresh(const std::string& name, const std::string& description)
{
    if (m_name)
        m_name->setString(name);
    if (m_desc)
        m_desc->setString(description);
    Player::of(this)->run("only_desc");
}

void MoneyHUDInfo::showUnder(const Node* node, Node* parent)
{
    const Size board = m_board ? m_board->boundingBox().size : Size();
    const Point place = node->parent()->toWorld(node->position());
    setPosition(parent->toLocal(
        {std::min(place.x, View::designSize().width - board.width / 2), place.y - board.height / 2 - kGap}));
    parent->addChild(this);
}

bool MoneyHUDInfo::onTouchBegan(Touch*, TouchEvent*)
{
    removeFromParent();
    return false;
}
