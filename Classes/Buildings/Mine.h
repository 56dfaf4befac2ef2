// The mine, where tools are used up for what they dig out.
#pragma once

#include "Buildings/Building.h"

class Mine : public Building
{
public:
    Kind kind() const override { return Kind::Mine; }
    void onTouched(Touch* touch) override;
};
