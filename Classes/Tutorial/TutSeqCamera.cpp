/*
 * Moves and zooms the stage's camera for tutorial steps. Each execute() passes the gate of TutSeq
 * first, starts its work through mode().camera(), and leaves the rest to a frame callback or a
 * timer that ends in complete(), which lets the script go on. Touch that was locked on the way has
 * to be released at the end, so abandon() does that too while work is under way.
 */
#include "Tutorial/TutSeqCamera.h"

#include "Base/ScreenLog.h"
#include "Tutorial/TutorialCamera.h"
#include "Tutorial/TutorialMode.h"

#include <algorithm>
#include <string_view>

namespace {

constexpr const char* kMove = "moveCamera";
constexpr const char* kZoom = "zoom";

/// In the order of EASE_TYPE.
constexpr std::string_view kEaseNames[] = {"EASE_IN",         "EASE_OUT",         "EASE_IN_OUT",
                                           "EASE_IN_BACK",    "EASE_OUT_BACK",    "EASE_IN_OUT_BACK",
                                           "EASE_IN_BOUNCE",  "EASE_OUT_BOUNCE",  "EASE_IN_OUT_BOUNCE",
                                           "EASE_IN_ELASTIC", "EASE_OUT_ELASTIC", "EASE_IN_OUT_ELASTIC"};

/// The share of its way that a move has behind it when it brakes evenly to a halt.
float brakedShare(float elapsed, float duration)
{
    // At half the duration 0.5 is left, so 1 - 0.25 = 0.75 of the way is done.
    const float left = 1 - std::min(elapsed / duration, 1.0f);
    return 1 - left * left;
}

} // namespace

// --- Moving ------------------------------------------------------------------------------------------------

bool TutSeqCamera::load(const Json::Value& element)
{
    read(element, "object_id", objectId);
    read(element, mode().dialect.residentKey, residentId);
    read(element, "destination_x", destination.x);
    read(element, "destination_y", destination.y);
    read(element, "duration", duration);
    read(element, "lock_touch", lockTouch);
    return TutSeq::load(element);
}

bool TutSeqCamera::execute()
{
    if (!TutSeq::execute())
        return false;
    TutorialCamera& camera = *mode().camera();
    // Without a map there is nothing to move, but the script must not hang on this step.
    if (!camera.hasMap())
        return complete(), true;
    camera.closeSmallScreens();

    const bool hasTarget = camera.centerOn(*this);
    if (duration <= 0) {
        complete();
    } else if (hasTarget) {
        // centerOn() gives no sign of arrival, so the step waits for as long as the move was
        // given.
        run(sequence({delay(duration), call([this] { complete(); })}));
    } else {
        m_way = camera.wayToMiddle(destination);
        m_elapsed = 0;
        setGliding(true);
        schedule(kMove, everyFrame(), [this](float seconds) { moveCamera(seconds); });
    }
    return true;
}

void TutSeqCamera::moveCamera(float seconds)
{
    TutorialCamera& camera = *mode().camera();
    if (!camera.hasMap())
        return;
    const float before = brakedShare(m_elapsed, duration);
    m_elapsed += seconds;
    // Only the share gained in this frame is added: from a quarter to half of the time that is
    // 0.75 - 0.4375 = 0.3125 of the way.
    camera.moveBy(m_way * (brakedShare(m_elapsed, duration) - before));
    setGliding(m_elapsed < duration);
    if (m_elapsed < duration)
        return;
    unschedule(kMove);
    complete();
}

void TutSeqCamera::setGliding(bool isGliding)
{
    mode().camera()->setGliding(isGliding);
    if (lockTouch)
        mode().camera()->lockTouch(isGliding);
}

void TutSeqCamera::abandon()
{
    // mode() needs the manager, which TutSeq::abandon() sets to null, so menu and touch are given
    // back before it.
    if (isScheduled(kMove) && mode().camera()->hasMap())
        setGliding(false);
    TutSeq::abandon();
}

// --- Zooming -----------------------------------------------------------------------------------------------

bool TutSeqZoom::load(const Json::Value& element)
{
    read(element, "destination_zoom", destinationZoom);
    read(element, "duration", duration);
    read(element, "lock_touch", lockTouch);
    return TutSeq::load(element);
}

bool TutSeqZoom::execute()
{
    if (!TutSeq::execute())
        return false;
    // Whatever the script says, the loop waits for a zoom; complete() would not wake it for a
    // concurrent step.
    concurrent = false;
    TutorialCamera& camera = *mode().camera();
    if (camera.hasMap() && camera.zoom() != destinationZoom) {
        m_remaining = duration;
        schedule(kZoom, everyFrame(), [this](float seconds) { zoom(seconds); });
        return true;
    }
    camera.lockTouch(false);
    complete();
    return true;
}

void TutSeqZoom::zoom(float seconds)
{
    TutorialCamera& camera = *mode().camera();
    if (!camera.hasMap())
        return;
    // The time left is not reduced meanwhile, so the zoom pauses until the screens can be closed.
    if (!camera.closeAllScreens())
        return camera.lockTouch(false); // the player must answer a notice first
    if (seconds < m_remaining) {
        if (lockTouch)
            camera.lockTouch(true);
        // From 1 to 2 with 1 second left, a frame of 0.25 gives 1.25; the next covers 0.25 / 0.75
        // of the rest and gives 1.5, an even pace.
        camera.setZoom(camera.zoom() + (destinationZoom - camera.zoom()) * seconds / m_remaining);
        m_remaining -= seconds;
        return;
    }
    unschedule(kZoom);
    camera.setZoom(destinationZoom);
    camera.lockTouch(false);
    complete();
}

void TutSeqZoom::abandon()
{
    if (isScheduled(kZoom))
        mode().camera()->lockTouch(false);
    TutSeq::abandon();
}

bool TutSeqEaseZoom::load(const Json::Value& element)
{
    TutSeq::load(element);
    read(element, "destination_zoom", destinationZoom);
    read(element, "duration", duration);
    std::string name;
    read(element, "ease_type", name);
    const auto found = std::ranges::find(kEaseNames, name);
    if (found == std::end(kEaseNames))
        return logAssert(name.empty() ? "ease_type is empty." : "unsupported ease type."), false;
    // The place in the table becomes the value of the enum: "EASE_IN_OUT" stands third and gives
    // 2.
    easeType = static_cast<EASE_TYPE>(found - std::begin(kEaseNames));
    read(element, "rate", rate);
    return true;
}

bool TutSeqEaseZoom::execute()
{
    if (!TutSeq::execute())
        return false;
    concurrent = false;
    TutorialCamera& camera = *mode().camera();
    camera.lockTouch(true);
    if (camera.hasMap())
        camera.easeZoom(easeType, duration, destinationZoom, rate);
    run(sequence({delay(duration), call([this] { complete(); })}));
    return true;
}

void TutSeqEaseZoom::complete()
{
    // The loop is only queued here, so touch is free again before the next step runs.
    TutSeq::complete();
    mode().camera()->lockTouch(false);
}

void TutSeqEaseZoom::abandon()
{
    // No frame callback shows that this zoom is under way, so the flags must tell.
    if (executed && !completed && !stateDone)
        mode().camera()->lockTouch(false);
    TutSeq::abandon();
}
