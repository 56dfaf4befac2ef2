// Requests about mail.
#include "Comm/CommSend.h"

bool Comm::mailGet()
{
    return sendFarmAction("mail_get");
}
