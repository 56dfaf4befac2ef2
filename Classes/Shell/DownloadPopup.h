// Tells how much will be downloaded before it begins.
#pragma once

#include "Engine.h"
#include "engine/Label.h"
#include "engine/Layer.h"
#include "engine/UIFile.h"

#include <cstdint>
#include <string>

class DownloadPopup : public Layer, public MemberAssigner, public SelectorResolver, public LoadedListener
{
public:
    static Ref<DownloadPopup> createFromUIFile();

    void onOk();

    bool onAssignUIFileMember(Node* target, const std::string& name, Node* node) override;
    PressHandler onResolveUIFileSelector(Node* target, const std::string& name) override;
    void onUIFileLoaded(Node* node) override;

private:
    Ref<Label> m_description;
    Ref<Label> m_size;
    Ref<Label> m_tip;
    Ref<Label> m_ok;
};

class size_to_str
{
public:
    struct Size
    {
        std::string number; ///< at most two decimals
        std::string unit;
    };
    static Size convert(std::uint64_t bytes);
};
