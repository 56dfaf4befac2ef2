/*
 * Reads a script into a list of steps and walks them in order until one has to be waited for; a
 * later walk takes up from the last save point, and one that gets through readies the follow-ups.
 * Progress is kept twice, as a string with one character for each step and as the index of the
 * last save point, and goes to the server only when it has changed. Deeds reach the conditions
 * apart from the walk, and can mark steps as done that it has not come to. Loading resets
 * progress, so a saved state must be restored after it.
 */
#include "Tutorial/TutorialScript.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/plainNames.h"
#include "Comm/Comm.h"
#include "Tutorial/TutSeqCondition.h"
#include "Tutorial/TutorialPopup.h"
#include "engine/Files.h"
#include "engine/Json.h"

#include <algorithm>
#include <ranges>
#include <utility>

namespace {

constexpr const char* kGuideCategory = "INDICATOR_GUIDE";

std::string withLocale(std::string pattern)
{
    if (const std::size_t at = pattern.find("%s"); at != std::string::npos)
        pattern.replace(at, 2, STR::g_locale);
    return pattern;
}

/// Patterns are also made of master data, and wait in files.
bool staysInContent(const std::string& path)
{
    return std::ranges::all_of(std::views::split(path, '/'), [](const auto& name) {
        return isPlainFileName(std::string_view(name.begin(), name.end()));
    });
}

} // namespace

TutorialScript::TutorialScript(TutorialMode& mode) : mode(mode) {}
TutorialScript::~TutorialScript() = default;

// --- Loading -----------------------------------------------------------------------------------------------

bool TutorialScript::load(const std::string& name, const char* fileNamePattern, bool runsWhenOff)
{
    if (!fileNamePattern || !*fileNamePattern)
        return false;
    if (mode.find(name))
        return true;
    category = name;
    fileName = withLocale(fileNamePattern);
    alwaysOn = runsWhenOff;
    // The stage's scripts are loaded again after a new login, maybe for another player.
    steps.clear();
    reset();
    // The first walk also goes over the steps before savedIndex, so that they get
    // executeAfterSkip. With a savedIndex of 4, later walks begin at step 4.
    m_restartFromFirst = true;

    if (!readSteps()) {
        steps.clear();
        return false;
    }
    // The guide is no entry of the mode, so the mode's report and clear do not reach it; the
    // script that made it clears it.
    if (!isGuide())
        mode.scripts[category] = this;
    return true;
}

bool TutorialScript::exists(const char* fileNamePattern)
{
    const std::string path = withLocale(fileNamePattern);
    return staysInContent(path) && Files::exists(path);
}

bool TutorialScript::readSteps()
{
    const std::string text = staysInContent(fileName) ? Files::read(fileName) : std::string();
    if (text.empty())
        return logError("empty file : " + fileName + ","), false;
    Json::Value script;
    if (!json::parse(text, script))
        return logError("Local data is incorrect."), false;

    for (const Json::Value& element : json::list(script, "tutorial")) {
        const Ref<TutSeq> step = mode.makeStep(json::text(element, "type"));
        if (!step)
            return logAssert("Tutorial step(sequence) is NULL."), false;
        step->manager = this;
        // Saved progress counts by this index, so putting a step into a script file or taking one
        // out shifts what players have already saved.
        step->index = static_cast<int>(steps.size());
        step->load(element);
        steps.push_back(step);
    }
    return true;
}

bool TutorialScript::isGuide() const
{
    return category == kGuideCategory;
}

// --- The loop ----------------------------------------------------------------------------------------------

void TutorialScript::doNextTutorial()
{
    m_nextQueued = false;
    // m_running keeps a step that calls back into here from starting a second walk inside the
    // first.
    if (!mayRun() || mode.holdsBack(category) || m_running)
        return;
    m_running = true;
    const bool isThrough = walk();
    m_running = false;
    if (isThrough && !isGuide())
        finish();
}

bool TutorialScript::walk()
{
    m_isBlank = false;
    const int first = std::exchange(m_restartFromFirst, false) ? 0 : std::max(savedIndex, 0);
    for (auto i = static_cast<std::size_t>(first); i < steps.size(); ++i)
        if (const Ref<TutSeq> step = steps[i]; !isPassed(*step))
            return false;
    return true;
}

