// Texts: sizes, outlines, alignment, wrapping, languages, and characters with colours of their own.
#include "engine/Label.h"
#include "gallery/Page.h"

namespace gallery {

using namespace engine;

namespace {

constexpr Color kEnough{76, 143, 44};
constexpr Color kMissing{185, 58, 46};
constexpr float kSecondsPerLetter = 0.034f;

class NoticeBoard : public Page
{
public:
    void onUILoaded() override
    {
        Page::onUILoaded();
        for (Label* need : m_needs)
            colorStock(need);
        // The letter is whatever the UI file put into the label. It has to be kept before the
        // label is emptied for typing.
        m_letter = m_typed->text();
        m_typed->setString("");
        schedule("type", every(kSecondsPerLetter), [this](float) { typeOn(); });
    }

private:
    /// "2/6": what is there and what is needed.
    static void colorStock(Label* label)
    {
        const std::string& text = label->text();
        const auto stroke = text.find('/');
        // std::stoi stops at the stroke, so "2/6" gives 2 and 6. As 2 is less than 6, the "2" gets
        // kMissing, while "/6" keeps its colour.
        const bool isEnough = std::stoi(text) >= std::stoi(text.substr(stroke + 1));
        for (int i = 0; i < static_cast<int>(stroke); ++i)
            label->setCharacterColor(i, isEnough ? kEnough : kMissing);
    }
    void typeOn()
    {
        // The label's own text is the counter. A letter "Hi" shows "H", then "Hi", which equals
        // m_letter and ends the schedule.
        m_typed->setString(m_letter.substr(0, m_typed->text().size() + 1));
        if (m_typed->text() == m_letter)
            unschedule("type");
    }

    Numbered<Label, 3> m_needs{this, "need{n}"};
    Named<Label> m_typed{this, "typed"};
    std::string m_letter;
};

} // namespace

void addNoticeBoard(ClassTable& classes)
{
    classes.add<NoticeBoard>("NoticeBoard");
}

} // namespace gallery
