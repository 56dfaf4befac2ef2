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
constexpr int kShortestRest = 3;
constexpr int kRestLengths = 5;
constexpr float kFadeSeconds = 1;
constexpr int kInFrontOfHisRow = 2000;
constexpr int kDecisiveHit = 3;
constexpr const char* kTicker = "remainTime";

constexpr std::pair<const char*, const char*> kAnimations[] = {{"animateOpen", "open"},
                                                               {"animateIdle", "idle"},
                                                               {"animateWalk", "walk"},
                                                               {"animateTooltip", "tooltip"},
                                                               {"animateFadeout", "fadeout"}};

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

PackageEventNPC::PackageEventNPC() = default;
PackageEventNPC::~PackageEventNPC() = default;

bool PackageEventNPC::initWithTopNode(Node* topNode)
{
    const MapLayer* map = Stage::g_stage ? Stage::g_stage->mapLayer() : nullptr;
    m_talkBox = ObjectTalkboxDualLabel::createFromUIFile("resident_talkbox2");
    if (!map || !m_talkBox || !Actor::initWithTopNode(topNode))
        return false;

    for (const auto& [action, look] : kAnimations)
        insertAction(action, call([this, look = look] { m_player->run(look); }));
    insertAction("walk", call([this] { walk(); }));
    insertAction("idle", call([this] { idle(); }));
    insertAction("tooltip", call([this] { tooltip(); }));
    insertAction("remove", call([this] { remove(); }));

    using enum MapLayer::PACKAGE_EVENT_NPC_PT_TYPE;
    for (const auto point : {PACKAGE_NPC_START, PACKAGE_NPC_VIA1, PACKAGE_NPC_VIA2, PACKAGE_NPC_END,
                             PACKAGE_NPC_VIA2, PACKAGE_NPC_VIA1})
        m_route.push_back(map->getPackageEventNPCPoint(point));
    setPosition(m_route[m_routeIndex]);

    m_talkBox->setPosition(kTalkBoxPlace);
    m_talkBox->setVisible(false);
    m_talkBox->setComment(STR::get("PACKAGE_EVENT_NPC_TALK"));
    addChild(m_talkBox);

    scheduleUpdate();
    schedule(kTicker, every(1), [this](float) {
        if (const std::string left = timeLeft(); !left.empty())
            m_talkBox->setComment2(left);
    });
    return true;
}

void PackageEventNPC::update(float)
{
    resetZOrder();
}

int PackageEventNPC::calcZOrder()
{
    return Actor::calcZOrder() + kInFrontOfHisRow;
}

// --- His round ---------------------------------------------------------------------------------------------

void PackageEventNPC::standAt(Point place, const char* action)
{
    const auto rest = static_cast<float>(kShortestRest + Random::below(kRestLengths));
    removeAllPath();
    insertPath({.m_actionName = action, .m_targetPos = place});
    insertPath({.m_actionName = "walk", .m_targetPos = place, .m_delay = rest});
    startPath();
}

void PackageEventNPC::walk()
{
    if (const std::string left = timeLeft(); !left.empty() && !m_talkBox->isVisible()) {
        m_talkBox->setVisible(true);
        m_talkBox->show2(STR::get("PACKAGE_EVENT_NPC_TALK"), left);
    }
    m_routeIndex = (m_routeIndex + 1) % m_route.size();
    const Point next = m_route[m_routeIndex];
    removeAllPath();
    insertPath({.m_actionName = "animateWalk", .m_targetPos = next, .m_speed = kSpeed});
    insertPath({.m_actionName = Random::below(2) == 0 ? "tooltip" : "idle", .m_targetPos = next});
    startPath();
}

void PackageEventNPC::bye()
{
    m_isLeaving = true;
    m_talkBox->setVisible(false);
    removeAllPath();
    insertPath({.m_actionName = "animateFadeout", .m_targetPos = position()});
    insertPath({.m_actionName = "remove", .m_targetPos = position(), .m_delay = kFadeSeconds});
    startPath();
}

void PackageEventNPC::remove()
{
    removeAllPath();
    removeFromParent();
}

// --- Touches -----------------------------------------------------------------------------------------------

bool PackageEventNPC::isSelected(Point world)
{
    const bool isHit = !m_isLeaving && (m_talkBox->isSelected(world) || (m_bound && m_bound->hit(world)));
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
