#include "Shell/TitleAniLayer.h"

#include "Base/STR.h"
#include "engine/Player.h"
#include "engine/View.h"

namespace {

constexpr const char* kTitleSequence = "title";
constexpr float kSecondsWithoutSequence = 1;

} // namespace

Ref<TitleAniLayer> TitleAniLayer::createFromUIFile()
{
    return UIFile::readAs<TitleAniLayer>("title_ani", ClassTable().add<TitleAniLayer>("TitleAniLayer"));
}

bool TitleAniLayer::onAssignUIFileMember(Node*, const std::string& name, Node* node)
{
    return assignMember(name, node,
                        {{"bg", m_bg}, {"flower", m_flower}, {"title", m_title}, {"label_state_", m_states}});
}

void TitleAniLayer::onUIFileLoaded(Node*)
{
    for (Picture* art : {m_bg.get(), m_flower.get()})
        if (art && !art->size().isEmpty())
            art->setScale(View::visibleSize().width / art->size().width);
}

float TitleAniLayer::doTitleAnimation()
{
    Player* player = Player::of(this);
    return player && player->run(kTitleSequence) ? player->length(kTitleSequence) : kSecondsWithoutSequence;
}

void TitleAniLayer::doLoginAnimation()
{
    std::string text = STR::get("USER_CHECKING");
    for (const auto& label : m_states) {
        text += ".";
        if (label)
            label->setString(text);
    }
    if (Player* player = Player::of(this))
        player->run("login");
}

void TitleAniLayer::showTitle(bool visible)
{
    if (m_title)
        m_title->setVisible(visible);
}
