/*
 * Ties the state of the boat to the sailor beside it and to its dialogs. Reading a record shows
 * him for a ruin or an open boat and removes him otherwise. unlock() sends him away when the
 * repair begins, and onOpened() brings him back with his "open" animation.
 */
#include "Tsuri/TsuriEntrance.h"

#include "Base/EnvMgr.h"
#include "Farm/Stage.h"
#include "Tsuri/TsuriEntranceUI.h"

namespace {

constexpr int kLevel = 30;

} // namespace

TsuriEntrance::TsuriEntrance()
    : RepairedBuilding(
          {"TsuriEntrance", BeforeConstruction::FISHING_BOAT, UnderConstruction::FISHING_BOAT, kLevel})
{
}

void TsuriEntrance::deserialize(const Json::Value& record)
{
    RepairedBuilding::deserialize(record);
    // The base reads the record first, and the state asked for here follows from it. Without a
    // stage there is nobody to place.
    if (Stage* stage = Stage::g_stage)
        isOpen() || isRuin() ? stage->addTsuriEntranceNPC(false) : stage->removeTsuriEntranceNPC();
}

void TsuriEntrance::onTouched(Touch*)
{
    const bool isAtHome = EnvMgr::instance()->isOwnHome();
    // At home touchBeforeUse() has the first say, and true ends the touch there. On another's farm
    // the boat just bounces.
    if (isAtHome && touchBeforeUse())
        return;
    bounce();
    if (isAtHome)
        Stage::g_stage->present(TsuriEntranceUI::createFromUIFile(), stageZ::kDialog);
}

void TsuriEntrance::offerRepair()
{
    Stage::g_stage->openUnlockTsuriUI(this);
}

void TsuriEntrance::unlock(const std::vector<UnlockValue>& prices, bool payWithGems)
{
    RepairedBuilding::unlock(prices, payWithGems);
    Stage::g_stage->removeTsuriEntranceNPC();
}

void TsuriEntrance::onOpened()
{
    Stage::g_stage->addTsuriEntranceNPC(true);
}
