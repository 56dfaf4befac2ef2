// The icon of a seed, feed or tool that the player drags out of a popup onto the farm, with how many he has.
// Popups nest the file "seed_icon_hj" and name this class in their table:
//
//     readUI<SeedUI>("seed_inven_hj", ClassTable().add<SeedIcon>("SeedIcon"));
//
// A drag is pickUp(), follow() and putBack().
#pragma once

#include "Growing/DragIcon.h"
#include "engine/Label.h"
#include "engine/Named.h"
#include "engine/Particles.h"
#include "engine/Picture.h"

#include <string>

class Item;

/// The bubble over a seed that has just been picked up: its name, its time and the stock.
class SeedInfoUI : public Layer
{
public:
    static Ref<SeedInfoUI> createFromUIFile(Item* item);

    void setItem(Item* item);
    /// The icon and the count stay.
    void fadeOut();
    Size boardSize() const { return m_board->boundingBox().size; }

private:
    Named<Panel> m_board{this, "bg"};
    Named<Label> m_name{this, "name"};
    Named<Picture> m_icon{this, "icon"};
    Named<Label> m_count{this, "count"};
    Named<Label> m_time{this, "time"};
};

class SeedIcon : public DragIcon
{
public:
    static Ref<SeedIcon> createFromUIFile();

    // --- What it shows -------------------------------------------------------------------------------------
    void setItem(Item* item);
    Item* item() const { return m_item; }
    void setImage();
    /// For an icon that stands for no item.
    void setImage(const std::string& file);
    Size imageSize() const { return m_image->boundingBox().size; }
    void setCount();
    void hideCount();
    /// An item above the player's level shows its outline and no count.
    void setLock(bool locked);
    bool isLocked() const { return m_locked; }
    /// An axe or pickaxe that the player lacks then shows its price in gems.
    void setGemPriceMode(bool on) { m_gemPriceMode = on; }
    bool isGemIconVisible() const;

    void runTouchAnimation();
    void runDragAnimation();

    // --- Under the finger ----------------------------------------------------------------------------------
    /// A little generous to the left and below.
    bool isSelected(Point world) const;
    void pickUp(Touch* touch, Node* popup, bool showInfo);
    void follow(Touch* touch);
    /// Does nothing unless it is picked up.
    void putBack();

    /// The steps of the three above; points are in the parent's space.
    void onDragStart(Point point, bool showInfo);
    void onDrag(Point point);
    void onDragEnd();

private:
    void onUILoaded() override;
    void adjustSeedInfoUIPosition(SeedInfoUI& info) const;
    void removeSeedInfo();

    Named<Picture> m_image{this, "image"};
    Named<Node> m_number{this, "number"};
    Named<Node> m_countBackground{this, "count_bg"};
    Named<Label> m_count{this, "count"};
    Named<Node> m_gemBackground{this, "count_bg_gem"};
    Named<Label> m_gemCount{this, "count_gem"};
    Named<ParticleSystem> m_particles{this, "particle1"};

    Item* m_item = nullptr;
    bool m_locked = false;
    bool m_gemPriceMode = false;
    Point m_dragStart;
};
