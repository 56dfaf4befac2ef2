// The gachas of the house: which there are, and which of them the shop lists now.
#include "Base/plainNames.h"
#include "Events/EventMgr.h"
#include "House/Rooms/HouseMgr.h"

#include <algorithm>

namespace {

std::unique_ptr<GachaInfo> makeGacha(const Json::Value& row)
{
    auto gacha = std::make_unique<HouseGachaInfo>();
    const Price inGems = Price::read(json::member(row, "change_price"));
    // A price of another kind is dropped, and changePrice keeps its default.
    if (inGems.kind == Price::Currency)
        gacha->changePrice = inGems;
    gacha->themeId = json::integer(row, "theme_id");
    gacha->houseId = json::number(row, "house_id");
    gacha->theme = json::member(row, "theme_json");
    return gacha;
}

const HouseGachaInfo& ofHouse(const GachaInfo& gacha)
{
    // Holds because setGachaList() has makeGacha() build the entries, and that makes nothing but
    // HouseGachaInfo. An entry of another class in the table would break every lookup here.
    return static_cast<const HouseGachaInfo&>(gacha);
}

bool isShown(const HouseGachaInfo& gacha)
{
    return !gacha.isInvisible &&
           (!gacha.isEvent || EventMgr::instance()->isEnableHouseGachaStepUpEvent(gacha.gachaId));
}

template <class Test>
const HouseGachaInfo* firstThat(const GachaTable& gachas, Test test)
{
    const auto found = std::ranges::find_if(gachas, [&](const auto& gacha) { return test(ofHouse(*gacha)); });
    // Points into the table, which keeps ownership. Null when nothing matches.
    return found == gachas.end() ? nullptr : &ofHouse(**found);
}

} // namespace

void HouseMgr::setGachaList(const Json::Value& list)
{
    // Pointers handed out earlier belong to the old list, so ask for them again after this.
    m_gachas = gachas::read(list, makeGacha);
}

std::vector<const HouseGachaInfo*> HouseMgr::shownGachas() const
{
    std::vector<const HouseGachaInfo*> shown;
    for (const auto& gacha : m_gachas)
        if (isShown(ofHouse(*gacha)))
            shown.push_back(&ofHouse(*gacha));
    return shown;
}

int HouseMgr::getGachaInfoSize() const
{
    return static_cast<int>(shownGachas().size());
}

const HouseGachaInfo* HouseMgr::getGachaInfo(int index) const
{
    const std::vector<const HouseGachaInfo*> shown = shownGachas();
    // The index counts shown gachas, not entries of the table: if the second of three is hidden,
    // index 1 means the third. Anything out of range gives null.
    if (index < 0 || index >= std::ssize(shown))
        return nullptr;
    const GachaInfo* gacha = gachas::standIn(m_gachas, *shown[static_cast<std::size_t>(index)]);
    return gacha ? &ofHouse(*gacha) : nullptr;
}

const HouseGachaInfo* HouseMgr::getGachaInfoById(int gachaId) const
{
    // Searches hidden gachas too, unlike the lookup by index.
    return firstThat(m_gachas, [=](const HouseGachaInfo& gacha) { return gacha.gachaId == gachaId; });
}

const HouseGachaInfo* HouseMgr::getGachaInfoByHouseResidentId(std::int64_t residentId) const
{
    return firstThat(m_gachas, [=](const HouseGachaInfo& gacha) {
        return std::ranges::any_of(gacha.probList, [=](const GachaOutputInfo& prize) {
            // Ids of different prize types may coincide, so the type has to match as well.
            return prize.type == "HOUSE_RESIDENT" && prize.id == residentId;
        });
    });
}

const HouseGachaInfo* HouseMgr::getGachaInfoByHouseThemeId(std::int64_t themeId, int houseId) const
{
    return firstThat(m_gachas, [=](const HouseGachaInfo& gacha) {
        return gacha.themeId == themeId && gacha.houseId == houseId;
    });
}

void HouseMgr::setInvisibleGachas(const std::vector<int>& gachaIds)
{
    // Every flag is written anew, so the list replaces the previous one: a gacha missing from it
    // is no longer hidden, and an empty list hides none.
    for (const auto& gacha : m_gachas)
        static_cast<HouseGachaInfo&>(*gacha).isInvisible = std::ranges::count(gachaIds, gacha->gachaId) > 0;
}
