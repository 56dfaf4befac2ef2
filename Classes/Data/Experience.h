// The kinds of experience, as ids of a reward of the type "ETC".
#pragma once

enum EXPERIENCE_TYPE : int
{
    EXPERIENCE_FARM = 1,
    EXPERIENCE_FISHING = 3
};
