// The roadside stands and their adverts. The sample neighbours take part: they offer the goods of
// sample/wares.json, and buy what costs no more than it is worth.
#include "server/Market.h"

#include "server/Actions.h"
#include "server/Agenda.h"
#include "server/Deeds.h"
#include "server/History.h"
#include "server/Session.h"
#include "server/Social.h"

#include <algorithm>

namespace server {
namespace {

// Names the list both in the requests that act on listings and in the answer of get.
constexpr const char* kListings = "item_list";
// With these three the game takes back what it did, and goes on.
constexpr int kAlreadySold = 50004;
// Given when the slot is empty, when it holds another listing by now, and when somebody else's
// lock is on it.
constexpr int kOutOfReach = 50010;
constexpr int kListedTooMuch = 50021;

// How long a sold box stays on a neighbour's stand before restock puts new goods in its slot.
constexpr Time kRestockSeconds = 600;
constexpr int kMostInABox = 10;
constexpr int kAskedPercent = 150; // of the usual price, by the neighbours
// A limit for the whole board: what the real players fill of it is no longer free for the
// neighbours.
constexpr std::size_t kAdvertsOnBoard = 36;

/// Who may have an advert running, so that the board need not ask every player.
struct Advertisers
{
    static constexpr const char* kTopic = "advertisers";

    // placeAdvert adds an id once, and pinUp takes it out when it finds no running advert. In
    // between the list may name players whose adverts have lapsed or sold.
    std::vector<Id> ids;

