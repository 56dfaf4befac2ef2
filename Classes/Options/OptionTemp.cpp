/*
 * Gives developers short cuts on the running stage: levels, money, fishing, language, account
 * screens and the ids of the session. openOnStage is the gate that checks the developer's
 * settings, and onUILoaded ties the buttons to their actions. Actions that need a farm ask
 * expectFarm first and stop without one. Boxes and screens that must outlive this one are added to
 * the stage, after which it removes itself.
 */
#include "Options/OptionTemp.h"

#include "Base/DeveloperSettings.h"
#include "Base/STR.h"
#include "Base/fillText.h"
#include "Buildings/Building.h"
#include "Comm/Comm.h"
#include "Farm/Stage.h"
#include "Farm/StageLayout.h"
#include "Inventory/InventoryMgr.h"
#include "Map/MapLayer.h"
#include "Options/Option.h"
#include "Options/OptionLanguage.h"
#include "Options/OptionOffline.h"
#include "Options/TestCall.h"
#include "Platform/KoravelManager.h"
#include "Progress/Level.h"
#include "Shell/ApiCaller.h"
#include "Shell/GameApp.h"
#include "Toolkit/MsgBox.h"
#include "engine/Player.h"

#include <limits>

namespace {

constexpr int kManyLevels = 10;
constexpr int kFishingLevel = 30;
constexpr int kFishingBoat = 500067;
constexpr std::size_t kLineBreaks[] = {17, 34};

/// Null, with an assertion, in the other modes.
Stage* expectFarm()
{
    if (!Stage::g_stage)
        logAssert("Use only on farm.");
    return Stage::g_stage;
}

void showBox(Stage& stage, const std::string& text, MsgBox::TYPE type = MsgBox::OK, MsgBox::Answer ok = {})
{
    if (const auto box = MsgBox::createWithFormat(text, type)) {
        box->setSelector(std::move(ok));
        stage.addChild(box, stageZ::kDialog);
    }
}

} // namespace

Ref<OptionTemp> OptionTemp::createFromUIFile()
{
    auto screen = readUI<OptionTemp>("message_box_level");
    if (screen)
        Player::of(screen)->run("ok");
    return screen;
}

void OptionTemp::openOnStage()
{
    StageInterface* stage = StageInterface::m_instance;
    if (!stage || !DeveloperSettings::instance()->testOperations)
        return;
    if (const auto screen = createFromUIFile()) {
        // The other screens close before this one is added, so that it is not among them.
        stage->closeAllUI();
        stage->addChild(screen, std::numeric_limits<int>::max());
    }
}

void OptionTemp::onUILoaded()
{
    on("close", [this] { removeFromParent(); });
    on("reset_level", [this] {
        askAboutLevel(STR::getDescription("RESET_LEVEL"), [](Level& panel) { panel.resetLevelForTest(); });
    });
    on("plus_level", [this] { onPlusLevel(kManyLevels); });
    on("plus_level_1", [this] { onPlusLevel(1); });
    on("go_fishing", [this] { onGoFishing(); });
    on("to_start", [this] {
        removeFromParent(); // it would cover the message
        StageInterface::m_instance->msgAndRestart("FOR TEST", "FOR TEST");
    });
    on("charge", [this] { onCharge(); });
    on("change_language", [this] { onChangeLanguage(); });
    on("bgm", Option::switchMusic);
    on("offline", [this] { onOffline(); });
    on("accounts", [this] {
        removeFromParent();
        StageInterface::m_instance->openLoginUI();
    });
    on("select_server", [] { GameApp::instance()->selectServer(); });
    on("logout", [] { ApiCaller::getInstance()->logout(); });
    on("zunocscenter", [] { ApiCaller::getInstance()->showCSCenter(EnvMgr::instance()->mid); });

    m_plusLevel->setString(fillText(STR::get("PLUS_LEVEL"), {kManyLevels}));
    m_plusLevel1->setString(fillText(STR::get("PLUS_LEVEL"), {1}));
    showIds();
}

void OptionTemp::showIds()
{
    const EnvMgr* env = EnvMgr::instance();
    m_ids->setString("ID: " + std::to_string(env->userId) + "\nMID:\n" + wrapped(env->mid) +
                     "\nHOME ID: " + std::to_string(env->homeUserId) + "\nHOME MID:\n" +
                     wrapped(env->homeMid) + "\nDOMAIN:\n" + wrapped(env->serverDomain) +
                     "\nKoravel lang: " + KoravelManager::instance()->koravelGetUILanguageCode());
}

// The breaks go in from front to back, and the second position counts the first break. An id of 40
// characters becomes lines of 17, 16 and 7; one of 17 stays whole.
std::string OptionTemp::wrapped(std::string id)
{
    for (const std::size_t at : kLineBreaks)
        if (id.size() > at)
            id.insert(at, "\n");
    return id;
}

// --- Levels and money --------------------------------------------------------------------------------------

void OptionTemp::askAboutLevel(const std::string& question, std::function<void(Level&)> change)
{
    Stage* stage = expectFarm();
    if (!stage)
        return;
    showBox(*stage, question, MsgBox::OK_CANCEL, [stage, change = std::move(change)] {
        // The panel is looked up when the answer comes, not when the question is put, and without
        // one nothing changes.
        if (Level* panel = stage->levelPanel())
            change(*panel);
    });
    removeFromParent();
}

void OptionTemp::onPlusLevel(int levels)
{
    askAboutLevel(fillText(STR::getDescription("PLUS_LEVEL"), {levels}),
                  [levels](Level& panel) { panel.plusLevelForTest(levels); });
}

void OptionTemp::onCharge()
{
    // The call hangs on the stage, so removing this screen does not end it. The z is for the box
    // that reports success.
    TestCall::send("set_user/" + std::to_string(EnvMgr::instance()->userId) + "/100000/100000",
                   stageZ::kOverlay);
    removeFromParent();
}

// --- The rest ----------------------------------------------------------------------------------------------

void OptionTemp::onGoFishing()
{
    Stage* stage = expectFarm();
    if (!stage)
        return;
    // The screen stays, and would cover a box on the stage.
    const auto refuse = [this](const std::string& why) {
        if (const auto box = MsgBox::createWithFormat(why))
            addChild(box);
    };
    // Level 29 is refused, level 30 goes on.
    if (InventoryMgr::instance()->getLevel() < kFishingLevel)
        return refuse("need level 30");
    MapLayer* map = stage->mapLayer();
    // No map, no object with this id and an object that is not a Building all give null, and so
    // the same refusal as a boat that is not open.
    const auto* boat = map ? dynamic_cast<Building*>(map->getMapObjectByObjectId(kFishingBoat)) : nullptr;
    if (!boat || !boat->isOpen())
        return refuse("fishing not opened ");
    GameApp::instance()->gotoTsuri();
    Comm::instance()->getUserTsuri();
}

void OptionTemp::onOffline()
{
    // Added to the stage and not to this screen, which is removed next in either case. Without a
    // farm the new screen is simply dropped.
    if (const auto screen = OptionOffline::createFromUIFile(); screen && expectFarm())
        Stage::g_stage->addChild(screen, std::numeric_limits<int>::max());
    removeFromParent();
}

void OptionTemp::onChangeLanguage()
{
    removeFromParent();
    // From "ja" it goes to "ko", from any other language to "ja"; so "en" needs two rounds to
    // reach "ko". choose is static and needs nothing of the removed screen.
    OptionLanguage::choose(STR::g_locale == "ja" ? "ko" : "ja"); // Japanese even before it is offered
}
