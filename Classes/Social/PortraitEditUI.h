// Where the player chooses his portrait: a packaged picture, or that of his account.
#pragma once

#include "Toolkit/ItemList.h"
#include "Toolkit/UILayerModal.h"

class PortraitEditTableItem : public Layer
{
public:
    void setPicture(int id);

private:
    Named<Picture> m_image{this, "image"};
};

class PortraitEditUI : public UILayerModal
{
public:
    static Ref<PortraitEditUI> createFromUIFile();

    bool open() override;
    bool close() override;
    void refresh() override;
    bool isBoardTouched(Touch*) override { return true; }

private:
    void onUILoaded() override;
    void save(bool useAccountPicture);

    Named<Layer> m_tableLayer{this, "table_layer"};
    Ref<ItemList<PortraitEditTableItem>> m_pictures;
};
