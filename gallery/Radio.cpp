// Sounds, music, and a line of text to type: the farm's name on the sign above the gate.
#include "engine/Device.h"
#include "engine/EditBox.h"
#include "engine/Label.h"
#include "engine/Picture.h"
#include "engine/Sound.h"
#include "gallery/Page.h"

#include <cmath>

namespace gallery {

using namespace engine;

namespace {

constexpr int kLongestName = 18;
constexpr Color kInk{90, 58, 34};
// Half tones above the first key, one entry for each key: the first six notes of a major scale.
constexpr int kHalfTones[] = {0, 2, 4, 5, 7, 9};

class Radio : public Page, public EditBoxDelegate
{
public:
    void onUILoaded() override
    {
        Page::onUILoaded();
        on("key{n}", [this](int number) { onKey(number); });
        on("music", [this] { onMusic(); });
        on("copy", [this] { onCopy(); });
        // The box is made in code, since the UI file only holds the field that gives its size.
        // Half of that size puts it in the middle.
        m_edit = make<EditBox>(m_field->size(), make<Panel>("input.png", Panel::Borders{10, 10, 10, 10}));
        m_edit->setPosition(m_field->size().width / 2, m_field->size().height / 2);
        m_edit->setTextColor(kInk);
        m_edit->setMaxLength(kLongestName);
        m_edit->setDelegate(this);
        m_edit->setName("farm_name");
        m_field->addChild(m_edit);
    }
    // The sign follows when editing ends, not letter by letter.
    void onEditEnded(EditBox*) override { m_sign->setString("Welcome to " + m_edit->text() + "!"); }

private:
    void onKey(int number)
    {
        // Twelve half tones double the pitch. Key 1 gives 1, and key 5, with 7 half tones, gives
        // about 1.5.
        const float pitch = std::exp2(static_cast<float>(kHalfTones[number - 1]) / 12);
        Effects::play("ui_common_touch.mp3", {.pitch = pitch});
    }
    void onMusic()
    {
        if (Music::playing().empty())
            Music::play("bgm.mp3");
        else
            Music::stop();
        // Asks the player again after the change, so the caption follows what really plays: "Stop"
        // during music, "Music" in silence.
        m_tune->setString(Music::playing().empty() ? "Music" : "Stop");
    }
    void onCopy() { Device::setClipboard(m_edit->text()); }

    Named<Node> m_field{this, "field"};
    Named<Label> m_sign{this, "sign"};
    Named<Label> m_tune{this, "tune"};
    Ref<EditBox> m_edit;
};

} // namespace

void addRadio(ClassTable& classes)
{
    classes.add<Radio>("Radio");
}

} // namespace gallery
