// Buying, placing, moving, storing, exchanging and clearing the objects of the player's own farm.
#include "server/Objects.h"

#include "server/Deeds.h"
#include "server/Trees.h"

#include <algorithm>

namespace server {
namespace {

constexpr const char* kList = "object_list";
constexpr int kLevelForClearing = 5;
constexpr int kLevelForMoving = 8;
constexpr int kLevelForPlots = 22;

constexpr std::string_view kSign = "SIGN_DECORATION";
constexpr std::string_view kExterior = "HOUSE_EXTERIOR";

// The types are compared as written, so a kind of an unlisted type is refused by the callers.
bool isOneOf(const ObjectKind& kind, std::initializer_list<std::string_view> types)
{
    return std::ranges::count(types, kind.type) > 0;
}

bool isDecoration(const ObjectKind& kind)
{
    return isOneOf(kind, {"DECORATION", kSign});
}

ObjectKind kindOf(const Call& call)
{
    return call.world.data().object(call.number("object_id"));
}

/// The game names it by id and by kind.
PlacedObject& namedObject(const Call& call)
{
    // Once the kind is found to match, callers may take kindOf of the same request for the kind of
    // this object.
    PlacedObject& object = call.player.farm().object(call.integer("client_action_id"));
    require(object.kind == call.number("object_id"), kUnknown, "This object is of another kind.");
    return object;
}

// --- Coming by an object -----------------------------------------------------------------------------------

void pay(const Call& call, const ObjectKind& kind)
{
    const Farm farm = call.player.farm();
    // Stored decorations count as owned, so putting them away does not lower the price of the
    // next. Two placed and one stored make three.
    const std::int64_t stored = kind.type == "DECORATION" ? farm.stored(kind.id) : 0;
    const int owned = farm.placed(kind.id) + static_cast<int>(stored);
    const Prices prices = call.world.data().makePrices(kind, owned);
    call.player.pay(prices, call.shortfallOfObject());

    if (kind.type != "ANIMAL") // an animal moves in; nothing was built
        countDeed(call.player, {"OBJECT_MAKE_COUNT_OBJECT_TYPE", 1, {kind.type}});
    if (kind.type != "DECORATION")
        return;
    countDeed(call.player, {"OBJECT_MAKE_DECO"});
    // Compares with coins of the same amount, so only the currency decides. The deed counts the
    // coins spent and not the number of decorations.
    if (const Goods& first = prices.front(); first == Goods::of(Currency::Coin, first.amount))
        countDeed(call.player, {"OBJECT_MAKE_DECO_USE_COIN", first.amount});
}

void buy(const Call& call, const ObjectKind& kind)
{
    // Stands apart from pay because buyElsewhere pays without this check.
    require(call.player.farm().isUnlocked(kind.id), kNotNow, "The level does not allow this yet.");
    pay(call, kind);
}

/// Of these he may have any number, but the hidden ones are only won.
void buyOrnament(const Call& call, const ObjectKind& kind)
{
    require(kind.isVisible, kForbidden, "The shop does not sell this.");
    buy(call, kind);
}

void takeOrBuy(const Call& call, const ObjectKind& kind)
{
    // One in storage is used up first and costs nothing; only without one is the shop asked.
    if (call.player.farm().stored(kind.id) > 0)
        call.player.farm().takeStored(kind.id);
    else
        buyOrnament(call, kind);
}

// --- Putting it down ---------------------------------------------------------------------------------------

int signOf(const Call& call, const ObjectKind& kind)
{
    const int sign = call.number("sign_id");
    const MasterData::Rows& lists = call.world.data().rows("base/sign_object_list", "object_id", kind.id);
    // A sign without a list of texts gets the number 1, whatever was sent.
    if (lists.empty())
        return 1;
    for (const Json::Value& offered : json::list(lists.front(), "sign_object_info_list"))
        if (json::number(offered, "sign_id") == sign)
            return sign;
    // Reached when the sign has a list and the wanted text is not on it.
    throw Refusal{kUnknown, "This sign has no such text."};
}

void takePlace(const Call& call, const ObjectKind& kind, PlacedObject& object)
{
    // Serves new objects and moved ones alike. The room is checked last, when the object has its
    // new corner and side.
    const Tile corner = call.tile();
    object.x = corner.x;
    object.y = corner.y;
    object.isFlipped = call.flag("is_flip");
    if (kind.type == kSign)
        object.sign = signOf(call, kind);
    call.player.farm().requireRoomFor(object);
}

void takePasture(const Call& call, const ObjectKind& kind, PlacedObject& animal)
{
    const Farm farm = call.player.farm();
    const PlacedObject& pasture = farm.object(call.integer("parent_client_action_id"));
    // The kind of animal names the one kind of pasture that it lives in.
    require(pasture.kind == kind.livesIn, kForbidden, "This animal lives elsewhere.");
    // Counts the animals already there. With five slots the fifth animal finds four and gets in,
    // and a sixth is refused.
    require(std::ssize(farm.objects().idsWith("parent_client_action_id", pasture.id)) <
                call.world.data().object(pasture.kind).mostSlots,
            kNoRoom, "The pasture is full.");
    animal.pasture = pasture.id;
}

bool hasSign(const Call& call)
{
    // Goes through all kinds of sign, so a different sign on the farm counts as well.
    return std::ranges::any_of(call.world.data().rows("base/object", "object_type", std::string(kSign)),
                               [&](const Json::Value& row) {
                                   return call.player.farm().placed(json::number(row, "object_id")) > 0;
                               });
}

/// Grade and ribbons belong to the kind, and the game reads them from each building of it.
void shareMastery(const Farm& farm, PlacedObject& building)
{
    // Must run before the new building is on the farm, so that only older ones are read. For the
    // first of its kind there are none, and it keeps its initial values.
    for (const Id id : farm.objects().idsWith("object_id", building.kind)) {
        building.masteryGrade = farm.object(id).masteryGrade;
        building.ribbons = farm.object(id).ribbons;
    }
}

void place(const Call& call, const ObjectKind& kind)
{
    // Because of this check, changeSign has to remove the old sign before it places the new one.
    require(kind.type != kSign || !hasSign(call), kNotNow, "A farm has one sign.");
    PlacedObject object{
        .id = call.integer("client_action_id"), .kind = kind.id, .placedAt = call.startTime("reg_time")};
    if (kind.type == "ANIMAL")
        takePasture(call, kind, object);
    else
        takePlace(call, kind, object);
    if (kind.type == "BUILDING") {
        // The building time counts from the moment at which the game says it was placed.
        object.openableAt = object.placedAt + kind.buildTime;
        shareMastery(call.player.farm(), object);
    }
    call.player.farm().place(std::move(object));
}

// --- The actions -------------------------------------------------------------------------------------------

void make(const Call& call)
{
    // Only these types have a limit by level. Decorations go through makeDecoration, which checks
    // instead that the shop shows them.
    const ObjectKind kind = kindOf(call);
    const Farm farm = call.player.farm();
    require(isOneOf(kind, {"FIELD", "PEN", "ANIMAL", "BUILDING", "TREE"}), kForbidden,
            "This is not bought so.");
    require(farm.placed(kind.id) < farm.allowed(kind.id), kNotNow, "The level allows no more of these.");
    buy(call, kind);
    place(call, kind);
}

void makeDecoration(const Call& call)
{
    const ObjectKind kind = kindOf(call);
    require(isDecoration(kind), kForbidden, "This is no decoration.");
    buyOrnament(call, kind);
    place(call, kind);
}

void takeOutOfStorage(const Call& call)
{
    const ObjectKind kind = kindOf(call);
    require(isDecoration(kind), kForbidden, "This is no decoration.");
    call.player.farm().takeStored(kind.id);
    place(call, kind);
}

void store(const Call& call, Id id)
{
    // Takes the id by value, since the object it came from is gone after the removal. The kind is
    // read before that.
    const Farm farm = call.player.farm();
    farm.addStored(farm.object(id).kind, 1);
    farm.remove(id);
}

void keep(const Call& call)
{
    require(isDecoration(kindOf(call)), kForbidden, "Only decorations can be stored.");
    store(call, namedObject(call).id);
}

void move(const Call& call)
{
    const ObjectKind kind = kindOf(call);
    require(isDecoration(kind) || isOneOf(kind, {"FIELD", "PEN", "BUILDING", "TREE", "INVENTORY"}),
            kForbidden, "This cannot be moved.");
    // Trees may be moved at any level.
    require(kind.type == "TREE" || call.player.level() >= kLevelForMoving, kNotNow,
            "The level does not allow moving yet.");
    takePlace(call, kind, namedObject(call));
}

/// The house keeps its id and its place.
void changeExterior(const Call& call)
{
    // Works on the object on the farm itself, so the changes below need no second placing.
    PlacedObject& house = namedObject(call);
    const ObjectKind wanted = call.world.data().object(call.number("new_object_id"));
    require(kindOf(call).type == kExterior && wanted.type == kExterior, kForbidden,
            "Only a house changes its front.");
    require(wanted.id != house.kind, kNotNow, "The house has this front already.");
    // One from storage passes without a price. The price is asked as if he owned none.
    require(call.player.farm().stored(wanted.id) > 0 ||
                call.world.data().makePrices(wanted, 0).front().amount > 0,
            kForbidden, "A front without a price is only won.");
    takeOrBuy(call, wanted);
    // Sets the new front and puts the old one into storage in one step, so he can change back
    // without paying.
    call.player.farm().addStored(std::exchange(house.kind, wanted.id), 1);
    house.placedAt = call.time("reg_time");
}

void changeSign(const Call& call)
{
    const ObjectKind kind = kindOf(call);
    const PlacedObject& old = call.player.farm().object(call.integer("keep_client_action_id"));
    require(kind.type == kSign && call.world.data().object(old.kind).type == kSign, kForbidden,
            "Only a sign takes the place of a sign.");
    // Comes before the old sign is stored. Otherwise a change to the same kind would take the old
    // sign straight out of storage again.
    takeOrBuy(call, kind);
    store(call, old.id);
    place(call, kind);
}

void clear(const Call& call)
{
    const PlacedObject& object = namedObject(call);
    const ObjectKind kind = kindOf(call);
    require(isOneOf(kind, {"OBSTACLE", "EXPAND", "TREE"}), kForbidden, "This cannot be cleared away.");
    // A tree has no level check but must have nothing left in its queue, and its lock is ended as
    // well. The others need level 22 for land and level 5 for obstacles.
    if (kind.type == "TREE") {
        require(object.queue.empty(), kNotNow, "This tree still bears fruit.");
        trees::endLock(call, call.player, object.id);
    } else {
        require(call.player.level() >= (kind.type == "EXPAND" ? kLevelForPlots : kLevelForClearing), kNotNow,
                "The level does not allow this yet.");
    }
    const Farm farm = call.player.farm();
    // An obstacle on land that is not bought yet has to wait for that land.
    require(kind.type != "OBSTACLE" || !farm.isOnPlot({object.x, object.y}), kNotNow,
            "The land must be bought first.");
    // The price depends on how many of the kind still lie on the farm, so it is worked out before
    // the removal.
    call.player.pay(call.world.data().deletePrices(kind, farm.placed(kind.id)), call.shortfall());
    call.player.credit({Goods::exp(kind.deleteExp)});
    if (kind.type == "EXPAND")
        countDeed(call.player, {"LAND_EXPAND_COUNT"});
    // Obstacles have one type, so the name of the picture file tells which of them are trees.
    if (kind.type == "TREE" || kind.uiFile.find("tree") != std::string::npos) { // not rocks and puddles
        countDeed(call.player, {"OBJECT_DELETE_COUNT_OBJECT_TYPE", 1, {kind.type}});
        countDeed(call.player, {"USE_AX_COUNT"});
    }
    // Last, because the object is read up to here.
    farm.remove(object.id);
}

// The names with and without cost lead to the same functions, so the same checks and prices hold
// for both.
const AddActions kActions{each("object_make", kList, make),
                          each("object_make_cost", kList, make),
                          each("object_deco_make", kList, makeDecoration),
                          each("object_deco_make_cost", kList, makeDecoration),
                          each("object_poll", kList, takeOutOfStorage),
                          each("object_keep", kList, keep),
                          each("object_move", kList, move),
                          each("object_change", kList, changeExterior),
                          each("object_change_cost", kList, changeExterior),
                          each("object_deco_change", kList, changeSign),
                          each("object_deco_change_cost", kList, changeSign),
                          each("object_delete", kList, clear),
                          each("object_delete_cost", kList, clear)};

} // namespace

// For decorations sold outside the farm's shop. It skips the checks for level and for hidden
// kinds, but place still allows only one sign.
void buyElsewhere(const Call& call, const ObjectKind& kind)
{
    require(isDecoration(kind), kForbidden, "This is no decoration.");
    pay(call, kind);
    place(call, kind);
}

} // namespace server
