// The notes that visitors leave on a farm.
#pragma once

#include "server/Player.h"

namespace server {

struct Note
{
    static constexpr const char* kTopic = "guest_book";

    Id id = 0;
    Id guest = 0;
    int guestLevel = 0;
    std::string message; ///< the key of a ready-made one
    int sticker = 0;     ///< a place in the list of stickers, from 1
    Time writtenAt = 0;
    Time readAt = 0;

    void fields(auto&& field)
    {
        field("book_id", id);
        field("guest_id", guest);
        field("guest_level", guestLevel);
        field("msg_id", message);
        field("sticker_id", sticker);
        field("write_time", writtenAt);
        field("read_time", readAt);
    }
};

/// Gives it an id. From a full book an old note goes.
Id addNote(Player owner, Note note);

/// A sample player's "notes", the oldest first, each written so many "hours_ago", and maybe "is_read".
void settleSampleNotes(Player owner, const Json::Value& notes);

} // namespace server
