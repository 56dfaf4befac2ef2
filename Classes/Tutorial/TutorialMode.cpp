/*
 * Keeps the scripts of one mode by category and passes each request on to the script concerned.
 * Loading lets a script register itself, restoring gives it the saved progress, and ready queues
 * its loop as an action on the stage. An unknown category changes nothing and is at most traced.
 * The last methods serve popups on the map, and give null, zero or do nothing while there is none.
 */
#include "Tutorial/TutorialMode.h"

#include "Base/ScreenLog.h"
#include "Map/MapView.h"
#include "Tutorial/TutorialScript.h"

#include <utility>

namespace {

constexpr int kDepthPerRow = 1000;

TutorialScript* expect(const TutorialMode& mode, const std::string& category, const char* operation)
{
    TutorialScript* script = mode.find(category);
    if (!script)
        ScreenLog::instance()->trace("Tutorial not found in %s(%s).", operation, category.c_str());
    return script;
}

} // namespace

TutorialScript* TutorialMode::find(const std::string& category) const
{
    const auto found = scripts.find(category);
    return found != scripts.end() ? found->second.get() : nullptr;
}

bool TutorialMode::load(const std::string& category, const std::string& fileNamePattern, bool alwaysOn)
{
    return make<TutorialScript>(*this)->load(category, fileNamePattern.c_str(), alwaysOn);
}

void TutorialMode::restore(const std::string& category, bool activate)
{
    TutorialScript* script = find(category);
    if (!script)
        return;
    if (activate)
        script->active = true;
    if (const auto state = states.find(category); state != states.end())
        script->loadState(state->second);
    if (const auto step = steps.find(category); step != steps.end())
        script->loadStep(step->second);
}

void TutorialMode::ready(const std::string& category)
{
    // The queued call holds this Ref, so the script outlives a clear that comes before the call
    // runs. Without a stage nothing is queued, and ready must be called again.
    const Ref<TutorialScript> script = expect(*this, category, "readyTutorial");
    if (script && stage())
        stage()->run(call([script] { script->doNextTutorial(); }));
}

void TutorialMode::queue(const std::string& category, const std::string& followUp)
{
    if (TutorialScript* script = expect(*this, category, "queueTutorial"))
        script->followUps.insert(followUp);
}

void TutorialMode::saveAndRest(const std::string& category)
{
    if (TutorialScript* script = find(category)) {
        script->save();
        script->active = false;
    }
}

void TutorialMode::reset(const std::string& category)
{
    if (TutorialScript* script = expect(*this, category, "resetTutorial"))
        script->reset();
}

void TutorialMode::runIndicatorGuide(const std::string& category)
{
    if (TutorialScript* script = expect(*this, category, "runIndicatorGuide"))
        script->runIndicatorGuide();
}

void TutorialMode::report(const TutorialDeed& deed)
{
    for (const auto& [category, script] : scripts)
        script->checkConditions(deed);
}

void TutorialMode::clear()
{
    // The map is emptied before the first script is cleared, so find gives none of them any more,
    // while the exchanged copy keeps them alive through the loop.
    for (const auto& [category, script] : std::exchange(scripts, {}))
        script->clear();
}

// --- Where popups stand ------------------------------------------------------------------------------------

Node* TutorialMode::ground() const
{
    return map() ? map()->getMap() : nullptr;
}

int TutorialMode::depthAt(Point onGround) const
{
    // The cast cuts to a whole z: a tile y of 12.5 gives 12501, just above 12500.
    return map() ? static_cast<int>(map()->tileAt(onGround).y * kDepthPerRow + 1) : 0;
}

void TutorialMode::scrollGround(Point delta)
{
    if (map())
        map()->scrollMap(delta);
}
