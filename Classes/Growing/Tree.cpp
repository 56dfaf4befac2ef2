/*
 * Reports a felled tree to achievements and bingo, but only after Obstacle::deleteObject() has
 * succeeded.
 */
#include "Growing/Tree.h"

#include "MiniEvents/BingoEventMgr.h"
#include "Progress/AchieveMgr.h"

bool Tree::deleteObject(bool withGems)
{
    if (!Obstacle::deleteObject(withGems))
        return false;
    AchieveMgr::instance()->onDeleteObject(m_object);
    BingoEventMgr::instance()->setMissionCount("USE_AX_COUNT", 1);
    return true;
}
