// The steps without keys of their own, which hand the player over to a feature of the farm.
#pragma once

#include "Farm/Stage.h"
#include "Tutorial/TutSeq.h"

#include <functional>

/// Does one thing on the farm. The script rests there, unless it marks the step as concurrent.
template <auto deed>
class TutSeqHandOver : public TutSeq
{
public:
    bool execute() override
    {
        if (!TutSeq::execute())
            return false;
        if (Stage::g_stage)
            std::invoke(deed, *Stage::g_stage);
        return true;
    }
};

/// The same, and the script goes on.
template <auto deed>
class TutSeqInPassing : public TutSeqHandOver<deed>
{
public:
    bool execute() override { return TutSeqHandOver<deed>::execute() && this->completeAtOnce(); }
};

namespace handOver {
void unlockVisitors(Stage&);
void openLoginEvent(Stage& stage);
void checkGemBonus(Stage&);
void openLimitedMissions(Stage& stage);
void openRaid(Stage&);
} // namespace handOver

using TutSeqFarmname = TutSeqInPassing<&Stage::openFarmNameUIContract>;
using TutSeqNpcopen = TutSeqInPassing<handOver::unlockVisitors>;
using TutSeqLoginEventOpen = TutSeqInPassing<handOver::openLoginEvent>;
using TutSeqGemBonus = TutSeqInPassing<handOver::checkGemBonus>;

using TutSeqDailyMissionUI = TutSeqHandOver<&Stage::openDailyMissionUI>;
using TutSeqEventBoardUI = TutSeqHandOver<&Stage::openEventBoardUI>;
using TutSeqRankingUI = TutSeqHandOver<&Stage::openRankingUI>;
using TutSeqContributionUI = TutSeqHandOver<&Stage::openContributionUI>;
using TutSeqSecretShopUI = TutSeqHandOver<&Stage::openSecretShopUI>;
using TutSeqLimitedShopUI = TutSeqHandOver<handOver::openLimitedMissions>;
using TutSeqPuzzleEventUI = TutSeqHandOver<&Stage::openPuzzleEventUI>;
using TutSeqComposeEventUI = TutSeqHandOver<&Stage::openComposeUI>;
using TutSeqBattleCombatEventUI = TutSeqHandOver<handOver::openRaid>;
using TutSeqMixGachaEventUI = TutSeqHandOver<&Stage::openGachaItemMixUI>;
