// Who follows, helps, visits and blocks whom, and the pictures by which players know each other.
#include "server/Social.h"

#include "server/Actions.h"
#include "server/Agenda.h"
#include "server/Events.h"
#include "server/History.h"
#include "server/HouseVisits.h"
#include "server/Mail.h"
#include "server/Orders.h"
#include "server/Session.h"
#include "server/Texts.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <utility>

namespace server {
namespace {

// Keeps the ties between players in one Contacts state for each of them: follows, helpers,
// visitors, blocks, invitations and likes. The lists are mostly reached through contactsOf, which
// drops departed players and ended blocks on the way, so no timer has to clean up. A follow is
// stored on both sides, and link and unlink change the two together after follow has made its
// checks. A neighbour's visit runs later, as an errand that getFollowers plans.
constexpr const char* kUsers = "user_list";
constexpr const char* kUnclesName = "5"; // among the characters
constexpr const char* kInvitations = "FRIEND_INVITE";
/// The stand-ins for the providers have one face for all their users.
constexpr const char* kAccountPicture = "/images/account.png";
constexpr Time kBlockSeconds = 30 * kDay;
constexpr Time kNeighboursPause = 15 * 60;
constexpr int kSociableLevel = 5;
constexpr int kPage = 20;
constexpr int kPointsOfThanks = 10;
constexpr std::string_view kCodePrefix = "TM";
// Two codes, since follow checks two limits: this one concerns the player who follows, the next
// the farm he has chosen.
constexpr int kFollowsTooMany = 60009;
constexpr int kHasTooManyFollowers = 60010;

// Holds while the time is before endsAt. At that very second contactsOf erases it.
struct Block
{
    Id user = 0;
    Time endsAt = 0;

    void fields(auto&& field)
    {
        field("user_id", user);
        field("unblock_time", endsAt);
    }
};

struct Contacts
{
    static constexpr const char* kTopic = "contacts";

    std::vector<Id> following, followers;
    // Filled by putFirst, which keeps them free of duplicates and within their limits.
    std::vector<Id> helpers, visitors; ///< the latest first
    std::vector<Block> blocks;         ///< the same
    // When set, follow also links the other way, unless the follower blocks this player.
    bool followsBack = false;          ///< as sample neighbours do
    std::vector<std::string> invited;  ///< in the event of that id
    // The event to which the invited belong. When another begins, beginInvitations empties the
    // list.
    int invitationEvent = 0;
    Time dayOfInvitations = 0;
    // Means something only together with the day above, so read it through invitationsToday.
    int invitations = 0; ///< on that day
    Time dayOfLikes = 0;
    // May still hold names of an older day, until the next like clears it.
    std::vector<Id> liked;  ///< on that day
    // Lets each farm count once in the history of the helper. It is not pruned, so a farm stays
    // counted after its owner has left.
    std::vector<Id> helped; ///< ever
    // True while a visit is planned, so that asking for the followers again plans no second one.
    bool expectsNeighbour = false;

