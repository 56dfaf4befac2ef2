// Holds up a fish that the fisher has caught. A tap takes it to the barn.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

class Item;
class Fisher;
class MapObject;

class FishShowUI : public UILayerModal
{
public:
    static Ref<FishShowUI> createFromUIFile();
    void setInfo(Item* fish, MapObject* fisher);
    bool open() override;

private:
    void onUILoaded() override;
    void onBg() override;

    Named<Picture> m_icon{this, "icon"};
    Named<Label> m_name{this, "name"};
    Named<Node> m_background{this, "bg"};
    Weak<Fisher> m_fisher;
};
