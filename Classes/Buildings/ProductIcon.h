// A recipe of the production popup, with how many of it the player has, and the card that tells what it needs
// while the finger holds it.
#pragma once

#include "Engine.h"
#include "engine/Label.h"
#include "engine/Layer.h"
#include "engine/Named.h"
#include "engine/Particles.h"
#include "engine/Picture.h"

class Item;

/// Name, make time, and the first four ingredients with stock and need.
class ProductInfoUI : public Layer
{
public:
    static Ref<ProductInfoUI> createFromUIFile(Item* item);

    virtual void setItem(Item* item);
    Size boardSize() const { return m_board->boundingBox().size; }

protected:
    static constexpr int kMostIngredients = 4;

    /// How many of an ingredient one make takes, where the recipe says so many.
    virtual int neededCount(int byRecipe) const { return byRecipe; }

    Named<Panel> m_board{this, "bg"};
    Named<Label> m_name{this, "name"};
    Named<Label> m_time{this, "time"};
    Numbered<Picture, kMostIngredients> m_icons{this, "icon_{n}"};
    Numbered<Label, kMostIngredients> m_stocks{this, "count_{n}"};
    Numbered<Label, kMostIngredients> m_slashes{this, "delimeter_{n}"};
    Numbered<Label, kMostIngredients> m_needs{this, "maxcount_{n}"};
};

class ProductIcon : public Layer
{
public:
    virtual void setItem(Item* item);
    Item* item() const { return m_item; }
    /// A recipe above the player's level shows its outline and no count, and stays where it is.
    void setLock(bool locked);
    bool isLocked() const { return m_locked; }
    Size imageSize() const { return m_image->boundingBox().size; }
    bool isSelected(Point world) const { return isVisible() && m_image->hit(world); }

    /// Points are in the space of the popup's parent, where the icon is while it is dragged.
    virtual void onDragStart(Point point);
    virtual void onDrag(Point point);
    virtual void onDragEnd();

protected:
    void onUILoaded() override;
    virtual void setImage();
    virtual void showCount();
    /// At the first drag.
    virtual Ref<ProductInfoUI> createInfo() { return ProductInfoUI::createFromUIFile(m_item); }

    Named<Picture> m_image{this, "image"};
    Named<Label> m_count{this, "count"};
    Item* m_item = nullptr;

private:
    void adjustProductInfoUIPosition(ProductInfoUI& info, Point point) const;
    void hideInfo();

    Named<ParticleSystem> m_particles{this, "particle1"};
    Ref<ProductInfoUI> m_info;
    bool m_locked = false;
    Point m_dragStart;
};
