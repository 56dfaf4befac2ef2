/*
 * Keeps a shared list of the floating texts and shows each on the current screen's layer or on a
 * given node. Both ways of showing end in showToUI(), which sets the text, places it and has the
 * player remove it when its animation ends. The list holds bare pointers, so onExit() and the
 * destructor both take the text out of it.
 */
#include "Toolkit/InfoUI.h"

#include "Toolkit/ScreenHost.h"
#include "Toolkit/readUI.h"
#include "engine/Player.h"
#include "engine/View.h"

#include <algorithm>
#include <vector>

namespace {

constexpr int kZ = kHighestZ - 2;
constexpr std::size_t kMostAlive = 5;
constexpr float kMargin = 18;
constexpr Point kGroundBeyond{15, 7};
constexpr float kRoomAbove = 60; // it floats up

/// Oldest first. Whoever shows them holds them.
std::vector<InfoUI*>& alive()
{
    static auto* infos = new std::vector<InfoUI*>;
    return *infos;
}

} // namespace

void InfoUI::say(const std::string& text)
{
    if (const Ref<InfoUI> info = createFromUIFile(false))
        info->show(text);
}

void InfoUI::say(Point at, const std::string& text)
{
    if (const Ref<InfoUI> info = createFromUIFile(false))
        info->show(at, text);
}

Ref<InfoUI> InfoUI::createFromUIFile(bool single)
{
    if (single && !alive().empty())
        return nullptr;
    if (alive().size() >= kMostAlive) {
        // The Ref keeps it alive through its removal. Erasing it here frees the place even if it
        // was never shown.
        const Ref<InfoUI> oldest = alive().front();
        alive().erase(alive().begin());
        oldest->removeFromParent();
    }
    auto info = readUI<InfoUI>("info_ui");
    if (info)
        alive().push_back(info);
    return info;
}

InfoUI::~InfoUI()
{
    std::erase(alive(), this);
}

void InfoUI::onExit()
{
    Layer::onExit();
    std::erase(alive(), this);
}

void InfoUI::show(const std::string& text)
{
    const Size design = View::designSize();
    show({design.width / 2, design.height / 2}, text);
}

void InfoUI::show(Point at, const std::string& text, bool fixed)
{
    ScreenHost* stage = ScreenHost::current();
    showToUI(at, text, stage ? stage->hostLayer() : nullptr, fixed);
}

void InfoUI::showToUI(Point at, const std::string& text, Node* parent, bool fixed)
{
    if (!parent)
        return;
    for (const Ref<Node>& other : parent->heldChildren()) // one would be printed over the other
        if (const auto* info = dynamic_cast<InfoUI*>(other.get()); info && info->m_msg->text() == text)
            other->removeFromParent();
    // The text comes first, because nearestPlace() works with its size.
    setText(text);
    parent->addChild(this, kZ);
    setPosition(parent->toLocal(nearestPlace(parent->toWorld(at))));
    setVisible(true);
    Player* player = Player::of(this);
    player->runAlone(fixed ? "fade_out_fix" : "fade_out");
    player->removeAtEnd(this);
}

void InfoUI::setText(const std::string& text)
{
    const float widest = View::designSize().width - 2 * kMargin;
    // Lifting the old limit lets the text be measured at its natural width; only one that is too
    // wide gets wrapped.
    m_msg->setDimensions({});
    m_msg->setString(text);
    if (m_msg->size().width > widest)
        m_msg->setDimensions({widest, 0});
    const Size size = m_msg->size();
    m_ground->setSize({size.width + 2 * kGroundBeyond.x, size.height + 2 * kGroundBeyond.y});
    m_ground->setPosition(-kGroundBeyond.x, -kGroundBeyond.y);
}

Point InfoUI::nearestPlace(Point world) const
{
    const Size design = View::designSize();
    // A text 200 points wide has a halfWidth of 118, so a point at x 50 moves to 118. At the
    // widest that setText() allows, both limits meet in the middle of the screen. The std::max
    // keeps the upper limit from falling below the lower one, which std::clamp forbids.
    const float halfWidth = m_msg->size().width / 2 + kMargin;
    const float halfHeight = m_msg->size().height / 2 + kMargin;
    return {std::clamp(world.x, halfWidth, std::max(halfWidth, design.width - halfWidth)),
            std::clamp(world.y, halfHeight, std::max(halfHeight, design.height - kRoomAbove))};
}

void InfoUI::setTextColor(Color color)
{
    m_msg->setTextColor(color);
}
