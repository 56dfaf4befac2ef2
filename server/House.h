// A player's house: its rooms, what stands in them, and what waits in its store. Each house that he owns has
// one room, in one of the sizes that the master data list. Money and experience are those of his farm.
#pragma once

#include "server/Player.h"

namespace server {

struct Call;

/// What the game is told when somebody has no house.
constexpr int kNoHouse = 303008;
/// What it is told when his level does not allow one yet.
constexpr int kHouseLevelTooLow = 11004;

namespace house {

/// Floor and wall are kinds of their own: a room always has one of each, under an id that the game gives it.
struct Surface
{
    int kind = 0;
    Id id = 0;

    void fields(auto&& field)
    {
        field("object_id", kind);
        field("client_action_id", id);
    }
};

struct Room
{
    int house = 0;
    int size = 0;
    Surface floor;
    Surface wall;

    void fields(auto&& field)
    {
        field("house_id", house);
        field("expand_id", size);
        field("floor", floor);
        field("wall", wall);
    }
};

struct Size
{
    int house = 0;
    int size = 0;

    void fields(auto&& field)
    {
        field("house_id", house);
        field("expand_id", size);
    }
};

struct Stock
{
    int kind = 0;
    std::int64_t count = 0;

    void fields(auto&& field)
    {
        field("object_id", kind);
        field("count", count);
    }
};

} // namespace house

struct House
{
    static constexpr const char* kTopic = "house";

    std::vector<house::Room> rooms; ///< none until he has moved in
    int shownRoom = 0;              ///< the house that is his home now
    std::vector<house::Size> sizes; ///< that he owns
    std::vector<house::Stock> stored;
    Id lastId = 0;         ///< that the game has given to a thing in the house
    int residentGrade = 1; ///< how many places it has for its own residents

    void fields(auto&& field)
    {
        field("rooms", rooms);
        field("shown_room", shownRoom);
        field("sizes", sizes);
        field("stored", stored);
        field("last_id", lastId);
        field("resident_grade", residentGrade);
    }
};

/// Stored as the game reads it.
struct Furniture
{
    static constexpr const char* kTopic = "furniture";

    Id id = 0;
    int kind = 0;
    Time placedAt = 0;
    int x = 0;
    int y = 0;
    bool isFlipped = false;
    bool showsBack = false;
    int house = 0;
    int layer = 0;     ///< things of different layers may stand on one tile
    Time yieldsAt = 0; ///< when the rewards of its kind are there; 0 for most kinds
    int yielded = 0;   ///< how many of these the player has taken

    void fields(auto&& field)
    {
        field("client_action_id", id);
        field("object_id", kind);
        field("reg_time", placedAt);
        field("pos_x", x);
        field("pos_y", y);
        field("is_flip", isFlipped);
        field("is_flip_back", showsBack);
        field("house_id", house);
        field("layer_seq", layer);
        field("autogen_end_time", yieldsAt);
        field("autogen_get_count", yielded);
    }
};

struct FurnitureKind
{
    int id = 0;
    std::string type; ///< "HOUSE_TILE_DECO", "HOUSE_WALL" …
    std::string uiFile;
    bool isVisible = false; ///< in the shop
    std::string priceRule;
    int layer = 0;
    std::string decoType;
    std::string purchaseType;
    int size = 0;
    int set = 0;
    int points = 0;

    bool isFloor() const { return type == "HOUSE_TILE"; }
    bool isWall() const { return type == "HOUSE_WALL"; }
    bool hangsOnWall() const { return type == "HOUSE_WALL_DECO"; }
    bool isRug() const { return type == "HOUSE_RUG_DECO"; }

    void fields(auto&& field)
    {
        field("object_id", id);
        field("object_type", type);
        field("uif", uiFile);
        field("is_visible", isVisible);
        field("price_make_type", priceRule);
        field("layer_seq", layer);
        field("deco_type", decoType);
        field("deco_purchase_type", purchaseType);
        field("deco_size", size);
        field("deco_set_id", set);
        field("deco_point", points);
    }
};

bool hasHouse(Player player);
/// Refuses when he has none.
House& houseOf(Player player);
/// With the sample "first_house", unless he lives there already. Refuses a level that is too low.
House& moveIn(Player player);
/// A sample player's "house": "floor", "wall" and "objects" by their codes, and what is "stored".
void settleSampleHouse(Player player, const Json::Value& sample);

// --- Lessons (actions/Tutorial.cpp) ------------------------------------------------------------------------

/// For who moves in now. Whoever has furnished before there were lessons is told that he has had them all.
void beginHouseLessons(Player player);

// --- What there is -----------------------------------------------------------------------------------------

/// The level from which a player may have it: a "HOUSE" with so many doors, or a "HOUSE_OBJECT". 0 for what
/// is there from the start.
int levelInHouse(const World& world, const std::string& type, int id);
/// Refuses an unknown kind.
FurnitureKind furnitureKind(const World& world, int id);
/// Refuses a house that he does not own.
house::Room& roomOf(House& house, int id);
/// Its row of the master data.
const Json::Value& roomPlan(const World& world, const house::Room& room);
/// For the next piece, which the shop sells to one who has so many standing.
Prices furniturePrices(const World& world, const FurnitureKind& kind, int placed);

// --- What stands there, and what is in store (House.cpp) ---------------------------------------------------

/// Refuses an unknown id.
Furniture& furniture(Player player, Id id);
/// Floors and walls count, too.
int placedFurniture(Player player, int kind);
std::int64_t storedFurniture(const House& house, int kind);
/// Of all kinds, as the game reads them. What waits in the store is the owner's business; the rest also gives
/// a visitor the room's score.
Json::Value furnitureCounts(Player owner, bool withStore);
void storeFurniture(House& house, int kind, std::int64_t count);
/// Refuses when there is none.
void takeFurniture(House& house, int kind);
/// Refuses an id that is taken, or that the game cannot have come to.
void noteFurnitureId(Player player, Id id);
/// Refuses a place outside the room, in its walls, or on tiles that another thing covers.
void requireRoomFor(Player player, const Furniture& piece);

/// The wait for what it yields begins then, unless one is under way. Most kinds yield nothing, and the others
/// only from a level on.
void startYield(Player player, Furniture& piece, Time from);
/// He comes home, and his level may have come to allow more of them.
void startYields(Player player);
/// What waits there to be taken, or the thing itself where that is money. No type when nothing does.
Goods dueYield(Player player);

// --- What it is worth (HouseScore.cpp) ---------------------------------------------------------------------

/// By the same rules as the game, which never sends it.
int roomScore(Player player);
/// What a running event adds.
int roomBonus(Player player);
int placedOfSet(Player player, int set);
/// The sets that stand there whole, and add to the score.
std::vector<int> completeSets(Player player);

// --- Goals (actions/HouseProgress.cpp) ---------------------------------------------------------------------

/// Something has been set down.
void countFurnishing(Player player, const FurnitureKind& kind);
/// What the room is worth now, and what and who is in it, however it came there.
void countRoom(Player player);

} // namespace server
