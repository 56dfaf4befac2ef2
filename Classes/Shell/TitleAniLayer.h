// The title of the game. Under it, a line tells that the player's farm is being looked for.
#pragma once

#include "Engine.h"
#include "engine/Label.h"
#include "engine/Layer.h"
#include "engine/Picture.h"
#include "engine/UIFile.h"

#include <array>

class TitleAniLayer : public Layer, public MemberAssigner, public LoadedListener
{
public:
    static Ref<TitleAniLayer> createFromUIFile();

    /// The title appears. Answers how many seconds that takes.
    float doTitleAnimation();
    void doLoginAnimation();
    void showTitle(bool visible);

    bool onAssignUIFileMember(Node* target, const std::string& name, Node* node) override;
    void onUIFileLoaded(Node* node) override;

private:
    Ref<Picture> m_bg;
    Ref<Picture> m_flower;
    Ref<Picture> m_title;
    std::array<Ref<Label>, 3> m_states; ///< shown in turn, each with one more dot
};
