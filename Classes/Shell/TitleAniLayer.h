// The title of the game. Under it, a line tells that the player's farm is being looked for.
#pragma once

#include "Engine.h"
#include "engine/Label.h"
#include "engine/Layer.h"
#include "engine/Named.h"
#include "engine/Picture.h"

class TitleAniLayer : public Layer
{
public:
    static Ref<TitleAniLayer> createFromUIFile();

    /// The title appears. Answers how many seconds that takes.
    float doTitleAnimation();
    void doLoginAnimation();
    void showTitle(bool visible);

private:
    void onUILoaded() override;
    Named<Picture> m_bg{this, "bg"};
    Named<Picture> m_flower{this, "flower"};
    Named<Picture> m_title{this, "title"};
    Numbered<Label, 3> m_states{this, "label_state_{n}"}; ///< shown in turn, each with one more dot
};
