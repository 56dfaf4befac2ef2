// Tells how much will be downloaded before it begins.
#pragma once

#include "Engine.h"
#include "engine/Label.h"
#include "engine/Layer.h"
#include "engine/Named.h"

#include <cstdint>
#include <string>

class DownloadPopup : public Layer
{
public:
    static Ref<DownloadPopup> createFromUIFile();

    void onOk();

private:
    void onUILoaded() override;
    Named<Label> m_size{this, "lbl_size"};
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
