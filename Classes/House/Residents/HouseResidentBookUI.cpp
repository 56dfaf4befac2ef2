/*
 * Supplies the shared album ResidentBook with the house's own data: the kinds to list, their
 * facts, bonus badges and the leaf icon. The kinds come straight from HouseMgr's table, without
 * asking whether the player owns them. showGifts() fills the row of decorations and notes their
 * object ids in m_objectIds; the touch handler later uses the same index to tell which object lies
 * under the finger.
 */
#include "House/Residents/HouseResidentBookUI.h"

#include "Base/ScreenLog.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Shops/HouseGachaBonusUI.h"
#include "Inventory/ItemInfo.h"

namespace {

constexpr std::size_t kInOneRow = 4;
constexpr float kScaleOfTwoRows = 0.62f;

} // namespace

Ref<HouseResidentBookUI> HouseResidentBookUI::createFromUIFile()
{
    auto book = readUI<HouseResidentBookUI>("house_resident_book",
                                            ClassTable().add<HouseGachaBonusUI>("ResidentBonusUI"));
    if (!book)
        logAssert("HouseResidentBookUI loading failed.");
    return book;
}

ClassTable HouseResidentBookUI::innerClasses() const
{
    return ClassTable().add<HouseGachaBonusUI>("ResidentBonusUI");
}

std::vector<int> HouseResidentBookUI::ids() const
{
    std::vector<int> ids;
    for (const HouseResidentInfo& kind : HouseMgr::instance()->m_residents)
        ids.push_back(kind.houseResidentId);
    return ids;
}

std::optional<ResidentFacts> HouseResidentBookUI::factsOf(int residentId) const
{
    return ResidentFacts::ofHouse(residentId);
}

void HouseResidentBookUI::showBonus(ResidentBonusUI& badge, int residentId, int) const
{
    // The cast gives null for a badge of another class, which is then left as it is.
    if (auto* bonus = dynamic_cast<HouseGachaBonusUI*>(&badge))
        bonus->showBonus("HOUSE_RESIDENT", residentId);
}

std::string HouseResidentBookUI::iconOf(const AutoGenReward& reward) const
{
    if (reward.type == "CURRENCY" && reward.id == CURRENCY_LEAF)
        return "resident_bonus_leaf.png";
    return logAssert("Invalid reward type"), "";
}

void HouseResidentBookUI::showGifts(const ResidentFacts& facts)
{
    HouseMgr* house = HouseMgr::instance();
    const HouseResidentInfo* kind = house->getHouseResidentInfo(facts.id);
    // Four decorations or fewer keep full size; from the fifth on the whole group shrinks to 0.62
    // to make room for a second row.
    m_decorations->setScale(kind && kind->decoList.size() > kInOneRow ? kScaleOfTwoRows : 1);
    for (std::size_t i = 0; i < kDecorations; ++i) {
        // A place stays empty when the list is shorter, when its entry has no reward, or when the
        // object is unknown. Entries past the eighth are not shown.
        const bool hasIt = kind && i < kind->decoList.size() && !kind->decoList[i].rewards.empty();
        const HouseObject* object =
            hasIt ? house->getObject(static_cast<int>(kind->decoList[i].rewards.front().id)) : nullptr;
        m_objectIds[i] = object ? object->id : 0;
        m_icons[i]->setVisible(object && m_icons[i]->swapPicture(object->code + "_icon.png"));
        // The frame follows the icon, so when swapPicture() returns false both are hidden and
        // onTouchBegan() skips the place.
        m_frames[i]->setVisible(m_icons[i]->isVisible());
    }
}

bool HouseResidentBookUI::onTouchBegan(Touch* touch, TouchEvent* event)
{
    for (std::size_t i = 0; i < kDecorations; ++i)
        if (m_frames[i]->isVisible() && m_frames[i]->hit(touch->location()))
            ItemInfoDeco::showAbove(this, touch->location(), "HOUSE_OBJECT", m_objectIds[i]);
    // The tip does not use up the touch: the book still gets it and decides the result.
    return ResidentBook::onTouchBegan(touch, event);
}

void HouseResidentBookUI::onTouchEnded(Touch* touch, TouchEvent* event)
{
    ItemInfo::hide(this);
    ResidentBook::onTouchEnded(touch, event);
}

void HouseResidentBookUI::onTouchCancelled(Touch* touch, TouchEvent* event)
{
    ItemInfo::hide(this);
    ResidentBook::onTouchCancelled(touch, event);
}
