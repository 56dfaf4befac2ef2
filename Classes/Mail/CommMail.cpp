// Requests about mail and the guest book.
#include "Comm/CommSend.h"

bool Comm::mailGet()
{
    return sendFarmAction("mail_get");
}

bool Comm::guestBookGet(std::int64_t userId, std::int64_t oldestBookId)
{
    Json::Value data;
    data["guest_book"]["user_id"] = userId;
    if (oldestBookId > 0)
        data["guest_book"]["oldest_book_id"] = oldestBookId;
    return sendFarmAction("guest_book_get", data);
}
