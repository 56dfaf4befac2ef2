// One cell of a production popup's queue: it is empty, holds an item, previews a dragged recipe, or is for
// sale. The first, big one also has the button that finishes its item for gems.
#pragma once

#include "Engine.h"
#include "engine/Label.h"
#include "engine/Layer.h"
#include "engine/Named.h"
#include "engine/Picture.h"

class Item;
class ProductUI;

class ProductSlot : public Layer
{
public:
    /// A queued item pops in; without animate it is the preview.
    virtual void setIcon(Item* item, bool animate);
    virtual void setEmpty();
    virtual void setExpandable(int price);
    /// 0 shows none.
    void setCompletePrice(int price);
    Item* item() const { return m_item; }
    /// Whether a tutorial's finger can be seen on it.
    void showIndicator(bool show);

    /// In the popup, with its finish button.
    virtual Rect getBorderRect() const;
    bool isSelected(Point world) const { return isVisible() && m_border->hit(world); }
    /// The balloon that names its item while the finger rests on it.
    virtual void showInfo();
    /// False when there was none.
    virtual bool hideInfo();

protected:
    void onUILoaded() override;
    virtual void setImage();
    /// By how many percent the balloon shortens the make time.
    virtual int timeDecreaseRate() const { return 0; }

    Named<Picture> m_image{this, "image"};
    Named<Node> m_border{this, "border"};
    Item* m_item = nullptr;

private:
    void onExpandBtn();
    void onCompleteBtn();
    ProductUI* popup() const;

    Named<Label> m_price{this, "label_gem", kOptional};
    Named<Node> m_finishButton{this, "flash_btn", kOptional};
    Named<Node> m_indicator{this, "product_ui_indicator", kOptional};
    float m_imageScale = 1;
    bool m_showsInfo = false;
};
