// The recipes and the queue of a building with workers: their balloons tell the time that the workers leave.
#pragma once

#include "Buildings/ProductIcon.h"
#include "Buildings/ProductSlot.h"

class WorkerBuilding;

class WorkingProductSlot : public ProductSlot
{
public:
    Weak<WorkerBuilding> building;

private:
    int timeDecreaseRate() const override;
};

class WorkerProductInfoUI : public ProductInfoUI
{
public:
    void setItem(Item* item) override;

    Weak<WorkerBuilding> building;
};

class WorkerProductIcon : public ProductIcon
{
public:
    void onDragStart(Point point) override;

    Weak<WorkerBuilding> building;

protected:
    /// The card of a recipe.
    virtual Ref<WorkerProductInfoUI> readInfo() const;

private:
    Ref<ProductInfoUI> createInfo() override;

    Ref<WorkerProductInfoUI> m_card;
};
