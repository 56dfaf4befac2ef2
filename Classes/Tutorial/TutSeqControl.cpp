/*
 * Small steps that set or await a flag, end the script, or start an animation, music or a trace.
 * Each execute() asks TutSeq::execute() first and does nothing if that refuses. They differ in how
 * they let the script go on: some complete at once, the music and trace steps mark themselves
 * concurrent, and the flag check holds the script until its flag is set.
 */
#include "Tutorial/TutSeqControl.h"

#include "Base/SoundMgr.h"
#include "Platform/PlumvexCaller.h"
#include "Toolkit/NodeUtil.h"
#include "Tutorial/TutorialScript.h"
#include "engine/Player.h"

bool TutSeqSetFlag::load(const Json::Value& element)
{
    read(element, "flag", flag);
    return TutSeq::load(element);
}

bool TutSeqSetFlag::execute()
{
    if (!TutSeq::execute())
        return false;
    mode().setFlag(flag);
    return completeAtOnce();
}

// The flag is set even on a skip, or a later step that checks it would go on waiting.
void TutSeqSetFlag::executeAfterSkip()
{
    completed = true;
    mode().setFlag(flag);
}

bool TutSeqCheckFlag::load(const Json::Value& element)
{
    read(element, "flag", flag);
    return TutSeq::load(element);
}

bool TutSeqCheckFlag::execute()
{
    if (!TutSeq::execute())
        return false;
    concurrent = false;
    // While the flag is missing, executed is taken back, so that the next run of the loop can ask
    // again.
    executed = mode().isFlagSet(flag);
    if (executed)
        complete();
    return executed;
}

bool TutSeqTutorialEnd::execute()
{
    if (!TutSeq::execute())
        return false;
    manager->finished = true;
    mode().onFinished(manager->category); // the loop will not come to its end
    complete();
    return true;
}

bool TutSeqAnimate::load(const Json::Value& element)
{
    read(element, "doc_root_var", docRootVar);
    read(element, "timeline_name", timelineName);
    return TutSeq::load(element);
}

bool TutSeqAnimate::execute()
{
    if (!TutSeq::execute())
        return false;
    // The named node may lie deep inside its UI file, so the search climbs to the nearest ancestor
    // with a Player. If there is none, nothing plays and the step still completes.
    Node* node = NodeUtil::getNamedNode(mode().stage(), docRootVar);
    while (node && !Player::of(node))
        node = node->parent();
    if (node)
        Player::of(node)->run(timelineName);
    return completeAtOnce();
}

bool TutSeqBgm::load(const Json::Value& element)
{
    read(element, "play", play);
    read(element, "filename", filename);
    return TutSeq::load(element);
}

bool TutSeqBgm::execute()
{
    if (!TutSeq::execute())
        return false;
    if (play)
        SoundMgr::instance()->playOtherBgm(filename);
    else
        SoundMgr::instance()->stopOtherBgm();
    concurrent = true;
    return true;
}

bool TutSeqPlumvex::load(const Json::Value& element)
{
    read(element, "plumvex_str", plumvexStr);
    return TutSeq::load(element);
}

bool TutSeqPlumvex::execute()
{
    if (!TutSeq::execute())
        return false;
    if (!plumvexStr.empty())
        PlumvexCaller::instance()->INFLOW_TRACE(plumvexStr);
    concurrent = true;
    return true;
}
