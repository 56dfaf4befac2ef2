// What stands on a player's farm, and the objects that he keeps in storage.
#pragma once

#include "server/Ground.h"
#include "server/Store.h"

namespace server {

class Player;
class World;

/// Something that an object makes, or will make.
struct QueueEntry
{
    Id id = 0;
    Id object = 0;
    int item = 0;
    Time queuedAt = 0;
    Time startsAt = 0; ///< 0 while it waits
    Time endsAt = 0;
    std::string status = "REGISTERED"; ///< or "FINISHED"

    void fields(auto&& field)
    {
        field("client_action_id", id);
        field("map_object_client_action_id", object);
        field("item_id", item);
        field("reg_time", queuedAt);
        field("start_time", startsAt);
        field("end_time", endsAt);
        field("status", status);
    }
};

/// Stored as the game reads it.
struct PlacedObject
{
    static constexpr const char* kTopic = "objects";

    Id id = 0;
    int kind = 0;
    Time placedAt = 0;
    int x = 0;
    int y = 0;
    bool isFlipped = false;
    int sign = 0;
    Id pasture = 0; ///< of an animal

    int slots = 0;
    std::vector<QueueEntry> queue = {};
    Time busyUntil = 0; ///< the end of what was gathered last: nothing can have begun earlier

    // Buildings
    bool isOpen = false;
    Time openableAt = 0;
    Time openedAt = 0;
    int masteryGrade = 0;
    int ribbons = 0;
    int residentSlots = 0;

    // Fruit trees
    int age = 0;
    bool asksForHelp = false;
    Id helper = 0;
    std::string helperName = {};
    std::string helperPicture = {};
    bool hasThanked = false;

    void fields(auto&& field)
    {
        field("client_action_id", id);
        field("object_id", kind);
        field("reg_time", placedAt);
        field("pos_x", x);
        field("pos_y", y);
        field("is_flip", isFlipped);
        field("sign_id", sign);
        field("parent_client_action_id", pasture);
        field("slot_count", slots);
        field("map_item_list", queue);
        field("busy_until", busyUntil);
        field("is_open", isOpen);
        field("openable_time", openableAt);
        field("opened_time", openedAt);
        field("mastery_grade", masteryGrade);
        field("ribon_count", ribbons);
        field("resident_slot_count", residentSlots);
        field("age", age);
        field("is_help", asksForHelp);
        field("helper_id", helper);
        field("helper_nickname", helperName);
        field("helper_img_url", helperPicture);
        field("is_replied", hasThanked);
    }
};

class Farm
{
public:
    Farm(World& world, Id owner) : m_world(world), m_owner(owner) {}

    /// What is changed in it is stored. Refuses an unknown id.
    PlacedObject& object(Id id) const;
    /// For questions about many of them.
    Records<PlacedObject> objects() const;
    /// With the slots that its kind begins with. Refuses an unknown kind and an id that is taken.
    PlacedObject& place(PlacedObject object) const;
    /// Refuses an unknown id.
    void remove(Id id) const;

    /// Refuses a place on closed land, or on tiles that another object covers.
    void requireRoomFor(const PlacedObject& object) const;
    /// Whether the tile belongs to land that is still for sale.
    bool isOnPlot(Tile tile) const;

    int placed(int kind) const;
    /// Whether his level has brought the kind to the shop.
    bool isUnlocked(int kind) const;
    /// How many of the kind the player's level lets him buy.
    int allowed(int kind) const;

    /// By kind: what he owns but has not placed.
    std::map<int, std::int64_t> allStored() const;
    std::int64_t stored(int kind) const;
    void addStored(int kind, std::int64_t count) const;
    /// Refuses when there is none.
    void takeStored(int kind) const;

private:
    Player owner() const;

    World& m_world;
    Id m_owner;
};

} // namespace server
