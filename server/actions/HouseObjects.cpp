// Buying, placing, moving and storing the things of the player's own house.
#include "server/Actions.h"
#include "server/Deeds.h"
#include "server/House.h"
#include "server/Lodgers.h"
#include "server/Mail.h"

#include <algorithm>

namespace server {
namespace {

// Moves furniture between the shop, the store and the rooms. A placed piece is a record of its own
// under an id from the game, while the store knows just how many there are of a kind. Buying and
// taking out of the store meet in place, which sets the piece down and then counts it; floors and
// walls turn off to lay, which swaps them. The mailbox is another way into the store, and lodgers
// can come by it too.
constexpr int kLevelForMoving = 8;
constexpr const char* kPieces = "house_object_list";
constexpr const char* kBought = "house_object_deco_list";

FurnitureKind kindOf(const Call& call)
{
    return furnitureKind(call.world, call.number("object_id"));
}

// The id finds the piece and the kind must agree with it, so a game that has the two mixed up does
// not move or store the wrong thing.
Furniture& namedThing(const Call& call)
{
    Furniture& piece = furniture(call.player, call.integer("client_action_id"));
    require(piece.kind == call.number("object_id"), kUnknown, "This thing is of another kind.");
    return piece;
}

// requireRoomFor judges the piece itself, so its corner and its turn must be written first.
void takePlace(const Call& call, Furniture& piece)
{
    const Tile corner = call.tile();
    piece.x = corner.x;
    piece.y = corner.y;
    piece.isFlipped = call.flag("is_flip");
    piece.showsBack = call.flag("is_flip_back");
    requireRoomFor(call.player, piece);
}

/// Under the id that the game gives it. What was there before goes into the store.
void lay(const Call& call, const FurnitureKind& kind)
{
    House& house = houseOf(call.player);
    house::Room& room = roomOf(house, call.number("house_id"));
    house::Surface& surface = kind.isFloor() ? room.floor : room.wall;
    require(surface.kind != kind.id, kNotNow, "The room has this already.");
    const Id id = call.integer("client_action_id");
    noteFurnitureId(call.player, id);
    // The old kind must go into the store before the surface is overwritten. A room with floor 10
    // that gets 12 puts one of 10 into the store.
    storeFurniture(house, surface.kind, 1);
    surface = {kind.id, id};
}

void setDown(const Call& call, const FurnitureKind& kind)
{
    // Floors and walls cover a whole room: they need no tile and are kept in the room, not among
    // the furniture records.
    if (kind.isFloor() || kind.isWall())
        return lay(call, kind);
    Furniture piece{.id = call.integer("client_action_id"),
                    .kind = kind.id,
                    .placedAt = call.startTime("reg_time"),
                    .house = call.number("house_id"),
                    .layer = kind.layer};
    // The piece is still a local one. Place and yield are settled on it before it is put among the
    // records, so a piece that does not fit is not kept.
    takePlace(call, piece);
    startYield(call.player, piece, piece.placedAt);
    noteFurnitureId(call.player, piece.id);
    call.player.records<Furniture>().put(piece.id, piece);
}

void place(const Call& call, const FurnitureKind& kind)
{
    setDown(call, kind);
    countFurnishing(call.player, kind);
}

void buy(const Call& call)
{
    const FurnitureKind kind = kindOf(call);
    House& house = houseOf(call.player);
    // Counted before the new piece is set down, because both the test for floors and walls and the
    // price depend on how many stood there before.
    const int placed = placedFurniture(call.player, kind.id);
    require(kind.isVisible, kForbidden, "The shop does not sell this.");
    require(levelInHouse(call.world, "HOUSE_OBJECT", kind.id) <= call.player.level(), kNotNow,
            "The level does not allow this yet.");
    // A floor or wall is sold once, and one in the store counts too: none placed and 1 stored make
    // 1, which is refused. Other furniture may be bought again.
    require((!kind.isFloor() && !kind.isWall()) || placed + storedFurniture(house, kind.id) == 0, kNotNow,
            "He has this already.");
    call.player.pay(furniturePrices(call.world, kind, placed), call.shortfallOfObject());
    place(call, kind);
    // Wall decorations and tile decorations each have a deed; other kinds pass by.
    if (kind.hangsOnWall() || kind.type == "HOUSE_TILE_DECO")
        countDeed(call.player, {kind.hangsOnWall() ? "HOUSE_GET_WALL_DECO" : "HOUSE_GET_TILE_DECO"});
    if (kind.type != "HOUSE_BUILDING_TILE_DECO")
        countDeed(call.player, {"HOUSE_GET_DECO_SHOP", 1, {kind.type}});
}

// The store gives its piece up first. With a floor or wall it also gets one back, namely the one
// that lay in the room.
void takeOutOfStore(const Call& call)
{
    const FurnitureKind kind = kindOf(call);
    takeFurniture(houseOf(call.player), kind.id);
    place(call, kind);
}

void keep(const Call& call)
{
    // This refers to the record itself, so its kind and id must be used before the erasure ends
    // it. The room is counted afterwards, without the piece.
    const Furniture& piece = namedThing(call);
    storeFurniture(houseOf(call.player), piece.kind, 1);
    call.player.records<Furniture>().erase(piece.id);
    countRoom(call.player);
}

void move(const Call& call)
{
    require(call.player.level() >= kLevelForMoving, kNotNow, "The level does not allow moving yet.");
    Furniture& piece = namedThing(call);
    // Moving stays within one room; to change rooms a piece goes through the store.
    require(piece.house == call.number("house_id"), kForbidden, "This thing stands in another house.");
    takePlace(call, piece);
    // The yield is started from now, not from the time when the piece was first placed.
    startYield(call.player, piece, call.world.now());
}

/// The farm's mailbox holds what was won for the house.
Json::Value takeFromMailbox(const Call& call)
{
    // Asked for before the mail is opened, so that a player without a house keeps what is
    // attached.
    House& house = houseOf(call.player);
    const Id id = json::integer(call.data);
    const Goods attached = takeFromMail(call.player, id);
    Json::Value result = record({{"mail_id", id}, {"original_product", toJson(attached)}});
    if (attached.type == "HOUSE_RESIDENT") {
        // Unchanged worth means that he can still come or grow, so he is granted. Otherwise the
        // replacement is credited, and the reply shows the original with a value of 0 beside what
        // took its place.
        const Goods worth = lodgerWorth(call.player, attached);
        if (worth == attached)
            return withLodger(result, call.player, grantLodger(call.player, attached.id).id);
        call.player.credit({worth});
        result["original_product"]["value"] = 0;
        result["replace_product"] = toJson(worth);
        return result;
    }
    require(attached.type == "HOUSE_OBJECT", kForbidden, "This is not for the house.");
    storeFurniture(house, furnitureKind(call.world, attached.id).id, attached.amount);
    return result;
}

const AddActions kActions{each("house_object_deco_make", kBought, buy),
                          each("house_object_deco_make_cost", kBought, buy),
                          each("house_object_poll", kPieces, takeOutOfStore),
                          each("house_object_keep", kPieces, keep),
                          each("house_object_move", kPieces, move),
                          each("house_mail_take_attach", "mail_id_list", takeFromMailbox)};

} // namespace
} // namespace server
