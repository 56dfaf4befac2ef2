// From the short files in sample/players/ to what is stored. Resources/README.md tells what stands in them.
#include "server/GuestBook.h"
#include "server/House.h"
#include "server/Mail.h"
#include "server/Refusal.h"
#include "server/Residents.h"
#include "server/World.h"

#include <set>

namespace server {
namespace {

/// He stays who he is.
const std::set<std::string> kKeptTopics = {"account", "session", "results", "last_client_id",
                                           "last_server_id"};
/// These are worked out; all other keys of a file are topics as they stand.
const std::set<std::string> kShorthands = {"user_id", "every_item",  "items", "stored_objects", "objects",
                                           "mails",   "tsuri_mails", "notes", "house"};

// How long a sample's objects have been standing, and have been open if they are open at all.
constexpr Time kAge = kDay;

// Puts the goods and objects of one sample onto a player's farm. The time is read once, so
// everything that one Settler places agrees on what "now" is. Its methods are const because they
// change the player's stored data and not the Settler.
class Settler
{
public:
    explicit Settler(Player player)
        : m_player(player), m_data(player.world().data()), m_now(player.world().now())
    {
    }

    void stock(const Json::Value& sample) const
    {
        // Gives the same count of each item that has an inventory type. The single "items" come
        // afterwards and replace it: with 50 of everything and 3 of one code, he has 3 of that
        // one. A missing shorthand is null, which has no member names, so its loop does nothing.
        if (const std::int64_t count = json::integer(sample, "every_item"))
            for (const Json::Value& item : m_data.section("base/item"))
                if (!json::text(item, "inventory_type").empty())
                    m_player.stores().set(json::number(item, "item_id"), count);
        for (const std::string& code : sample["items"].getMemberNames())
            m_player.stores().set(itemId(code), json::integer(sample["items"], code));
        for (const std::string& code : sample["stored_objects"].getMemberNames())
            m_player.farm().addStored(objectId(code), json::integer(sample["stored_objects"], code));
    }

    void build(const Json::Value& lines) const
    {
        for (const Json::Value& line : lines) {
            // Either one tile, as [3, 5], or a list of tiles, as [[3, 5], [8, 2]]; the first
            // element tells which.
            const Json::Value& at = json::list(line, "at");
            if (at[0].isArray())
                for (const Json::Value& tile : at)
                    placeBlock(line, tile);
            else
                placeBlock(line, at);
        }
    }

private:
    int itemId(const std::string& code) const
    {
        return json::number(m_data.row("base/item", "item_code", code), "item_id");
    }
    int objectId(const std::string& code) const
    {
        return json::number(m_data.row("base/object", "object_code", code), "object_id");
    }

    /// The odd rows of the map are set off to the right by half a tile.
    void placeBlock(const Json::Value& line, const Json::Value& corner) const
    {
        const Json::Value& block = json::list(line, "block");
        const int top = json::number(corner[1]);
        // Counting in half tiles lets both directions of the block run diagonally, each step going
        // down one row. For the corner [3, 5] it is 2 * 3 + 1 = 7. A block of 2 by 2 then covers 7
        // / 2 = 3 in row 5, 8 / 2 = 4 and 6 / 2 = 3 in row 6, and 7 / 2 = 3 in row 7. Without a
        // "block", only the corner itself is used.
        const int halfTiles = 2 * json::number(corner[0]) + top % 2;
        for (int left = 0; left < std::max(json::number(block[1]), 1); ++left)
            for (int right = 0; right < std::max(json::number(block[0]), 1); ++right)
                place(line, (halfTiles + right - left) / 2, top + right + left);
    }

    PlacedObject& place(const Json::Value& line, int x, int y) const
    {
        // Takes over the fields that the line names; those set below are worked out and override
        // it.
        auto wanted = fromJson<PlacedObject>(line);
        wanted.id = m_player.nextClientId();
        wanted.kind = objectId(json::text(line, "code"));
        wanted.x = x;
        wanted.y = y;
        wanted.placedAt = m_now - kAge;
        wanted.isOpen = m_player.level() >= json::number(line, "open_from_level");
        wanted.openableAt = wanted.openedAt = wanted.isOpen ? wanted.placedAt : 0;
        // The reference is still used after the animals have been placed, so it must outlast
        // further calls of place().
        PlacedObject& object = m_player.farm().place(std::move(wanted));

        // Finished products have to be queued first: enqueue() starts a product only if the queue
        // is empty or its last entry is finished.
        for (const Json::Value& code : json::list(line, "made"))
            enqueue(object, json::text(code), true);
        for (const Json::Value& code : json::list(line, "makes"))
            enqueue(object, json::text(code), false);
        // Animals stand on the tile of their pasture and are tied to it by its id. They pass
        // through place() themselves, so their lines may have products, too.
        for (const Json::Value& animal : json::list(line, "animals"))
            for (int left = std::max(json::number(animal, "count"), 1); left > 0; --left)
                place(animal, x, y).pasture = object.id;
        return object;
    }

