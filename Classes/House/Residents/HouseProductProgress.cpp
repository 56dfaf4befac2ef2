/*
 * Shows how long a lodger still needs for his reward, and keeps him standing while it does. The
 * lodger has to be set before opening, since open stops whoever is held and close lets him walk
 * again and gives him up. Between the two, the counted reference keeps him alive.
 */
#include "House/Residents/HouseProductProgress.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "House/Residents/HouseResident.h"
#include "House/Rooms/StageHouse.h"

#include <utility>

Ref<HouseProductProgress> HouseProductProgress::createFromUIFile()
{
    auto popup = readUI<HouseProductProgress>("product_progress_house");
    if (!popup)
        logAssert("HouseProductProgress loading failed.");
    return popup;
}

// Defined here because the header only declares HouseResident, and the reference to him needs the
// full class.
HouseProductProgress::HouseProductProgress() = default;
HouseProductProgress::~HouseProductProgress() = default;

void HouseProductProgress::onUILoaded()
{
    ProgressPopup::onUILoaded();
    on("info_btn", [this] { onInfoBtn(); });
}

void HouseProductProgress::setHouseResident(HouseResident* resident)
{
    if (!resident)
        return;
    // Whoever was shown before has to walk on, or he would stand still for good. Setting the same
    // lodger again does not set him moving.
    if (const Ref<HouseResident> before = std::exchange(m_resident, resident); before && before != m_resident)
        before->resumeMoving();
    // The second value is the whole span and not what is left: from 1000 to 4600 it is 3600
    // seconds.
    startShowing(STR::getHouse(resident->residentId()),
                 resident->rewardEndTime() - resident->rewardStartTime());
}

bool HouseProductProgress::open()
{
    const bool isOpened = ProgressPopup::open();
    if (m_resident)
        m_resident->stopMoving();
    return isOpened;
}

bool HouseProductProgress::close()
{
    const bool isClosed = ProgressPopup::close();
    // The member is emptied before he moves on, so a second close finds nobody and resumes
    // nothing.
    if (const Ref<HouseResident> resident = std::exchange(m_resident, nullptr))
        resident->resumeMoving();
    return isClosed;
}

std::int64_t HouseProductProgress::remainingSeconds() const
{
    // With an end at 4600 and the server at 4000 this gives 600. It turns negative once the end
    // has passed, and is 0 when nobody is set.
    return m_resident ? m_resident->rewardEndTime() - EnvMgr::instance()->serverNow() : 0;
}

bool HouseProductProgress::isOnSubject(Point world) const
{
    return m_resident && m_resident->isSelected(world);
}

void HouseProductProgress::onInfoBtn()
{
    if (m_resident)
        StageHouse::g_stageHouse->openHouseResidentInfoUI(m_resident->residentId());
}
