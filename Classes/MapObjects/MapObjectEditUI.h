// What stands beside an object in move mode: the buttons that turn it, store it, set it down and put it back;
// and the price under a new field or fence.
#pragma once

#include "Map/EditBar.h"
#include "engine/Label.h"

class MapObject;

class MapObjectEditUI : public EditBar
{
public:
    static Ref<MapObjectEditUI> createFromUIFile();
    /// Null while it is closed.
    MapObject* mapObject() const;
    bool open() override;
    bool close() override;

private:
    void onBoxBtn() override;
    void onOkBtn() override;
    void onCancelBtn() override;
    const char* layoutName() const override;
    /// A beginner can only set his fields down.
    bool holdsBeginnersField() const;
};

class EditPriceUI : public Layer
{
public:
    static Ref<EditPriceUI> createFromUIFile();

    void refresh(const MapObject* object);
    /// In between it keeps its size on the screen at every zoom.
    void start();
    void end();

private:
    void updateFrame();

    Named<Label> m_price{this, "price"};
    Named<Node> m_top{this, "top_node"};
};
