// The open land of the map. Its tiles are counted in steps from its top corner, down to the right and to the
// left.
#pragma once

namespace meadow {

constexpr int kLength = 44, kWidth = 32;

constexpr int x(int right, int left)
{
    return 21 + ((right - left) >> 1);
}

constexpr int y(int right, int left)
{
    return 16 + right + left;
}

} // namespace meadow
