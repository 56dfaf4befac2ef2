// The social requests and replies, between the game and its server.
#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Comm/Comm.h"
#include "Farm/Stage.h"
#include "Social/PortraitMgr.h"
#include "Social/SocialMgr.h"
#include "Social/VisitButton.h"
#include "server/Actions.h"
#include "tests/FarmTest.h"

namespace {

// These ids belong to people in the server's world, so they have to agree with its data.
constexpr std::int64_t kUncle = 200, kMina = 201, kKofi = 202, kLotte = 203;
using Ids = std::vector<std::int64_t>;

class FriendsTest : public FarmTest
{
protected:
    // The farm is chosen here but not entered, so a test can still set up the phone, such as its
    // events, before enterFarm.
    FriendsTest() { phone.setFirstFarm("grown"); }

    static SocialMgr& people() { return *SocialMgr::instance(); }
    static Comm& comm() { return *Comm::instance(); }
    // Keeps the order of the list, so comparing with Ids checks the order as well as who is in it.
    static Ids idsOf(const auto& list)
    {
        Ids ids;
        for (const Person& one : list)
            ids.push_back(one.userId);
        return ids;
    }
    // Writes the block into the other player's own record on the server, to last 999 beyond its
    // present time. The game is not told and finds out from the next reply.
    void beBlockedBy(std::int64_t other)
    {
        server().use([&](server::World& world) {
            Json::Value topics;
            topics["contacts"]["blocks"][0] = server::record(
                {{"user_id", EnvMgr::instance()->userId}, {"unblock_time", world.now() + 999}});
            world.player(other).restore(topics);
        });
    }
};

TEST_F(FriendsTest, TheListsComeWithTheFarmAndOneThatFailsStillEndsTheWait)
{
    enterFarm();
    settle();
    EXPECT_EQ(idsOf(people().friends), (Ids{kUncle, kMina, kKofi})); // Mina follows back
    EXPECT_EQ(people().friends[0].type, FRIEND_UNCLE);
    EXPECT_EQ(people().friends[0].farmName, STR::get("UNCLE"));
    EXPECT_EQ(people().friends[2].farmName, "Kofi Hill");
    // The followers begin with an entry whose id is 0; it stays even when everyone else has gone,
    // as the blocking test shows.
    EXPECT_EQ(idsOf(people().followers), (Ids{0, kMina, kLotte}));
    EXPECT_EQ(idsOf(people().guests), Ids{kLotte});
    EXPECT_EQ(people().dailyMaxInvite, 20);

    // One refused request among several must still be counted as finished, or the loading sign
    // would stay. The helpers' list keeps Kofi.
    server().refuseNext("helper_get");
    Stage::g_stage->requestSocialListAll();
    EXPECT_TRUE(Stage::g_stage->isPacketLoadingVisible());
    settle();
    EXPECT_FALSE(Stage::g_stage->isPacketLoadingVisible());
    EXPECT_EQ(idsOf(people().helpers), Ids{kKofi});
}

TEST_F(FriendsTest, BlockingAndUnfollowingReachTheServer)
{
    enterFarm();
    Stage::g_stage->openBlockUI();
    settle();
    EXPECT_EQ(idsOf(people().unblocked), (Ids{kMina, kLotte}));
    // Lotte is made a helper and a guest first, so that blocking her has something to remove from
    // both lists.
    people().insertHelper(kLotte, "Lotte", 1, false, "");
    people().insertGuest(kLotte, "Lotte", 1, false, "");
    people().block(kMina);
    people().block(kLotte);
    EXPECT_FALSE(people().getHelperById(kLotte) || people().getGuestById(kLotte));
    people().unblock(kMina);
    // Gathers copies of the lists and their totals, so that the state before the restart can be
    // compared with the one after it.
    const auto state = [] {
        return std::tuple(idsOf(people().blocked), people().blockedTotal, idsOf(people().unblocked),
                          people().unblockedTotal, idsOf(people().followers));
    };
    // Taken before any reply is awaited, so this is what the game works out by itself. Mina,
    // blocked and then unblocked, is in neither list and no longer follows. After the restart the
    // server's lists must say the same.
    const auto foreseen = state();
    EXPECT_EQ(foreseen, std::tuple(Ids{kLotte}, 1, Ids{}, 0, Ids{0}));
    people().unregistFollowing(kKofi);
    settle();

    restart();
    Stage::g_stage->openBlockUI();
    settle();
    EXPECT_EQ(state(), foreseen);
    EXPECT_EQ(idsOf(people().following), (Ids{kUncle, kMina}));
}

TEST_F(FriendsTest, WhoHasBlockedThePlayerCannotBeFollowedAndIsDroppedAtAVisit)
{
    enterFarm();
    beBlockedBy(kLotte);
    // Put up by hand, to see that the refusal takes the loading sign down again.
    Stage::g_stage->showPacketLoading();
    comm().followingAdd(kLotte);
    untilShown(STR::get("BLOCK_CANNOT_FOLLOW"));
    EXPECT_FALSE(Stage::g_stage->isPacketLoadingVisible());

    beBlockedBy(kKofi);
    comm().getUserHome(kKofi, false);
    // The visit itself is what tells the game of the block, and Kofi must then vanish from the
    // friends.
    until("he is no friend", [] { return !people().getFriendById(kKofi); });
}

TEST_F(FriendsTest, TheVisitButtonLeadsToANeighbourWhosePortraitComesFromTheServer)
{
    // Has to come before the farm is entered. The two friends invited below make up the 2 that is
    // checked at the end.
    phone.setEvents("FRIEND_INVITE");
    enterFarm();
    comm().friendInvite({"friend_teo", "friend_wren"});
    settle();
    restart();
    const auto addButton = [](std::int64_t user) {
        const auto button = VisitButton::createFromUIFile();
        button->userId = user;
        button->setPosition({280, 200});
        Stage::g_stage->addChild(button, 99);
        return button;
    };
    // This button leads to the player's own farm, where he already is, so a tap must start no
    // loading.
    const auto first = addButton(EnvMgr::instance()->userId);
    tap("lbl_visit");
    EXPECT_FALSE(Stage::g_stage->isPacketLoadingVisible() || Stage::g_stage->isLoading());
    // A new button takes the old one off the stage, so no two stand there together.
    addButton(kMina);
    EXPECT_FALSE(first->parent());
    wait(1);
    picture("visit-button");
    tap("lbl_visit");
    until("her farm", [] { return EnvMgr::instance()->homeUserId == kMina && shows("other_portrait"); });
    const auto* face = static_cast<Picture*>(node("other_portrait"));
    // Her portrait has arrived once the texture's name lies in the portrait folder under the
    // writable path; until then another picture may be shown.
    until("her face",
          [&] { return face->texture()->name().starts_with(Files::writablePath() + "portrait/"); });
    wait(3);
    picture("visit-mina");
    EXPECT_EQ(people().dailyInvited, 2); // his own, not hers
}

TEST_F(FriendsTest, TheChosenPictureIsKept)
{
    enterFarm();
    settle();
    PortraitMgr* portraits = PortraitMgr::instance();
    for (const PortraitItem& item : portraits->profileImages)
        EXPECT_TRUE(Files::exists(portraits->getPortrait("img_" + std::to_string(item.id)))) << item.id;
    for (const std::int64_t figure : {100, 101, 200})
        EXPECT_TRUE(Files::exists(portraits->getPortrait(figure))) << figure;
    // Numbers without a picture, below and above the range, give null.
    EXPECT_FALSE(portraits->getPortraitItem(-1) || portraits->getPortraitItem(9));

    portraits->chosenImageId = portraits->getPortraitItem(2)->id;
    // Saved twice with the same choice; the count below shows that a single request went out.
    portraits->selectImageSave(false);
    portraits->selectImageSave(false);
    settle();
    EXPECT_EQ(std::ranges::count(server().actions(), "choice_my_profile_image"), 1);
    restart();
    // Item 2 has the file numbered 0003, so the file numbers run one ahead of the items here.
    EXPECT_EQ(static_cast<Picture*>(node("portrait"))->texture(), Textures::load("profile_0003_icon.png"));
}

/// Notes the requests that later features will answer.
struct Listening
{
    // The handler keeps the request's data as compact JSON under its name and replies with an
    // empty list. It holds a pointer to this object, which must therefore outlive the handler.
    server::NamedAction note(const char* name)
    {
        return {name, [this](const server::Call& call) {
                    heard[call.name] = json::compact(call.data);
                    return server::record({{"result_list", Json::arrayValue}});
                }};
    }

