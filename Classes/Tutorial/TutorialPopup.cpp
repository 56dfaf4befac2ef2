/*
 * Runs the popup steps of a script and the nodes that they put on the map. A step looks for its id
 * among the script's popups: one that is found is handed the step by setTutSeqPopup, otherwise one
 * is built from the UI file and entered. The popup holds its step from then on, and a touch, a
 * timer or leaving the map completes it. Leaving also strikes the popup off the script's list,
 * unless releaseStep has cut the tie before.
 */
#include "Tutorial/TutorialPopup.h"

#include "Base/ScreenLog.h"
#include "Hud/clearOfHud.h"
#include "Toolkit/NodeUtil.h"
#include "Toolkit/readUI.h"
#include "Tutorial/TutorialScript.h"
#include "Tutorial/TutorialSignpost.h"
#include "engine/Json.h"
#include "engine/Label.h"
#include "engine/Player.h"
#include "engine/View.h"

#include <algorithm>
#include <cmath>
#include <string_view>

namespace {

constexpr int kPopupZ = 10'000'000;
constexpr int kTopmostZ = 1'000'000;
constexpr const char* kFollowDepth = "followDepth";
constexpr const char* kGoAlong = "goAlong";
/// In the order of ObjectItem::ITEM_STATUS.
constexpr std::string_view kStatusNames[] = {"NONE", "REGISTERED", "FINISHED"};

constexpr float kMoneyBar = 40; // the map, and the popup on it, lie beneath it

/// By how much a stretch juts out of the screen's; negative at its low end.
float overflow(float low, float length, float screenLength)
{
    // On a screen of 1000, a stretch from -30 gives -30, one from 900 with a length of 200 gives
    // 100, and one that fits gives 0. When both ends jut out, the low end counts.
    return low < 0 ? low : std::max(low + length - screenLength, 0.0f);
}

} // namespace

// --- The step ----------------------------------------------------------------------------------------------

bool TutSeqPopup::load(const Json::Value& element)
{
    read(element, "popup_id", popupId);
    if (!json::member(element, "popup_id").isNull())
        read(element, "z_order", zOrder);
    read(element, mode().dialect.fileKey, uxfName);
    read(element, "animation_name", animationName);
    read(element, "destination_x", destination.x);
    read(element, "destination_y", destination.y);
    read(element, "move_duration", moveDuration);
    read(element, "destination_object_id", destinationObjectId);
    read(element, "destination_item_id", destinationItemId);
    read(element, "stick_to_object", stickToObject);
    read(element, "zorder_to_topmost", zorderToTopmost);
    read(element, "flip", flip);
    read(element, "time_to_end", timeToEnd);
    read(element, "touch_to_end", touchToEnd);
    read(element, "focus", focus);
    read(element, "signpost", signpost);
    const auto status = std::ranges::find(kStatusNames, json::text(element, "destination_item_status"));
    if (status != std::end(kStatusNames))
        destinationItemStatus = static_cast<int>(status - std::begin(kStatusNames));
    if (const Json::Value& texts = json::member(element, "doc_root_vars"); texts.isObject())
        for (const std::string& name : texts.getMemberNames())
            docRootVars.emplace_back(name, json::text(texts, name));
    return TutSeq::load(element);
}

bool TutSeqPopup::execute()
{
    if (!TutSeq::execute())
        return false;
    // Steps share a popup by its id: one creates it, another may move it, a last one removes it.
    // The Ref keeps it alive while a remove step takes it off the map.
    Ref<TutorialPopup> popup = manager->findTutPopup(popupId);
    if (popup) {
        popup->setTutSeqPopup(this);
    } else if (remove) {
        // On the ground of a mode without a camera, other things run.
        if (Node* ground = mode().camera() ? mode().ground() : nullptr)
            ground->stopActions();
        complete();
    } else {
        popup = uxfName.empty() ? nullptr : TutorialPopup::createFromUIFile(uxfName, this);
        if (!popup) {
            logError("TutSeqPopup creation failture. uxfName is " + (uxfName.empty() ? "empty" : uxfName) +
                     ".");
            complete(); // the script goes on without it
            return false;
        }
        manager->insertTutPopup(popupId, popup);
    }
    // The popup is null when a remove step found nothing to remove, so completed is asked before
    // it is used.
    if (focus && !completed)
        bringIntoView(*popup);
    return true;
}

