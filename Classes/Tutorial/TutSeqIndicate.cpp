/*
 * Shows and hides the fingers that point at buttons, nodes and list rows. A global key ties a
 * finger to the step that hides it, and the mode may handle a key itself before the stage is
 * searched. Steps marked untilHidden check their finger on a timer, so hiding one for good means
 * stopping that timer as well.
 */
#include "Tutorial/TutSeqIndicate.h"

#include "Base/ScreenLog.h"
#include "Toolkit/JellButton.h"
#include "Toolkit/NodeUtil.h"
#include "Tutorial/TutorialScript.h"
#include "engine/Json.h"

namespace {
constexpr const char* kComeBack = "comeBack";
constexpr float kComeBackSeconds = 0.2f;
} // namespace

bool TutSeqNodeIndicate::load(const Json::Value& element)
{
    TutSeq::load(element);
    read(element, "doc_root_var", docRootVar);
    read(element, "visible", visible);
    read(element, "until_hidden", untilHidden);
    read(element, "global_key", globalKey);
    offset = {static_cast<float>(json::number(element, "offset_x")),
              static_cast<float>(json::number(element, "offset_y"))};
    manager->makeIndicatorGuide();
    return true;
}

bool TutSeqNodeIndicate::execute()
{
    if (!TutSeq::execute())
        return false;
    concurrent = true;
    indicate();
    if (untilHidden)
        schedule(kComeBack, every(kComeBackSeconds), [this](float) {
            // The timer may tick while the script must not run or there is no stage; the finger
            // then stays as it is.
            if (manager && manager->mayRun() && mode().stage())
                indicateAgain();
        });
    return true;
}

void TutSeqNodeIndicate::reset()
{
    // The timer stops first, or its next tick could bring the finger back. The finger is hidden
    // only if this step has run, since another step may use the same key.
    stopComingBack();
    if (executed)
        NodeIndicator::hideWithGlobalKey(globalKey);
    TutSeq::reset();
}

void TutSeqNodeIndicate::stopComingBack()
{
    unschedule(kComeBack);
}

void TutSeqNodeIndicate::indicateAgain()
{
    const auto* button = dynamic_cast<JellButton*>(NodeUtil::getNamedNode(mode().stage(), docRootVar));
    // A node that is missing or is no JellButton counts as one that can be pressed.
    const bool canBePressed = !button || button->isEnabled();
    // Acts only on a difference. If the screen was made anew, the finger is gone while the button
    // is enabled, so it is shown again; if the button is disabled under a finger, the finger is
    // hidden.
    if (NodeIndicator::findGlobalKey(globalKey) == canBePressed)
        return;
    if (canBePressed)
        indicate();
    else
        NodeIndicator::hideWithGlobalKey(globalKey);
}

void TutSeqNodeIndicate::indicate()
{
    if (mode().indicateButton(globalKey, visible) || !mode().stage())
        return;
    Node* node = NodeUtil::getNamedNode(mode().stage(), docRootVar);
    // The order matters for a node that is both: its IndicatorNode side is used. A missing node is
    // passed over in silence, as its screen may not be open yet.
    if (auto* place = dynamic_cast<IndicatorNode*>(node))
        place->indicate(visible, offset, globalKey);
    else if (auto* button = dynamic_cast<JellButton*>(node))
        button->indicate(visible, offset, globalKey);
    else if (node)
        logError("TutSeqNodeIndicate " + docRootVar + " was not found.");
}

bool TutSeqIndicate::load(const Json::Value& element)
{
    TutSeq::load(element);
    read(element, "index", row);
    read(element, "object_id", objectId);
    category = mode().listNamed(json::text(element, "category"));
    if (category.empty())
        logAssert("Indicator category error.");
    manager->makeIndicatorGuide();
    return true;
}

bool TutSeqIndicate::execute()
{
    if (!TutSeq::execute())
        return false;
    concurrent = true;
    mode().indicateRow(*this);
    return true;
}

bool TutSeqHideIndicator::load(const Json::Value& element)
{
    TutSeq::load(element);
    remove = true;
    read(element, "global_key", globalKey);
    if (globalKey.empty())
        logAssert("global_key is empty.");
    return true;
}

bool TutSeqHideIndicator::execute()
{
    if (!TutSeq::execute())
        return false;
    hideIndicator();
    return completeAtOnce();
}

void TutSeqHideIndicator::executeAfterSkip()
{
    // Only once: a later step may show a finger under the same key.
    if (!completed)
        hideIndicator();
    completed = true;
}

void TutSeqHideIndicator::hideIndicator()
{
    // Stops the timers of earlier steps with this key, which would otherwise show the finger again
    // within 0.2 seconds. Steps after this one keep theirs.
    for (const Ref<TutSeq>& step : manager->steps)
        if (auto* finger = dynamic_cast<TutSeqNodeIndicate*>(step.get());
            finger && finger->index < index && finger->globalKey == globalKey)
            finger->stopComingBack();
    // The key is offered to the mode's own buttons first, then read as the name of a list, and
    // only then looked up among the general fingers.
    if (mode().indicateButton(globalKey, false))
        return;
    if (const std::string list = mode().listNamed(globalKey); !list.empty())
        return mode().hideRowIndicator(list);
    const bool wasShown = NodeIndicator::hideWithGlobalKey(globalKey);
    ScreenLog::instance()->trace("ButtonIndicator::hideWithGlobalKey(%s) returned %s.", globalKey.c_str(),
                                 wasShown ? "true" : "false");
}
