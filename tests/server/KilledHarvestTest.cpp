// The server's process is killed in the middle of a harvest, and starts again from its disk.
#include "server/Production.h"
#include "tests/server/ActionTest.h"

#include <csignal>
#include <thread>

#include <sys/wait.h>

namespace {

using namespace server;

constexpr int kField = 500001, kWheat = 100001;
// Ten swipes over 20 fields at 2 wheat each make 400 wheat.
constexpr int kSwipes = 10, kFieldsInSwipe = 20, kYield = 2;
/// Nobody can do more while his game tries to reach the server.
constexpr int kMostDeeds = 2220;

// A test sows, turns the harvests into posts and lets a child process answer them until it is
// killed. The parent then opens the same saved state and compares fields, wheat and confirmed
// replies.
class KilledHarvestTest : public ActionTest
{
protected:
    /// Ripe fields and an empty silo. Answers the actions that harvest them.
    std::vector<Json::Value> sow(int swipes)
    {
        return change([=, this](Player me) {
            me["status"]["level"] = 45;
            me["store_grades"]["SILO"] = 18;
            me.stores().set(kWheat, 0);
            // Sowing is repeated within one test, and fields left from an earlier round would be
            // counted by emptyFields.
            for (const Id field : me.farm().objects().idsWith("object_id", kField))
                me.farm().remove(field);

            const Time now = me.world().now();
            std::vector<Json::Value> harvests;
            for (int swipe = 0; swipe < swipes; ++swipe) {
                Json::Value data;
                for (int n = 0; n < kFieldsInSwipe; ++n) {
                    PlacedObject& field =
                        me.farm().place({.id = me.nextClientId(), .kind = kField, .placedAt = 1});
                    // The crop is started an hour in the past, so it can be gathered at once.
                    enqueue(me, field, me.nextClientId(), kWheat, now - 3600);
                    data["item_list"].append(record({{"map_object_client_action_id", field.id},
                                                     {"client_action_id", field.queue.front().id},
                                                     {"gather_time", now}}));
                }
                // The actions are only built here. Sending them is left to the test, which can
                // then send the very same ones twice.
                harvests.push_back(game.action("item_gather", engine::json::compact(data)));
            }
            return harvests;
        });
    }

    /// A process of its own answers the posts, and is killed so long after its first reply. Answers how many
    /// replies it has given.
    int answerUntilKilled(const std::vector<std::string>& posts, std::chrono::microseconds life)
    {
        // The server is closed before the fork, so that parent and child do not both hold it open.
        // The child starts its own, and the parent starts again only after the child is gone.
        server.reset();
        int replies[2];
        EXPECT_EQ(pipe(replies), 0);
        const pid_t process = fork();
        if (process == 0) {
            start();
            // A byte goes into the pipe only after its reply, so the count can fall short of what
            // was done but cannot exceed it.
            for (const std::string& post : posts)
                if (send(game, post)["error_code"] != 0 || write(replies[1], "!", 1) != 1)
                    _exit(1);
            // A child that has answered everything must wait for the signal; going on, it would
            // run the rest of the test a second time.
            pause();
        }
        // While the parent holds a writing end itself, the last read loop would never see the end
        // of the pipe.
        close(replies[1]);
        char mark = 0;
        // Waits for the first reply, which keeps the time the child needs to start out of its
        // life.
        int confirmed = static_cast<int>(read(replies[0], &mark, 1));
        std::this_thread::sleep_for(life);
        if (process > 0) {
            // SIGKILL cannot be caught, so the child gets no chance to save or close anything.
            kill(process, SIGKILL);
            int status = 0;
            waitpid(process, &status, 0);
            EXPECT_TRUE(WIFSIGNALED(status)) << "it has ended by itself";
        }
        // Bytes written before the death stay in the pipe; the loop ends when they are used up.
        while (read(replies[0], &mark, 1) == 1)
            ++confirmed;
        close(replies[0]);
        start();
        return confirmed;
    }

    std::int64_t wheat()
    {
        return change([](Player me) { return me.stores().count(kWheat); });
    }
    std::int64_t emptyFields()
    {
        return change([](Player me) {
            return std::ranges::count_if(me.farm().objects().idsWith("object_id", kField),
                                         [&](Id field) { return me.farm().object(field).queue.empty(); });
        });
    }
};

TEST_F(KilledHarvestTest, WhatWasConfirmedStaysAndWhatIsSentAgainCountsOnce)
{
    for (const int microseconds : {0, 300, 1000, 2500, 6000, 15'000}) {
        SCOPED_TRACE(microseconds);
        std::vector<std::string> posts;
        for (const Json::Value& harvest : sow(kSwipes))
            posts.push_back(batch({harvest}));
        const int confirmed = answerUntilKilled(posts, std::chrono::microseconds(microseconds));
        EXPECT_GE(confirmed, 1);
        // More fields may be empty than were confirmed, as the kill can fall between saving a
        // harvest and reporting it. Three replies mean at least 60 empty fields.
        EXPECT_GE(emptyFields(), confirmed * kFieldsInSwipe);
        EXPECT_EQ(wheat(), kYield * emptyFields());

        // Posts are answered in order, so the number confirmed is also the index of the first one
        // to repeat. That one may already have been carried out, and the total must still be 400.
        for (int unanswered = confirmed; unanswered < kSwipes; ++unanswered)
            send(game, posts[unanswered]);
        EXPECT_EQ(wheat(), kYield * kSwipes * kFieldsInSwipe);
        EXPECT_TRUE(server->takeRefusals().empty());
    }
}

TEST_F(KilledHarvestTest, OfTheLongestRequestAllIsDoneOrNothing)
{
    // The greeting gives the first reply, from which the time is measured, and makes the first
    // ping. The second ping stands at the end of the long request, so a count of 2 means that the
    // request went through to its last action.
    const std::string greeting = batch({game.action("ping")});
    // 2220 / 20 makes 111 swipes, all in one request.
    std::vector<Json::Value> actions = sow(kMostDeeds / kFieldsInSwipe);
    actions.push_back(game.action("ping"));
    const std::string request = batch(actions);
    const auto isDone = [this] { return player()["pings"] == 2; };
    for (const int milliseconds : {50, 200, 400}) {
        answerUntilKilled({greeting, request}, std::chrono::milliseconds(milliseconds));
        // Wheat comes from the first actions and the ping from the last; one without the other
        // would be a request half saved.
        EXPECT_EQ(wheat() > 0, isDone()) << "after " << milliseconds << " ms";
    }
    // Sent once more in case each kill came too early. If it was already done, the pings must
    // still be 2.
    EXPECT_EQ(send(game, request)["error_code"], 0);
    EXPECT_TRUE(isDone());
    EXPECT_FALSE(change([](Player me) { return me.stores().hasRoomFor(kWheat, kYield); }))
        << "what the silo could not take was refused alone";
}

} // namespace
