// One farm in the social panel; a tap visits it. The first of the friends is the way to the friend codes
// instead, and the first of the followers that to the block lists.
#pragma once

#include "Toolkit/JellButton.h"
#include "engine/Label.h"
#include "engine/Named.h"
#include "engine/Picture.h"

#include <cstdint>

struct Person;

enum SOCIAL_MODE : int
{
    SOCIAL_NONE,
    HELP_REQUESTED,
    HELPER,
    FRIEND,
    FOLLOWER,
    FARM_VISITOR
};

class SocialIcon : public Layer
{
public:
    void setUserInfo(std::int64_t userId);
    void refresh();
    void enableInviteBtn(bool on) { showView(on ? m_invite : m_normal); }
    void enableBlockBtn(bool on) { showView(on ? m_block : m_normal); }
    /// Tutorials look for the button by it.
    void setBtnNodeName(const std::string& name) { m_btn->setName(name); }
    const std::string& getBtnNodeName() const { return m_btn->name(); }

    SOCIAL_MODE m_socialMode = SOCIAL_NONE;

private:
    void onUILoaded() override;
    void onBtn();
    void showView(const Node* view);
    const Person* person() const;

    Named<Node> m_normal{this, "node_normal"};
    Named<Node> m_invite{this, "node_invite"};
    Named<Node> m_block{this, "node_block"};
    Named<JellButton> m_btn{this, "btn"};
    Named<Picture> m_portrait{this, "portrait"};
    Named<Picture> m_levelBg{this, "level_bg"};
    Named<Label> m_level{this, "level"};
    Named<Label> m_name{this, "name"};
    Named<Picture> m_helpRequested{this, "help_requested"};
    Named<Picture> m_followMark{this, "follow_mark"};

    std::int64_t m_userId = 0;
};
