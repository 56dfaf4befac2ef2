// The album of all residents of one place, the player's own in colour: portraits on the left page, and on the
// right one of them with all that he brings. Farm and house derive from it, and add what their residents give
// beside the rewards that come by themselves.
#pragma once

#include "Residents/ResidentBonusUI.h"
#include "Residents/ResidentFacts.h"
#include "Toolkit/ItemList.h"
#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

class ResidentBook;

/// One portrait.
class ResidentBookSlot : public Layer
{
public:
    void setResidentInfo(const ResidentFacts& facts, ResidentBook* book);

private:
    void onUILoaded() override;
    void onBtn();

    Named<Picture> m_unlockedImage{this, "unlocked_image"};
    Named<Picture> m_unlockedGrade{this, "unlocked_grade"};
    Named<Picture> m_lockedImage{this, "locked_image"};
    Named<Picture> m_lockedGrade{this, "locked_grade"};
    Named<Node> m_chosen{this, "chosen"};
    Named<ResidentBonusUI> m_bonus{this, "bonus"};
    Weak<ResidentBook> m_book;
    int m_residentId = 0;
};

class ResidentBook : public UILayerModal
{
public:
    /// At the first whom the player has, or else at the end.
    bool open() override;
    void refreshInfo(int residentId);
    /// Both pages: what an event adds may have changed.
    void refresh() override { m_shownId != 0 ? refreshInfo(m_shownId) : reloadData(); }
    /// Fills the portraits anew, wherever the list stands.
    void reloadData() { m_portraits->refresh(); }
    int shownId() const { return m_shownId; }

    /// What an event adds for him.
    virtual void showBonus(ResidentBonusUI& badge, int residentId, int level) const = 0;

protected:
    /// What has no picture for being out of reach is shown pale.
    static void showIcon(Picture& picture, const std::string& file, const std::string& fileOutOfReach,
                         bool isReached);

    void onUILoaded() override;
    virtual ClassTable innerClasses() const = 0;
    virtual std::vector<int> ids() const = 0;
    virtual std::optional<ResidentFacts> factsOf(int residentId) const = 0;
    virtual std::string iconOf(const AutoGenReward& reward) const = 0;
    virtual void showGifts(const ResidentFacts& facts) = 0;

private:
    static constexpr int kLevels = 5;

    void showTimedRewards(const ResidentFacts& facts);

    Named<Node> m_tableLayer{this, "table_layer"};
    Named<Node> m_page{this, "page"};
    Named<Picture> m_rank{this, "grade"};
    Named<Label> m_name{this, "name"};
    Named<Node> m_figure{this, "resident_node"};
    Named<Label> m_rewardTime{this, "reward_time"};
    Named<ResidentBonusUI> m_bonus{this, "bonus"};
    Numbered<Picture, kLevels> m_rewardIcons{this, "reward_icon{n}"};
    Numbered<Label, kLevels> m_rewardLabels{this, "lbl_reward{n}"};
    Ref<ItemList<ResidentBookSlot>> m_portraits;
    int m_shownId = 0;
};
