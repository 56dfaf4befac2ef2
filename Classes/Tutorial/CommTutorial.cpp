// Requests about how far the tutorials have come.
#include "Comm/CommSend.h"

bool Comm::tutorialGet()
{
    return sendFarmAction("user_tutorial_get", aboutPlayer());
}
