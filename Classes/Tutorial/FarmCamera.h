// The farm's camera also goes to its objects and residents.
#pragma once

#include "Tutorial/StageCamera.h"

class FarmCamera : public StageCamera
{
public:
    using StageCamera::StageCamera;
    bool centerOn(const TutSeqCamera& step) override;
};
