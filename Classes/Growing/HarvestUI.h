// The small popup beside what is ripe. It offers the sickle for a field, else the basket; the tool harvests
// whatever it is dragged over. The stage keeps one.
#pragma once

#include "Growing/DragPopup.h"
#include "engine/Particles.h"
#include "engine/Picture.h"

#include <string>

class Item;
class MapObject;

class HarvestIcon : public DragIcon
{
public:
    static Ref<HarvestIcon> createFromUIFile();

    void setSickleMode() { m_image->swapPicture("sickle_icon.png"); }
    void setBasketMode() { m_image->swapPicture("basket_icon.png"); }
    void setItem(Item* item);

    bool isSelected(Point world) const { return m_image->hit(world); }
    void onDragStart();
    void onDragEnd();

private:
    void onUILoaded() override { m_particles->stop(); }

    Named<Picture> m_image{this, "image"};
    Named<ParticleSystem> m_particles{this, "particle1"};
};

class HarvestUI : public DragPopup
{
public:
    static Ref<HarvestUI> createFromUIFile();
    HarvestUI();
    ~HarvestUI() override;

    void setMapObject(MapObject* object);
    /// Of the object that it was opened for, until the tool is let go: objects of other kinds refuse the
    /// tool.
    std::string getObjectCode() const;
    bool close() override;

    HarvestIcon* getIconSelected(Point world) const override;
    bool pbTouchMoved(Touch* touch) override;

private:
    void onIconTaken(Touch* touch) override;
    void onIconDragged(Touch* touch) override;
    void onIconDropped(Touch* touch) override;
    void putBack(DragIcon& icon) override;
    bool isOnSubject(Touch* touch) override;

    Named<HarvestIcon> m_tool{this, "harvest_icon"};
    Weak<MapObject> m_object;
};
