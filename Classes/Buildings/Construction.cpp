/*
 * Reads the looks shown in place of a building that is not open, choosing the file by the type's
 * position in a table. A type outside the table or an unreadable file ends in an assertion and
 * null. While a site is read, the loader only stores the name of its batch picture; onUILoaded()
 * then builds the batch and lets it take over the pictures under node_top.
 */
#include "Buildings/Construction.h"

#include "Base/ScreenLog.h"
#include "engine/Picture.h"

#include <span>

namespace {

// The order must follow the enum of each class: STATION is 3 for a site, giving construct_station,
// but 0 for a ruin, giving station_broken.
constexpr const char* kSiteFiles[] = {"construct_2x2",           "construct_3x3",
                                      "construct_4x4",           "construct_station",
                                      "construct_fisher_tobbin", "construct_fishing_boat"};
constexpr const char* kRuinFiles[] = {"station_broken", "fisher_tobbin_broken", "fishing_boat_broken"};

template <class T>
Ref<T> readLook(std::span<const char* const> files, int type, const char* failure)
{
    const Ref<T> look = type >= 0 && type < std::ssize(files) ? readUI<T>(files[type]) : nullptr;
    if (look)
        look->setAnchor({0.5f, 0.5f});
    else
        logAssert(failure);
    return look;
}

} // namespace

void UnderConstructionLoader::setText(Node* node, const std::string& name, const std::string& value) const
{
    if (name.empty())
        return logAssert("Property name is NULL.");
    if (auto* site = dynamic_cast<UnderConstruction*>(node); site && name == "batch_sprite")
        site->m_batchImage = value;
}

Ref<UnderConstruction> UnderConstruction::createFromUIFile(CONSTRUCTION_TYPE type)
{
    return readLook<UnderConstruction>(kSiteFiles, type, "UnderConstruction creation failure.");
}

void UnderConstruction::onUILoaded()
{
    if (m_batchImage.empty())
        return;
    const auto batch = make<PictureBatch>(m_batchImage);
    m_batch = batch;
    if (!m_top)
        return;
    m_top->addChild(batch);
    batch->takePictures(m_top);
}

Ref<BeforeConstruction> BeforeConstruction::createFromUIFile(CONSTRUCTION_TYPE type)
{
    return readLook<BeforeConstruction>(kRuinFiles, type, "BeforeConstruction creation failure.");
}
