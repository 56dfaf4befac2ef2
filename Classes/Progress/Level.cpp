#include "Progress/Level.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Base/make_string.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "engine/Player.h"

#include <algorithm>

namespace {

constexpr float kFullGauge = 39;
constexpr float kNarrowestGauge = 12; // its borders; below that it is squeezed
constexpr int kWidestName = 65;

} // namespace

Ref<Level> Level::createFromUIFile()
{
    auto panel = readUI<Level>("hud_hj", ClassTable().add<HudIcon>("hud_icon"));
    if (!panel)
        logAssert("Failed to load level ui.");
    return panel;
}

void Level::onUILoaded()
{
    on("home", [this] { onHome(); });
}

void Level::refresh()
{
    m_levelIcon->setLevel(InventoryMgr::instance()->getLevel());
    refreshGauge();
}

void Level::refreshGauge()
{
    const InventoryMgr* wallet = InventoryMgr::instance();
    const int level = wallet->getLevel();
    const int need = level < DataMgr::factors().userMaxLevel ? DataMgr::instance()->getNeedExp(level) : 0;
    const float share = need > 0 ? static_cast<float>(wallet->getExp()) / static_cast<float>(need) : 1;
    const float width = std::min(share, 1.0f) * kFullGauge;
    m_gauge->setSize({std::max(width, kNarrowestGauge), m_gauge->size().height});
    m_gauge->setScale(std::min(width / kNarrowestGauge, 1.0f), 1);
}

void Level::setMenusEnabled(bool enabled)
{
    m_menuOther->setEnabled(enabled);
}

// --- What flies in -----------------------------------------------------------------------------------------

void Level::onExpEffect()
{
    m_levelIcon->runAction();
    SoundMgr::instance()->playEff("xp_up.mp3");
    if (Stage* stage = Stage::g_stage)
        stage->refreshLevelByExp();
}

Point Level::getExpIconWorldPos() const
{
    return m_levelIcon->parent()->toWorld(m_levelIcon->position());
}

Point Level::getPortraitIconWorldPos() const
{
    return m_portrait->parent()->toWorld(m_portrait->position());
}

// --- At home and away --------------------------------------------------------------------------------------

void Level::loadHomeMode()
{
    Player::of(this)->run("home");
}

void Level::loadNeighborMode()
{
    const EnvMgr* env = EnvMgr::instance();
    Player::of(this)->run("other");
    // PENDING social: the portraits of other neighbours
    m_otherPortrait->swapPicture(env->isUnclesHome() ? "uncle.png" : "portrait_unknown.png");
    m_otherHelpRequested->setVisible(env->isHelped);
    m_otherLevel->setString(std::to_string(InventoryMgr::instance()->getNeighborLevel()));
    if (env->isUnclesHome())
        m_otherFarmName->setString(STR::get("UNCLE"));
    else
        make_string::trunc(m_otherFarmName, env->homeNickname, kWidestName);
    refreshFollow();
}

void Level::onHome()
{
    Comm::instance()->getUserHome(EnvMgr::instance()->userId, false);
    Comm::instance()->req_user_home_data_get();
}

void Level::refreshFollow()
{
    PENDING("social: Level::refreshFollow");
}

// --- Marks -------------------------------------------------------------------------------------------------

void Level::refreshGachaNewMark()
{
    PENDING("levels: Level::refreshGachaNewMark");
}

void Level::showGuestBookNew(bool)
{
    PENDING("levels: Level::showGuestBookNew");
}

void Level::showGuestBookNewTap(bool)
{
    PENDING("levels: Level::showGuestBookNewTap");
}