    // Declared before actions on purpose of order: members are destroyed in reverse, so the map
    // outlives the handlers that write to it.
    std::map<std::string, std::string> heard;
    server::ReplaceActions actions{note("ranking_get"), note("guest_book_get"), note("guest_book_write"),
                                   note("guest_book_delete"), note("guest_book_read")};
};

// As the first base, Listening is built before FarmTest and destroyed after it, so the handlers
// are there for the fixture's whole life.
class SocialRequestsTest : protected Listening, public FarmTest
{
};

TEST_F(SocialRequestsTest, NestedRequestsHaveTheirForm)
{
    enterFarm();
    Comm* comm = Comm::instance();
    // An empty list of books and a negative picture are turned down at once, with false.
    EXPECT_FALSE(comm->guestBookRead({}) || comm->profileImgChoice(-1));
    // Read once, before the requests are made. The expected times match only while serverNow still
    // gives the same value.
    const std::string now = std::to_string(EnvMgr::instance()->serverNow());
    const std::string me = std::to_string(EnvMgr::instance()->userId);
    comm->rankingGet(0, 50, 12);
    comm->guestBookGet(5, 77);
    comm->guestBookWrite(5, "HELLO", 3);
    comm->guestBookDelete(5, 9);
    comm->guestBookRead({1, 2});
    settle();
    // Opens two objects that are closed in the loop below. Keys are expected in alphabetical
    // order, as JsonCpp writes them, whatever the order in which they were set.
    const std::string book = R"({"guest_book":{)";
    const std::map<std::string, std::string> expected{
        {"ranking_get", R"({"data":{"count":50,"event_id":12,"start":0)"},
        {"guest_book_get", book + R"("oldest_book_id":77,"user_id":5)"},
        {"guest_book_write", book + R"("msg_id":"HELLO","sticker_id":3,"user_id":5,"write_time":)" + now},
        {"guest_book_delete", book + R"("book_id":9,"delete_time":)" + now + R"(,"user_id":5)"},
        {"guest_book_read", book + R"("book_id_list":[1,2],"read_time":)" + now + R"(,"user_id":)" + me}};
    // Adds the two closing braces and the line's end: the deletion becomes
    // {"guest_book":{"book_id":9,"delete_time":…,"user_id":5}}. A request that never arrived
    // leaves an empty text and fails here.
    for (const auto& [name, data] : expected)
        EXPECT_EQ(heard[name], data + "}}\n");
}

} // namespace
