/*
 * Plays out a composition from two copies of the rod, m_before and m_after. The setters fill them
 * along with the counters, open runs the "compose" sequence, and showResult picks the one that
 * follows. Events from the UI file start and end the gauge and the counters, which then advance
 * frame by frame on their own. The inventory is read while the screen is being set up, and later
 * only by refresh, to compare the rod with m_after.
 */
#include "Tsuri/Gear/TsuriRodComposeProgressUI.h"

#include "Base/STR.h"
#include "Hud/IconUtil.h"
#include "Tsuri/Core/StageTsuri.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "Tsuri/Gear/RodLook.h"
#include "Tsuri/Gear/TsuriRodComposeUI.h"

#include <algorithm>

namespace {

constexpr const char* kGauge = "animateGauge";
constexpr float kGaugeWidth = 196;

// Only the kind's rarity and the given level count, so m_before and m_after give the same answer.
int needAt(const TsuriRod& rod, int level)
{
    const TsuriMgr* data = TsuriMgr::instance();
    return data->getRodNeedExp(data->getRodRarity(rod.rod_id), level);
}

std::string iconOf(int instanceId)
{
    const TsuriRod* rod = TsuriInventoryMgr::instance()->getRodByInstanceId(instanceId);
    return rod ? IconUtil::getFromType("TSURI_ROD", rod->rod_id, nullptr, false) : "";
}

} // namespace

Ref<TsuriRodComposeProgressUI> TsuriRodComposeProgressUI::createFromUIFile()
{
    return readUI<TsuriRodComposeProgressUI>("tsuri_rod_compose_ui_progress");
}

void TsuriRodComposeProgressUI::onUILoaded()
{
    on("onClose", [this] { close(); });
    on("start_gauge", [this] { startGauge(); });
    on("start_remain_gauge", [this] { startRemainGauge(); });
    on("end_gauge", [this] { endGauge(); });
    // The counters run on the labels for the strength afterwards, which start out with the old
    // values.
    on("atk", [this] { countUp("increaseAtk", m_attack, *m_attackAfter); });
    on("crt", [this] { countUp("increaseCrt", m_critical, *m_criticalAfter); });
}

// --- Before and after --------------------------------------------------------------------------------------

void TsuriRodComposeProgressUI::setResultRod(int instanceId)
{
    const TsuriRod* rod = TsuriInventoryMgr::instance()->getRodByInstanceId(instanceId);
    const RodInfo* kind = rod ? TsuriMgr::instance()->getRodInfo(rod->rod_id) : nullptr;
    if (!kind)
        return;
    // These are copies because the caller changes the rod in the inventory before this screen
    // opens.
    m_before = m_after = *rod;
    const auto look = RodLook::of(*kind, rod->level);
    look.show({.image = m_targetRod, .name = m_name, .attack = m_attackBefore, .critical = m_criticalBefore});
    look.show({.attack = m_attackAfter, .critical = m_criticalAfter});
    m_attack.shown = look.attack;
    m_critical.shown = look.critical;
    m_level->setString("Lv." + std::to_string(rod->level));
    m_maxLevel->setString("/" + std::to_string(TsuriMgr::instance()->getRodMaxLevelWithId(rod->rod_id)));
    showGauge(rod->exp, needAt(*rod, rod->level));
}

void TsuriRodComposeProgressUI::setMaterialRod(const std::vector<int>& instanceIds)
{
    // The icons are looked up now, while the player still owns the rods that are used up. Places
    // without a rod are hidden.
    for (int i = 0; i < kMostMaterials; ++i) {
        const bool isUsed = i < std::ssize(instanceIds);
        m_materials[i]->setVisible(isUsed);
        if (isUsed)
            m_materials[i]->swapPicture(iconOf(instanceIds[static_cast<std::size_t>(i)]));
    }
}

void TsuriRodComposeProgressUI::setResultStatus(int level, int exp)
{
    m_after.level = level;
    m_after.exp = exp;
    if (const RodInfo* kind = TsuriMgr::instance()->getRodInfo(m_after.rod_id)) {
        // What is left is counted from the value shown, so setResultRod has to come first. From 50
        // to 57 leaves 7, which takes 7 frames.
        m_attack.left = kind->attackAt(level) - m_attack.shown;
        m_critical.left = kind->criticalAt(level) - m_critical.shown;
    }
}

