/*
 * Supplies the farm's residents to the album: their order, facts, ranking badge and reward icons,
 * all read from DataMgr, ResidentFacts and IconUtil. The base class calls these methods while it
 * opens and refreshes its pages. showGifts() adds the bonus rewards of the resident's current
 * level beside the timed ones.
 */
#include "Residents/ResidentBookUI.h"

#include "Base/ScreenLog.h"
#include "Data/DataMgr.h"
#include "Hud/IconUtil.h"

#include <algorithm>

Ref<ResidentBookUI> ResidentBookUI::createFromUIFile()
{
    auto book = readUI<ResidentBookUI>("resident_book", ClassTable().add<ResidentBonusUI>("ResidentBonusUI"));
    if (!book)
        logAssert("ResidentBookUI loading failed.");
    return book;
}

ClassTable ResidentBookUI::innerClasses() const
{
    return ClassTable().add<ResidentBonusUI>("ResidentBonusUI");
}

std::vector<int> ResidentBookUI::ids() const
{
    std::vector<std::pair<int, int>> ranked;
    for (const auto& kind : DataMgr::instance()->m_residentInfos)
        ranked.emplace_back(kind->getRankToInt(), kind->residentId);
    // Pairs compare by rank first and id second, both descending: (3, 11), (5, 4), (3, 20) give
    // the ids 4, 20, 11.
    std::ranges::sort(ranked, std::greater());
    std::vector<int> ids;
    for (const auto& [rank, id] : ranked)
        ids.push_back(id);
    return ids;
}

std::optional<ResidentFacts> ResidentBookUI::factsOf(int residentId) const
{
    return ResidentFacts::ofFarm(residentId);
}

void ResidentBookUI::showBonus(ResidentBonusUI& badge, int residentId, int level) const
{
    badge.showRankingBonus(residentId, level);
}

std::string ResidentBookUI::iconOf(const AutoGenReward& reward) const
{
    if (reward.type == "ETC")
        return "resident_bonus_exp.png";
    if (reward.type == "CURRENCY" && reward.id == CURRENCY_COIN)
        return "resident_bonus_coin.png";
    return IconUtil::getFromType(reward.type, reward.id, nullptr, false);
}

void ResidentBookUI::showGifts(const ResidentFacts& facts)
{
    const ResidentInfo* kind = DataMgr::instance()->getResidentInfo(facts.id);
    const std::vector<Reward>* bonuses = kind ? kind->getBonusRewardList(facts.level) : nullptr;
    for (std::size_t i = 0; i < kBonuses; ++i) {
        // Null when the kind, its list or this entry is missing, so that the place ends up hidden.
        const Reward* bonus = bonuses && i < bonuses->size() ? &(*bonuses)[i] : nullptr;
        const std::string icon = bonus ? IconUtil::getFromType(bonus->type, bonus->id, nullptr, false) : "";
        // "cow_icon.png" becomes "cow_locked_icon.png", used for residents not owned if that file
        // exists.
        showIcon(*m_bonusIcons[i], icon, icon.substr(0, icon.rfind("_icon.png")) + "_locked_icon.png",
                 facts.isOwned);
        // Read after showIcon(), which decides whether the picture is visible.
        m_bonusFrames[i]->setVisible(m_bonusIcons[i]->isVisible());
    }
}