bool TutorialScript::isPassed(TutSeq& step)
{
    if (step.isGate())
        m_lastGateStep = &step;
    const int level = mode.level();
    if (step.startLevel > 1)
        m_maxStartLevel = std::max(m_maxStartLevel, step.startLevel);
    if (m_maxStartLevel > level) {
        ScreenLog::instance()->trace("tutorial paused, level is lower than startlevel.");
        return false;
    }
    // A skip level holds for all that follows, until a start level takes the player up again.
    m_maxSkipLevel = std::max(m_maxSkipLevel, step.skipLevel);
    // For a player of level 12, a step with skip level 10 is skipped, and so are those after it. A
    // later step with start level 11 raises m_maxStartLevel above the 10, and from there on steps
    // run again.
    if (m_maxSkipLevel != 0 && m_maxSkipLevel <= level && m_maxStartLevel < m_maxSkipLevel)
        return step.executeAfterLevelSkip(), true;
    if (step.index < savedIndex)
        return step.executeAfterSkip(), true;

    // Walks begin at savedIndex, so steps passed since then come by here again, and execute has to
    // bear repeated calls.
    step.execute();
    if (step.executed && step.savePoint && step.index > savedIndex) {
        // Saved as soon as the step has run, even if it is not completed. Only lower indices are
        // skipped, so the save point itself runs again when the script is restored.
        savedIndex = step.index;
        saveStep();
    }
    return step.completed || step.concurrent;
}

void TutorialScript::finish()
{
    finished = true;
    mode.onFinished(category);
    for (const std::string& next : std::exchange(followUps, {}))
        mode.ready(next);
}

void TutorialScript::reset()
{
    for (const Ref<TutSeq>& step : steps)
        step->reset();
    savedIndex = m_maxStartLevel = m_maxSkipLevel = 0;
    finished = false;
    // Keeps saveState from overwriting the known state with zeros until a walk, a loaded state or
    // a met condition has given it content.
    m_isBlank = true;
    takePopupsDown();
}

void TutorialScript::takePopupsDown()
{
    for (const auto& [id, popup] : std::exchange(m_popups, {}))
        if (popup) {
            // Without its step, the popup's onExit neither completes anything nor looks for itself
            // in the list that was just emptied.
            popup->releaseStep();
            popup->run(removeSelf());
        }
}

void TutorialScript::clear()
{
    // Must come first, as nothing is saved once the steps are gone.
    save();
    // Screens outlive their script by a frame or more: they must find no way back to it.
    for (const Ref<TutSeq>& step : std::exchange(steps, {}))
        step->abandon();
    removeTutCutscene();
    takePopupsDown();
    m_nextQueued = false;
    if (const Ref<TutorialScript> guide = std::exchange(m_indicatorGuide, nullptr))
        guide->clear();
}

// --- Progress ----------------------------------------------------------------------------------------------

void TutorialScript::save()
{
    saveState();
    saveStep();
}

void TutorialScript::saveState()
{
    if (steps.empty() || m_isBlank || !isSavingCategory())
        return;
    std::string state(steps.size(), '0');
    // What leads up to a condition is saved only with it: all lessons before a "1" count as given.
    bool isKept = true;
    for (std::size_t i = steps.size(); i-- > 0;) {
        const TutSeq& step = *steps[i];
        if (step.beginsBlock())
            isKept = !step.remove;
        if (isKept && step.stateDone && !step.remove)
            state[i] = '1';
    }
    if (std::exchange(mode.states[category], state) != state)
        Comm::instance()->tutorialStateSet(category, state);
}

void TutorialScript::saveStep()
{
    if (steps.empty() || savedIndex == 0 || !isSavingCategory())
        return;
    if (std::exchange(mode.steps[category], savedIndex) != savedIndex)
        Comm::instance()->tutorialStepSet(category, std::to_string(savedIndex));
}

