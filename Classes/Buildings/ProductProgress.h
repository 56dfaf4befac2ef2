// The popup beside whatever is busy on the farm. It also offers to finish that for gems.
#pragma once

#include "Modes/ProgressPopup.h"
#include "Toolkit/JellButton.h"

class Building;
class Livestock;
class MapObject;
class Resident;

class ProductProgress : public ProgressPopup
{
public:
    static Ref<ProductProgress> createFromUIFile();
    ProductProgress();
    ~ProductProgress() override;

    /// Something that makes an item, or a building site. False when there is nothing to show of it.
    bool setMapObject(MapObject* object);
    void setLivestock(Livestock* animal);
    void setResident(Resident* resident);
    Livestock* livestock() const { return m_animal; }

    bool open() override;
    bool close() override;

    bool pbTouchBegan(Touch* touch) override;

private:
    void onUILoaded() override;
    /// Lets go of the subject, unless it is this one.
    void releaseSubject(const Node* kept = nullptr);
    void startShowing(const std::string& name, std::int64_t total, bool indicates);

    std::int64_t showTimeLeft() override;
    std::int64_t remainingSeconds() const override;
    int finishPrice() const;
    /// Without a button beside them, name and gauge stand in the middle.
    void offerGems(bool offered);
    void onTimeUp() override;
    void showIdleAnimal();

    void onGemBtn();
    void onInfoBtn();
    void finishAnimal();
    void finishMaker();
    /// A building site or a resident; the others answer their touches themselves.
    bool isOnSubject(Point world) const override;

    // At most one of these is set.
    Ref<MapObject> m_maker;
    Ref<Livestock> m_animal;
    Ref<Building> m_site;
    Ref<Resident> m_resident;

    Named<Node> m_facts{this, "facts"};
    Named<Label> m_gemPrice{this, "label_gem"};
    Named<JellButton> m_gemButton{this, "gem_button"};
    Named<JellButton> m_infoButton{this, "info_button"};
    Named<IndicatorNode> m_indicator{this, "indicator_node"};
};
