// A building's share in the mastery of its kind: the balloon that offers a grade, and the sign that shows it.
#include "Buildings/Building.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Data/MasteryTemplate.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "MapObjects/ObjectBalloon.h"
#include "Progress/AchieveMgr.h"
#include "Progress/MasterySign.h"

namespace {

constexpr int kHighestGrade = 5;
constexpr int kSignTag = 0;

bool hasRibbonsForNextGrade(const Object& kind)
{
    const MasteryTemplate* mastery = DataMgr::instance()->getMasteryTemplate(kind.masteryId);
    const int grade = kind.masteryGrade;
    return mastery && grade >= 0 && grade < kHighestGrade && grade < std::ssize(mastery->grades) &&
           kind.ribbonCount >= mastery->grades[grade].needRibonCount;
}

} // namespace

bool Building::checkEnableUpgradeMastery()
{
    if (!EnvMgr::instance()->isOwnHome() || !m_object || !m_masteryPos || !hasRibbonsForNextGrade(*m_object))
        return false;
    const auto balloon = ObjectBalloon::createFromUIFile<ResidentReward>("resident_reward");
    if (!balloon) {
        ScreenLog::instance()->trace("m_completeNotice is nullptr.");
        return false;
    }
    m_masteryPos->removeAllChildren(); // each further ribbon asks again
    m_masteryPos->addChild(balloon);
    balloon->open();
    return true;
}

bool Building::takeOfferedGrade()
{
    if (!m_masteryPos || m_masteryPos->children().empty())
        return false;
    m_masteryPos->removeAllChildren();
    if (upgradeMastery() && m_object->masteryGrade == kHighestGrade)
        AchieveMgr::instance()->onMasteryMax();
    refreshMasterySign();
    return true;
}

bool Building::upgradeMastery()
{
    if (!DataMgr::instance()->checkAndUpgradeMastery(m_object))
        return false;
    catchUp(); // what has begun by now keeps the time that it had
    sendItemFinish();
    Comm::instance()->objectMasteryUpgrade(m_clientActionId, m_object->masteryGrade);
    applyMasteryUpgrade();
    if (Stage* stage = Stage::g_stage)
        stage->openMasteryNoticeUI(this);
    return true;
}

void Building::refreshMasterySign()
{
    if (!m_masterySignPos || !m_object)
        return;
    Ref<MasterySign> sign = dynamic_cast<MasterySign*>(m_masterySignPos->childByTag(kSignTag));
    if (!sign && (sign = MasterySign::createFromUIFile()))
        m_masterySignPos->addChild(sign, 0, kSignTag);
    if (sign)
        sign->setGrade(m_object->masteryGrade);
}
