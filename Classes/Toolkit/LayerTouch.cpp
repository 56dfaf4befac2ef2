/*
 * The default hit test misses and clears the priority left from an earlier test.
 */
#include "Toolkit/LayerTouch.h"

bool LayerTouch::isSelected(Point)
{
    m_selectionPriority = 0;
    return false;
}
