/*
 * Runs the reveal after a pull, on top of the general resident reveal. One factory prepares it for
 * a resident, the other for a reward. Opening takes over the gacha id left in the class-wide
 * variable, and from then on the machine's picture, the rarity, the step-up event and the next
 * pull depend on that id. Closing resets the event's drawn mark and has the stage refresh its
 * gacha.
 */
#include "House/Shops/HouseGachaOpenUI.h"

#include "Base/SoundMgr.h"
#include "Base/make_string.h"
#include "Events/EventBoardNotice.h"
#include "Events/EventMgr.h"
#include "Gacha/GachaEvents.h"
#include "House/Rooms/HouseInventoryMgr.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/StageHouse.h"
#include "House/Shops/HouseGachaBonusUI.h"
#include "House/Shops/houseGachas.h"

#include <algorithm>
#include <utility>

namespace {

// Ranks up to 3 give rarity 0, rank 4 gives 1 and rank 5 gives 2; higher ranks stay at 2.
constexpr int kCommonRanks = 3;
constexpr int kHighestRarity = 2;
// Indexed by rarity(), so it needs one entry for each value from 0 to kHighestRarity.
constexpr const char* kDraws[] = {"gacha_progress", "rare_gacha_progress", "srare_gacha_progress"};

// Both factories read the screen here, so the badge has the class to which showBonus() casts it.
Ref<HouseGachaOpenUI> read()
{
    return readUI<HouseGachaOpenUI>(EventMgr::instance()->getHouseEventGachaUIFile(),
                                    ClassTable().add<HouseGachaBonusUI>("ResidentBonusUI"));
}

const HouseObject* thingOf(const Reward& reward)
{
    return reward.type == "HOUSE_OBJECT" ? HouseMgr::instance()->getObject(static_cast<int>(reward.id))
                                         : nullptr;
}

} // namespace

Ref<HouseGachaOpenUI> HouseGachaOpenUI::createFromUIFile(MODE mode, int residentId, int previousLevel,
                                                         int previousExp)
{
    // For an unknown resident the highest grade and the experience needed are passed as 0.
    const HouseResidentInfo* kind = HouseMgr::instance()->getHouseResidentInfo(residentId);
    const auto screen = read();
    if (screen)
        screen->setResident(mode, ResidentFacts::ofHouse(residentId), kind ? kind->maxGrade : 0,
                            {previousLevel, previousExp, kind ? kind->getLevelUpExp(previousLevel) : 0});
    return screen;
}

Ref<HouseGachaOpenUI> HouseGachaOpenUI::createFromUIFile(const Reward& reward)
{
    const auto screen = read();
    if (!screen)
        return nullptr;
    screen->setReward(reward);
    const HouseObject* thing = thingOf(reward);
    // Money and residents yield no thing here, so they are neither marked as new nor given a rank
    // picture.
    screen->m_isNewThing = thing && !HouseInventoryMgr::instance()->isOwned(thing->id);
    screen->m_rank->setVisible(thing &&
                               screen->m_rank->showPicture(rankStarsFile(thing ? thing->getRankToInt() : 0)));
    return screen;
}

void HouseGachaOpenUI::onUILoaded()
{
    ResidentReveal::onUILoaded();
    on("on_one_more", [this] {
        // The next pull opens only if this screen has really closed.
        if (close())
            houseGachas::openNextPull(m_gachaId);
    });
}

const GachaInfo* HouseGachaOpenUI::gacha() const
{
    return HouseMgr::instance()->getGachaInfoById(m_gachaId);
}

bool HouseGachaOpenUI::open()
{
    // Must come before the id is taken. After setGachaId(7) the first opening takes 7 and leaves
    // 0, so a second pass would replace the 7 with 0.
    if (isOpen())
        return false;
    m_gachaId = std::exchange(g_gachaId, 0);
    if (gacha())
        m_machine->swapPicture(make_string::format("gacha_icon_%02d.png", m_gachaId));
    // Needs m_gachaId set above, since the rarity of a reward is read from its gacha. Residents
    // get no banner, however rare.
    m_rareBanner->setVisible(!resident() && rarity() > 0);
    return ResidentReveal::open();
}

bool HouseGachaOpenUI::close()
{
    if (!ResidentReveal::close())
        return false;
    if (GachaCountEvent* event = EventMgr::instance()->getValidHouseGachaStepUpEvent(m_gachaId))
        event->isDrawn = false;
    if (StageHouse* stage = StageHouse::g_stageHouse)
        stage->refreshGacha();
    return true;
}

void HouseGachaOpenUI::resumeMusic()
{
    SoundMgr::instance()->resumeHouseBgm();
}

int HouseGachaOpenUI::rarity() const
{
    // A resident is judged by rank, a reward by the grade its gacha gives it; with no gacha known
    // it counts as common.
    const int rarity = resident() ? resident()->rank - kCommonRanks
                       : gacha()  ? gacha()->getRareGrade(reward().id)
                                  : 0;
    return std::clamp(rarity, 0, kHighestRarity);
}

GachaReveal::Steps HouseGachaOpenUI::steps() const
{
    Steps steps = ResidentReveal::steps();
    steps.drawing = kDraws[rarity()];
    // A new thing replaces the base's choice for this step.
    if (m_isNewThing)
        steps.shown = "item_new";
    return steps;
}

void HouseGachaOpenUI::showDetail()
{
    HouseGachaStepUpEvent* event = EventMgr::instance()->getValidHouseGachaStepUpEvent(m_gachaId);
    // Reading the flag also clears it, so a pending reward is announced once.
    if (event && std::exchange(event->isCountRewardPending, false))
        EventBoardNotice::show(*this, "HOUSE_GACHA_STEP_UP");
    // Asked now: the last pull may have been the one before.
    const auto* pulled = static_cast<const HouseGachaInfo*>(gacha());
    // An unknown gacha leaves one button too, as there is nothing to pull again.
    m_hasOneButton = !pulled || !houseGachas::isOpen(*pulled);
    ResidentReveal::showDetail();
}

void HouseGachaOpenUI::showBonus(ResidentBonusUI& badge, const ResidentFacts& resident) const
{
    // A valid ranking event takes precedence: its bonus is shown in place of the house's.
    if (EventMgr::instance()->getValidRankingEvent())
        badge.showRankingBonus(resident.id, resident.level);
    else
        static_cast<HouseGachaBonusUI&>(badge).showBonus("HOUSE_RESIDENT", resident.id);
}
