// Operations whose features are still to come. Each line leaves with the arrival of its feature.
#include "Shell/GameApp.h"
#include "engine/Log.h"

#define AWAITS(feature, operation, ...)                                                                      \
    void GameApp::operation(__VA_ARGS__)                                                                     \
    {                                                                                                        \
        PENDING(feature ": GameApp::" #operation);                                                           \
    }

AWAITS("house", gotoHouse)
