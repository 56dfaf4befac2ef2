#include "Tsuri/Core/TsuriAreaTableLayer.h"

#include "Base/STR.h"
#include "Base/fillText.h"
#include "Base/make_string.h"
#include "Toolkit/NewMark.h"
#include "Tsuri/Core/StageTsuri.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "Tsuri/Core/TsuriSpotListUI.h"

namespace {

constexpr const char* kFinger = "AREA_ITEM";
constexpr float kCard = 220;
constexpr const char* kPlaceToCome = "tsuri_area_item_lock";

bool hasNewSpot(int areaId)
{
    const TsuriMgr* data = TsuriMgr::instance();
    return std::ranges::any_of(data->getSpotIds(areaId), [data](int spotId) {
        const SpotInfo* spot = data->getSpotInfoBySpotId(spotId);
        return spot && spot->is_new_unlock;
    });
}

} // namespace

void TsuriAreaTableItem::setAreaId(int areaId)
{
    if (areaId == 0)
        return;
    m_name->setString(fillText(STR::get("TSURI_AREA_NUMBER"), {areaId}));
    m_waters->setString(STR::getTsuriArea(areaId).name);
    m_boat->setVisible(areaId == TsuriAreaTableLayer::g_selectedAreaId);
    const bool isNew = hasNewSpot(areaId);
    m_newSpot->setVisible(isNew);
    if (isNew)
        Player::of(m_newSpotShow)->run("open");
}

void TsuriAreaTableLayer::onUILoaded()
{
    const auto fileOf = [](int index) -> std::string {
        const int areaId = TsuriMgr::instance()->getAreaId(index);
        return areaId == 0 ? kPlaceToCome : make_string::format("tsuri_area_item_%02d", areaId);
    };
    // Two cards stand between the buttons of both sides; so does the last one, in the middle of its row.
    const float beside = (size().width - 2 * kCard) / 2;
    const auto lengthOf = [beside](int row) {
        return row == TsuriMgr::instance()->getAreaCnt() ? kCard + 2 * beside : kCard;
    };
    m_areas =
        make<ItemList<TsuriAreaTableItem>>(this, ListLayout{.itemAt = fileOf,
                                                            .rowLength = lengthOf,
                                                            .head = beside,
                                                            .direction = ScrollView::Direction::Horizontal});
    m_areas->onTap([this](TsuriAreaTableItem&, int index) {
        if (const int areaId = TsuriMgr::instance()->getAreaId(index))
            open(areaId);
    });
    m_areas->onPress(
        [](TsuriAreaTableItem& area, bool isDown) { Player::of(&area)->run(isDown ? "press" : "release"); });
}

void TsuriAreaTableLayer::reload()
{
    m_areas->show(
        static_cast<std::size_t>(TsuriMgr::instance()->getAreaCnt()) + 1,
        [](TsuriAreaTableItem& area, int index) { area.setAreaId(TsuriMgr::instance()->getAreaId(index)); });
}

void TsuriAreaTableLayer::open(int areaId)
{
    if (const auto spots = TsuriSpotListUI::createFromUIFile()) {
        spots->setAreaId(areaId);
        StageTsuri::g_stageTsuri->present(spots, tsuriZ::kScreen);
    }
    if (std::exchange(g_selectedAreaId, areaId) != areaId)
        m_areas->refresh();
}

void TsuriAreaTableLayer::activateIndicator(int index)
{
    m_areas->pointAt(index, kFinger, this);
}

void TsuriAreaTableLayer::deactivateIndicator()
{
    m_areas->stopPointing();
}
