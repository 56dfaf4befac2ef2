// The screen on which the player picks one of many residents, four to a row. A screen of this family says
// who is listed, what his badge tells, and what a tap on him opens; scrolling, the marks and the finger of
// the tutorial are the same for all.
#pragma once

#include "Residents/ResidentBonusUI.h"
#include "Residents/ResidentFacts.h"
#include "Toolkit/ItemList.h"
#include "Toolkit/NewMark.h"
#include "Toolkit/UILayerModal.h"

/// One card. It is used again for others, so setResidentInfo() sets or hides all that it shows.
class ResidentTableItem : public Layer
{
public:
    virtual void setResidentInfo(const ResidentFacts& resident);
    int residentId() const { return m_residentId; }
    ResidentBonusUI& bonus() const { return *m_bonus; }

    std::function<void()> onTapped;

protected:
    Named<Label> m_level{this, "unlocked_level"};

private:
    void onUILoaded() override;
    void onUnlocked();

    Named<Node> m_figure{this, "unlocked_image"};
    Named<Picture> m_stars{this, "unlocked_grade"};
    Named<Picture> m_lockedImage{this, "locked_image"};
    Named<Picture> m_lockedStars{this, "locked_grade"};
    Named<Node> m_inUse{this, "in_use"};
    Named<Node> m_inWorking{this, "in_working"};
    Named<NewMark> m_newMark{this, "new_mark"};
    Named<ResidentBonusUI> m_bonus{this, "bonus"};
    int m_residentId = 0;
};

class ResidentPicker : public UILayerModal, public IndicatorCallback
{
public:
    /// With the row of a new resident on top, or else the first.
    bool open() override;
    bool close() override;
    /// Only its button closes it.
    bool isBoardTouched(Touch*) override { return true; }
    bool isSelected(Point world) override;

    /// Asks anew who is listed. The list stays where it is.
    void reloadAllTableData();
    void refresh() override { reloadAllTableData(); }
    void refreshAllTableData() { m_list->refresh(); }
    const std::vector<int>& listed() const { return m_ids; }
    ResidentTableItem* getItemSelected(Touch* touch) const { return m_list->itemAt(touch->location()); }

    /// The finger points at that place of the list, and a tap on another only repeats the guide.
    void activateIndicator(int index);
    void deactivateIndicator() { m_list->stopPointing(); }
    void indicatorDissappeared() override;
    void disabledItemTouched() override { showIndicatorGuide(); }

protected:
    /// The UI file of a card, the class of its badge, and its own: a ResidentTableItem, or one that shows
    /// more.
    struct Cards
    {
        const char* file = "resident_collection_item";
        ClassTable classes = ClassTable().add<ResidentBonusUI>("ResidentBonusUI");
        const NodeLoader* card = loaderFor<ResidentTableItem>();
    };

    void onUILoaded() override;
    virtual Cards cards() const { return {}; }
    virtual std::vector<int> listResidents() = 0;
    virtual void showBonus(ResidentBonusUI& badge, const ResidentFacts& resident) = 0;
    virtual void choose(const ResidentFacts& resident) = 0;

    // These serve the residents and the tutorials of the farm.
    virtual std::optional<ResidentFacts> factsOf(int id) const { return ResidentFacts::ofFarm(id); }
    virtual bool isJustWon(int id) const;
    virtual void onOpened();
    virtual void onClosed();
    virtual void showIndicatorGuide();
    /// The tutorial points at the player's first resident, who is the least of them.
    static std::vector<int> inTutorialOrder(std::vector<int> ids);

private:
    void fill(ResidentTableItem& item, int index);
    void onTapped(int index);

    Named<Node> m_background{this, "bg"};
    Named<Node> m_tableLayer{this, "table_layer"};
    Named<Node> m_nobody{this, "nobody", kOptional};
    Ref<ItemList<ResidentTableItem>> m_list;
    std::vector<int> m_ids;
};