    void enqueue(PlacedObject& object, const std::string& code, bool isMade) const
    {
        const ItemKind item = m_data.item(itemId(code));
        QueueEntry entry{.id = m_player.nextClientId(), .object = object.id, .item = item.id};
        m_player.noteClientId(entry.id);
        // With a making time of 300 and the clock at 10000, a finished product began at 9700 and
        // ended at 10000; one in the making runs from 10000 to 10300.
        entry.queuedAt = isMade ? m_now - item.makeTime : m_now;
        // Behind an unfinished entry this one only waits, and gets neither start nor end.
        if (object.queue.empty() || object.queue.back().status == "FINISHED") {
            entry.startsAt = entry.queuedAt;
            entry.endsAt = entry.startsAt + item.makeTime;
        }
        if (isMade)
            entry.status = "FINISHED";
        object.queue.push_back(entry);
    }

    Player m_player;
    const MasterData& m_data;
    Time m_now;
};

/// A sample player may say himself how something of all farms stands on his.
Json::Value landBut(const Json::Value& land, const Json::Value& own)
{
    // One own line with a code drops all land lines with that code, however many tiles they name.
    Json::Value rest(Json::arrayValue);
    for (const Json::Value& line : land)
        if (std::ranges::none_of(own,
                                 [&](const Json::Value& other) { return other["code"] == line["code"]; }))
            rest.append(line);
    return rest;
}

} // namespace

void Player::settleNewLand() const
{
    const MasterData& data = m_world->data();
    // A copy on purpose: codes noted during the loop do not show in it, so several lines with the
    // same code are all judged by the state before this call.
    const Json::Value known = (*this)["known_land"]; // what he has removed since stays away
    Json::Value missing(Json::arrayValue);
    for (const Json::Value& line : data.section("land")) {
        const std::string code = json::text(line, "code");
        const MasterData::Rows& kind = data.rows("base/object", "object_code", code);
        if (kind.empty() || json::flag(known, code.c_str()))
            continue;
        // Whoever has such an object already gets no other, but the code is noted all the same.
        // Codes without a row in the master data were skipped above and stay unknown, so they are
        // looked at again next time.
        if (farm().placed(json::number(kind.front(), "object_id")) == 0)
            missing.append(line);
        (*this)["known_land"][code] = true;
    }
    if (!missing.empty())
        Settler(*this).build(missing);
    openByLevel();
}

void Player::openByLevel() const
{
    const MasterData& data = m_world->data();
    for (const Json::Value& line : data.section("land")) {
        if (!json::flag(line, "opens_itself") || level() < json::number(line, "open_from_level"))
            continue;
        const int kind =
            json::number(data.row("base/object", "object_code", json::text(line, "code")), "object_id");
        // Concerns all his objects of this kind, wherever they stand.
        for (const Id id : farm().objects().idsWith("object_id", kind)) {
            PlacedObject& object = farm().object(id);
            // Only those that were closed until now get the time, so repeated calls leave earlier
            // opening times alone.
            if (!std::exchange(object.isOpen, true))
                object.openableAt = object.openedAt = m_world->now();
        }
    }
}

void Player::become(const std::string& name) const
{
    const Json::Value& sample = m_world->samplePlayer(name);
    for (const Key& key : store().search().keys(m_id))
        if (!kKeptTopics.contains(key.topic))
            store().erase(key);
    // Has to come before the Settler, since place() compares the player's level with
    // "open_from_level".
    for (const std::string& topic : sample.getMemberNames())
        if (!kShorthands.contains(topic))
            store().set({m_id, topic}, sample[topic]);
    try {
        const Settler settler(*this);
        settler.stock(sample);
        settler.build(landBut(m_world->data().section("land"), sample["objects"]));
        settler.build(sample["objects"]);
        for (const char* mails : {"mails", "tsuri_mails"})
            settleSampleMails(*this, sample[mails]);
        settleSampleNotes(*this, sample["notes"]);
        // Gets no part of the sample, as residents are no shorthand: their topics were stored
        // above as they stand.
        settleSampleResidents(*this);
        settleSampleHouse(*this, sample["house"]);
    } catch (const Refusal& refusal) {
        // Names the sample at fault and no longer counts as the refusal of something a player did.
        // What was erased and stored before is not put back here.
        throw std::runtime_error("the sample player " + name + " is wrong: " + refusal.what());
    }
}

} // namespace server