bool TsuriRodComposeProgressUI::isAtMaxLevel() const
{
    return RodLook::isAtMaxLevel(m_after);
}

// --- Opening and closing -----------------------------------------------------------------------------------

bool TsuriRodComposeProgressUI::open()
{
    if (!UILayerModal::open())
        return false;
    player()->run("compose");
    player()->onEnd([this] { showResult(); });
    return true;
}

void TsuriRodComposeProgressUI::showResult()
{
    // Three endings: no new level, a new level that is the last one, or any other new level.
    player()->run(!hasRisen() ? "result_exp" : isAtMaxLevel() ? "result_lvup_max" : "result_lvup");
}

bool TsuriRodComposeProgressUI::close()
{
    if (!UILayerModal::close())
        return false;
    // The compose screen may be gone by now. If it is there, it decides whether to tell the player
    // that the rod has reached its last level.
    if (auto* screen = StageTsuri::g_stageTsuri->shown<TsuriRodComposeUI>())
        screen->onProgressClosed();
    return true;
}

void TsuriRodComposeProgressUI::refresh()
{
    // The caller has already added the experience to the inventory's rod, so a difference means
    // that something else has changed it since.
    const TsuriRod* rod = TsuriInventoryMgr::instance()->getRodByInstanceId(m_after.instance_id);
    if (!rod || rod->level != m_after.level || rod->exp != m_after.exp)
        close();
}

// --- The gauge ---------------------------------------------------------------------------------------------

void TsuriRodComposeProgressUI::startGauge()
{
    // With a new level, this first run fills up the old one, and startRemainGauge shows the rest.
    // From 30 of 100 at level 3 to 20 at level 5, it goes from 30 to 100, then from 0 to 20; level
    // 4 gets no run of its own.
    runGauge(m_before.exp, hasRisen() ? needAt(m_before, m_before.level) : m_after.exp, m_before.level);
}

void TsuriRodComposeProgressUI::startRemainGauge()
{
    runGauge(0, m_after.exp, m_after.level);
}

/// By one a frame. The sequence says when it is over, even when it has not arrived by then.
void TsuriRodComposeProgressUI::runGauge(int from, int to, int level)
{
    const int need = needAt(m_after, level);
    showGauge(from, need);
    // The lambda is mutable because it carries exp from frame to frame. The minimum keeps it from
    // passing the target, and the step that arrives there ends the schedule.
    schedule(kGauge, everyFrame(), [this, exp = from, to, need](float) mutable {
        exp = std::min(exp + 1, to);
        showGauge(exp, need);
        if (exp >= to)
            unschedule(kGauge);
    });
}

void TsuriRodComposeProgressUI::endGauge()
{
    // A run that is still under way is cut off, and the final values are set directly. A gain of
    // 300 would need 300 frames.
    unschedule(kGauge);
    if (hasRisen())
        m_level->setString("Lv." + std::to_string(m_after.level));
    showGauge(m_after.exp, needAt(m_after, m_after.level));
}

/// A need of 0 is that of the last level.
void TsuriRodComposeProgressUI::showGauge(int exp, int need)
{
    // 30 of 120 is a share of 0.25, which makes the gauge 49 wide. A need of 0 is never divided
    // by: it gives a full gauge and "MAX".
    const float share = need > 0 ? static_cast<float>(exp) / static_cast<float>(need) : 1;
    m_expGauge->setWidth(kGaugeWidth * share);
    m_exp->setString(need > 0 ? std::to_string(exp) + "/" + std::to_string(need) : "MAX");
}

void TsuriRodComposeProgressUI::countUp(const char* name, Count& count, Label& label)
{
    // The counter and the label are captured by reference and have to outlast the schedule; both
    // are members. With nothing left to add, the first step ends it and leaves the label alone.
    schedule(name, everyFrame(), [this, name, &count, &label](float) {
        if (count.left > 0) {
            --count.left;
            label.setString(std::to_string(++count.shown));
        }
        if (count.left <= 0)
            unschedule(name);
    });
}
