/*
 * Checks the bookkeeping of SocialMgr without server or farm: how people are entered, ordered,
 * counted and found. Tests fill the shared instance through the insert and regist calls and
 * compare the ids that come out. Someone may stand in several lists at once, so much depends on
 * how these agree: following and followers together decide who is mutual, and calls for help are
 * gathered from more than one list.
 */
#include "Social/SocialMgr.h"
#include "tests/EngineTest.h"

namespace {

using Ids = std::vector<std::int64_t>;

class SocialMgrTest : public EngineTest
{
protected:
    // Enters the person among the followed and the friends alike; for a known id it updates what
    // is there.
    void befriend(std::int64_t id, int level, bool isHelp = false, std::int64_t helpTime = 0)
    {
        people.registFollowing("", id, "Farm", level, isHelp, helpTime, "");
    }
    static Ids idsOf(const auto& list)
    {
        Ids ids;
        for (const Person& one : list)
            ids.push_back(one.userId);
        return ids;
    }

    SocialMgr& people = *SocialMgr::instance();
};

TEST_F(SocialMgrTest, FriendsStandByUncleFollowingBackAndLevelAndMoveOnlyWhenSorted)
{
    people.insertFollower(4, "", 1, false, "");
    for (const auto& [id, level] : {std::pair(1, 10), {2, 30}, {3, 10}, {4, 2}, {200, 1}})
        befriend(id, level);
    EXPECT_EQ(idsOf(people.friends), (Ids{200, 4, 2, 1, 3}));

    // Now 2 has sunk to level 5 and 3 follows back, but nobody moves until the sort. Then come 3
    // and 4, who follow back, by level, and behind them 1 with level 10 and 2 with 5.
    befriend(2, 5);
    people.insertFollower(3, "", 10, false, "");
    EXPECT_EQ(idsOf(people.friends), (Ids{200, 4, 2, 1, 3}));
    people.sortFriendsList();
    EXPECT_EQ(idsOf(people.friends), (Ids{200, 3, 4, 1, 2}));
    befriend(2, 40);
    people.sortFriendsList();
    EXPECT_EQ(idsOf(people.friends), (Ids{200, 3, 4, 2, 1}));
    EXPECT_EQ(idsOf(people.following), (Ids{1, 2, 3, 4, 200}));
}

TEST_F(SocialMgrTest, MutualFollowsCanBeLeftOut)
{
    befriend(1, 1);
    befriend(2, 1);
    // 9 is entered twice and listed once, and the list comes out ordered by id. True in the calls
    // below leaves out 2, who is followed as well.
    for (const int id : {9, 2, 0, 9})
        people.insertFollower(id, "", 1, false, "");
    EXPECT_EQ(idsOf(people.followers), (Ids{0, 2, 9}));
    EXPECT_EQ(people.getFollowingCount(false), 2);
    EXPECT_EQ(people.getFollowingCount(true), 1);
    EXPECT_TRUE(people.getFollowingById(2, false) && !people.getFollowingById(2, true));
    EXPECT_TRUE(people.getFollowerById(2, false) && !people.getFollowerById(2, true));
    EXPECT_EQ(people.getFollowerByIndex(1, true)->userId, 9);
    // 3 lies just past the end of the full list and also past the shorter one without 2, which
    // holds 0 and 9.
    for (const int index : {-1, 3})
        EXPECT_FALSE(people.getFollowerByIndex(index, true) || people.getFollowerByIndex(index, false));
}

TEST_F(SocialMgrTest, TheArrowsFindTheNextFarm)
{
    EXPECT_FALSE(people.getLeftFriend(1, 7, 10) || people.getRightFriend(1, 7, 10));
    for (const auto& [id, level] : {std::pair(200, 3), {1, 30}, {2, 20}, {3, 10}, {4, 5}})
        befriend(id, level);
    const struct
    {
        // A shown farm that is not in the list, here 99, is placed by the player's level: 15 falls
        // between 2 with level 20 and 3 with level 10. At an equal level the friend counts as
        // right of him, so 20 gives 1 and 2.
        int shown, playerLevel, left, right;
    } cases[] = {{2, 15, 1, 3},  {3, 15, 2, 200}, {4, 15, 3, 1},   {200, 15, 3, 1}, {1, 15, 4, 2},
                 {99, 15, 2, 3}, {99, 20, 1, 2},  {99, 0, 4, 200}, {99, 50, 4, 1},  {99, 6, 3, 200}};
    for (const auto& [shown, playerLevel, left, right] : cases) {
        EXPECT_EQ(people.getLeftFriend(shown, 7, playerLevel)->userId, left) << shown << " " << playerLevel;
        EXPECT_EQ(people.getRightFriend(shown, 7, playerLevel)->userId, right) << shown << " " << playerLevel;
    }
}

TEST_F(SocialMgrTest, CallsForHelpCountOnceEachAndTheNewestComesFirst)
{
    // A guest who calls for help is not counted.
    people.insertGuest(8, "", 1, true, "");
    EXPECT_FALSE(people.getHelpRequestedExist());
    people.insertHelper(5, "", 1, true, "");
    people.insertFollower(6, "", 1, true, "");
    people.insertFollower(1, "", 1, true, "");
    // 1 already calls as a follower and now as a friend too, which makes one call with the time
    // 100. 2 with 300 goes before him, and 6 and 5, without a time, come last.
    befriend(1, 9, true, 100);
    befriend(2, 1, true, 300);
    befriend(3, 1);
    Ids order;
    // Goes one past the count on purpose, where the answer is -1.
    for (int i = 0; i <= people.getHelpRequestedCount(); ++i)
        order.push_back(people.getHelpRequestedIdByIndex(i));
    EXPECT_EQ(order, (Ids{2, 1, 6, 5, -1}));

    people.resolveHelpRequest(1);
    EXPECT_FALSE(people.getHelpRequestedById(1) || people.getFollowingById(1, false)->isHelp);
    EXPECT_EQ(people.getHelpRequestedCount(), 3);
}

TEST_F(SocialMgrTest, AKnownNameAndAHigherCountOfInvitationsStay)
{
    people.insertUnblocked("", 7, "Old", 1, "");
    EXPECT_EQ(people.getFarmName(7, "New"), "Old");
    people.clear();
    EXPECT_EQ(people.getFarmName(7, "New"), "New");
    // Told 2 after 3 it stays at 3, so a late, lower answer can't undo a count; 0 is taken and
    // starts it afresh.
    for (const auto& [told, kept] : {std::pair(3, 3), {2, 3}, {0, 0}}) {
        people.setDailyInvited(told);
        EXPECT_EQ(people.dailyInvited, kept);
    }
}

} // namespace
