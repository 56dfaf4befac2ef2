/*
 * Finds the row of a grade in a kind's template, and from it the next grade and whether the
 * ribbons suffice for it; also puts up the master's figure.
 */
#include "Progress/mastery.h"

#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Toolkit/readUI.h"

namespace mastery {

const MasteryGrade* gradeOf(const Object& kind, int grade)
{
    const MasteryTemplate* steps = DataMgr::instance()->getMasteryTemplate(kind.masteryId);
    // A template may have fewer rows than kTopGrade. Grade 1 stands at index 0.
    if (!steps || grade < 1 || grade > kTopGrade || grade > std::ssize(steps->grades))
        return nullptr;
    return &steps->grades[grade - 1];
}

const MasteryGrade* nextGradeOf(const Object& kind)
{
    return kind.masteryGrade < kTopGrade ? gradeOf(kind, kind.masteryGrade + 1) : nullptr;
}

bool hasRibbonsForNextGrade(const Object& kind)
{
    const MasteryGrade* next = nextGradeOf(kind);
    return next && kind.ribbonCount >= next->needRibonCount;
}

void showMaster(Node& holder, const Object& kind)
{
    holder.removeAllChildren();
    if (const auto figure = readUI("npc_master_" + kind.code, nullptr))
        holder.addChild(figure);
}

} // namespace mastery
