// A building's share in the mastery of its kind: the balloon that offers a grade, and the sign that shows it.
#include "Buildings/Building.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "Map/MapLayer.h"
#include "MapObjects/ObjectBalloon.h"
#include "Progress/AchieveMgr.h"
#include "Progress/MasterySign.h"
#include "Progress/mastery.h"

namespace {

// The sign hangs under m_masterySignPos with this tag, by which showMasterySign() finds it again
// instead of adding a second one.
constexpr int kSignTag = 0;

// Matches by the address of the Object, so the buildings found share one record and thus one
// grade. Without a stage or a map layer the list is empty.
std::vector<Building*> openBuildingsOf(const Object* kind)
{
    std::vector<Building*> found;
    if (const MapLayer* map = Stage::g_stage ? Stage::g_stage->mapLayer() : nullptr)
        for (MapObject* object : map->getMapObjects())
            if (auto* building = dynamic_cast<Building*>(object);
                building && building->object() == kind && building->isOpen())
                found.push_back(building);
    return found;
}

} // namespace

bool Building::checkEnableUpgradeMastery()
{
    if (!EnvMgr::instance()->isOwnHome() || !m_object || !m_masteryPos ||
        !mastery::hasRibbonsForNextGrade(*m_object))
        return false;
    // The old balloon goes first, so that two never lie over each other; takeOfferedGrade() reads
    // any child here as an open offer.
    m_masteryPos->removeAllChildren(); // each further ribbon asks again
    ResidentReward* balloon = ResidentReward::over(m_masteryPos, {}, "m_completeNotice is nullptr.");
    if (balloon)
        balloon->open();
    return balloon != nullptr;
}

bool Building::takeOfferedGrade()
{
    if (!m_masteryPos || m_masteryPos->children().empty())
        return false;
    // True tells that a balloon was there and has been taken away, not that the grade rose: the
    // result of upgradeMastery() is not passed on.
    m_masteryPos->removeAllChildren();
    upgradeMastery();
    return true;
}

bool Building::upgradeMastery()
{
    // checkAndUpgradeMastery() stands last, so it is not called on a foreign farm, without an
    // object or while ribbons are lacking.
    if (!EnvMgr::instance()->isOwnHome() || !m_object || !mastery::hasRibbonsForNextGrade(*m_object) ||
        !DataMgr::instance()->checkAndUpgradeMastery(m_object))
        return false;
    for (Building* building : openBuildingsOf(m_object)) {
        building->catchUp(); // what has begun by now keeps the time that it had
        building->sendItemFinish();
        building->refreshMasterySign();
        if (building->m_masteryPos)
            building->m_masteryPos->removeAllChildren();
    }
    // Sent after the loop, so each building's finished items are reported before the new grade is.
    Comm::instance()->objectMasteryUpgrade(m_clientActionId, m_object->masteryGrade);
    applyMasteryUpgrade();
    if (Stage* stage = Stage::g_stage)
        stage->openMasteryNoticeUI(this);
    if (m_object->masteryGrade == mastery::kTopGrade)
        AchieveMgr::instance()->onMasteryMax();
    return true;
}

void Building::refreshMasterySign()
{
    if (m_object)
        showMasterySign(m_object->masteryGrade);
}

void Building::showMasterySign(int grade)
{
    if (!m_masterySignPos)
        return;
    Ref<MasterySign> sign = dynamic_cast<MasterySign*>(m_masterySignPos->childByTag(kSignTag));
    // Made at the first need only; later calls just set the grade on the sign that is there. If
    // the file cannot be read, no sign is shown.
    if (!sign && (sign = MasterySign::createFromUIFile()))
        m_masterySignPos->addChild(sign, 0, kSignTag);
    if (sign)
        sign->setGrade(grade);
}
