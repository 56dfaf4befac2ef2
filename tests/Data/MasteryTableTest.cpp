/*
 * Checks three small tables of DataMgr: mastery grades, rewarded ads and predicted catches. The
 * tables belong to a shared DataMgr that outlives a test, so the fixture empties them when it is
 * destroyed. Between them the tests show that new ad settings and a new prediction replace the old
 * ones instead of adding to them.
 */
#include "Data/DataMgr.h"
#include "Data/MasteryTemplate.h"
#include "Data/Object.h"
#include "tests/EngineTest.h"
#include "tests/SampleData.h"

namespace {

class MasteryTableTest : public EngineTest
{
protected:
    ~MasteryTableTest() override
    {
        data->setMasteryTemplate({});
        data->setADRewardInfo({});
        data->resetPredictFish();
    }

    DataMgr* data = DataMgr::instance();
};

TEST_F(MasteryTableTest, RibbonsRaiseTheGrade)
{
    data->setMasteryTemplate(parsed(R"([{"template_id": 7, "grade_info": [
        {"grade": 1, "need_ribon_count": 5},
        {"grade": 2, "need_ribon_count": 10, "bonus_type": "ITEM_MAKE_TIME", "bonus_value": -10,
         "reward": [{"type": "CURRENCY", "id": 1, "value": 3}]}]}])"));
    ASSERT_TRUE(data->getMasteryTemplate(7));
    EXPECT_EQ(data->getMasteryTemplate(7)->grades[1].rewards[0].value, 3);

    struct Case
    {
        int masteryId, grade, ribbons;
        bool isRaised;
    };
    // The next grade sets the need: from grade 0 it is 5 and from grade 1 it is 10, so 9 ribbons
    // are too few there. Grade 2 is the last, and mastery 0 means none, so 99 ribbons change
    // nothing in either case.
    for (const auto& [masteryId, grade, ribbons, isRaised] :
         {Case{7, 0, 5, true}, {7, 1, 9, false}, {7, 1, 10, true}, {7, 2, 99, false}, {0, 0, 99, false}}) {
        Object object;
        object.masteryId = masteryId;
        object.masteryGrade = grade;
        object.ribbonCount = ribbons;
        EXPECT_EQ(data->checkAndUpgradeMastery(&object), isRaised);
        EXPECT_EQ(object.masteryGrade, grade + isRaised);
        // A raise uses up the ribbons. In both raised cases they match the need exactly, so
        // nothing is left over.
        EXPECT_EQ(object.ribbonCount, isRaised ? 0 : ribbons);
    }
    EXPECT_FALSE(data->checkAndUpgradeMastery(nullptr));
    // Mastery 0 and a null object are turned away without a complaint; only the question for
    // template 8 is logged.
    EXPECT_EQ(linesWith("MasteryTemplate not found!"), 0);
    EXPECT_FALSE(data->getMasteryTemplate(8));
    EXPECT_EQ(linesWith("MasteryTemplate not found!"), 1);
}

TEST_F(MasteryTableTest, NewAdSettingsReplaceTheOldOnes)
{
    data->setADRewardInfo(parsed(R"([{"rewarded_ad_type": "ORDER_MASS", "daily_count": 1}])"));
    data->setADRewardInfo(parsed(R"([
        {"rewarded_ad_type": "MAIL", "daily_count": 2, "country_set": ["KR", "JP", "XX"], "device_set": "ANDROID"},
        {"rewarded_ad_type": "MAIL", "daily_count": 3}, {"rewarded_ad_type": "PARADE"}])"));
    // ORDER_MASS is gone with the old settings and the unknown PARADE is skipped. Of the two MAIL
    // rows the first one counts, with its 2.
    ASSERT_EQ(data->m_adRewardInfos.size(), 1u);
    const stADRewardBaseInfo& mail = data->m_adRewardInfos.at(AD_REWARD_MAIL);
    EXPECT_EQ(mail.dailyCount, 2);
    // Each known country sets one bit, here 4 + 32 = 36, and the unknown XX adds none. The device
    // is plain text instead of a list, so its set stays empty.
    EXPECT_EQ(mail.countrySet.bits(), 36);
    EXPECT_EQ(mail.deviceSet.bits(), 0);
}

TEST_F(MasteryTableTest, APredictionReplacesTheOneBefore)
{
    data->addPredictFish(4, parsed(R"([{"type": "ITEM", "id": 1, "value": 1}, {"type": "ITEM", "id": 2}])"));
    data->addPredictFish(4, parsed(R"([{"type": "FISH", "id": 5000000000, "value": 1}])"));
    ASSERT_TRUE(data->getPredictFish(4));
    ASSERT_EQ(data->getPredictFish(4)->size(), 1u);
    // The id is larger than 32 bits can hold and has to arrive whole.
    EXPECT_EQ(data->getPredictFish(4)->front().id, 5'000'000'000);
    EXPECT_EQ(data->getPredictFish(4)->front().type, "ITEM") << "the fisher brings nothing else";
    EXPECT_FALSE(data->getPredictFish(5));
    // Predictions for the mine are kept apart from those for fish, even under the same number.
    EXPECT_FALSE(data->getPredictMine(4));
}

} // namespace
