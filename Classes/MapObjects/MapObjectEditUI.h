// What stands beside an object in move mode: the buttons that turn it, store it, set it down and put it back;
// and the price under a new field or fence.
#pragma once

#include "Toolkit/UILayerModaless.h"
#include "engine/Label.h"

class IndicatorNode;
class MapObject;

/// The stage has one, which waits hidden. It never is the current screen.
class MapObjectEditUI : public UILayerModaless
{
public:
    static Ref<MapObjectEditUI> createFromUIFile();
    MapObjectEditUI();
    ~MapObjectEditUI() override;

    /// Held until the popup closes.
    void setMapObject(MapObject* object);
    MapObject* mapObject() const { return m_object; }
    bool open() override;
    bool close() override;
    /// At an edge of the screen the buttons step inwards.
    void moveTo(Point place);

    /// Where a tutorial points at the button that confirms.
    IndicatorNode* okIndicator() const;

private:
    void onUILoaded() override;
    void onFlipBtn();
    void onBoxBtn();
    void onOkBtn();
    void onCancelBtn();

    const char* layoutName() const;
    /// A beginner can only set his fields down.
    bool holdsBeginnersField() const;

    Ref<MapObject> m_object;
    Named<Node> m_buttons{this, "buttons"};
    Named<IndicatorNode> m_okIndicator;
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
