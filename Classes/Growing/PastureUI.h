// The small popup before a pasture: the feed of its animals, and the tool for their products while one is
// ready. Either does its work on every animal that it is dragged over. The stage keeps one.
#pragma once

#include "Growing/DragPopup.h"
#include "engine/Label.h"
#include "engine/Particles.h"
#include "engine/Picture.h"

class Item;
class Pasture;

class PastureIcon : public DragIcon
{
public:
    static Ref<PastureIcon> createFromUIFile();

    void setItem(Item* feed);
    /// Null for the tool.
    Item* item() const { return m_item; }
    void setHarvestMode(const std::string& toolImage = "basket_icon.png");
    void setCount();

    bool isSelected(Point world) const { return m_image->hit(world); }
    void onDragStart() { runAnimation("drag"); }
    void onDragEnd() { runAnimation("touch"); }

private:
    void onUILoaded() override;

    Named<Picture> m_image{this, "image"};
    Named<Node> m_number{this, "number"};
    Named<Label> m_count{this, "count"};
    Named<ParticleSystem> m_particles{this, "particle1"};
    Item* m_item = nullptr;
};

class PastureUI : public DragPopup
{
public:
    static Ref<PastureUI> createFromUIFile();
    PastureUI();
    ~PastureUI() override;

    void setPasture(Pasture* pasture);
    void refresh() override;

    PastureIcon* getIconSelected(Point world) const override;

private:
    void onIconTaken(Touch* touch) override;
    void onIconDragged(Touch* touch) override;
    void putBack(DragIcon& icon) override;
    bool isOnSubject(Touch* touch) override;
    void onSubjectTapped(Touch* touch) override;
    void onSlidAway() override;
    void offerToAnimals(Touch* touch, Item* feed);

    Named<PastureIcon> m_tool{this, "collect_icon"};
    Named<PastureIcon> m_feed{this, "feed_icon"};
    Weak<Pasture> m_pasture;
    bool m_allowBuy = true; ///< until an animal has taken this drag
};
