/*
 * Looks through probList to tell how rare a product is and whether a pull can still be of use.
 */
#include "Data/GachaInfo.h"

#include "Data/DataMgr.h"
#include "Data/ResidentInfo.h"
#include "Residents/ResidentMgr.h"

#include <algorithm>

namespace {

bool isOfUse(const GachaOutputInfo& product)
{
    if (product.type != "RESIDENT")
        return true;
    const ResidentInfo* resident = DataMgr::instance()->getResidentInfo(static_cast<int>(product.id));
    // An id without master data counts as no use, and is tested first since the level needs its
    // residentId.
    return resident &&
           resident->gainsFromAnother(ResidentMgr::instance()->getResidentLevel(resident->residentId));
}

} // namespace

int GachaInfo::getRareGrade(std::int64_t productId) const
{
    const auto product = std::ranges::find(probList, productId, &GachaOutputInfo::id);
    return product == probList.end() ? -1 : product->rare;
}

bool GachaInfo::isEnableGacha() const
{
    return std::ranges::any_of(probList, isOfUse);
}
