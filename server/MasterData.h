// The sample data as it was when the server started: what the game downloads, and what the server decides by.
// Resources/README.md tells what stands in its folder. A section is named like its file: "base/item".
#pragma once

#include "server/Goods.h"

#include <functional>
#include <map>
#include <optional>

namespace server {

struct ItemKind
{
    int id = 0;
    std::string store; ///< "SILO" or "BARN"
    int madeBy = 0;
    int makeTime = 0;
    int makeExp = 0;
    int makeCount = 0;
    int useTime = 0; ///< of a tool in the mine, or of a bait
    int flashGem = 0;
    int priceGem = 0;

    void fields(auto&& field)
    {
        field("item_id", id);
        field("inventory_type", store);
        field("make_object_id", madeBy);
        field("make_time", makeTime);
        field("make_exp", makeExp);
        field("make_count", makeCount);
        field("use_time", useTime);
        field("flash_gem", flashGem);
        field("price_gem", priceGem);
    }
};

struct ObjectKind
{
    int id = 0;
    std::string type; ///< "FIELD", "BUILDING", "DECORATION" …
    std::string uiFile;
    bool isVisible = false; ///< in the shop
    int livesIn = 0;
    int buildTime = 0;
    int flashGem = 0;
    int openExp = 0;
    int deleteExp = 0;
    int fewestSlots = 0;
    int mostSlots = 0;
    int slotPrices = 0;
    int mastery = 0;
    std::string makePriceRule;
    std::string deletePriceRule;

    void fields(auto&& field)
    {
        field("object_id", id);
        field("object_type", type);
        field("bryn", uiFile);
        field("is_visible", isVisible);
        field("parent_object_id", livesIn);
        field("build_time", buildTime);
        field("flash_gem", flashGem);
        field("open_exp", openExp);
        field("delete_exp", deleteExp);
        field("slot_min", fewestSlots);
        field("slot_max", mostSlots);
        field("price_slot_id", slotPrices);
        field("mastery_id", mastery);
        field("price_make_type", makePriceRule);
        field("price_delete_type", deletePriceRule);
    }
};

class MasterData
{
public:
    using Rows = std::vector<std::reference_wrapper<const Json::Value>>;

    MasterData() = default;
    explicit MasterData(const std::string& folder);

    /// Null when there is no such file.
    const Json::Value& section(const std::string& name) const;
    /// The names of those in a folder, such as "lang/en", in order.
    std::vector<std::string> sectionsIn(const std::string& folder) const;
    /// Of a folder such as "base", or of one section: it changes with their content. Never 0.
    int version(const std::string& name) const;

    /// Those whose key has this id or code. Found through an index, however long the section is.
    const Rows& rows(const std::string& section, const std::string& key, const Json::Value& value) const;
    /// The first of them. Refuses when there is none.
    const Json::Value& row(const std::string& section, const std::string& key,
                           const Json::Value& value) const;
    /// Such as "USER_MAX_LEVEL"; 0 when it is not there.
    std::int64_t factor(const char* name) const;

    /// These refuse an unknown id.
    ItemKind item(int id) const;
    ObjectKind object(int id) const;

    Prices ingredients(int item) const;
    /// For somebody who owns so many of the kind. Refuses when the kind has no price.
    Prices makePrices(const ObjectKind& kind, int owned) const;
    Prices deletePrices(const ObjectKind& kind, int owned) const;
    /// The same by the rows of any price table, which may hold for a range of copies or grow with each.
    Prices prices(const char* section, int kind, const std::string& rule, int owned) const;
    /// What it costs in gems to go without these. Refuses what gems cannot buy.
    std::int64_t gemsFor(const Goods& missing) const;

    /// To leave the level; 0 for the last one.
    std::int64_t expNeeded(int level) const;
    Rewards levelRewards(int level) const;

private:
    struct File
    {
        std::string text;
        // Worked out at first use, so that a server starts at once.
        std::optional<Json::Value> content = {};
        std::map<std::string, std::map<Json::Value, Rows>> indexes = {};
    };

    mutable std::map<std::string, File> m_files;
    mutable std::map<std::string, int> m_versions;
};

} // namespace server