    // A new field must be named here too, or whoever walks the fields will miss it.
    void fields(auto&& field)
    {
        field("following", following);
        field("followers", followers);
        field("helpers", helpers);
        field("visitors", visitors);
        field("blocks", blocks);
        field("follows_back", followsBack);
        field("invited", invited);
        field("invitation_event", invitationEvent);
        field("invite_day", dayOfInvitations);
        field("invite_count", invitations);
        field("like_day", dayOfLikes);
        field("liked", liked);
        field("helped", helped);
        field("expects_neighbour", expectsNeighbour);
    }
};

int factor(World& world, const char* name)
{
    return json::number(world.data().section("base/factor_list"), name);
}

bool has(const auto& list, const auto& value)
{
    return std::ranges::find(list, value) != list.end();
}

/// Without those who have left the game, and without blocks that have run out.
Contacts& contactsOf(Player player)
{
    World& world = player.world();
    Contacts& contacts = player.state<Contacts>();
    // This changes the stored lists themselves, so a call may shorten a list that somebody is
    // still walking through.
    for (auto* ids : {&contacts.following, &contacts.followers, &contacts.helpers, &contacts.visitors})
        std::erase_if(*ids, [&](Id id) { return !world.hasPlayer(id); });
    std::erase_if(contacts.blocks, [&](const Block& block) {
        return block.endsAt <= world.now() || !world.hasPlayer(block.user);
    });
    return contacts;
}

// Puts the id in front, without a duplicate. With 7, 3, 9 and a limit of 3, noting 9 gives 9, 7,
// 3; noting 4 after that gives 4, 9, 7, and 3 is dropped.
void putFirst(std::vector<Id>& ids, Id id, int most)
{
    std::erase(ids, id);
    ids.insert(ids.begin(), id);
    // A limit of 0 empties the list, the new id included.
    ids.resize(std::min(ids.size(), static_cast<std::size_t>(most)));
}

// The data of the call is the bare id. Refusing the player himself here spares follow, like and
// block that check.
Player namedIn(const Call& call)
{
    const Player other = call.world.player(json::integer(call.data));
    require(other.id() != call.player.id(), kForbidden, "That is the player himself.");
    return other;
}

// --- The lists: a player gets only his own, whoever the request names --------------------------------------

Json::Value entryOf(Player player)
{
    const Json::Value info = infoOf(player);
    Json::Value entry = record({{"level", player.level()}});
    for (const char* key : {"user_id", "mid", "nickname", "img_url", "is_help", "help_time"})
        entry[key] = info[key];
    return entry;
}

// Takes the ids by value, so the loop is not disturbed if building an entry prunes the stored
// list.
Json::Value entriesOf(World& world, std::vector<Id> ids)
{
    Json::Value entries(Json::arrayValue);
    for (const Id id : ids)
        entries.append(entryOf(world.player(id)));
    return entries;
}

// Makes one action for any of the id lists. The key is kept as a bare pointer until the request
// comes, so it has to be a literal or live as long.
NamedAction list(const char* name, const char* key, std::vector<Id> Contacts::*ids)
{
    return once(name, [=](const Call& call) {
        return record({{key, entriesOf(call.world, contactsOf(call.player).*ids)}});
    });
}

Json::Value getFollowing(const Call& call)
{
    // A copy, since the uncle is only shown: he is put first in the reply and is never stored as
    // followed.
    std::vector<Id> ids = contactsOf(call.player).following;
    if (call.world.hasPlayer(kUncle))
        ids.insert(ids.begin(), kUncle);
    return record({{"following_list", entriesOf(call.world, ids)}});
}

// --- Following ---------------------------------------------------------------------------------------------

void link(Player follower, Player followed)
{
    // Each side is added only where it is missing, so linking twice changes nothing.
    if (auto& following = contactsOf(follower).following; !has(following, followed.id()))
        following.push_back(followed.id());
    if (auto& followers = contactsOf(followed).followers; !has(followers, follower.id()))
        followers.push_back(follower.id());
}

// Ends one direction only. If the other follows back, that tie stays.
void unlink(Player follower, Player followed)
{
    std::erase(contactsOf(follower).following, followed.id());
    std::erase(contactsOf(followed).followers, follower.id());
}

/// Nobody follows those who have left the game.
void unfollow(const Call& call)
{
    // Asked before namedIn looks the player up. contactsOf drops the ids of the departed anyway.
    if (call.world.hasPlayer(json::integer(call.data)))
        unlink(call.player, namedIn(call));
}

// Following the uncle, or somebody already followed, succeeds without a change. Otherwise nothing
// is linked until the block and both limits have been checked.
void follow(Player player, Player other)
{
    World& world = player.world();
    if (other.id() == kUncle || has(contactsOf(player).following, other.id()))
        return;
    // Only a block by the other side refuses. If the player himself blocks the other, he may still
    // follow, but is not followed back.
    require(!blocks(other, player.id()), kForbidden, "SOCIAL_FOLLOWING_BLOCKED");
    // The game counts the uncle among the followed, and asks while that count is not above the limit.
    require(std::ssize(contactsOf(player).following) < factor(world, "SOCIAL_MAX_FOLLOWING_COUNT"),
            kFollowsTooMany, "He follows as many as he may.");
    // Were the limit 50, a farm with 49 followers would take one more and a farm with 50 none.
    require(followerCountOf(other) < factor(world, "SOCIAL_MAX_FOLLOWER_COUNT"), kHasTooManyFollowers,
            "That farm has as many followers as it may.");
    link(player, other);
    if (contactsOf(other).followsBack && !blocks(player, other.id()))
        link(other, player);
}

/// Of somebody whom the player may follow.
std::optional<Player> ownerOfCode(const Call& call)
{
    std::string code = call.text("friend_code");
    // So tm12 is read as TM12. The letter is taken as unsigned because toupper must not be given a
    // negative value.
    std::ranges::transform(code, code.begin(), [](unsigned char letter) { return std::toupper(letter); });
    // Stays 0 if the prefix is missing, no number follows or the number is too big, and 0 is
    // refused below.
    Id id = 0;
    if (code.starts_with(kCodePrefix))
        std::from_chars(code.data() + kCodePrefix.size(), code.data() + code.size(), id);
    if (id == call.player.id() || id == 0 || !call.world.hasPlayer(id))
        return std::nullopt;
    const Player owner = call.world.player(id);
    // Reading the number is lenient: TM12X and TM012 both give 12. Comparing with the owner's real
    // code turns them away.
    return friendCodeOf(owner) == code && !blocks(owner, call.player.id()) && endOfAccount(owner) == 0
               ? std::optional(owner)
               : std::nullopt;
}

Json::Value checkCode(const Call& call)
{
    const auto owner = ownerOfCode(call);
    // A wrong code, the player's own, and that of somebody who blocks him get the same answer, so
    // a block does not show.
    if (!owner)
        return record({{"frend_txt", "FIND_FRIEND_RESULT_FAILED"}});
    // The uncle is not in the stored list, so he has to be named here to count as followed.
    const bool isFollowed = owner->id() == kUncle || has(contactsOf(call.player).following, owner->id());
    return record({{"frend_txt", isFollowed ? "FIND_FRIEND_RESULT_OVERLAP" : "FIND_FRIEND_RESULT_TEXT"},
                   {"picture_url", pictureOf(*owner)},
                   {"display_name", json::text((*owner)["nickname"])},
                   {"friend_code", friendCodeOf(*owner)}});
}

void followByCode(const Call& call)
{
    // Checks the code anew, whatever checkCode has answered before.
    const auto owner = ownerOfCode(call);
    require(owner.has_value(), kUnknown, "Nobody has this code.");
    follow(call.player, *owner);
}

/// Those who are not in the game yet. Everybody knows the same.
const Json::Value& friendsOutside(World& world)
{
    return world.data().section("platform_friends");
}

/// The game tells of as much when it hears that the invitation is out.
void thankForInviting(Player player)
{
    Goods thanks = Goods::read(
        json::member(player.world().data().section("base/json_factor_list"), "EVENT_FRIEND_INVITE_REWARD"));
    // Only these types grow with the event. The product is cut to a whole number: 5 at a rate of
    // 1.5 gives 7.
    if (thanks.type == "CURRENCY" || thanks.type == "ETC")
        thanks.amount = static_cast<std::int64_t>(rewardUpRate(player.world(), "FRIEND_INVITE", thanks.id) *
                                                  static_cast<float>(thanks.amount));
    sendMail(player, MailText::Invitation, thanks);
}

/// Each event invites everybody anew.
void beginInvitations(Player player)
{
    const auto event = countingEvent(player.world(), kInvitations);
    Contacts& contacts = contactsOf(player);
    // The exchange stores the new id and hands back the old. Going from event 7 to 8 clears the
    // list once; the next call finds 8 and keeps it. Between events nothing changes, so the last
    // list stays.
    if (event && std::exchange(contacts.invitationEvent, event->id) != event->id)
        contacts.invited.clear();
}

/// Each counts once, whenever the game asks again.
Json::Value invite(const Call& call)
{
    const std::string mid = json::text(call.data);
    call.world.data().row("platform_friends", "mid", mid);
    beginInvitations(call.player);
    Contacts& contacts = contactsOf(call.player);
    // Answered before the event is looked at, so a repeated request succeeds even after its end,
    // and earns no second thanks.
    if (has(contacts.invited, mid))
        return record({{"mid", mid}});
    require(countingEvent(call.world, kInvitations).has_value(), kNotNow, "Nobody is invited now.");
    // Must be read before the day is stamped below. Afterwards yesterday's count would pass for
    // today's and go on growing.
    contacts.invitations = invitationsToday(call.player) + 1;
    contacts.dayOfInvitations = call.world.now() / kDay;
    contacts.invited.push_back(mid);
    // Both counts already include this invitation. With a daily limit of 5 the fifth passes and
    // the sixth is refused.
    require(contacts.invitations <= factor(call.world, "SOCIAL_DAILY_MAX_FRIEND_INVITE_COUNT") &&
                std::ssize(contacts.invited) <= factor(call.world, "SOCIAL_MAX_FRIEND_INVITE_COUNT"),
            kNotNow, "He has invited as many as he may.");
    countForEvents(call.player, kInvitations);
    thankForInviting(call.player);
    return record({{"mid", mid}});
}

Json::Value getInvited(const Call& call)
{
    // First, so that nobody is still marked as invited from an earlier event.
    beginInvitations(call.player);
    const std::vector<std::string>& invited = contactsOf(call.player).invited;
    Json::Value people(Json::arrayValue);
    // Each person is a copy, because the section is shared by all players and must not take on one
    // player's marks.
    for (Json::Value person : friendsOutside(call.world)) {
        person["img_url"] = call.world.setup.address + json::text(person, "img_url");
        person["invited"] = has(invited, json::text(person, "mid"));
        people.append(person);
    }
    return record({{"mid_list", toJson(invited)},
                   {"friend_list", people},
                   {"daily_invite_count", invitationsToday(call.player)}});
}

// --- Likes, and neighbours who drop in ---------------------------------------------------------------------

/// Once a day counts. A game that is open over midnight cannot know when that begins.
void like(Player player, Player other)
{
    if (likesToday(player, other.id()))
        return;
    Contacts& contacts = player.state<Contacts>();
    // Only the first like of a new day clears the list, for the exchange then returns an older
    // day.
    if (const Time today = player.world().now() / kDay; std::exchange(contacts.dayOfLikes, today) != today)
        contacts.liked.clear();
    contacts.liked.push_back(other.id());
    // The total belongs to the one who is liked, and the memory of the day to the one who likes.
    Json::Value& profile = other["profile"];
    const std::int64_t count = json::integer(profile, "like_count") + 1;
    profile["like_count"] = count;
}

/// One of the sample neighbours looks at the farm, likes it, and follows it from now on.
void dropIn(Player host)
{
    World& world = host.world();
    // Cleared before the early return below, so that another visit can be planned even if nobody
    // could come this time.
    contactsOf(host).expectsNeighbour = false;
    std::vector<Id> ids = world.sampleNeighbours();
    std::erase_if(ids, [&](Id id) { return id == kUncle || blocks(host, id); });
    if (ids.empty())
        return;
    const Player guest = world.player(world.lots("visits").anyOf(ids));
    noteVisitor(host, guest);
    noteHouseVisitor(host, guest);
    // Adds nothing if the same guest has been here and liked the farm today.
    like(guest, host);
    // At a full farm the guest still visits and likes, but does not follow.
    if (followerCountOf(host) < factor(world, "SOCIAL_MAX_FOLLOWER_COUNT"))
        link(guest, host);
}

const Errand kDropIn{"neighbour_drops_in", dropIn};

/// The game asks whenever the player comes home: neighbours come to those who play.
Json::Value getFollowers(const Call& call)
{
    Contacts& contacts = contactsOf(call.player);
    // The level is tested first, so the flag stays unset for beginners. After that the exchange
    // sets it and tells whether a visit was already planned.
    if (call.player.level() >= kSociableLevel && !std::exchange(contacts.expectsNeighbour, true))
        kDropIn.plan(call.player, call.world.now() + kNeighboursPause);
    return record({{"follower_list", entriesOf(call.world, contacts.followers)}});
}

// --- Blocking ----------------------------------------------------------------------------------------------

template <class Element>
Json::Value page(const Call& call, const char* key, std::vector<Element> all, const auto& entry)
{
    // A negative start counts as 0. One beyond the end gives an empty page, still with the full
    // count.
    const int from = std::max(json::number(json::member(call.data, "data"), "from"), 0);
    Json::Value entries(Json::arrayValue);
    // Of 45 entries, starting from 40 gives the last five, and starting from 0 gives the first
    // twenty.
    for (auto i = static_cast<std::size_t>(from); i < all.size() && entries.size() < kPage; ++i)
        entries.append(entry(all[i]));
    return record({{key, entries}, {"all_count", static_cast<int>(all.size())}});
}

Json::Value getBlocked(const Call& call)
{
    return page(call, "blocked_list", contactsOf(call.player).blocks, [&](const Block& block) {
        Json::Value entry = entryOf(call.world.player(block.user));
        entry["unblock_time"] = block.endsAt;
        return entry;
    });
}

Json::Value getUnblocked(const Call& call)
{
    // The followers are those whom he may want to block. block cuts that tie, so whoever is
    // blocked leaves this list.
    return page(call, "unblocked_list", contactsOf(call.player).followers,
                [&](Id id) { return entryOf(call.world.player(id)); });
}

// Does not bring back the follow that block has cut. An id that is not blocked changes nothing.
void unblock(const Call& call)
{
    std::erase_if(contactsOf(call.player).blocks,
                  [id = json::integer(call.data)](const Block& block) { return block.user == id; });
}

void block(const Call& call)
{
    const Player other = namedIn(call);
    // Blocking somebody again replaces the old entry, so there is one for each person, and its
    // time starts anew.
    unblock(call);
    // Only the other stops following. The player may go on following the one he blocks.
    unlink(other, call.player);
    std::erase(contactsOf(call.player).helpers, other.id());
    std::erase(contactsOf(call.player).visitors, other.id());
    std::vector<Block>& all = contactsOf(call.player).blocks;
    all.insert(all.begin(), {other.id(), call.world.now() + kBlockSeconds});
}

Json::Value checkBlock(const Call& call)
{
    const Json::Value& asked = json::member(call.data, "block_check_list");
    Json::Value answers(Json::arrayValue);
    for (const Json::Value& user : json::list(asked, kUsers)) {
        const Player other = call.world.player(json::integer(user));
        // Tells whether that user blocks the one who asks, not the reverse.
        answers.append(record({{"user_id", other.id()}, {"block_check", blocks(other, call.player.id())}}));
    }
    return record({{"flags", json::number(asked, "flags")}, {"block_check_list", answers}});
}

// --- Pictures ----------------------------------------------------------------------------------------------

const Json::Value& packagedPictures(World& world)
{
    return world.data().section("profile_images");
}

void choosePicture(const Call& call)
{
    const int number = call.number("choice_img_id");
    // Only numbers from the packaged list are taken, since the number becomes part of the stored
    // name.
    require(has(fromJson<std::vector<int>>(packagedPictures(call.world)), number), kUnknown,
            "There is no such picture.");
    call.player["img_url"] = "img_" + std::to_string(number);
}

Json::Value getAccountPicture(const Call& call)
{
    return record({{"img_url", call.world.setup.address + kAccountPicture}});
}

const AddActions kActions{
    once("following_get", getFollowing),
    once("follower_get", getFollowers),
    list("helper_get", "helper_list", &Contacts::helpers),
    list("visitor_get", "visitor_list", &Contacts::visitors),
    each("following_add", kUsers, [](const Call& call) { follow(call.player, namedIn(call)); }),
    each("following_delete", kUsers, unfollow),
    once("following_friend_code_check", checkCode),
    once("following_friend_code_add", followByCode),
    each("user_like", kUsers, [](const Call& call) { like(call.player, namedIn(call)); }),
    each("friend_invite", "mid_list", invite),
    once("friend_invited_get", getInvited),
    once("blocked_get", getBlocked),
    once("unblocked_get", getUnblocked),
    each("block_add", kUsers, block),
    each("block_delete", kUsers, unblock),
    once("block_check", checkBlock),
    once("profile_image_list_get",
         [](const Call& call) {
             return record({{"img_list", packagedPictures(call.world)}});
         }),
    once("choice_my_profile_image", choosePicture),
    once("user_my_koravel_profile_image_get", getAccountPicture),
    once("use_3rdParty_profile_image", [](const Call& call) { call.player["img_url"] = kAccountPicture; }),
};

} // namespace

std::string nameFor(Player reader, Id id, const std::string& nickname)
{
    return id == kUncle ? textFor(reader, "characters", kUnclesName) : nickname;
}

std::string pictureOf(Player player)
{
    const std::string picture = json::text(player["img_url"]);
    // A leading slash marks a path on this server, such as the account picture, and gets the
    // address now rather than when it is stored. Names like img_7 pass unchanged.
    return picture.starts_with('/') ? player.world().setup.address + picture : picture;
}

std::string friendCodeOf(Player player)
{
    return std::string(kCodePrefix) + std::to_string(player.id());
}

int followerCountOf(Player player)
{
    // Counted after the pruning, so those who have left take up no room under the limit.
    return static_cast<int>(contactsOf(player).followers.size());
}

int invitationsToday(Player player)
{
    const Contacts& contacts = player.state<Contacts>();
    return contacts.dayOfInvitations == player.world().now() / kDay ? contacts.invitations : 0;
}

bool blocks(Player player, Id other)
{
    // The first player is the one who blocks. An ended block no longer counts, as contactsOf has
    // erased it.
    return std::ranges::count(contactsOf(player).blocks, other, &Block::user) > 0;
}

bool isOfferedTo(Player player, Player stranger)
{
    // A block in either direction hides them from each other.
    return player.id() != stranger.id() && endOfAccount(stranger) == 0 && !blocks(player, stranger.id()) &&
           !blocks(stranger, player.id());
}

std::vector<Id> whomFollows(Player player)
{
    // Without the uncle, whom only getFollowing adds.
    return contactsOf(player).following;
}

std::vector<Id> followersOf(Player player)
{
    return contactsOf(player).followers;
}

bool likesToday(Player player, Id other)
{
    const Contacts& contacts = player.state<Contacts>();
    // The day has to be compared too, because the list may be that of an older day.
    return contacts.dayOfLikes == player.world().now() / kDay && has(contacts.liked, other);
}

bool isSampleNeighbour(Player player)
{
    return has(player.world().sampleNeighbours(), player.id());
}

void noteHelper(Player owner, Player helper)
{
    if (helper.id() == owner.id())
        return;
    // A block keeps the helper off the owner's list, but his help still counts in his own history
    // below.
    if (!blocks(owner, helper.id()))
        putFirst(contactsOf(owner).helpers, helper.id(), factor(owner.world(), "SOCIAL_MAX_HELPER_COUNT"));
    if (std::vector<Id>& helped = helper.state<Contacts>().helped; !has(helped, owner.id())) {
        helped.push_back(owner.id());
        countInHistory(helper, Tally::FarmsHelped);
    }
}

void noteVisitor(Player owner, Player visitor)
{
    if (visitor.id() == owner.id() || blocks(owner, visitor.id()))
        return;
    putFirst(contactsOf(owner).visitors, visitor.id(), factor(owner.world(), "SOCIAL_MAX_VISITOR_COUNT"));
    // Counts repeated visits as well, while the list above names each visitor once.
    countInHistory(owner, Tally::Visitors);
}

void thankHelper(Player owner, Id helperId)
{
    if (!owner.world().hasPlayer(helperId))
        return;
    // Sample neighbours get no mail, nor does a helper who blocks the owner, and the points go
    // with it.
    if (const Player helper = owner.world().player(helperId);
        !isSampleNeighbour(helper) && !blocks(helper, owner.id()))
        sendMail(helper, MailText::ThanksForHelp, Goods::of(Currency::FriendshipPoint, kPointsOfThanks),
                 {.from = owner.id(), .params = {json::text(owner["nickname"])}});
}

} // namespace server
