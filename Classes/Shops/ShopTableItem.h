// One card of the object shop: a kind of object, and whether it is locked, for sale, in store or sold out.
#pragma once

#include "Shops/ShopCard.h"

class Object;

class ShopTableItem : public ShopCard
{
public:
    /// Null leaves the slot empty.
    void setObject(const Object* object, bool bounces);
    void refreshStatus() override;

    /// Null and 0 for an empty slot.
    Object* getObject() const;
    int getObjectId() const { return m_objectId; }

private:
    static State stateOf(const Object& object);
    const char* restingLook() const override { return m_bounces ? "bounce_loop" : "normal"; }
    void showName(const std::string& name);

    Named<Panel> m_bg{this, "bg"};
    Named<Label> m_name{this, "name"};

    int m_objectId = 0;
    bool m_bounces = false;
};
