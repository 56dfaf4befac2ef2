/*
 * Checks when an answer is used and when its question is put again, if deeds or news come between
 * the two. The fixture plays the game's part: it notes each action under a rising serial, then has
 * the answer judged by the serial of its question. The two halves of a verdict are independent, so
 * "appliedagain" means that the answer is used now and a fresh one is still wanted.
 */
#include "Comm/Questions.h"

#include <gtest/gtest.h>

namespace {

class QuestionsTest : public testing::Test
{
protected:
    std::int64_t send(const char* action)
    {
        Json::Value body;
        body["name"] = action;
        body["serial"] = ++m_serial;
        questions.note({CommAction::find(action), "address", body});
        return m_serial;
    }
    /// What becomes of the answer: "applied", "again", both or nothing.
    std::string verdict(std::int64_t serial, bool isWithheld = false)
    {
        const Questions::Verdict verdict = questions.judge(serial, isWithheld);
        return std::string(verdict.isApplied ? "applied" : "") + (verdict.again ? "again" : "");
    }
    /// As the game does, until the answer counts.
    std::string answerTo(const char* question, std::initializer_list<const char*> deedsMeanwhile = {})
    {
        // The question takes its serial before the deeds are noted, so they count as done while it
        // was under way.
        const std::int64_t asked = send(question);
        for (const char* deed : deedsMeanwhile)
            send(deed);
        return verdict(asked);
    }

    Questions questions;

private:
    std::int64_t m_serial = 0;
};

TEST_F(QuestionsTest, OnlyADeedThatTheAnswerCoversMakesItLate)
{
    const struct
    {
        const char *question, *deed;
        bool isCovered;
    } cases[] = {
        {"mail_get", "mail_take_attach", true},     {"mail_get", "item_gather", false},
        {"user_currency_get", "item_gather", true}, {"user_currency_get", "user_tutorial_step_set", false},
        {"achieve_get", "order_deliver", true},     {"order_get", "order_delete", true},
        {"order_get", "order_npc_delete", false},   {"roadshop_get", "roadshop_item_lock", false},
        {"roadshop_get", "roadshop_buy", true},     {"helper_get", "object_tree_help", false},
        {"delivery_get", "delivery_employ", true},  {"daily_mission_get", "mystery_object_reward_get", true},
        {"object_get", "object_unlock", true}};
    for (const auto& [question, deed, isCovered] : cases) {
        SCOPED_TRACE(testing::Message() << question << " and " << deed);
        // A late first answer may still be applied, as the next test shows. This one uses up that
        // exception, so that the cases see the ordinary rule.
        answerTo(question); // the first of the session
        EXPECT_EQ(answerTo(question), "applied");
        EXPECT_EQ(answerTo(question, {deed}), isCovered ? "again" : "applied");
        // The deed of the step before is older than this question, so it no longer makes the
        // answer late.
        EXPECT_EQ(answerTo(question), "applied");
    }
}

TEST_F(QuestionsTest, WhoNeverRestsGetsHisListsButNoOldWallet)
{
    // The first late list is better than none and is shown. The second is not, since the player
    // already has one.
    EXPECT_EQ(answerTo("achieve_get", {"item_gather"}), "appliedagain");
    EXPECT_EQ(answerTo("achieve_get", {"item_gather"}), "again");
    EXPECT_EQ(answerTo("user_currency_get", {"item_gather"}), "again") << "it came with the farm";

    // Another farm begins, so its first late list is applied again, though the farm before has had
    // its own.
    send("user_home_get");
    EXPECT_EQ(answerTo("order_get", {"order_deliver"}), "appliedagain");
    send("user_home_get");
    EXPECT_EQ(answerTo("order_get", {"order_deliver"}), "appliedagain") << "this farm has its own";
}

TEST_F(QuestionsTest, NobodyAsksAboutAFarmThatHeHasLeft)
{
    answerTo("roadshop_get");
    EXPECT_EQ(answerTo("roadshop_get", {"roadshop_buy", "user_home_get"}), "applied");
    EXPECT_FALSE(questions.judged()) << "a refusal stands";
    // Mail is still asked for after the move, unlike the roadside shop of the farm he left.
    EXPECT_EQ(answerTo("mail_get", {"mail_take_attach", "user_home_get"}), "appliedagain");
    EXPECT_TRUE(questions.about(CommTopic::Market).empty());
}

TEST_F(QuestionsTest, WhatOthersDoCountsForTheirFarmOnly)
{
    answerTo("roadshop_get"), answerTo("achieve_get");
    // Both questions are under way when the news comes. It touches the market alone, so the
    // achievements stay good.
    const std::int64_t stand = send("roadshop_get"), counts = send("achieve_get");
    questions.noteNews(CommTopic::Market);
    EXPECT_EQ(verdict(stand), "again");
    EXPECT_EQ(verdict(counts), "applied");
    EXPECT_EQ(answerTo("roadshop_get"), "applied");
}

TEST_F(QuestionsTest, AWithheldAnswerIsAskedForAgainButNotForEver)
{
    // A question is repeated twice when its answers are withheld. The third time it is given up,
    // so a server that keeps failing is not asked without end.
    for (const char* expected : {"again", "again", ""})
        EXPECT_EQ(verdict(send("achieve_get"), true), expected);
    // A deed is never put again on its own, as that might do it twice.
    const std::int64_t deed = send("order_delete");
    EXPECT_EQ(verdict(deed, true), "applied") << "the handler hears that it gets nothing";
    answerTo("order_get"), answerTo("mail_get"), answerTo("achieve_get");
    // Three answered questions and a deed came before, and just the question about orders is
    // found, with the body it was sent with.
    const auto about = questions.about(CommTopic::Orders);
    ASSERT_EQ(about.size(), 1u);
    EXPECT_EQ(about[0].body["name"], "order_get");
}

} // namespace
