// Tells what a kind of building is good for, beside its picture or the one who runs it.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

class MapObject;

class MachineInfoUI : public UILayerModal
{
public:
    static Ref<MachineInfoUI> createFromUIFile();

    /// Before it is opened.
    void setMapObject(const MapObject* object);
    bool open() override;

private:
    void onUILoaded() override;
    void showPicture(const std::string& code);

    Named<Label> m_title{this, "title"};
    Named<Label> m_description{this, "description"};
    Named<Picture> m_icon{this, "icon"};
    Named<Node> m_master{this, "npc_node"};
    Named<Node> m_masterShadow{this, "npc_shadow"};
    int m_objectId = 0;
};