void TutSeqPopup::bringIntoView(Node& popup) const
{
    Rect box;
    if (!NodeUtil::getNodeContentsRect(&popup, box, false))
        return;
    const Size screen = View::designSize();
    // If the screen is 640 high, 600 of it count: a popup that reaches up to 650 juts out by 50,
    // and the ground is scrolled by -50.
    const Point out{overflow(box.origin.x, box.size.width, screen.width),
                    overflow(box.origin.y, box.size.height, screen.height - kMoneyBar)};
    if (out != Point{})
        mode().scrollGround(out * -1);
}

void TutSeqPopup::executeAfterLevelSkip()
{
    // Of the popup steps skipped by level only those that remove act, or a popup from before the
    // skip would stay up. The step is marked completed first, since hiding leads through onExit to
    // its complete().
    TutorialPopup* popup = remove && !completed ? manager->findTutPopup(popupId) : nullptr;
    completed = true;
    if (popup)
        popup->setTutSeqPopup(this);
}

// --- The popup ---------------------------------------------------------------------------------------------

bool TutorialLayer::setText(Node* node, const std::string& name, const std::string& text)
{
    if (auto* label = dynamic_cast<Label*>(node); label && label->name() == name)
        return label->setString(text), true;
    return std::ranges::any_of(node->children(), [&](Node* child) { return setText(child, name, text); });
}

Ref<TutorialPopup> TutorialPopup::createFromUIFile(const std::string& name, TutSeqPopup* step)
{
    const auto popup = readUI<TutorialPopup>(
        name, ClassTable().add<TutorialLayer>("TutorialLayer").add<TutorialPopup>("TutorialPopup"));
    if (!popup)
        return logAssert("Failed to load tutorial popup."), nullptr;
    // Both flags must stand before setTutSeqPopup, which chooses touch and z by them. The first
    // wants the exact name without its extension, the second takes any name with "uncle" in it.
    popup->m_isUnclePopup = name.substr(0, name.rfind('.')) == "tutorial_uncle";
    popup->m_sortsByTile = name.find("uncle") != std::string::npos;
    popup->setTutSeqPopup(step);
    return popup;
}

void TutorialPopup::onUILoaded()
{
    if (!m_words)
        return;
    m_placeOfWords = m_words->position();
    schedule("keepReadable", everyFrame(), [this](float) { keepReadable(); });
}

void TutorialPopup::setTutSeqPopup(TutSeqPopup* step)
{
    if (!step)
        return logAssert("tutSeqPopup is NULL.");
    m_step = step;
    // m_step is the remove step by now, so onExit completes this one and not the step before it.
    if (step->remove)
        return hide();

    TutorialMode& mode = step->manager->mode;
    const bool wasShown = parent();
    if (!wasShown && mode.ground())
        mode.ground()->addChild(this);
    // Cuts off a running move even when the new step brings none; the popup then stays where it
    // has got to.
    stopAction(std::exchange(m_move, 0));
    if (step->moveDuration >= 0)
        place(mode);
    if (step->zorderToTopmost && wasShown && !mode.dialect.liftsPopups)
        setZ(kTopmostZ);
    if (!m_sortsByTile && mode.dialect.liftsPopups)
        setZ(kPopupZ + step->zOrder);

    if (m_isUnclePopup || step->touchToEnd)
        enableTouchWithPriority(kLowestZ);
    else
        disableTouch();
    // complete() acts on whatever step is held at that moment, so a timer left from the previous
    // step would end the new one too early.
    stopAction(std::exchange(m_timeOut, 0));
    if (step->timeToEnd > 0)
        m_timeOut = run(sequence({delay(step->timeToEnd), call(this, &TutorialPopup::complete)}));

    for (const auto& [name, text] : step->docRootVars)
        setText(this, name, text);
    if (!step->animationName.empty())
        animateSequence(step->animationName);
    // The sign is dropped before the flip is applied, or a second flipped step would turn the
    // popup back.
    setScale(std::abs(scaleX()) * (step->flip ? -1.0f : 1.0f), scaleY());
    takeSignpostDown();
    // It would lead to a corner of the map.
    setOpacity(255); // a signpost may have hidden it
    // Only a step that names a target can lack it. The popup is then hidden but not removed, so
    // later steps with its id still find it.
    const bool leadsNowhere = step->signpost && step->hasTarget() && !mode.targetOf(*step);
    setVisible(!leadsNowhere);
    if (step->signpost && !leadsNowhere)
        m_signpost = TutorialSignpost::putUp(mode, this).get();
}

