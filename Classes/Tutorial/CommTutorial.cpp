// Requests about how far the tutorials have come.
#include "Comm/CommSend.h"

namespace {

/// Progress is saved often, so it waits for the next batch.
bool saveProgress(const char* action, const std::string& type, const char* key, const std::string& progress)
{
    if (progress.empty())
        return false;
    Json::Value tutorial;
    tutorial["type"] = type;
    tutorial[key] = progress;
    return sendFarmAction(action, listOf("user_tutorial_list", tutorial), false);
}

} // namespace

bool Comm::tutorialGet()
{
    return sendFarmAction("user_tutorial_get", aboutPlayer());
}

bool Comm::tutorialStateSet(const std::string& type, const std::string& state)
{
    return saveProgress("user_tutorial_state_set", type, "state", state);
}

bool Comm::tutorialStepSet(const std::string& type, const std::string& step)
{
    return saveProgress("user_tutorial_step_set", type, "step", step);
}
