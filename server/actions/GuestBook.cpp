// Guest books. Anybody may read one and, unless he is blocked, write in another's. A note can be deleted by
// its writer and by the owner of the book.
#include "server/GuestBook.h"

#include "server/Actions.h"
#include "server/Agenda.h"
#include "server/Deeds.h"
#include "server/HourlyLimit.h"
#include "server/Social.h"

#include <algorithm>
#include <ranges>

namespace server {
namespace {

constexpr std::size_t kFairShare = 10; ///< of a full book, for one writer
constexpr int kNotesPerHour = 60;
constexpr Time kTimeToAnswer = 120;
constexpr Time kFirstVisit = 20 * 60;
constexpr Time kBetweenVisits = 6 * kHour;
constexpr const char* kNeighboursMessages[] = {"greeting_1", "greeting_3", "help_2", "greeting_5",
                                               "roadshop_1"};

struct Book
{
    static constexpr const char* kTopic = "guest_book_state";

    Id lastId = 0;
    int visits = 0;
    bool awaitsVisit = false;
    std::vector<Id> owedAnswers; ///< by these sample neighbours

    void fields(auto&& field)
    {
        field("last_id", lastId);
        field("visits", visits);
        field("awaits_visit", awaitsVisit);
        field("owed_answers", owedAnswers);
    }
};

int stickerCount(const World& world)
{
    return static_cast<int>(world.data().section("base/sticker_list").size());
}

/// The oldest of a full book; but nobody pushes out the words of others with a flood of his own.
Id noteToGo(const Records<Note>& notes, Id writer)
{
    const std::vector<Id> his = notes.idsWith("guest_id", writer);
    return std::ranges::min(his.size() > kFairShare ? his : notes.ids());
}

// --- Sample neighbours -------------------------------------------------------------------------------------

void writeAs(Id neighbour, Player owner)
{
    World& world = owner.world();
    if (blocks(owner, neighbour) || stickerCount(world) == 0)
        return;
    const Id turn = owner.state<Book>().lastId;
    addNote(owner, {.guest = neighbour,
                    .guestLevel = world.player(neighbour).level(),
                    .message = kNeighboursMessages[turn % std::ssize(kNeighboursMessages)],
                    .sticker = static_cast<int>(turn % stickerCount(world)) + 1,
                    .writtenAt = world.now()});
}

void dropBy(Player owner)
{
    Book& book = owner.state<Book>();
    book.awaitsVisit = false;
    if (const std::vector<Id> all = owner.world().sampleNeighbours(); !all.empty())
        writeAs(all[static_cast<std::size_t>(++book.visits) % all.size()], owner);
}

void answerNotes(Player owner)
{
    for (const Id neighbour : std::exchange(owner.state<Book>().owedAnswers, {}))
        writeAs(neighbour, owner);
}

const Errand kDropBy{"guest_book_visit", dropBy};
const Errand kAnswerNotes{"guest_book_answer", answerNotes};

/// Only the book of somebody who looks at it fills.
void expectVisit(Player owner)
{
    Book& book = owner.state<Book>();
    if (!std::exchange(book.awaitsVisit, true))
        kDropBy.plan(owner, owner.world().now() + (book.visits == 0 ? kFirstVisit : kBetweenVisits));
}

void expectAnswer(Player writer, Id owner)
{
    std::vector<Id>& owed = writer.state<Book>().owedAnswers;
    if (!isSampleNeighbour(writer.world().player(owner)) || std::ranges::count(owed, owner) > 0)
        return;
    owed.push_back(owner);
    kAnswerNotes.plan(writer, writer.world().now() + kTimeToAnswer);
}

// --- Actions -----------------------------------------------------------------------------------------------

const Json::Value& asked(const Call& call, const char* key)
{
    return json::member(json::member(call.data, "guest_book"), key);
}

Player ownerIn(const Call& call)
{
    return call.world.player(json::integer(asked(call, "user_id")));
}

Json::Value getPage(const Call& call)
{
    const Player owner = ownerIn(call);
    if (owner.id() == call.player.id())
        expectVisit(owner);
    const Records<Note> notes = owner.records<Note>();
    const std::vector<Id> ids = notes.ids();
    const Id before = json::integer(asked(call, "oldest_book_id"));
    const std::int64_t pageSize = call.world.data().factor("GUEST_BOOK_READ_COUNT");

    Json::Value page(Json::arrayValue);
    for (const Id id : ids | std::views::reverse) {
        if (page.size() >= pageSize)
            break;
        if (before > 0 && id >= before)
            continue;
        const Note& note = *notes.find(id);
        if (!call.world.hasPlayer(note.guest)) // he has left the game, and so do his words
            continue;
        const Player guest = call.world.player(note.guest);
        Json::Value& entry = page.append(toJson(note));
        entry["result"] = true;
        entry["user_id"] = owner.id();
        entry["guest_nickname"] = json::text(guest["nickname"]);
        entry["guest_img_url"] = pictureOf(guest);
    }
    return record({{"user_id", owner.id()}, {"guest_book_list", page}});
}

Json::Value write(const Call& call)
{
    const Player owner = ownerIn(call);
    require(owner.id() != call.player.id(), kForbidden, "That is his own guest book.");
    require(!blocks(owner, call.player.id()), kForbidden, "GUEST_BOOK_WRITE_BLOCK");
    const std::string message = json::text(asked(call, "msg_id"));
    const std::int64_t sticker = json::integer(asked(call, "sticker_id"));
    const auto& texts = call.world.data().rows("lang/en/guest_book", "id", message);
    require(!texts.empty() && texts.front().get()["type"] == "GUEST_BOOK", kUnknown,
            "There is no such message.");
    require(sticker >= 1 && sticker <= std::max(stickerCount(call.world), 1), kUnknown,
            "There is no such sticker.");

    countAgainst(call.player["notes_written"], call.world.now(), kNotesPerHour);
    const Id id = addNote(owner, {.guest = call.player.id(),
                                  .guestLevel = call.player.level(),
                                  .message = message,
                                  .sticker = static_cast<int>(sticker),
                                  .writtenAt = call.world.now()});
    expectAnswer(call.player, owner.id());
    countDeed(call.player, {"GUEST_BOOK_WRITE"});
    return record({{"book_id", id}, {"msg_id", message}, {"sticker_id", sticker}});
}

void erase(const Call& call)
{
    const Player owner = ownerIn(call);
    const Records<Note> notes = owner.records<Note>();
    const Id id = json::integer(asked(call, "book_id"));
    const Note* note = notes.find(id);
    if (!note) // the other of the two was quicker
        return;
    require(call.player.id() == owner.id() || call.player.id() == note->guest, kForbidden,
            "Neither the book nor the note is his.");
    notes.erase(id);
}

void markRead(const Call& call)
{
    require(ownerIn(call).id() == call.player.id(), kForbidden, "This is not his guest book.");
    for (const Json::Value& id : asked(call, "book_id_list"))
        if (Note* note = call.player.records<Note>().find(json::integer(id)); note && note->readAt == 0)
            note->readAt = call.world.now();
}

const AddActions kActions{once("guest_book_get", getPage), once("guest_book_write", write),
                          once("guest_book_delete", erase), once("guest_book_read", markRead)};

} // namespace

Id addNote(Player owner, Note note)
{
    const Records<Note> notes = owner.records<Note>();
    const Id guest = note.guest;
    const Id id = note.id = ++owner.state<Book>().lastId;
    notes.put(id, std::move(note));
    if (const std::int64_t most = owner.world().data().factor("GUEST_BOOK_MAX_COUNT"); most > 0)
        while (std::ssize(notes.ids()) > most)
            notes.erase(noteToGo(notes, guest));
    return id;
}

void settleSampleNotes(Player owner, const Json::Value& notes)
{
    for (const Json::Value& line : notes) {
        auto note = fromJson<Note>(line);
        note.writtenAt = owner.world().now() - json::integer(line, "hours_ago") * kHour;
        note.readAt = json::flag(line, "is_read") ? note.writtenAt : 0;
        addNote(owner, note);
    }
}

} // namespace server
