// A building in which residents work. Each takes some percent off the time of all that starts from then on.
// They stand beside it as its children, but belong to ResidentMgr, whose list puts them back after a load.
#pragma once

#include "Buildings/Building.h"

class Resident;
class ResidentInfo;

class WorkerBuilding : public Building
{
public:
    static constexpr int kNoStand = -1;

    struct Worker
    {
        int stand = kNoStand;
        Weak<Resident> resident;
    };

    WorkerBuilding();
    ~WorkerBuilding() override;
    Kind kind() const override { return Kind::WorkerBuilding; }
    void deserialize(const Json::Value& record) override;

    // --- Workers -------------------------------------------------------------------------------------------
    /// What the player does: the change is made and sent. False, and nothing happens, on a visit, for one who
    /// is not free or does not work here, and when no place is open.
    bool hire(Resident* resident);
    bool dismiss(Resident* worker);
    /// The change alone. Adding one who works here already only brings the times up to his level.
    virtual bool addWorker(Resident* resident);
    virtual void removeWorker(Resident* resident);
    /// In the order of their coming.
    std::vector<Resident*> workers() const;
    /// Takes another stand for him, and answers it as a point of his parent.
    Point getRandomPos(Resident* resident);

    int workerSlotCount() const { return m_workerSlotCount; }
    void setWorkerSlotCount(int count) { m_workerSlotCount = count; }

    // --- What they bring -----------------------------------------------------------------------------------
    /// In percent, at a building of that kind; 0 when the tables have no row for him.
    static int efficiencyOf(const ResidentInfo& resident, int level, int objectId);
    int timeDecreaseRate() const { return m_timeDecreaseRate; }
    /// After any change of the workers or of their levels: what has begun keeps its end.
    void retime();
    virtual void calcTimeDecreaseRate();
    virtual void updateTimeDecreaseRate();

    // --- As a building -------------------------------------------------------------------------------------
    bool makeItem(Item* item, bool payWithGems, bool confirmRare) override;
    bool gatherItem(bool showFullNotice) override;
    /// The seconds that the workers save count as gone by.
    int getFlashGem() override;

    bool isTouchable() override { return true; }
    bool pbTouchBegan(Touch* touch) override;
    void onTouched(Touch* touch) override;
    void playTouchSound() override;
    bool isFlippable() override { return false; }
    void setFlip(bool flipped) override;
    void setMovable() override;

protected:
    int hitAt(Point world) override;
    void onTick() override;
    virtual void sendWorker(int residentId, bool comes);
    /// Where the player sees him, and what he brings there.
    virtual void showAtWork(Resident& resident);

    std::vector<Worker> m_workers;

private:
    bool employs(const Resident* resident) const;
    void reportFinished();

    int m_workerSlotCount = 0;
    Named<Node> m_placeNode{this, "_place", kOptional};
};

class Apiary : public WorkerBuilding
{
public:
    Kind kind() const override { return Kind::Apiary; }
};
