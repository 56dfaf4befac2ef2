// The stage: residents and workers.
#include "Farm/Stage.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Buildings/WorkerBuilding.h"
#include "Buildings/WorkerCollectionUI.h"
#include "Buildings/WorkerEditPopupUI.h"
#include "Gacha/GachaShop.h"
#include "Map/MapLayer.h"
#include "Progress/Level.h"
#include "Residents/Resident.h"
#include "Residents/ResidentBookUI.h"
#include "Residents/ResidentCollectionUI.h"
#include "Residents/ResidentDetailUI.h"
#include "Residents/ResidentEditPopupUI.h"
#include "Residents/ResidentEditUI.h"
#include "Residents/ResidentList.h"
#include "Residents/ResidentMgr.h"

void Stage::openResidentUI()
{
    // Residents can be arranged only at home; on another's farm the book opens instead.
    if (EnvMgr::instance()->isOwnHome())
        present(ResidentEditUI::createFromUIFile(), stageZ::kResidentEdit);
    else
        openResidentBookUI();
}

void Stage::openResidentBookUI()
{
    present(ResidentBookUI::createFromUIFile(), stageZ::kOverlay);
}

void Stage::openResidentInfoUI(int residentId)
{
    if (const auto popup = ResidentEditPopupUI::createFromUIFile(true)) {
        // The id goes in before the popup is presented, as with the other screens here that take
        // their subject through a member.
        popup->m_residentId = residentId;
        present(popup);
    }
}

void Stage::refreshResidentEditUI()
{
    // Nothing happens when the screen is not up, so callers need not ask first.
    if (auto* screen = shown<ResidentEditUI>())
        screen->refresh();
}

void Stage::openResidentCollectionUI(int slot)
{
    if (const auto screen = ResidentCollectionUI::createFromUIFile()) {
        screen->m_slot = slot;
        presentOnTop(screen);
    }
}

void Stage::closeResidentCollectionUI()
{
    closeOrAssert(shown<ResidentCollectionUI>(), "m_residentCollectionUI != nullptr");
}

void Stage::openResidentDetailUI(int mode, int residentId, int previousLevel, int previousExp)
{
    presentOnTop(ResidentDetailUI::createFromUIFile(mode, residentId, previousLevel, previousExp));
}

void Stage::openResidentDetailUI(const Reward* reward, int eventId)
{
    presentOnTop(ResidentDetailUI::createFromUIFile(reward, eventId));
}

void Stage::openResidentBuyPickDetailUI(int mode, int residentId, int previousLevel, int previousExp,
                                        bool reveal)
{
    // The same popup as in openResidentDetailUI, with two settings that must be made before it is
    // presented.
    if (const auto popup = ResidentDetailUI::createFromUIFile(mode, residentId, previousLevel, previousExp)) {
        popup->setNeedOneBtn(true);
        popup->m_wantsReveal = reveal;
        presentOnTop(popup);
    }
}

void Stage::openWorkerInfoUI(Resident* worker)
{
    // A null worker is allowed and opens nothing.
    if (const auto popup = worker ? WorkerEditPopupUI::createFromUIFile(false) : nullptr)
        popup->openFor(*worker);
}

void Stage::openWorkerCollectionUI(int residentId, WorkerBuilding* building)
{
    if (const auto screen = WorkerCollectionUI::createFromUIFile())
        screen->openFor(residentId, building);
}

int Stage::getWorkerCollectionUISlot() const
{
    const auto* screen = shown<WorkerCollectionUI>();
    // 0 stands for no open screen.
    return screen ? screen->m_replacedId : 0;
}

void Stage::closeWorkerCollectionUI()
{
    // A screen that is already gone is quietly passed over here, unlike in
    // closeResidentCollectionUI, which hands on whatever shown() returns.
    if (auto* screen = shown<WorkerCollectionUI>()) {
        // The building is let go first, so that nothing run by the closing can reach it through
        // the screen.
        screen->m_building = nullptr;
        closeOrAssert(screen, "m_workerCollectionUI != nullptr");
    }
}

void Stage::refreshHouseResidentMark()
{
    if (!EnvMgr::instance()->isOwnHome())
        return;
    if (!m_mapLayer)
        return logError("m_mapLayer is nullptr.");
    // The map layer's list is tested for its type; a missing list or one of another class is
    // passed over without a log entry.
    if (auto* list = dynamic_cast<ResidentList*>(m_mapLayer->m_residentList))
        list->showResidentMark(ResidentMgr::instance()->existNewResident());
}

void Stage::setResidentCountMark()
{
    const ResidentMgr* residents = ResidentMgr::instance();
    // The two counts are added: 4 from getResidentCount and 2 undisposed show as 6.
    if (m_level)
        m_level->setResidentCount(residents->getResidentCount() + residents->getUndisposedCount());
}

void ResidentDetailUI::onLeaving()
{
    // If the gacha shop is still open when this popup leaves, it is brought up to date.
    if (auto* gachas = Stage::g_stage->shown<GachaShop>())
        gachas->refresh();
}
