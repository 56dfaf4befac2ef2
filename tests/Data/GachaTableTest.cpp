#include "Base/EnvMgr.h"
#include "Data/DataMgr.h"
#include "Data/GachaInfo.h"
#include "engine/Json.h"
#include "tests/EngineTest.h"
#include "tests/SampleData.h"

#include <map>

namespace {

class TestEvents : public GachaEvents
{
public:
    bool isOffered(int gachaId) const override { return offered.contains(gachaId); }
    std::optional<int> getReplacement(int gachaId) const override
    {
        const auto found = replacements.find(gachaId);
        return found == replacements.end() ? std::nullopt : std::optional(found->second);
    }
    std::vector<Period> getPeriods(int gachaId) const override
    {
        const auto found = periods.find(gachaId);
        return found == periods.end() ? std::vector<Period>() : found->second;
    }

    std::set<int> offered;
    std::map<int, int> replacements;
    std::map<int, std::vector<Period>> periods;
};

class GachaTableTest : public EngineTest
{
protected:
    GachaTableTest()
    {
        EnvMgr::instance()->countryCode = "KR";
        EnvMgr::instance()->serverTimeOffset = 0;
        EnvMgr::instance()->providerId = [this] { return provider; };
        data->setGachaEvents(&events);
        data->setGachaList(parsed(R"([
            {"gacha_id": 3, "order_seq": 30, "name": "Resident", "gacha_type": "RESIDENT", "country_set": [],
             "price": {"type": "CURRENCY", "id": 8, "value": 5},
             "prob_info": {"is_check_get": true, "prob_list": [
                 {"product": {"type": "ITEM", "id": 70, "value": 2}, "rare": 1, "order_seq": 2},
                 {"product": {"type": "RESIDENT", "id": 70, "value": 1}, "rare": 4, "order_seq": 1}]}},
            {"gacha_id": 1, "order_seq": 10, "name": "", "country_set": ["TW", "KR"]},
            {"gacha_id": 2, "order_seq": 20, "name": "season", "is_event": true, "tag_category": "NEW"},
            {"gacha_id": 8, "order_seq": 1, "country_set": ["TW"]},
            {"gacha_id": 9, "order_seq": 2, "country_set": "KR"}])"));
    }
    ~GachaTableTest() override
    {
        static const GachaEvents none;
        data->setGachaEvents(&none);
        EnvMgr::instance()->providerId = [] { return std::string(); };
    }

    std::vector<int> offered() const
    {
        std::vector<int> ids;
        for (int position = 0; position < data->getGachaInfoSize(); ++position)
            ids.push_back(data->getGachaInfo(position)->gachaId);
        return ids;
    }

    DataMgr* const data = DataMgr::instance();
    TestEvents events;
    std::string provider = "GOOGLE";
};

using Ids = std::vector<int>;

TEST_F(GachaTableTest, OffersWhatRunsNowInItsOrder)
{
    EXPECT_EQ(offered(), (Ids{1, 3}));
    EXPECT_EQ(data->getGachaInfo(2), nullptr);
    EXPECT_EQ(data->getGachaInfo(-1), nullptr);
    events.offered = {2};
    EXPECT_EQ(offered(), (Ids{1, 2, 3}));
    events.replacements = {{1, 3}, {2, 3}};
    EXPECT_EQ(offered(), (Ids{3, 2, 3})) << "event lotteries are never replaced";
    provider = "GUEST";
    EXPECT_EQ(offered(), (Ids{3, 3})) << "guests lack the pictures";
}

TEST_F(GachaTableTest, FindsByNameNumberAndResident)
{
    const GachaInfo* gacha = data->getGachaInfo("resident ticket");
    ASSERT_TRUE(gacha);
    EXPECT_EQ(gacha->gachaId, 3);
    EXPECT_EQ(gacha->price.kind, Price::Currency);
    EXPECT_EQ(gacha->probList.size(), 2U);
    EXPECT_EQ(gacha->probList[1].rare, 4);
    EXPECT_TRUE(gacha->isCheckGet);
    EXPECT_EQ(data->getGachaInfo("resi"), nullptr) << "an empty name matched";
    EXPECT_EQ(data->getGachaInfoById(2)->name, "season");
    EXPECT_EQ(data->getGachaInfoByResidentId(70), gacha);
    EXPECT_EQ(data->getGachaInfoByResidentId(71), nullptr);

    data->setGachaTicketListInfo(
        parsed(R"([{"gacha_ticket_id": 5}, {"gacha_ticket_id": 6, "ticket_number": 10}])"));
    EXPECT_EQ(data->getGachaTickectListInfo(5)->ticketNumber, 1);
    EXPECT_EQ(data->getGachaTickectListInfo(6)->ticketNumber, 10);
}

TEST_F(GachaTableTest, KnowsWhatIsStillOfUse)
{
    EXPECT_EQ(data->getGachaInfoById(3)->getRareGrade(70), 1) << "the first product counts";
    EXPECT_EQ(data->getGachaInfoById(3)->getRareGrade(71), -1);
    EXPECT_TRUE(data->getGachaInfoById(3)->isEnableGacha()) << "items are always of use";
    EXPECT_FALSE(data->getGachaInfoById(1)->isEnableGacha());

    data->setResidents(parsed(R"([{"resident_id": 7, "max_grade": 5}])"));
    int level = 0;
    data->residentLevel = [&level](int) { return level; };
    GachaInfo gacha;
    gacha.probList = {{.type = "RESIDENT", .id = 8}};
    EXPECT_FALSE(gacha.isEnableGacha()) << "nobody knows this resident";
    gacha.probList.push_back({.type = "RESIDENT", .id = 7});
    EXPECT_TRUE(gacha.isEnableGacha());
    level = 4;
    EXPECT_TRUE(gacha.isEnableGacha());
    level = 5;
    EXPECT_FALSE(gacha.isEnableGacha());
    data->residentLevel = [](int) { return 0; };
}

TEST_F(GachaTableTest, TellsWhenThereIsNews)
{
    EXPECT_FALSE(data->existNewEventGacha());
    events.offered = {2};
    EXPECT_TRUE(data->existNewEventGacha());
    events.offered = {};
    events.replacements = {{1, 3}};
    EXPECT_TRUE(data->existNewEventGacha());

    Clock::hold(1'000'000'000);
    EXPECT_EQ(data->getGachaRefreshNeedTime(), 0);
    events.periods[2] = {{1500, 2000}};
    EXPECT_EQ(data->getGachaRefreshNeedTime(), 1500);
    events.periods[2].push_back({500, 1200});
    events.periods[2].push_back({500, 1000});
    EXPECT_EQ(data->getGachaRefreshNeedTime(), 1201);
}

} // namespace
