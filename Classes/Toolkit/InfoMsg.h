// A message with one button. The stages show it; for questions there is MsgBox.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

#include <string>

class InfoMsg : public UILayerModal, public SelectorResolver, public LoadedListener
{
public:
    static Ref<InfoMsg> createFromUIFile(const std::string& message);

    bool open() override;
    bool onAssignUIFileMember(Node* target, const std::string& name, Node* node) override;
    PressHandler onResolveUIFileSelector(Node* target, const std::string& name) override;
    void onUIFileLoaded(Node* node) override;

private:
    Ref<Label> m_message;
    Ref<Label> m_buttonCaption;
};
