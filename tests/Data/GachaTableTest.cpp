/*
 * Checks which lotteries DataMgr offers, how they are looked up, whether one is still of use to
 * the player and when the list has news. The fixture loads five rows into the shared DataMgr for a
 * player in KR. The tests then change the running events, the provider or the clock and ask again.
 * The answers follow these changes without a new load of the rows, so the order of the steps
 * within a test matters.
 */
#include "Base/EnvMgr.h"
#include "Data/DataMgr.h"
#include "Data/GachaInfo.h"
#include "Data/ResidentInfo.h"
#include "engine/Json.h"
#include "tests/EngineTest.h"
#include "tests/SampleData.h"
#include "tests/SampleEvents.h"

namespace {

class GachaTableTest : public EngineTest
{
protected:
    GachaTableTest()
    {
        EnvMgr::instance()->countryCode = "KR";
        EnvMgr::instance()->serverTimeOffset = 0;
        EnvMgr::instance()->providerId = "GOOGLE";
        // Rows 3 and 1 pass for KR, one by an empty country set and one by a matching entry. Row 8
        // is for TW, and row 9 has its country as plain text instead of a list, which does not
        // match either. Row 2 is an event lottery and stays out until an event names it.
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

    std::vector<int> offered() const
    {
        std::vector<int> ids;
        for (int position = 0; position < data->getGachaInfoSize(); ++position)
            ids.push_back(data->getGachaInfo(position)->gachaId);
        return ids;
    }

    DataMgr* const data = DataMgr::instance();
    SampleEvents events;
};

using Ids = std::vector<int>;

TEST_F(GachaTableTest, OffersWhatRunsNowInItsOrder)
{
    EXPECT_EQ(offered(), (Ids{1, 3}));
    EXPECT_EQ(data->getGachaInfo(2), nullptr);
    EXPECT_EQ(data->getGachaInfo(-1), nullptr);
    events.add("GACHA_NEW", 1, R"({"gacha_id": 2})");
    EXPECT_EQ(offered(), (Ids{1, 2, 3}));
    // A replacement takes the place of the lottery it stands for: 1 turns into 3 at the front, so
    // 3 is listed twice.
    events.add("GACHA_CHANGE", 2, R"({"gacha_id": 1, "event_gacha_id": 3})");
    events.add("GACHA_CHANGE", 3, R"({"gacha_id": 2, "event_gacha_id": 3})");
    EXPECT_EQ(offered(), (Ids{3, 2, 3})) << "event lotteries are never replaced";
    EnvMgr::instance()->providerId = "GUEST";
    EXPECT_EQ(offered(), (Ids{3, 3})) << "guests lack the pictures";
}

TEST_F(GachaTableTest, FindsByNameNumberAndResident)
{
    // The given text has to contain the name from the table, whatever the case, so the shorter
    // "resi" below finds nothing. The empty name of lottery 1 would fit into every text and has to
    // be skipped.
    const GachaInfo* gacha = data->getGachaInfo("resident ticket");
    ASSERT_TRUE(gacha);
    EXPECT_EQ(gacha->gachaId, 3);
    EXPECT_EQ(gacha->price.kind, Price::Currency);
    EXPECT_EQ(gacha->probList.size(), 2U);
    // Products keep the order of the row; by order_seq the resident would come first.
    EXPECT_EQ(gacha->probList[1].rare, 4);
    EXPECT_TRUE(gacha->isCheckGet);
    EXPECT_EQ(data->getGachaInfo("resi"), nullptr) << "an empty name matched";
    EXPECT_EQ(data->getGachaInfoById(2)->name, "season");
    EXPECT_EQ(data->getGachaInfoByResidentId(70), gacha);
    EXPECT_EQ(data->getGachaInfoByResidentId(71), nullptr);

    data->setGachaTicketListInfo(
        parsed(R"([{"gacha_ticket_id": 5}, {"gacha_ticket_id": 6, "ticket_number": 10}])"));
    // A ticket row without a number counts as 1.
    EXPECT_EQ(data->getGachaTickectListInfo(5)->ticketNumber, 1);
    EXPECT_EQ(data->getGachaTickectListInfo(6)->ticketNumber, 10);
}

TEST_F(GachaTableTest, KnowsWhatIsStillOfUse)
{
    // The grade goes by id alone. Item 70 and resident 70 share the number, so the item's 1 is
    // found before the resident's 4.
    EXPECT_EQ(data->getGachaInfoById(3)->getRareGrade(70), 1) << "the first product counts";
    EXPECT_EQ(data->getGachaInfoById(3)->getRareGrade(71), -1);
    EXPECT_TRUE(data->getGachaInfoById(3)->isEnableGacha()) << "items are always of use";
    // Lottery 1 has no products at all, so there is nothing to win.
    EXPECT_FALSE(data->getGachaInfoById(1)->isEnableGacha());

    data->setResidents(parsed(R"([{"resident_id": 7, "max_grade": 5}])"));
    GachaInfo gacha;
    gacha.probList = {{.type = "RESIDENT", .id = 8}};
    EXPECT_FALSE(gacha.isEnableGacha()) << "nobody knows this resident";
    gacha.probList.push_back({.type = "RESIDENT", .id = 7});
    EXPECT_TRUE(gacha.isEnableGacha());
    EXPECT_TRUE(data->getResidentInfo(7)->gainsFromAnother(4));
    EXPECT_FALSE(data->getResidentInfo(7)->gainsFromAnother(5));
}

TEST_F(GachaTableTest, TellsWhenThereIsNews)
{
    EXPECT_FALSE(data->existNewEventGacha());
    events.add("GACHA_STEP_UP", 1, R"({"gacha_id": 2})");
    EXPECT_TRUE(data->existNewEventGacha());
    EnvMgr::instance()->providerId = "GUEST";
    EXPECT_FALSE(data->existNewEventGacha()) << "it is not offered to guests";
    EnvMgr::instance()->providerId = "GOOGLE";
    events.clear();
    events.add("GACHA_CHANGE", 2, R"({"gacha_id": 1, "event_gacha_id": 3})");
    EXPECT_TRUE(data->existNewEventGacha());

    events.clear();
    Clock::hold(1'000'000'000);
    EXPECT_EQ(data->getGachaRefreshNeedTime(), 0);
    events.add("GACHA_NEW", 3, R"({"gacha_id": 2})", 500, 1000);
    // With the clock held, a start 500 ahead is answered as 1500.
    EXPECT_EQ(data->getGachaRefreshNeedTime(), 1500);
    events.add("GACHA_CHANGE", 4, R"({"gacha_id": 1, "event_gacha_id": 2})", -500, 200);
    events.add("GACHA_LIMIT_COUNT", 5, R"({"gacha_id": 2})", -500, 0);
    // The nearest change wins: the running GACHA_CHANGE with its end 200 ahead gives 1201, less
    // than the 1500 from before. The GACHA_LIMIT_COUNT that ends at 0 does not pull the answer
    // lower.
    EXPECT_EQ(data->getGachaRefreshNeedTime(), 1201);

    // The new list has none of the lotteries that the events name, so just the NEW tag can make
    // news here, and it does so only if the player has reached the unlock level.
    for (const auto& [level, isOpen] : {std::pair{"0", true}, {"99", false}}) {
        data->setGachaList(parsed(std::string(R"([{"gacha_id": 9, "tag_category": "NEW", "unlock_level": )") +
                                  level + "}]"));
        EXPECT_EQ(data->existNewEventGacha(), isOpen) << level;
    }
}

} // namespace
