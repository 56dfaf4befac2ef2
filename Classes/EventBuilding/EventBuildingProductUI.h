// The popup around the event's building. Its recipes and its queue show the currency that the goods become,
// and the percents are those that the event gives to the workers.
#pragma once

#include "Buildings/WorkerProductIcon.h"
#include "Buildings/WorkerProductUI.h"

class EventBuildingProductInfoUI : public WorkerProductInfoUI
{
public:
    /// The counts too are those that the workers leave.
    void setItem(Item* item) override;

private:
    int neededCount(int byRecipe) const override;
    int moreIngredients() const;
};

class EventBuildingProductIcon : public WorkerProductIcon
{
private:
    void setImage() override;
    /// How much the player has of the currency.
    void showCount() override;
    Ref<WorkerProductInfoUI> readInfo() const override;
};

class EventBuildingSlot : public WorkingProductSlot
{
public:
    /// How often the gain is counted; 1 shows nothing.
    void showFactor(int factor);

private:
    void setImage() override;

    Named<Label> m_double{this, "double"};
};

class EventBuildingProductUI : public WorkerProductUI
{
public:
    static Ref<EventBuildingProductUI> createFromUIFile();

    bool open() override;
    void updateFrame(float seconds) override;
    void updateWSlot() override;

private:
    void openPlace(Resident* worker) override;

    Named<Picture> m_savingIcon{this, "time_icon"};
    Named<Label> m_timeLeft{this, "time_left"};
};
