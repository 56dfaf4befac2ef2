// A building that lies on the land as a ruin. From some level on the player can pay for its repair; it is a
// building site then, and is opened like any other.
#pragma once

#include "Buildings/Building.h"

class RepairedBuilding : public Building
{
public:
    void deserialize(const Json::Value& record) override;
    void unlock(const std::vector<UnlockValue>& prices, bool payWithGems) override;

    /// Also on a visit.
    bool isTouchable() override { return true; }
    bool isMovable() override { return false; }
    void bounce() override;

protected:
    struct Traits
    {
        const char* name; ///< in the log
        BeforeConstruction::CONSTRUCTION_TYPE ruin;
        UnderConstruction::CONSTRUCTION_TYPE site;
        int level;
    };

    explicit RepairedBuilding(const Traits& traits) : m_traits(traits) {}

    bool isRuin() const { return !m_isOpen && m_openableTime == 0; }
    /// The owner's tap: it tells the level, offers the repair, shows the progress or opens the building.
    /// False, and nothing happens, when he can use it.
    bool touchBeforeUse();
    virtual void offerRepair() = 0;
    void onTick() override;

private:
    void showRuin();
    void removeRuin();

    const Traits m_traits;
    Ref<BeforeConstruction> m_beforeConstruction;
};
