#include "GemShop/PackageEventNPC.h"

#include "Base/STR.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "GemShop/GemPackageEvents.h"
#include "Map/MapLayer.h"
#include "MapObjects/ObjectTalkbox.h"
#include "Toolkit/TimeUtil.h"
#include "engine/Clock.h"

#include <climits>

namespace {

constexpr Point kTalkBoxPlace{-80, 20};
constexpr float kSpeed = 30;
constexpr int kDecisiveHit = 3;
constexpr const char* kTicker = "remainTime";

/// Empty when nothing is on offer.
std::string timeLeft()
{
    const TargetPackageEvent* offer = EventMgr::instance()->getValidTargetPackageEvent();
    return offer
               ? TimeUtil::toString(static_cast<int>(std::min<std::int64_t>(offer->getRemainTime(), INT_MAX)))
               : "";
}

} // namespace

Ref<PackageEventNPC> PackageEventNPC::load()
{
    return Actor::load<PackageEventNPC>("target_package_tobbin");
}

PackageEventNPC::PackageEventNPC() : StrollingGuest(kSpeed) {}
PackageEventNPC::~PackageEventNPC() = default;

bool PackageEventNPC::initWithTopNode(Node* topNode)
{
    m_talkBox = ObjectTalkboxDualLabel::createFromUIFile("resident_talkbox2");
    if (!m_talkBox || !StrollingGuest::initWithTopNode(topNode))
        return false;
    insertAnimation("animateTooltip", "tooltip");
    insertAction("tooltip", call([this] { tooltip(); }));

    m_talkBox->setPosition(kTalkBoxPlace);
    m_talkBox->setVisible(false);
    m_talkBox->setComment(STR::get("PACKAGE_EVENT_NPC_TALK"));
    addChild(m_talkBox);

    schedule(kTicker, every(1), [this](float) {
        if (const std::string left = timeLeft(); !left.empty())
            m_talkBox->setComment2(left);
    });
    return true;
}

std::vector<Point> PackageEventNPC::findRoute(const MapLayer& map) const
{
    using enum MapLayer::PACKAGE_EVENT_NPC_PT_TYPE;
    std::vector<Point> route;
    for (const auto point : {PACKAGE_NPC_START, PACKAGE_NPC_VIA1, PACKAGE_NPC_VIA2, PACKAGE_NPC_END,
                             PACKAGE_NPC_VIA2, PACKAGE_NPC_VIA1})
        route.push_back(map.getPackageEventNPCPoint(point));
    return route;
}

void PackageEventNPC::walk()
{
    if (const std::string left = timeLeft(); !left.empty() && !m_talkBox->isVisible()) {
        m_talkBox->setVisible(true);
        m_talkBox->show2(STR::get("PACKAGE_EVENT_NPC_TALK"), left);
    }
    StrollingGuest::walk();
}

const char* PackageEventNPC::restingAction() const
{
    return Random::below(2) == 0 ? "tooltip" : "idle";
}

void PackageEventNPC::bye()
{
    m_talkBox->setVisible(false);
    StrollingGuest::bye();
}

// --- Touches -----------------------------------------------------------------------------------------------

bool PackageEventNPC::isSelected(Point world)
{
    const bool isHit = !isLeaving() && (m_talkBox->isSelected(world) || (m_bound && m_bound->hit(world)));
    m_selectionPriority = isHit ? kDecisiveHit : 0;
    return isHit;
}

bool PackageEventNPC::pbTouchEnded(Touch* touch)
{
    if (!isSelected(touch->location()) || m_talkBox->isSelected(touch->location()))
        return false;
    tooltip();
    if (Stage::g_stage)
        Stage::g_stage->openTargetPackageBuyUI();
    return false;
}