void TutorialScript::loadState(const std::string& state)
{
    if (state.find_first_not_of("01") != std::string::npos)
        logAssert("Tutorial state data fault.");
    m_isBlank = false;
    const std::size_t last = state.rfind('1');
    // In the state 0110 the last 1 stands at 2: steps 0 and 1 count as done, although the first
    // has a 0, and step 2 does too if isLastSavedStepDone adds its 1.
    const std::size_t done =
        last == std::string::npos || last == 0 ? 0 : last + mode.dialect.isLastSavedStepDone;
    for (std::size_t i = 0; i < steps.size(); ++i) {
        TutSeq& step = *steps[i];
        step.executed = step.stateDone = i < done;
        // A finger is shown anew from now on, so what takes it away must run anew too.
        if (step.remove)
            step.completed = false;
    }
}

void TutorialScript::checkConditions(const TutorialDeed& deed)
{
    if (!isSwitchedOn() || !mode.countsDeedsFor(category))
        return;
    for (const Ref<TutSeq>& step : steps) {
        if (step->stateDone || step->completed || step->index < savedIndex)
            continue;
        auto* condition = dynamic_cast<TutSeqCondition*>(step.get());
        const auto answer = condition ? condition->hear(deed) : TutSeqCondition::Answer::Unconcerned;
        if (answer == TutSeqCondition::Answer::Met)
            skipSteps(condition);
        // The first condition that the deed concerns uses it up, met or not. If two wait for the
        // same item, one report counts for the earlier one only.
        if (answer != TutSeqCondition::Answer::Unconcerned)
            return;
    }
}

void TutorialScript::skipSteps(TutSeq* step)
{
    step->stateDone = true;
    m_isBlank = false;
    // The walk came to this gate last, so it is pushed on. Any other condition was met out of
    // turn, and the steps that lead up to it are marked below instead.
    if (step == m_lastGateStep) {
        save();
        return step->queueNextTutorial();
    }
    auto at = std::ranges::find(steps, step, &Ref<TutSeq>::get);
    if (at == steps.end())
        return;
    // Goes back to the nearest step that begins a block, and leaves that one alone. If step 0
    // begins one and step 3 is met, steps 1 and 2 are marked, except a remove step, which must
    // still take down what is shown.
    while (at != steps.begin() && !(*--at)->beginsBlock())
        if (!(*at)->remove)
            (*at)->executed = (*at)->stateDone = true;
    save();
}

// --- What it shows -----------------------------------------------------------------------------------------

void TutorialScript::insertTutPopup(int id, TutorialPopup* popup)
{
    if (!findTutPopup(id))
        m_popups[id] = popup;
}

TutorialPopup* TutorialScript::findTutPopup(int id) const
{
    const auto found = m_popups.find(id);
    return found != m_popups.end() ? found->second.get() : nullptr;
}

void TutorialScript::removeTutPopup(int id)
{
    // The popup is only struck off the list: it stays on the map, and its step is not completed.
    if (TutorialPopup* popup = findTutPopup(id))
        popup->releaseStep();
    m_popups.erase(id);
}

void TutorialScript::eraseTutPopup(const TutorialPopup* popup)
{
    if (!popup)
        return logAssert("tutorialPopup is nullptr.");
    if (std::erase_if(m_popups, [popup](const auto& entry) { return entry.second == popup; }) == 0)
        logAssert("tutorialPopup not found.");
}

void TutorialScript::removeAllTutPopupFromMap()
{
    // Removal goes through an action, since taking a popup off right here would make its onExit
    // erase the entry under the loop. The step is still held, so leaving completes it.
    for (const auto& [id, popup] : m_popups)
        if (popup && popup->parent())
            popup->run(removeSelf());
}

void TutorialScript::removeTutCutscene()
{
    if (Node* screen = std::exchange(cutscene, {}))
        screen->run(removeSelf());
}

void TutorialScript::makeIndicatorGuide()
{
    if (m_indicatorGuide || isGuide())
        return;
    m_indicatorGuide = make<TutorialScript>(mode);
    // If the file cannot be read, the guide is left without steps, and running it shows nothing.
    m_indicatorGuide->load(kGuideCategory, mode.indicatorGuideFile(), false);
}

void TutorialScript::runIndicatorGuide()
{
    if (!m_indicatorGuide)
        return;
    m_indicatorGuide->reset();
    m_indicatorGuide->doNextTutorial();
}
