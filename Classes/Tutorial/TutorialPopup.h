// What a tutorial puts on the map: a figure, a speech bubble, a finger. The step "popup" brings one, and
// later steps with the same id move it, change it and take it away.
#pragma once

#include "Tutorial/TutSeq.h"
#include "engine/Layer.h"
#include "engine/Named.h"

#include <string>
#include <utility>
#include <vector>

class TutSeqPopup : public TutSeq
{
public:
    bool load(const Json::Value& element) override;
    bool execute() override;
    void executeAfterLevelSkip() override;
    bool hasTarget() const { return destinationObjectId != 0 || destinationItemId != 0; }

    int popupId = 0;
    std::string uxfName;
    std::string animationName;
    std::vector<std::pair<std::string, std::string>> docRootVars; ///< texts, by the names of their labels
    Point destination;       ///< counted from the target, if there is one
    float moveDuration = -1; ///< -1: it stays where it is
    int destinationObjectId = 0;
    int destinationItemId = 0;     ///< the target is what makes this item
    int destinationItemStatus = 0; ///< an ObjectItem::ITEM_STATUS
    bool stickToObject = false;
    bool zorderToTopmost = false;
    int zOrder = 0;
    bool flip = false;
    float timeToEnd = -1;
    bool touchToEnd = false;
    bool focus = false; ///< the map scrolls until all of the popup is seen
    bool signpost =
        false; ///< shows the way to the popup whenever that is out of sight; hides it without its target

private:
    void bringIntoView(Node& popup) const;
};

/// A layer whose labels a script fills by their names.
class TutorialLayer : public Layer
{
public:
    /// False when nothing below the node has such a label.
    static bool setText(Node* node, const std::string& name, const std::string& text);
};

class TutorialPopup : public TutorialLayer
{
public:
    /// It serves the step, and stands on the map. Null when the file cannot be read.
    static Ref<TutorialPopup> createFromUIFile(const std::string& name, TutSeqPopup* step);

    /// The step that it served before is not completed by it any more.
    void setTutSeqPopup(TutSeqPopup* step);
    void releaseStep() { m_step = nullptr; }
    void animateSequence(const std::string& name);
    /// Completes its step and stays.
    void complete();
    void hide();

    bool onTouchBegan(Touch* touch, TouchEvent* event) override;
    void onExit() override;

private:
    void onUILoaded() override;
    void place(TutorialMode& mode);
    void goAlong(const Node& carrier, Point place);
    void keepReadable();
    void followDepth();
    void takeSignpostDown();

    Named<Node> m_words{this, "words", kOptional};
    Point m_placeOfWords;
    Ref<TutSeqPopup> m_step;
    Weak<Node> m_signpost;
    ActionId m_move = 0;
    ActionId m_timeOut = 0;
    bool m_sortsByTile = false; ///< a figure, which objects may hide
    bool m_isUnclePopup = false;
};
