// The speech bubble of somebody on the farm. Its owner makes it once, places it on the map, and shows it anew
// for each text. It has the same size at any zoom, keeps clear of the HUD, and is seen only together with the
// speaker.
#pragma once

#include "Engine.h"
#include "engine/Label.h"
#include "engine/Layer.h"
#include "engine/Named.h"
#include "engine/Picture.h"

#include <cstdint>
#include <string>

class ObjectTalkbox : public Layer
{
public:
    /// "resident_talkbox" or "resident_talkbox_delivery". Null, with an assertion, when it cannot be read.
    static Ref<ObjectTalkbox> createFromUIFile(const std::string& file);

    /// Pops up with the text. A hidden box stays hidden.
    void show(const std::string& text);
    void setComment(const std::string& text) { m_comment->setString(text); }
    bool isSelected(Point world) const;

    /// Never claims the touch: it is also one on what lies below.
    bool onTouchBegan(Touch* touch, TouchEvent* event) override;

    void update(float seconds) override;

    static constexpr Size kSizeOnScreen{140, 61};
    bool hideOnTouch = true;

protected:
    void onUILoaded() override;

    Named<Label> m_comment{this, "comment"};
    Named<Picture> m_image{this, "image"};

private:
    void keepInSight();

    Named<Node> m_words{this, "words"};
    Named<Node> m_tail{this, "tail"};
    Point m_mouth; ///< of the speaker
};

/// With a second text under the first. File "resident_talkbox2".
class ObjectTalkboxDualLabel : public ObjectTalkbox
{
public:
    static Ref<ObjectTalkboxDualLabel> createFromUIFile(const std::string& file);

    void show2(const std::string& first, const std::string& second);
    void setComment2(const std::string& text) { m_comment2->setString(text); }
    /// Of the first text, and of the second.
    void setColor(std::uint8_t red, std::uint8_t green, std::uint8_t blue);
    void setColor2(std::uint8_t red, std::uint8_t green, std::uint8_t blue);

private:
    Named<Label> m_comment2{this, "comment2"};
};
