// One resident of the farm, with the bonus rewards of his level and what he adds to a ranking. Its buttons
// move him into the place that ResidentMgr has as its target, or out of his own; the popups for workers are
// this one with other deeds.
#pragma once

#include "Residents/ResidentBonusUI.h"
#include "Residents/ResidentSheet.h"

/// One of the things that he may bring as a bonus.
class ResidentBonusIcon : public Layer
{
public:
    /// What its balloon says.
    struct Words
    {
        std::string title;
        std::string text;
    };

    /// Null leaves it empty. No words for that, nor for what the master data lacks.
    std::optional<Words> show(const Reward* reward);

private:
    Named<Picture> m_itemIcon{this, "icon"};
    Named<Picture> m_objectIcon{this, "icon_obj"};
};

class ResidentEditPopupUI : public ResidentSheet
{
public:
    static Ref<ResidentEditPopupUI> createFromUIFile(bool viewOnly);
    bool close() override;

protected:
    template <class Popup, class Badge>
    static Ref<Popup> read(bool viewOnly, const char* file = "resident_edit_popup")
    {
        const auto popup = readUI<Popup>(file, ClassTable()
                                                   .add<ResidentRewardIcon>("ResidentRewardIcon")
                                                   .add<ResidentBonusIcon>("ResidentBonusIcon")
                                                   .template add<Badge>("ResidentBonusUI"));
        if (popup)
            popup->m_isViewOnly = viewOnly;
        return popup;
    }

    std::optional<ResidentFacts> facts() const override { return ResidentFacts::ofFarm(m_residentId); }
    void show(const ResidentFacts& resident) override;
    void showBonusRewards(int level);
    void onSelect() override;
    void onRelease() override;
    void onChange() override;

    Named<ResidentBonusUI> m_bonus{this, "bonus"};
    Named<Label> m_bonusNote{this, "bonus_note"};

private:
    Numbered<ResidentBonusIcon, 3> m_bonusIcons{this, "bonus_{n}"};
    Named<Node> m_bonusHelp{this, "bonus_help"};
};
