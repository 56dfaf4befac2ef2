// Tells the player that the game cannot go on without a permission, and asks what to do.
#pragma once

#include "Engine.h"
#include "engine/Label.h"
#include "engine/Layer.h"
#include "engine/Menu.h"
#include "engine/UIFile.h"

#include <functional>

class AosPermissionPopup : public Layer, public MemberAssigner, public SelectorResolver, public LoadedListener
{
public:
    enum TYPE
    {
        OK_CANCEL,
        OK
    };

    /// Null when its UI file is missing.
    static Ref<AosPermissionPopup> createWithFormat(TYPE type);

    AosPermissionPopup() { enableTouch(); }
    /// Either may be empty.
    void setSelector(std::function<void()> ok, std::function<void()> cancel);

    bool onAssignUIFileMember(Node* target, const std::string& name, Node* node) override;
    PressHandler onResolveUIFileSelector(Node* target, const std::string& name) override;
    void onUIFileLoaded(Node* node) override;
    bool onTouchBegan(Touch*, TouchEvent*) override { return true; }

private:
    void onOk() { closeWith(m_ok); }
    void onCancel() { closeWith(m_cancel); }
    void onBg() {}
    void closeWith(const std::function<void()>& answer);

    Ref<ImageButton> m_bg;
    Ref<Label> m_text; ///< while the player may be asked again
    Ref<Label> m_desc; ///< when he may not
    Ref<Label> m_strOk;
    Ref<Label> m_strYes;
    Ref<Label> m_strNo;
    std::function<void()> m_ok;
    std::function<void()> m_cancel;
};
