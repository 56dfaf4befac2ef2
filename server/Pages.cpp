/*
 * Builds complete HTML pages as strings, anew at each call, from the master data and in the
 * language asked for. Wording comes through textOf, which also escapes it, and pageOf puts head,
 * title and end around content that must be finished HTML by then. For the odds, tableOf turns the
 * weights of one lottery into percentages, and tablesByLevel repeats that for each level at which
 * the chests of an event change. Nothing is kept between calls, so a page shows what is offered at
 * that moment.
 */
#include "server/Pages.h"

#include "engine/Files.h"
#include "server/Calendar.h"
#include "server/Gacha.h"
#include "server/SampleFolders.h"
#include "server/Texts.h"
#include "server/World.h"

#include <cstdio>
#include <set>

namespace server {
namespace {

constexpr std::string_view kByMail = "_MAIL";

constexpr const char* kHead = R"(<!DOCTYPE html>
<html><head><meta charset="utf-8"><meta name="viewport" content="width=device-width, initial-scale=1">
<style>
body { max-width: 32em; margin: 0 auto; padding: 1em; font-family: sans-serif; background: #fdf6e3; color: #4a3423; }
table { width: 100%; border-collapse: collapse; }
td { padding: .4em 0; border-bottom: 1px solid #e2d3b5; }
td + td { text-align: right; }
img { max-width: 100%; }
</style></head><body>
)";

// Covers the two characters that would begin a tag or an entity: "A<B & C" becomes "A&lt;B &amp;
// C". Quotes stay as they are, so the result fits between tags, not inside an attribute.
std::string escaped(const std::string& text)
{
    std::string safe;
    for (const char letter : text) {
        if (letter == '<')
            safe += "&lt;";
        else if (letter == '&')
            safe += "&amp;";
        else
            safe += letter;
    }
    return safe;
}

/// The text of that type, else what the game itself says under that key, else the id.
std::string textOf(const MasterData& data, const std::string& language, std::string_view type,
                   const std::string& id)
{
    // The game's own file is read and parsed only when the master data has no text, but then again
    // for each such text.
    std::string text = textIn(language, data, type, id);
    if (text.empty()) {
        Json::Value packaged;
        json::parseRelaxed(engine::Files::read(gamePackageFolder() + "str_" + language + ".json"), packaged);
        text = json::text(packaged, id);
    }
    // The id is escaped like any text. Callers must not escape the result again, or "&amp;" would
    // show up on the page.
    return escaped(text.empty() ? id : text);
}

// Takes the prize by value because it shortens the type. Three of a thing give "Name × 3"; a
// single one gives the bare name.
std::string nameOf(const MasterData& data, const std::string& language, Goods prize)
{
    // The texts stand under the plain type, so "ITEM_MAIL" is looked up as "ITEM".
    if (prize.type.ends_with(kByMail))
        prize.type.resize(prize.type.size() - kByMail.size());
    const std::string name = textOf(data, language, prize.type, std::to_string(prize.id));
    return prize.amount > 1 ? name + " × " + std::to_string(prize.amount) : name;
}

// A chance is the weight's share of the sum of all weights here, so they need not add up to 100:
// weights 1 and 3 give 25.00 % and 75.00 %. Without prizes the table stays empty and nothing is
// divided.
std::string tableOf(const MasterData& data, const std::string& language, const Json::Value& gacha,
                    const std::string& level = {})
{
    std::string title = json::text(gacha, "name");
    // The key of the title is the name in capitals. The letter is taken as unsigned char since
    // std::toupper is undefined for negative values.
    std::ranges::transform(title, title.begin(), [](unsigned char letter) { return std::toupper(letter); });
    double total = 0;
    for (const Json::Value& prize : prizesOf(gacha))
        total += json::real(prize, "weight");

    std::string table = "<h2>" + textOf(data, language, "UI", title) + level + "</h2>\n<table>\n";
    for (const Json::Value& prize : prizesOf(gacha)) {
        char percent[32];
        // Each line is rounded by itself, so a table may miss 100 slightly: three equal weights
        // show 33.33 % each.
        std::snprintf(percent, sizeof percent, "%.2f %%", json::real(prize, "weight") * 100 / total);
        table += "<tr><td>" + nameOf(data, language, Goods::read(json::member(prize, "product"))) +
                 "</td><td>" + percent + "</td></tr>\n";
    }
    return table + "</table>\n";
}

/// One for each level from which on more can come out.
std::string tablesByLevel(const MasterData& data, const std::string& language, const Json::Value& chests)
{
    // The set sorts the levels and drops duplicates: a condition of level 5 and prizes from 10, 20
    // and 10 give tables for 5, 10 and 20.
    std::set<int> levels{json::number(json::member(chests, "condition"), "level")};
    for (const Json::Value& prize : prizesOf(chests))
        if (prize.isMember("from_level"))
            levels.insert(json::number(prize, "from_level"));
    std::string tables;
    for (const int level : levels)
        tables += tableOf(data, language, gachaAt(level, chests), " (Lv. " + std::to_string(level) + "+)");
    return tables;
}

/// Under the title with that key.
std::string pageOf(const MasterData& data, const std::string& language, const std::string& titleKey,
                   const std::string& content)
{
    const std::string title = textOf(data, language, "UI", titleKey);
    // The brackets make a std::string first, since kHead and a literal are both pointers and
    // cannot be added.
    return kHead + ("<title>" + title + "</title><h1>" + title + "</h1>\n") + content + "</body></html>\n";
}

std::string paragraph(const MasterData& data, const std::string& language, const std::string& key)
{
    return "<p>" + textOf(data, language, "UI", key) + "</p>\n";
}

} // namespace

std::string oddsPage(World& world, const std::string& language)
{
    const MasterData& data = world.data();
    std::string tables;
    for (const char* list : {"base/gacha_list", "tsuri/tsuri_gacha_list", "house/house_gacha_list"})
        for (const Json::Value& gacha : data.section(list))
            if (json::text(gacha, "gacha_type") != "CHOICE" &&
                isOffered(world, gacha)) // there nothing is drawn
                tables += tableOf(data, language, gacha);
    // Tickets are listed without asking isOffered, unlike the lotteries above.
    for (const Json::Value& ticket : data.section("base/gacha_ticket_list"))
        tables += tableOf(data, language, ticket);
    for (const Event& event : Calendar(world).running("MYSTERY_PAY_OBJECT"))
        for (const Json::Value& chests : event.details())
            tables += tablesByLevel(data, language, chests);
    return pageOf(data, language, "GACHA_ODDS", tables);
}

std::string stickersPage(World& world, const std::string& language)
{
    const MasterData& data = world.data();
    std::string content = paragraph(data, language, "STICKER_PAGE_TEXT");
    for (const Json::Value& sticker : data.section("base/sticker_list")) {
        const std::string picture = json::text(sticker, "img_cdn_url");
        // Keeps the file name with its slash: "a/b/cat.png" becomes "/images/cat.png". The text
        // must contain a slash, for without one rfind gives npos and substr throws.
        content += "<img src=\"/images" + picture.substr(picture.rfind('/')) + "\" alt=\"\">\n";
    }
    return pageOf(data, language, "STICKER_PAGE_TITLE", content);
}

std::string loavesPage(World& world, const std::string& language)
{
    const MasterData& data = world.data();
    return pageOf(data, language, "LOAVES_PAGE_TITLE", paragraph(data, language, "LOAVES_PAGE_TEXT"));
}

std::string bonusPage(World& world, const std::string& language)
{
    const MasterData& data = world.data();
    return pageOf(data, language, "BONUS_PAGE_TITLE",
                  "<img src=\"/images/notice_bonus_" + language + ".png\" alt=\"\">\n" +
                      paragraph(data, language, "BONUS_PAGE_TEXT"));
}

// The link's own slash is kept, so the setup's address should end without one. Links that do not
// start with a slash, the empty one included, come back unchanged.
std::string fullLink(const World& world, const std::string& link)
{
    return link.starts_with('/') ? world.setup.pages + link : link;
}

} // namespace server
