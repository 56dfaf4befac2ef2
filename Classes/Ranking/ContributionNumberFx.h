// The count of all players together, digit by digit. It is the class of the UI file "event_global_count".
#pragma once

#include "Engine.h"
#include "engine/Label.h"
#include "engine/Layer.h"
#include "engine/Named.h"

#include <cstdint>

class ContributionNumberFx : public Layer
{
public:
    /// The digits in use spring up, unless they are still at it.
    void setCount(std::int64_t count);

private:
    static constexpr int kDigits = 10;
    Numbered<Label, kDigits> m_digits{this, "lbl_cur_count_{n}"}; ///< the units first
};
