// The developer's gallery: every kind of node and control of the engine on a few pages, in the look of the
// game.
#pragma once

#include "engine/Engine.h"

#include <string>

namespace gallery {

class Gallery : public engine::Application
{
public:
    /// The page to open first; empty: the first one.
    explicit Gallery(std::string page) : m_page(std::move(page)) {}

    bool onLaunch() override;
    void onBackground() override;
    void onForeground() override;

private:
    std::string m_page;
};

} // namespace gallery
