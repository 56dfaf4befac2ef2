/*
 * Shows the pieces of one furniture set as a list of gacha prizes. setSetId() writes the heading
 * and turns each piece into a prize entry; the list then builds its rows from the classes named in
 * rowClasses(), and complete() adds to a row what the inventory knows about the piece. The small
 * help popup at the end opens from the tip button.
 */
#include "House/Shops/HouseSetListUI.h"

#include "Base/STR.h"
#include "Base/fillText.h"
#include "House/Rooms/HouseInventoryMgr.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/StageHouse.h"
#include "House/Shops/HouseGachaBonusUI.h"
#include "Residents/ResidentFacts.h"

namespace {

class HouseSetItem : public GachaPrizeItem
{
public:
    void showPlaced(bool isPlaced) { m_place->setVisible(isPlaced); }

private:
    Named<Node> m_place{this, "place"};
};

} // namespace

Ref<HouseSetListUI> HouseSetListUI::createFromUIFile()
{
    return readUI<HouseSetListUI>("house_set_list");
}

void HouseSetListUI::onUILoaded()
{
    GachaContents::onUILoaded();
    on("onTip", [] {
        StageHouse::g_stageHouse->presentOnTop(HouseSetComplteHelpPopup::createFromUIFile(), houseZ::kList);
    });
}

void HouseSetListUI::setSetId(int setId)
{
    const HouseMgr* data = HouseMgr::instance();
    const int bonus = data->getSetComplteBonus(setId);
    // A set with a bonus of 0 keeps its pieces listed and only hides this label.
    m_bonus->setVisible(bonus > 0);
    m_bonus->setString(fillText(STR::get("ROOM_SET_COMPLETE"), {bonus}));
    m_title->setString(STR::getHouseDecoSet(setId));

    Section pieces;
    for (const HouseObject* kind : data->getDecoSet(setId))
        pieces.prizes.push_back({.type = "HOUSE_OBJECT", .id = kind->id, .value = 1});
    showContents({"house_bonus_set.png", STR::get("ROOM_SET_INFO_TEXT")}, {std::move(pieces)});
}

ClassTable HouseSetListUI::rowClasses() const
{
    // complete() casts rows and their bonus to these two classes without a check, so a change here
    // needs the same change there.
    return ClassTable().add<HouseSetItem>("GachaPrizeItem").add<HouseGachaBonusUI>("ResidentBonusUI");
}

void HouseSetListUI::complete(GachaPrizeItem& item, const Section&) const
{
    const int id = static_cast<int>(item.prize().id);
    const HouseObject* kind = HouseMgr::instance()->getObject(id);
    // A piece without a record keeps its row, but gets no stars, marks or bonus.
    if (!kind)
        return;
    item.showStars(rankStarsFile(kind->getRankToInt()));
    item.showOwned(HouseInventoryMgr::instance()->isOwned(id));
    // Owned and placed are separate: a piece that lies in store is owned, yet has a mapped count
    // of 0.
    static_cast<HouseSetItem&>(item).showPlaced(HouseInventoryMgr::instance()->getObjectCount(id).mapped > 0);
    static_cast<HouseGachaBonusUI&>(item.bonus()).showBonus("HOUSE_OBJECT", id);
}

Ref<HouseSetComplteHelpPopup> HouseSetComplteHelpPopup::createFromUIFile()
{
    return readUI<HouseSetComplteHelpPopup>("tutor_popup_house_set_tip");
}

void HouseSetComplteHelpPopup::onUILoaded()
{
    on("onOk", [this] { close(); });
}
