/*
 * Lists the prizes of a rod gacha, one to a row. contentsOf() names the layout of a row and
 * rowClasses() the class that goes with it; complete() then fills such a row, and showRod() adds
 * the strength and water of a rod or hides that part.
 */
#include "Tsuri/Shops/TsuriGachaDetailUI.h"

#include "Base/STR.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "Tsuri/Gear/RodLook.h"

void TsuriGachaDetailItem::showRod(const RodInfo* rod)
{
    m_rod->setVisible(rod);
    // Hidden first, so that it stays away for prizes that are no rods; for a rod it is handed to
    // RodLook.
    m_backdrop->setVisible(false);
    if (rod)
        RodLook::of(*rod).show({.backdrop = m_backdrop,
                                .grade = m_grade,
                                .color = m_color,
                                .water = m_water,
                                .attack = m_power,
                                .critical = m_critical});
}

Ref<TsuriGachaDetailUI> TsuriGachaDetailUI::createFromUIFile(const GachaInfo& gacha)
{
    const auto list = readUI<TsuriGachaDetailUI>("tsuri_gacha_shop_item_list");
    if (list)
        list->setGachaInfo(&gacha);
    return list;
}

std::string TsuriGachaDetailUI::explanation(const GachaInfo&) const
{
    return STR::get("TSURI_GACHA_INFO_TEXT");
}

GachaContents::Section TsuriGachaDetailUI::contentsOf(const GachaInfo& gacha) const
{
    Section prizes = sectionOf(gacha);
    prizes.rowFile = "tsuri_gacha_shop_item_list_item_row";
    prizes.inRow = 1;
    return prizes;
}

ClassTable TsuriGachaDetailUI::rowClasses() const
{
    return GachaDetailUI::rowClasses().add<TsuriGachaDetailItem>("TsuriGachaDetailItem");
}

void TsuriGachaDetailUI::complete(GachaPrizeItem& item, const Section& section) const
{
    GachaDetailUI::complete(item, section);
    const GachaOutputInfo& prize = item.prize();
    // The cast holds only because rowClasses() registers TsuriGachaDetailItem for the rows of this
    // list. A change of the row's layout or class must keep that.
    static_cast<TsuriGachaDetailItem&>(item).showRod(
        prize.type == "TSURI_ROD" ? TsuriMgr::instance()->getRodInfo(static_cast<int>(prize.id)) : nullptr);
}
