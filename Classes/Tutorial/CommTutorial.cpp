// Requests about how far the tutorials have come, and their replies.
#include "Comm/CommReply.h"
#include "Comm/CommSend.h"
#include "Modes/StageInterface.h"
#include "Tutorial/TutorialMgr.h"
#include "engine/Json.h"

#include <charconv>

namespace {

/// Progress is saved often, so it waits for the next batch.
bool saveProgress(const char* action, const std::string& type, const char* key, const std::string& progress)
{
    // Empty progress is not sent, and the caller gets false.
    if (progress.empty())
        return false;
    Json::Value tutorial;
    tutorial["type"] = type;
    // The key is "step" or "state", so both setters share this function. Step "3" goes out as the
    // text "3" beside its type.
    tutorial[key] = progress;
    return sendFarmAction(action, listOf("user_tutorial_list", tutorial), false);
}

/// Farm, fishing and house keep it together: no two have a category of the same name.
void keepProgress(const Json::Value& tutorial)
{
    const std::string category = json::text(tutorial, "type");
    // Step and state are each optional: one that is null leaves the value kept before untouched.
    if (const Json::Value& step = json::member(tutorial, "step"); !step.isNull()) {
        // The entry is set to 0 before parsing, because std::from_chars leaves its target alone
        // when it fails. So "12" gives 12, "12a" gives 12 as well, and an empty text or "abc"
        // gives 0 rather than the old step.
        const std::string digits = json::text(step);
        std::from_chars(digits.data(), digits.data() + digits.size(),
                        TutorialMgr::g_tutorialStepMap[category] = 0);
    }
    if (const Json::Value& state = json::member(tutorial, "state"); !state.isNull())
        TutorialMgr::g_tutorialStateMap[category] = json::text(state);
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

void Comm::processTutorialGet(Json::Value& value)
{
    confirmEach(__func__, value, {}, [](const Json::Value& result) {
        for (const Json::Value& tutorial : json::list(result, "tutorial_list")) {
            // The first entry without its flag restarts the session and ends the handling of this
            // result. Entries before it are already kept, and the stage is not told.
            if (!json::flag(tutorial, "result"))
                return restartSession("processTutorialGet tutorial_list failure.",
                                      json::text(result, "message"));
            keepProgress(tutorial);
        }
        // The stage hears of it after the whole list is kept, so it can rely on both maps being
        // filled.
        if (StageInterface* stage = StageInterface::m_instance)
            stage->onGetTutorial();
    });
}

void Comm::processTutorialStateSet(Json::Value& value)
{
    // The reply is just confirmed; the kept step and state do not change here or in
    // processTutorialStepSet().
    confirm(__func__, value);
}

void Comm::processTutorialStepSet(Json::Value& value)
{
    confirm(__func__, value);
}
