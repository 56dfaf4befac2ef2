/*
 * Plays the title and login sequences of the title screen and fills the texts that the second one
 * needs. doTitleAnimation() also tells its caller how long to wait.
 */
#include "Shell/TitleAniLayer.h"

#include "Base/STR.h"
#include "Toolkit/readUI.h"
#include "engine/Player.h"
#include "engine/View.h"

namespace {

constexpr const char* kTitleSequence = "title";
constexpr float kSecondsWithoutSequence = 1;

} // namespace

Ref<TitleAniLayer> TitleAniLayer::createFromUIFile()
{
    return readUI<TitleAniLayer>("title_ani");
}

void TitleAniLayer::onUILoaded()
{
    for (Picture* art : {m_bg.get(), m_flower.get()})
        if (!art->size().isEmpty())
            art->setScale(View::visibleSize().width / art->size().width);
}

float TitleAniLayer::doTitleAnimation()
{
    Player* player = Player::of(this);
    // Without a player, or when the sequence can't be run, the answer is one second, so a caller
    // still gets a usable time.
    return player && player->run(kTitleSequence) ? player->length(kTitleSequence) : kSecondsWithoutSequence;
}

void TitleAniLayer::doLoginAnimation()
{
    std::string text = STR::get("USER_CHECKING");
    // The text grows from label to label: "Wait" would give "Wait.", "Wait.." and "Wait...".
    for (Label* label : m_states) {
        text += ".";
        label->setString(text);
    }
    if (Player* player = Player::of(this))
        player->run("login");
}

void TitleAniLayer::showTitle(bool visible)
{
    m_title->setVisible(visible);
}
