// The small popup beside whatever is busy: it tells what is being made and how long that still takes, and
// offers to finish it for gems. The stage has one, which is given a subject and then opened.
#pragma once

#include "Toolkit/JellButton.h"
#include "Toolkit/UILayerModaless.h"
#include "engine/Label.h"
#include "engine/Picture.h"

#include <cstdint>

class Building;
class Livestock;
class MapObject;
class Resident;

class ProductProgress : public UILayerModaless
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
    bool pbTouchMoved(Touch* touch) override;
    bool pbTouchEnded(Touch* touch) override { return isOnSiteOrResident(touch); }
    bool isCompanion() const override { return true; }

private:
    void onUILoaded() override;
    /// Lets go of the subject, unless it is this one.
    void releaseSubject(const Node* kept = nullptr);
    void startShowing(const std::string& name, std::int64_t total, bool indicates);

    void updateFrame();
    /// Answers the seconds that are left.
    std::int64_t showTimeLeft();
    std::int64_t remainingSeconds() const;
    int finishPrice() const;
    void setGauge(float fraction);
    /// Without a button beside them, name and gauge stand in the middle.
    void offerGems(bool offered);
    void onTimeUp();
    void showIdleAnimal();

    void onGemBtn();
    void onInfoBtn();
    void finishAnimal();
    void finishMaker();
    bool isOnSiteOrResident(Touch* touch) const;

    // At most one of these is set.
    Ref<MapObject> m_maker;
    Ref<Livestock> m_animal;
    Ref<Building> m_site;
    Ref<Resident> m_resident;
    std::int64_t m_total = 0; ///< seconds of the whole job

    Named<Label> m_time{this, "time"};
    Named<Node> m_facts{this, "facts"};
    Named<Label> m_name{this, "name"};
    Named<Panel> m_gauge{this, "gauge"};
    Named<Label> m_gemPrice{this, "label_gem"};
    Named<JellButton> m_gemButton{this, "gem_button"};
    Named<JellButton> m_infoButton{this, "info_button"};
    Named<IndicatorNode> m_indicator{this, "indicator_node"};
};