void TutorialPopup::takeSignpostDown()
{
    // Not at once: the stage may be walking its children.
    if (Node* signpost = std::exchange(m_signpost, {})) {
        signpost->unscheduleAll();
        signpost->run(removeSelf());
    }
}

void TutorialPopup::place(TutorialMode& mode)
{
    Point destination = m_step->destination;
    Node* target = mode.targetOf(*m_step);
    unschedule(kGoAlong);
    if (m_words)
        m_words->setPosition(m_placeOfWords);
    if (target && m_step->stickToObject) {
        // Not as its child: what stands in front of it would hide the popup.
        schedule(kGoAlong, everyFrame(), [this, carrier = Weak<Node>(target), destination](float) {
            // When the carrier is gone the Weak is empty, and hiding completes the step, so the
            // script is not left waiting for it.
            carrier ? goAlong(*carrier, destination) : hide();
        });
        return goAlong(*target, destination);
    }
    // The two may have different parents, hence the way through world coordinates. Under the same
    // parent, a target at (300, 200) and a destination of (0, 80) give (300, 280).
    if (target)
        destination += parent()->toLocal(target->parent()->toWorld(target->position()));

    if (m_step->moveDuration == 0) {
        setPosition(destination);
        return followDepth();
    }
    m_move = run(sequence({moveTo(m_step->moveDuration, destination), call([this] {
                               followDepth();
                               unschedule(kFollowDepth);
                           })}));
    if (m_sortsByTile)
        schedule(kFollowDepth, everyFrame(), [this](float) { followDepth(); });
}

void TutorialPopup::goAlong(const Node& carrier, Point place)
{
    // Here the offset is a point in the carrier's own space, so the carrier's scale applies to it,
    // unlike the offset that place() adds.
    setPosition(parent()->toLocal(carrier.toWorld(place)));
}

/// Words keep their size at any zoom. Where the screen ends below a finger, they stand above it.
void TutorialPopup::keepReadable()
{
    // Undoes the zoom of the parent: at 0.5 the scale becomes 2. One unit of the popup is then one
    // of the screen, on which the sums of at and m_placeOfWords rely.
    setScale(1 / parent()->toWorldTransform().a);
    const Point at = toWorld({});
    const Rect clear = clearOfHud();
    const Size words = m_words->size();
    Point place = at + m_placeOfWords;
    // With at.y 40, an offset of -60 and words 50 high, -20 is below 25, so the words go to 100.
    if (place.y < words.height / 2)
        place.y = at.y - m_placeOfWords.y;
    // The clear area must be at least as wide as the words, since clamp needs a lower bound that
    // is not above the upper one.
    place.x = std::clamp(place.x, clear.minX() + words.width / 2, clear.maxX() - words.width / 2);
    m_words->setPosition(place - at);
}

void TutorialPopup::followDepth()
{
    if (m_sortsByTile && m_step && m_step->manager)
        setZ(m_step->manager->mode.depthAt(position()));
}

void TutorialPopup::animateSequence(const std::string& name)
{
    Player::of(this)->run(name);
}

bool TutorialPopup::onTouchBegan(Touch* touch, TouchEvent*)
{
    if (!NodeUtil::getSelected(this, touch->location(), nullptr) &&
        !NodeUtil::getSelectedBatchNode(this, touch->location(), nullptr))
        return false;
    // Plays its sound and returns false, so this popup does not complete its step by a touch.
    if (m_isUnclePopup)
        return animateSequence("click_sound"), false;
    complete();
    return true;
}

void TutorialPopup::complete()
{
    if (!m_isUnclePopup)
        disableTouch();
    if (m_step)
        m_step->complete();
}

void TutorialPopup::hide()
{
    removeFromParent();
}

void TutorialPopup::onExit()
{
    TutorialLayer::onExit();
    takeSignpostDown();
    if (!m_step)
        return;
    disableTouch();
    // Taken out first, so that whatever complete() sets off finds no step here; the Ref keeps the
    // step alive to the last line.
    const Ref<TutSeqPopup> step = std::exchange(m_step, nullptr);
    step->complete();
    if (step->manager)
        step->manager->eraseTutPopup(this);
}
