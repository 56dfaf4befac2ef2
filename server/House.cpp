/*
 * Keeps a player's house: its rooms and stored things are in his House state, while each placed
 * piece is a Furniture record of its own. moveIn() fills both from the sample, and until then
 * houseOf() refuses. Floors, walls and pieces share one series of ids, which House::lastId leads.
 * Checking an id, taking from the store and testing the place are separate calls that refuse by
 * throwing; none of them places the piece, which is left to the caller.
 */
#include "server/House.h"

#include "server/Lodgers.h"
#include "server/Refusal.h"
#include "server/World.h"

#include <algorithm>
#include <map>

namespace server {
namespace {

constexpr const char* kKinds = "house/house_object_list";
constexpr const char* kRooms = "house/houseinfo_list";
constexpr const char* kPrices = "house/house_object_price_make";
constexpr const char* kFirstHouse = "first_house";
constexpr Id kWidestIdGap = 1'000'000;
constexpr Time kAge = kDay; ///< of what stands there from the start

int levelForHouse(const World& world)
{
    return levelInHouse(world, "HOUSE", 1);
}

// Samples name furniture by code, whereas records, stock and prices go by object_id.
int kindWithCode(const World& world, const std::string& code)
{
    return json::number(world.data().row(kKinds, "object_code", code), "object_id");
}

// With "rug" and "rugPos" it reads rugObjectId, rugPosX and rugPosY, and renames them to the
// fields that Furniture is read from.
Json::Value placeOf(const Json::Value& plan, const std::string& thing, const std::string& key)
{
    return record({{"object_id", json::number(plan, thing + "ObjectId")},
                   {"pos_x", json::number(plan, key + "X")},
                   {"pos_y", json::number(plan, key + "Y")}});
}

/// The player does not own these, but they take their tiles.
std::vector<Furniture> fixedIn(const World& world, const house::Room& room)
{
    const Json::Value& plan = roomPlan(world, room);
    std::vector<Furniture> fixed;
    for (const Json::Value& place :
         {placeOf(plan, "rug", "rugPos"), placeOf(plan, "outfieldDef", "outfieldDefPos")})
        if (!world.data().rows(kKinds, "object_id", json::number(place, "object_id")).empty()) {
            fixed.push_back(fromJson<Furniture>(place));
            fixed.back().layer = furnitureKind(world, fixed.back().kind).layer;
        }
    return fixed;
}

/// Where the two walls meet, one thing may hang on each.
bool shareCorner(const Ground::Layer& wall, Tile tile, const Furniture& one, const Furniture& other)
{
    // The corner is the first painted tile of the wall layer, row by row. Being flipped tells the
    // two walls apart, so two pieces turned the same way still collide.
    return one.isFlipped != other.isFlipped && tile == wall.first();
}

} // namespace

// --- The house ---------------------------------------------------------------------------------------------

bool hasHouse(Player player)
{
    return !player.state<House>().rooms.empty();
}

House& houseOf(Player player)
{
    // The code tells two cases apart: his level is still too low, or it is high enough but he has
    // not moved in.
    require(hasHouse(player), player.level() < levelForHouse(player.world()) ? kHouseLevelTooLow : kNoHouse,
            "He has no house yet.");
    return player.state<House>();
}

House& moveIn(Player player)
{
    // A second call changes nothing and gives the house he has, whatever his level.
    if (hasHouse(player))
        return player.state<House>();
    require(player.level() >= levelForHouse(player.world()), kHouseLevelTooLow,
            "The level does not allow a house yet.");
    settleSampleHouse(player, player.world().data().section(kFirstHouse));
    beginHouseLessons(player);
    // Asked through houseOf() again, because a null sample adds no room; that ends in a refusal,
    // not in a house without rooms.
    return houseOf(player);
}

// Adds one room with its floor, wall, stock, lodgers and pieces. The places are taken as they
// stand in the sample, without requireRoomFor(), so the sample itself must keep its pieces apart.
void settleSampleHouse(Player player, const Json::Value& sample)
{
    if (sample.isNull())
        return;
    const World& world = player.world();
    House& house = player.state<House>();
    house::Room& room = house.rooms.emplace_back();
    // Values below 1 become 1, the smallest house and size.
    room.house = std::max(json::number(sample, "house_id"), 1);
    room.size = std::max(json::number(sample, "expand_id"), 1);
    // Floor and wall take their ids from the same counter as the pieces. From a lastId of 0, the
    // floor gets 1 and the wall 2.
    room.floor = {kindWithCode(world, json::text(sample, "floor")), ++house.lastId};
    room.wall = {kindWithCode(world, json::text(sample, "wall")), ++house.lastId};
    house.sizes.push_back({room.house, room.size});
    house.shownRoom = room.house;
    const Json::Value& stored = json::member(sample, "stored");
    // The member names are the codes, the values how many of each are in the store.
    for (auto count = stored.begin(); count != stored.end(); ++count)
        storeFurniture(house, kindWithCode(world, count.name()), json::integer(*count));

    settleSampleLodgers(player, room.house, json::list(sample, "lodgers"));

    for (const Json::Value& line : json::list(sample, "objects")) {
        // This must come first: the id, kind, time, place, house and layer set below replace
        // whatever the line held for them.
        auto piece = fromJson<Furniture>(line);
        piece.id = ++house.lastId;
        piece.kind = kindWithCode(world, json::text(line, "code"));
        piece.placedAt = player.world().now() - kAge;
        piece.x = json::number(json::list(line, "at")[0]);
        piece.y = json::number(json::list(line, "at")[1]);
        piece.house = room.house;
        piece.layer = furnitureKind(world, piece.kind).layer;
        player.records<Furniture>().put(piece.id, piece);
    }
}

house::Room& roomOf(House& house, int id)
{
    const auto found = std::ranges::find(house.rooms, id, &house::Room::house);
    require(found != house.rooms.end(), kForbidden, "He has no such house.");
    return *found;
}

// A room is found by house and size together, as each size of a house has a row of its own. The
// row belongs to the master data and is not copied.
const Json::Value& roomPlan(const World& world, const house::Room& room)
{
    for (const Json::Value& row : world.data().rows(kRooms, "houseId", room.house))
        if (json::number(row, "expandId") == room.size)
            return row;
    throw Refusal{kUnknown, "There is no such room."};
}

// The highest level among the matching rows, or 0 when there is none, which then holds nobody
// back. The type must be compared too, since rows are looked up by target_id alone.
int levelInHouse(const World& world, const std::string& type, int id)
{
    int level = 0;
    for (const Json::Value& row : world.data().rows("house/house_unlock_user_level", "target_id", id))
        if (json::text(row, "type") == type)
            level = std::max(level, json::number(row, "user_level"));
    return level;
}

FurnitureKind furnitureKind(const World& world, int id)
{
    return fromJson<FurnitureKind>(world.data().row(kKinds, "object_id", id));
}

/// The price of a tier is that of the pieces which stand there already; the first one counts as such.
Prices furniturePrices(const World& world, const FurnitureKind& kind, int placed)
{
    // With "COUNT", 0 or 1 placed gives 0, and 3 placed gives 2. Other rules get the number as it
    // is.
    const int owned = kind.priceRule == "COUNT" ? std::max(placed - 1, 0) : placed;
    return world.data().prices(kPrices, kind.id, kind.priceRule, owned);
}

// --- Things ------------------------------------------------------------------------------------------------

Furniture& furniture(Player player, Id id)
{
    Furniture* found = player.records<Furniture>().find(id);
    require(found, kUnknown, "There is no such thing in the house.");
    return *found;
}

int placedFurniture(Player player, int kind)
{
    // Floors and walls are not Furniture records, so they have to be counted from the rooms.
    const auto isLaid = [kind](const house::Room& room) {
        return room.floor.kind == kind || room.wall.kind == kind;
    };
    return static_cast<int>(player.records<Furniture>().idsWith("object_id", kind).size() +
                            std::ranges::count_if(player.state<House>().rooms, isLaid));
}

std::int64_t storedFurniture(const House& house, int kind)
{
    const auto found = std::ranges::find(house.stored, kind, &house::Stock::kind);
    return found == house.stored.end() ? 0 : found->count;
}

Json::Value furnitureCounts(Player owner, bool withStore)
{
    // By kind: first how many are placed, second how many are stored. With 2 placed and 3 stored,
    // the entry says mapped 2, mappable 3 and max 5; without the store, max equals mapped. A kind
    // whose stock has fallen to 0 keeps its line in the store and so still appears.
    std::map<int, std::pair<int, std::int64_t>> counts;
    for (const Furniture& piece : owner.records<Furniture>().all())
        ++counts[piece.kind].first;
    for (const house::Room& room : houseOf(owner).rooms)
        for (const int kind : {room.floor.kind, room.wall.kind})
            ++counts[kind].first;
    if (withStore)
        for (const house::Stock& stock : houseOf(owner).stored)
            counts[stock.kind].second += stock.count;
    Json::Value list(Json::arrayValue);
    for (const auto& [kind, count] : counts)
        list.append(record({{"object_id", kind},
                            {"mapped_count", count.first},
                            {"mappable_count", count.second},
                            {"max_count", count.first + count.second},
                            {"is_new", false}}));
    return list;
}

// Keeps one entry for each kind, which storedFurniture() relies on, as it reads only the first it
// finds. The count may be negative, as takeFurniture() uses it.
void storeFurniture(House& house, int kind, std::int64_t count)
{
    const auto found = std::ranges::find(house.stored, kind, &house::Stock::kind);
    if (found == house.stored.end())
        house.stored.push_back({kind, count});
    else
        found->count += count;
}

void takeFurniture(House& house, int kind)
{
    // Checked first, so that the entry exists and its count cannot fall below 0.
    require(storedFurniture(house, kind) > 0, kTooPoor, "There is no such thing in the store.");
    storeFurniture(house, kind, -1);
}

// Accepts an id that was chosen by the caller, and raises lastId so that the next id counted up
// from there is free. With lastId at 40, ids up to 1,000,040 pass: 45 moves lastId to 45, while an
// unused 12 leaves it at 40.
void noteFurnitureId(Player player, Id id)
{
    House& house = houseOf(player);
    const auto isLaid = [id](const house::Room& room) { return room.floor.id == id || room.wall.id == id; };
    require(id > 0 && id <= house.lastId + kWidestIdGap, kMalformed, "This id is out of range.");
    // Pieces, floors and walls share the series, so both places must be searched.
    require(!player.records<Furniture>().find(id) && std::ranges::none_of(house.rooms, isLaid), kNotNow,
            "Another thing has this id.");
    house.lastId = std::max(house.lastId, id);
}

// Tests the piece first against the map, then against everything else in the same house, and
// throws at the first conflict. The caller must have set its kind, house, layer, position and
// flip; the layer is compared as given, not looked up from the kind.
void requireRoomFor(Player player, const Furniture& piece)
{
    const World& world = player.world();
    const Ground& ground = world.ground();
    const house::Room& room = roomOf(player.state<House>(), piece.house);
    const std::string map = json::text(roomPlan(world, room), "mapHouse");
    const Ground::Layer& closed = ground.layer(map, "Meta");
    const Ground::Layer& wall = ground.layer(map, "Wall Layer");

    const auto tilesOf = [&](const Furniture& other, const FurnitureKind& kind) {
        return ground.tilesUnder(kind.uiFile, {other.x, other.y}, other.isFlipped);
    };
    const FurnitureKind kind = furnitureKind(world, piece.kind);
    const std::vector<Tile> tiles = tilesOf(piece, kind);
    // Without tiles, every check below would pass.
    require(!tiles.empty(), kFailed, "This kind has no footprint.");
    // Each tile must lie on the map and not be closed. What hangs on a wall must also have wall
    // behind all of its tiles.
    for (const Tile tile : tiles)
        require(closed.contains(tile) && !closed.isPainted(tile) &&
                    (!kind.hangsOnWall() || wall.isPainted(tile)),
                kNoRoom, "Nothing of this kind may stand here.");

    // The fixed things are not among the player's records, so they are added by hand.
    std::vector<Furniture> others = fixedIn(world, room);
    for (const Id id : player.records<Furniture>().idsWith("house_id", piece.house))
        others.push_back(furniture(player, id));
    for (const Furniture& other : others) {
        // Its own record is passed over, so that a piece can be moved onto tiles it already
        // covers. Pieces on different layers may overlap, such as those with a rug beneath them.
        if (other.id == piece.id || other.layer != piece.layer ||
            world.data().rows(kKinds, "object_id", other.kind).empty())
            continue;
        const FurnitureKind otherKind = furnitureKind(world, other.kind);
        // Hanging and standing things do not block each other, even on the same layer.
        if (otherKind.hangsOnWall() != kind.hangsOnWall())
            continue;
        // One shared tile is enough to refuse, unless both pieces hang, are flipped differently
        // and meet in the corner tile.
        for (const Tile tile : tilesOf(other, otherKind))
            require(std::ranges::count(tiles, tile) == 0 ||
                        (kind.hangsOnWall() && shareCorner(wall, tile, piece, other)),
                    kNoRoom, "Another thing stands here.");
    }
}

} // namespace server
