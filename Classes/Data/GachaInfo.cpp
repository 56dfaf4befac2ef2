#include "Data/GachaInfo.h"

#include "Data/DataMgr.h"
#include "Data/ResidentInfo.h"

#include <algorithm>

namespace {

bool isOfUse(const GachaOutputInfo& product)
{
    if (product.type != "RESIDENT")
        return true;
    const DataMgr* data = DataMgr::instance();
    const ResidentInfo* resident = data->getResidentInfo(static_cast<int>(product.id));
    if (!resident)
        return false;
    const int level = data->residentLevel(resident->residentId);
    return level == 0 || level < resident->maxGrade;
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
