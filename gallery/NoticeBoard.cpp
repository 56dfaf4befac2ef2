// Texts: sizes, outlines, alignment, wrapping, languages, and characters with colours of their own.
#include "engine/Label.h"
#include "gallery/Page.h"

namespace gallery {

using namespace engine;

namespace {

constexpr Color kEnough{76, 143, 44};
constexpr Color kMissing{185, 58, 46};
constexpr float kSecondsPerLetter = 0.05f;

class NoticeBoard : public Page, public LoadedListener
{
public:
    void onUIFileLoaded(Node*) override
    {
        colorStock(m_enough, kEnough);
        colorStock(m_missing, kMissing);
        m_letter = m_typed->text();
        m_typed->setString("");
        schedule("type", every(kSecondsPerLetter), [this](float) { typeOn(); });
    }
    bool onAssignUIFileMember(Node* target, const std::string& name, Node* node) override
    {
        return Page::onAssignUIFileMember(target, name, node) ||
               assignMember(name, node, {{"enough", m_enough}, {"missing", m_missing}, {"typed", m_typed}});
    }

private:
    /// The number in front of the stroke says whether there is enough.
    static void colorStock(Label* label, Color color)
    {
        const auto stroke = label->text().find('/');
        for (int i = 0; i < static_cast<int>(stroke); ++i)
            label->setCharacterColor(i, color);
    }
    void typeOn()
    {
        m_typed->setString(m_letter.substr(0, m_typed->text().size() + 1));
        if (m_typed->text() == m_letter)
            unschedule("type");
    }

    Ref<Label> m_enough;
    Ref<Label> m_missing;
    Ref<Label> m_typed;
    std::string m_letter;
};

} // namespace

void addNoticeBoard(ClassTable& classes)
{
    classes.add<NoticeBoard>("NoticeBoard");
}

} // namespace gallery