    void fields(auto&& field) { field("user_list", ids); }
};

// --- Prices and people -------------------------------------------------------------------------------------

std::int64_t itemFigure(const World& world, int item, const char* key)
{
    return json::integer(world.data().row("base/item", "item_id", item), key);
}

// The price in the data is for one piece, so three pieces at 7 come to 21.
std::int64_t usualPrice(const World& world, int item, int count)
{
    return itemFigure(world, item, "market_price_default") * count;
}

// The top price in the data is for a full box of ten, and a smaller box gets its share, rounded
// down. It never falls below the usual price or below 1. With a top price of 36, three pieces give
// 108 / 10 = 10; if one piece usually costs 4, the limit is 12 instead.
std::int64_t highestPrice(const World& world, int item, int count)
{
    return std::max({itemFigure(world, item, "market_price_max") * count / kMostInABox,
                     usualPrice(world, item, count), std::int64_t{1}});
}

// An item that no level unlocks counts as open from level 1.
int levelOf(const World& world, int item)
{
    const auto& rows = world.data().rows("base/unlock_user_level", "target_id", item);
    return rows.empty() ? 1 : json::number(rows.front().get(), "user_level");
}

// The factor is the name of a figure in the game's data, which holds the price in gems.
void payGems(const Call& call, const char* factor)
{
    call.player.pay({Goods::of(Currency::Gem, call.world.data().factor(factor))});
}

// The ids of the sample neighbours. One that is in the wares but has no player in this world is
// left out, so the list can be empty.
std::vector<Id> traders(World& world)
{
    std::vector<Id> ids;
    for (const Json::Value& row : world.data().section("wares"))
        if (const Id id = json::integer(row, "user_id"); world.hasPlayer(id))
            ids.push_back(id);
    return ids;
}

// An advert time of 0 means that there was none. With a life of 100 seconds, an advert of 1000
// still runs at 1099 and is over at 1100. A sale ends it at once.
bool isAdvertised(World& world, const Listing& listing)
{
    return !listing.isSold && listing.advertisedAt != 0 &&
           world.now() - listing.advertisedAt < world.data().factor("ROAD_SHOP_AD_LIVE_TIME");
}

/// For all who look at the farm but the one who did it.
void tell(Player owner, const char* news, const Listing& listing, Id doer)
{
    Json::Value entry = toJson(listing);
    entry["result"] = true;
    owner.world().push({owner.id(), news, record({{"result_list", toJson(std::vector{entry})}}), doer});
}

// Hands over no coins: the price stays with the listing until the owner collects it. The news goes
// out last, because it carries the listing with the buyer already filled in.
void markSold(Player owner, Listing& listing, Player buyer)
{
    listing.isSold = true;
    listing.soldAt = owner.world().now();
    listing.buyer = buyer.id();
    listing.buyerName = json::text(buyer["nickname"]);
    listing.buyerPicture = pictureOf(buyer);
    tell(owner, "roadshop_buy_sync", listing, buyer.id());
}

// --- The sample neighbours ---------------------------------------------------------------------------------

void restock(Player owner, Stand& stand, const Json::Value& wares)
{
    World& world = owner.world();
    const Time now = world.now();
    // Only sold boxes make room. One sold at 1000 is gone from 1600 on, while an unsold one stays
    // however old it is.
    std::erase_if(stand.listings, [now](const Listing& listing) {
        return listing.isSold && now >= listing.soldAt + kRestockSeconds;
    });
    // Each ware has its own slot: slot 1 offers the first entry, slot 2 the second, and so on.
    stand.slots = static_cast<int>(wares.size());
    for (int slot = 1; slot <= stand.slots; ++slot) {
        // A box sold a short while ago still holds its slot, so that visitors see it as sold.
        if (std::ranges::count(stand.listings, slot, &Listing::slot) > 0)
            continue;
        const int item = json::number(world.data().row("base/item", "item_code", wares[slot - 1]), "item_id");
        // Gives two to five pieces.
        const int count = 2 + world.lots("stands").below(4);
        // The price is rounded down: three pieces at 7 are usually 21, and 21 * 150 / 100 makes
        // 31.
        stand.listings.push_back(
            {.id = owner.newServerId(),
             .slot = slot,
             .item = item,
             .count = count,
             .price = static_cast<int>(usualPrice(world, item, count) * kAskedPercent / 100),
             .level = levelOf(world, item),
             .listedAt = now});
    }
    // Comes after the filling, so that new boxes get their advert too. A lapsed one starts again,
    // which keeps the unsold goods of the neighbours on the billboard.
    for (Listing& listing : stand.listings)
        if (!listing.isSold && !isAdvertised(world, listing))
            listing.advertisedAt = now;
}

// The earlier of two times, so an advert can only bring the visit forward. With delays of 300 and
// 60, a box listed at 1000 and advertised at 1100 is visited at 1160; advertised at 1290, it is
// still visited at 1300.
Time neighbourComesAt(const Listing& listing)
{
    const Time passingBy = listing.listedAt + Stand::kNeighboursDelay;
    return listing.advertisedAt == 0
               ? passingBy
               : std::min(passingBy, listing.advertisedAt + Stand::kNeighboursDelayAfterAdvert);
}

// Declared ahead because the errand needs the function, and the function plans the same errand
// again.
void goShopping(Player owner);
const Errand kGoShopping{"market_shopping", goShopping};

void goShopping(Player owner)
{
    // Looks at the whole stand and not just at the box for which the errand was planned. Boxes
    // that are not due are passed over, and a second errand for the same box finds it sold.
    World& world = owner.world();
    const std::vector<Id> buyers = traders(world);
    const Time now = world.now();
    // A box at exactly the usual price is bought, and one coin more leaves it for real players.
    // Without neighbours there is nobody to draw, which is why that is asked first.
    for (Listing& listing : standOf(owner).listings) {
        if (buyers.empty() || listing.isSold || now < neighbourComesAt(listing) ||
            listing.price > usualPrice(world, listing.item, listing.count))
            continue;
        // Somebody is looking at this box. The neighbour comes back when the lock runs out instead
        // of buying it from under him.
        if (now < listing.lock.endsAt)
            kGoShopping.plan(owner, listing.lock.endsAt);
        else
            markSold(owner, listing, world.player(world.lots("buyers").anyOf(buyers)));
    }
}

// --- Finding a listing -------------------------------------------------------------------------------------

Player ownerOf(const Call& call)
{
    return call.world.player(call.integer("user_id"));
}

Listing& listingOf(const Call& call, Player owner)
{
    // Reads the stand as it is and not through standOf, which would restock a neighbour's stand in
    // the middle of an action.
    std::vector<Listing>& listings = owner.state<Stand>().listings;
    // The slot alone is not enough: it may have been cleared and filled again since the game saw
    // it. The id tells the old box from the new one.
    const auto found = std::ranges::find(listings, call.number("slot"), &Listing::slot);
    require(found != listings.end() && found->id == call.integer("client_action_id"), kOutOfReach,
            "This is on the stand no more.");
    return *found;
}

/// One that the player may act on now.
Listing& openListingOf(const Call& call, Player owner)
{
    Listing& listing = listingOf(call, owner);
    // Asked before the lock, so that a sold box is reported as sold even while somebody's lock is
    // on it.
    require(!listing.isSold, kAlreadySold, "This is sold.");
    require(listing.lock.admits(call.player.id(), call.world.now()), kOutOfReach,
            "Somebody else is at this listing.");
    return listing;
}

Json::Value get(const Call& call)
{
    // The entry is the bare id of the stand's owner. Going through standOf restocks a neighbour's
    // stand before it is shown.
    const Player owner = call.world.player(json::integer(call.data));
    const Stand& stand = standOf(owner);
    return record({{"user_id", owner.id()},
                   {"max_slot_count", Stand::kMostSlots},
                   {"slot_count", stand.slots},
                   {kListings, toJson(stand.listings)}});
}

void lock(const Call& call)
{
    const Player owner = ownerOf(call);
    openListingOf(call, owner).lock.take(call.player.id(), owner.id(), call.world.now());
}

/// What has gone meanwhile is not locked either.
void unlock(const Call& call)
{
    // Looks for the id alone and refuses nothing, unlike listingOf.
    for (Listing& listing : ownerOf(call).state<Stand>().listings)
        if (listing.id == call.integer("client_action_id"))
            listing.lock.release(call.player.id(), call.world.now());
}

// Takes the coins from the buyer and gives him the goods. The owner gets nothing here; his coins
// come with collect.
void buy(const Call& call)
{
    const Player owner = ownerOf(call);
    require(owner.id() != call.player.id(), kForbidden, "Nobody buys from himself.");
    Listing& listing = openListingOf(call, owner);
    // The level was written into the listing when it was put up, so it need not be looked up
    // again.
    require(call.player.level() >= listing.level, kNotNow, "His level is too low for this.");
    // Room is asked for before the coins are taken.
    require(call.player.stores().hasRoomFor(listing.item, listing.count), kNoRoom, "The store is full.");
    call.player.pay({Goods::of(Currency::Coin, listing.price)}, call.shortfall());
    call.player.credit({Goods::item(listing.item, listing.count)});
    noteArrival(call.player, listing.listedAt);
    markSold(owner, listing, call.player);
    if (owner.id() != kUncle)
        countDeed(call.player, {"ROADSHOP_BUY_COUNT"});
}

// --- The owner ---------------------------------------------------------------------------------------------

/// With the counts of the present day.
Stand& ownStand(const Call& call)
{
    // The actions that come through here thereby share this level check.
    require(call.player.level() >= Stand::kLevel, kNotNow, "The market is not open to him yet.");
    Stand& stand = call.player.state<Stand>();
    if (call.world.hasCome(stand.dayEndsAt)) {
        // Rounds up to the next full day. At 3.4 days the division gives 3 and the day ends at 4;
        // at exactly 4 it ends at 5. The larger of the two times keeps the end from moving
        // backwards.
        stand.dayEndsAt = (std::max(call.world.now(), stand.dayEndsAt) / kDay + 1) * kDay;
        stand.listedToday = stand.resetsToday = 0;
    }
    return stand;
}

// Serves both a new listing and one already on the stand. The advert belongs to the listing, but
// the wait for the next one belongs to the stand.
void placeAdvert(const Call& call, Listing& listing, Time at)
{
    Stand& stand = ownStand(call);
    require(call.world.hasCome(stand.nextAdvertAt), kNotNow, "The next advert is not free yet.");
    listing.advertisedAt = at;
    // Counts from the later time, so an advert dated a little early does not shorten the wait.
    // With a wait of 300 and the next advert free at 1000, one at 1200 gives 1500, and one dated
    // 990 gives 1300.
    stand.nextAdvertAt =
        std::max(at, stand.nextAdvertAt) + call.world.data().factor("ROAD_SHOP_AD_WAIT_TIME");
    std::vector<Id>& advertisers = call.world.state<Advertisers>().ids;
    if (std::ranges::count(advertisers, call.player.id()) == 0)
        advertisers.push_back(call.player.id());
}

void list(const Call& call)
{
    Stand& stand = ownStand(call);
    Listing listing{.id = call.integer("client_action_id"),
                    .slot = call.number("slot"),
                    .item = call.number("item_id"),
                    .count = call.number("item_count"),
                    .price = call.number("item_price"),
                    .level = levelOf(call.world, call.number("item_id")),
                    .listedAt = call.startTime("reg_time")};
    require(listing.slot >= 1 && listing.slot <= stand.slots, kUnknown, "The stand has no such slot.");
    // The slot must be free because a slot holds one box. The id must be new because unlock finds
    // a box by its id alone.
    require(std::ranges::none_of(
                stand.listings,
                [&](const Listing& other) { return other.slot == listing.slot || other.id == listing.id; }),
            kNotNow, "This slot or id is taken.");
    require(listing.count >= 1 && listing.count <= kMostInABox, kMalformed, "A box holds one to ten.");
    require(listing.price >= 1 && listing.price <= highestPrice(call.world, listing.item, listing.count),
            kMalformed, "This price is out of range.");
    require(++stand.listedToday <= Stand::kListingsPerDay, kListedTooMuch, "He has listed enough for today.");
    call.player.noteClientId(listing.id);
    // The goods leave the store now. Neither collect nor throwOut gives them back.
    call.player.pay({Goods::item(listing.item, listing.count)});
    // Must come before the listing is added: the stand gets a copy, and an advert time set later
    // would not reach it.
    if (call.flag("is_ad"))
        placeAdvert(call, listing, listing.listedAt);
    stand.listings.push_back(listing);
    countDeed(call.player, {"ROADSHOP_REGISTER_COUNT"});
    tell(call.player, "roadshop_register_sync", listing, call.player.id());
    // Without this errand no neighbour would come to this box on his own account.
    kGoShopping.plan(call.player, neighbourComesAt(listing));
}

void advertise(const Call& call)
{
    Listing& listing = openListingOf(call, call.player);
    placeAdvert(call, listing, call.startTime("reg_time"));
    // Placing the advert ends the owner's own hold on the box, so that others can get at it.
    listing.lock.release(call.player.id(), call.world.now());
    // The visit may now be due sooner than the one planned when the box was listed.
    kGoShopping.plan(call.player, neighbourComesAt(listing));
}

void clearSlot(Player owner, const Listing& listing)
{
    // Told first, while the listing still exists.
    tell(owner, "roadshop_delete_sync", listing, owner.id());
    // The slot number is copied, because the listing is itself an element of the list and is
    // overwritten or destroyed while the list closes up.
    std::erase_if(owner.state<Stand>().listings,
                  [slot = listing.slot](const Listing& other) { return other.slot == slot; });
}

void collect(const Call& call)
{
    const Listing& listing = listingOf(call, call.player);
    require(listing.isSold, kNotNow, "Nobody has bought this.");
    // The price must be read before clearSlot, after which the reference leads nowhere.
    call.player.credit({Goods::of(Currency::Coin, listing.price)});
    countInHistory(call.player, Tally::StandIncome, listing.price);
    clearSlot(call.player, listing);
}

void throwOut(const Call& call)
{
    // A sold box is refused here, so its coins cannot be thrown out with it.
    const Listing& listing = openListingOf(call, call.player);
    payGems(call, "ROAD_SHOP_GEM_TO_DELETE_ITEM");
    clearSlot(call.player, listing);
}

void endAdvertWait(const Call& call)
{
    payGems(call, "ROAD_SHOP_GEM_TO_FLASH_AD");
    // Zero lies in the past, so placeAdvert finds the next advert free at once.
    ownStand(call).nextAdvertAt = 0;
}

void addSlot(const Call& call)
{
    require(++ownStand(call).slots <= Stand::kMostSlots, kNotNow, "The stand has all its slots.");
    payGems(call, "ROAD_SHOP_GEM_TO_EXPAND_SLOT");
}

// --- The billboard -----------------------------------------------------------------------------------------

std::vector<Json::Value> advertsOf(Player seller, Player reader)
{
    std::vector<Json::Value> adverts;
    Json::Value info;
    // Runs over a copy, so that nothing called on the way can change the list under the loop.
    for (const Listing& listing : std::vector(standOf(seller).listings)) {
        if (!isAdvertised(seller.world(), listing))
            continue;
        // Put together only once a running advert is found, then used for the seller's other
        // adverts as well.
        if (info.isNull())
            info = infoOf(seller);
        adverts.push_back(record({{"item_id", listing.item},
                                  {"item_count", listing.count},
                                  {"item_price", listing.price},
                                  {"item_level", listing.level},
                                  {"user_id", seller.id()},
                                  {"nickname", nameFor(reader, seller.id(), json::text(info["nickname"]))},
                                  {"img_url", info["img_url"]},
                                  {"is_help", info["is_help"]}}));
    }
    return adverts;
}

/// Adds adverts of these sellers, drawn by chance, while the board has room.
void pinUp(Json::Value& board, Player reader, std::vector<Id> sellers)
{
    // The sellers come as a copy, because the loop below may erase ids from the very list that
    // readBoard passes in.
    World& world = reader.world();
    // Swaps a random element to the end and takes it off, so nothing is drawn twice. The pile must
    // not be empty, which both loops check.
    const auto draw = [&lots = world.lots("adverts")](auto& pile) {
        std::swap(lots.anyOf(pile), pile.back());
        auto drawn = std::move(pile.back());
        pile.pop_back();
        return drawn;
    };
    std::vector<Json::Value> adverts;
    // Stops asking sellers once there is enough. With 30 adverts on the board, two sellers with 4
    // and 5 make 39 and end the loop; six of these nine are then drawn.
    while (!sellers.empty() && board.size() + adverts.size() < kAdvertsOnBoard) {
        const Id id = draw(sellers);
        const std::vector<Json::Value> his =
            world.hasPlayer(id) ? advertsOf(world.player(id), reader) : std::vector<Json::Value>();
        // Whoever has no running advert leaves the list until he places one. One who is merely not
        // offered to this reader stays, since others may see him.
        if (his.empty())
            std::erase(world.state<Advertisers>().ids, id);
        else if (isOfferedTo(reader, world.player(id)))
            adverts.insert(adverts.end(), his.begin(), his.end());
    }
    while (!adverts.empty() && board.size() < kAdvertsOnBoard)
        board.append(draw(adverts));
}

/// Real players come first.
Json::Value readBoard(const Call& call)
{
    const Stand& stand = ownStand(call);
    Json::Value board(Json::arrayValue);
    pinUp(board, call.player, call.world.state<Advertisers>().ids);
    pinUp(board, call.player, traders(call.world));
    return record(
        {{"daily_billboard_reset_use_count", stand.resetsToday},
         {"next_price_reset_time", stand.dayEndsAt},
         {"refresh_time", call.world.now() + call.world.data().factor("ROAD_SHOP_AD_LIST_REFRESH_TIME")},
         {"ad_item_list", board}});
}

Json::Value resetBoard(const Call& call)
{
    const MasterData& data = call.world.data();
    // The price rises with each reset of the day: with 5 at first and 2 more each time, it is 5,
    // 7, 9. ownStand clears the count first if a new day has begun.
    call.player.pay({Goods::of(Currency::Gem, data.factor("BILLBOARD_RESET_DEFAULT_GEM") +
                                                  data.factor("BILLBOARD_RESET_GEM_INCREMENT") *
                                                      ownStand(call).resetsToday++)});
    return readBoard(call);
}

const AddActions kActions{each("roadshop_get", "user_list", get, "roadshop_list"),
                          each("roadshop_item_lock", kListings, lock),
                          each("roadshop_item_unlock", kListings, unlock),
                          each("roadshop_buy", kListings, buy),
                          each("roadshop_buy_cost", kListings, buy),
                          each("roadshop_register", kListings, list),
                          each("roadshop_ad_create", kListings, advertise),
                          each("roadshop_reward", kListings, collect),
                          each("roadshop_delete_cost", kListings, throwOut),
                          once("roadshop_ad_time_reset_cost", endAdvertWait),
                          once("roadshop_slot_expand_cost", addSlot),
                          once("roadshop_ad_get", readBoard),
                          once("roadshop_billboard_reset_cost", resetBoard)};

} // namespace

// For a neighbour each call restocks first, which may erase and add listings. References to
// listings from before the call must not be used after it.
Stand& standOf(Player owner)
{
    Stand& stand = owner.state<Stand>();
    for (const Json::Value& row : owner.world().data().section("wares"))
        if (json::integer(row, "user_id") == owner.id())
            restock(owner, stand, row["items"]);
    return stand;
}

int countListings(Player owner, bool sold)
{
    // On a player's own stand the sold ones are those whose coins he has not collected yet.
    return static_cast<int>(std::ranges::count(standOf(owner).listings, sold, &Listing::isSold));
}

} // namespace server
