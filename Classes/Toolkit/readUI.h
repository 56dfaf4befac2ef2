// Makes a screen, a row or a map object from its UI file (see Resources/UI-FILES.md). Any node class will do:
//
//     class Shop : public UILayerModal
//     {
//         void onUILoaded() override
//         {
//             on("onClose", [this] { close(); });
//             on("on_tab{n}", [this](int tab) { showTab(tab); });
//         }
//         Named<Label> m_title{this, "title"};
//         Numbered<ShopItem, 4> m_items{this, "item{n}"};
//     };
//
//     Ref<Shop> shop = readUI<Shop>("shop", ClassTable().add<ShopItem>("ShopItem"));
#pragma once

#include "Engine.h"
#include "engine/Named.h"
#include "engine/UIFile.h"

/// For callers that learn the class only at run time. Shares in the root's size are those of the area, or
/// else of the screen.
Ref<Node> readUI(const std::string& file, const NodeLoader* root, const ClassTable& classes = {},
                 Size area = {});

/// The root is a T, whatever class the file names. The table holds the classes of inner nodes; those of the
/// toolkit (JellButton, IndicatorNode …) are always known. Null for a file that is missing, broken or lacks a
/// member; that is logged as a fault here, so the caller only gives up.
template <class T>
Ref<T> readUI(const std::string& file, const ClassTable& classes = {})
{
    return static_cast<T*>(readUI(file, loaderFor<T>(), classes).get());
}
