#include "Growing/Tree.h"

#include "Progress/AchieveMgr.h"

bool Tree::deleteObject(bool withGems)
{
    if (!Obstacle::deleteObject(withGems))
        return false;
    AchieveMgr::instance()->onDeleteObject(m_object);
    return true;
}
