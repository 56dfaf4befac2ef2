// The game's own UI files, pictures and English texts, for as long as it lives.
#pragma once

#include "Base/STR.h"
#include "Data/DataMgr.h"
#include "engine/Files.h"
#include "engine/View.h"
#include "tests/Folders.h"

class PackagedContent
{
public:
    PackagedContent()
    {
        Files::setPackagePath(packageFolder());
        STR::g_locale = "en";
        DataMgr::instance()->setSearchPath();
        STR::setLocalLangInfo();
    }
    ~PackagedContent()
    {
        STR::reset();
        Files::setSearchPaths({""});
        Files::setPackagePath(m_package);
        View::setPixelFactor(m_pixelFactor);
    }
    PackagedContent(const PackagedContent&) = delete;

private:
    const std::string m_package = Files::packagePath();
    const int m_pixelFactor = View::pixelFactor();
};
