#include "Residents/ResidentBookUI.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/make_string.h"
#include "Data/DataMgr.h"
#include "Hud/IconUtil.h"
#include "Residents/Resident.h"
#include "Residents/ResidentBonusUI.h"
#include "Residents/ResidentFacts.h"
#include "Residents/ResidentMgr.h"
#include "Toolkit/TimeUtil.h"
#include "engine/Files.h"

#include <algorithm>

namespace {

constexpr int kPerRow = 4;
constexpr Point kFeet{0, -14};
constexpr int kDimmed = 110;

ClassTable innerClasses()
{
    return ClassTable().add<ResidentBonusUI>("ResidentBonusUI");
}

std::vector<int> idsByRank()
{
    std::vector<std::pair<int, int>> ranked;
    for (const auto& kind : DataMgr::instance()->m_residentInfos)
        ranked.emplace_back(kind->getRankToInt(), kind->residentId);
    std::ranges::sort(ranked, std::greater());
    std::vector<int> ids;
    for (const auto& [rank, id] : ranked)
        ids.push_back(id);
    return ids;
}

/// What has no picture for being out of reach is shown pale.
void showIcon(Picture& picture, const std::string& file, const std::string& fileOutOfReach, bool isReached)
{
    const bool hasOwn = !isReached && Files::exists(fileOutOfReach);
    picture.setVisible(!file.empty() && picture.swapPicture(hasOwn ? fileOutOfReach : file));
    picture.setOpacity(isReached || hasOwn ? 255 : kDimmed);
}

} // namespace

// --- A portrait --------------------------------------------------------------------------------------------

void ResidentBookSlot::onUILoaded()
{
    on("onLocked", [this] { onBtn(); });
    on("onUnlocked", [this] { onBtn(); });
}

void ResidentBookSlot::setResidentInfo(const ResidentInfo& kind, ResidentBookUI* book)
{
    m_book = book;
    m_residentId = kind.residentId;
    setName("book_" + kind.name);
    const int level = ResidentMgr::instance()->getResidentLevel(m_residentId);
    if (ResidentMgr::instance()->getResidentFromId(m_residentId)) {
        Player::of(this)->run("unlocked");
        m_unlockedImage->swapPicture(kind.uiFile + "_icon.png");
        m_unlockedGrade->showPicture(rankStarsFile(kind.getRankToInt()));
    } else {
        Player::of(this)->run("locked");
        m_lockedImage->swapPicture(kind.uiFile + "_locked_icon.png");
        m_lockedGrade->showPicture(rankStarsFile(kind.getRankToInt(), true));
    }
    m_chosen->setVisible(book->shownId() == m_residentId);
    m_bonus->showRankingBonus(m_residentId, std::max(level, 1));
}

void ResidentBookSlot::onBtn()
{
    if (const ResidentInfo* kind = DataMgr::instance()->getResidentInfo(m_residentId); kind && m_book)
        m_book->refreshInfo(*kind);
}

// --- The book ----------------------------------------------------------------------------------------------

Ref<ResidentBookUI> ResidentBookUI::createFromUIFile()
{
    auto book = readUI<ResidentBookUI>("resident_book", innerClasses());
    if (!book)
        logAssert("ResidentBookUI loading failed.");
    return book;
}

void ResidentBookUI::onUILoaded()
{
    on("onClose", [this] { close(); });
    m_portraits = make<ItemList<ResidentBookSlot>>(
        m_tableLayer, ListLayout{.item = "resident_book_slot", .classes = innerClasses(), .perRow = kPerRow});
    m_page->setVisible(false);
}

bool ResidentBookUI::open()
{
    if (!UILayerModal::open())
        return false;
    const std::vector<int> ids = idsByRank();
    m_portraits->show(ids.size(), [this, ids](ResidentBookSlot& slot, int index) {
        const ResidentInfo* kind = DataMgr::instance()->getResidentInfo(ids[static_cast<std::size_t>(index)]);
        kind ? slot.setResidentInfo(*kind, this) : slot.setVisible(false);
    });
    if (!ids.empty()) {
        const auto first = std::find_if(ids.begin(), ids.end() - 1, [](int id) {
            return ResidentMgr::instance()->getResidentFromId(id);
        });
        m_portraits->scrollTo(static_cast<int>(first - ids.begin()));
        refreshInfo(*DataMgr::instance()->getResidentInfo(*first));
    }
    player()->run("open");
    return true;
}

void ResidentBookUI::refreshInfo(const ResidentInfo& kind)
{
    m_shownId = kind.residentId;
    m_portraits->refresh();
    m_page->setVisible(true);
    m_name->setString(STR::get(m_shownId));
    if (Resident* figure = Resident::showIn(m_figure, kind, kFeet))
        figure->animateClickToIdle();
    m_rank->showPicture(rankStarsFile(kind.getRankToInt()));

    const int reached = ResidentMgr::instance()->getResidentLevel(m_shownId);
    const int level = std::max(reached, 1);
    const AutoGenReward* reward = kind.getReward(level);
    m_rewardTime->setString(reward ? TimeUtil::toString(reward->time) : "");
    showBonusRewards(kind, level, reached > 0);
    showTimedRewards(kind, reached);
    m_bonus->showRankingBonus(m_shownId, level);
}

void ResidentBookUI::showBonusRewards(const ResidentInfo& kind, int level, bool isOwned)
{
    const std::vector<Reward>* bonuses = kind.getBonusRewardList(level);
    for (std::size_t i = 0; i < kBonuses; ++i) {
        const Reward* bonus = bonuses && i < bonuses->size() ? &(*bonuses)[i] : nullptr;
        const std::string icon = bonus ? IconUtil::getFromType(bonus->type, bonus->id, nullptr, false) : "";
        showIcon(*m_bonusIcons[i], icon, icon.substr(0, icon.rfind("_icon.png")) + "_locked_icon.png",
                 isOwned);
        m_bonusFrames[i]->setVisible(m_bonusIcons[i]->isVisible());
    }
}

void ResidentBookUI::showTimedRewards(const ResidentInfo& kind, int reached)
{
    for (int level = 1; level <= kLevels; ++level) {
        const AutoGenReward* reward = kind.getReward(level);
        const bool isThere = reward && !reward->type.empty();
        std::string icon;
        if (isThere && reward->type == "ETC")
            icon = "resident_bonus_exp.png";
        else if (isThere && reward->type == "CURRENCY" && reward->id == CURRENCY_COIN)
            icon = "resident_bonus_coin.png";
        else if (isThere)
            icon = IconUtil::getFromType(reward->type, reward->id, nullptr, false);
        const auto place = static_cast<std::size_t>(level - 1);
        showIcon(*m_rewardIcons[place], icon, icon.substr(0, icon.rfind('.')) + "_dimmed.png",
                 level <= reached);
        m_rewardLabels[place]->setString(isThere ? "+" + std::to_string(reward->value) : "");
    }
}
