// Tells a player who wants to be a guest what that means, and signs him in if he still wants it.
#pragma once

#include "Engine.h"
#include "engine/Label.h"
#include "engine/Menu.h"

#include <string>

class GuestLoginAlarm : public Layer, public MemberAssigner, public SelectorResolver, public LoadedListener
{
public:
    static Ref<GuestLoginAlarm> createFromUIFile();

    bool onTouchBegan(Touch*, TouchEvent*) override { return true; }
    bool onAssignUIFileMember(Node* target, const std::string& name, Node* node) override;
    PressHandler onResolveUIFileSelector(Node* target, const std::string& name) override;
    void onUIFileLoaded(Node* node) override;

private:
    void onOk();
    void onCancel();

    Ref<ImageButton> m_bg;
    Ref<Label> m_yesCaption;
    Ref<Label> m_noCaption;
    Ref<Label> m_text;
};
