/*
 * Builds the ordered list of folders in which the engine looks for files, and sets the pixel
 * factor that fits the chosen pictures. The same folders are listed twice, first under the
 * downloads and then under the package, so a downloaded file replaces a packaged one of the same
 * name. Language, voice and resolution are read while the list is built, so it has to be built
 * again after any of them changes.
 */
#include "Data/DataMgr.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/SoundMgr.h"
#include "engine/Files.h"
#include "engine/View.h"

namespace {

/// Downloaded packs come before the package.
constexpr const char* kDownloads = "ddr";
constexpr const char* kPackage = "bryni";
// Searched last, after everything in the downloads and the package.
constexpr const char* kSounds = "sound";

/// Their own pictures show Japanese texts, so these have others for all other languages.
constexpr const char* kTranslatedFolders[] = {"/common/", "/deco_obj_board_t_001/"};

/// Folders with pictures. Where two have a file of the same name, the first one wins. One that ends with "/"
/// has a folder for each language.
constexpr const char* kPictureFolders[] = {
    "/common",
    "/dailymission",
    "/effect",
    "/freemarket",
    "/hud",
    "/icon_achieve",
    "/icon_deco_obj",
    "/icon_deco_chr",
    "/icon_deco_housing",
    "/icon_deco_prize",
    "/icon_field_items",
    "/icon_house_achievement",
    "/icon_house_building",
    "/icon_house_gacha_ticket",
    "/icon_map_object",
    "/icon_map_object_portrait",
    "/icon_map_house",
    "/icon_product_items",
    "/icon_tsuri_achievement",
    "/icon_tsuri_bait",
    "/icon_tsuri_fish",
    "/icon_tsuri_fish_small",
    "/icon_tsuri_rod",
    "/icon_tsuri_acc",
    "/icon_tsuri_acc_small",
    "/icon_tsuri_spotquest",
    "/icon_ui_screen",
    "/information_popup",
    "/intro_movie",
    "/level_up_notice",
    "/loading",
    "/main",
    "/mass_order_ui",
    "/newsletter",
    "/npc_chr_mina",
    "/npc_chr_finn",
    "/npc_chr_kofi",
    "/npc_chr_etc",
    "/npc_chr_yuna",
    "/npc_chr_olga",
    "/npc_chr_pierre",
    "/npc_chr_lotte",
    "/npc_chr_nils",
    "/npc_chr_uncle",
    "/npc_effects",
    "/npc_icon_emote",
    "/npc_master",
    "/npc_order_ui",
    "/npc_order_ui/en",
    "/order_chr",
    "/order_ui",
    "/product",
    "/resident",
    "/roulette_test",
    "",
    "/shop",
    "/social_list",
    "/test_login_profile",
    "/tsuri/",
    "/tsuri",
    "/tutorial_popup",
    "/ingame_cut",
    "/event_board",
    "/snow",
    "/bingo",
    "/icon_room_expand",
    "/theme_gacha",
    "/secret_shop",
    "/limit_mission",
    "/icon_limitmission",
    "/event_shop",
    "/icon_deco_chr_head",
    "/house_social_list",
    "/profile",
    "/house",
    "/house/",
    "/deco_obj_h_001",
    "/tobbin_sign",
    "/season_puzzle_event",
    "/deco_obj_board_t_001",
    "/raid",
};

void addFolders(std::vector<std::string>& paths, const std::string& base, bool isDownloaded)
{
    const std::string pictures = EnvMgr::isHd() ? "/resources-iphonehd" : "/resources-iphone";
    const auto addPictures = [&](const std::string& folder) {
        // The resolution folder comes at the very end. With the language "en" and no HD, "/tsuri/"
        // in the package becomes "bryni/tsuri/en/resources-iphone", and "/common" becomes
        // "bryni/common/resources-iphone".
        paths.push_back(base + folder + (folder.ends_with('/') ? STR::g_locale : "") + pictures);
    };

    // Any voice other than Japanese uses the English sounds.
    paths.push_back(base + (SoundMgr::g_voice == "ja" ? "/sound" : "/sound_en"));
    paths.push_back(base);
    // Pictures lying directly in the downloads go before those in all the folders below, with the
    // ones for the language first.
    if (isDownloaded) {
        addPictures("/");
        addPictures("");
    }
    paths.push_back(base + "/font");
    // Must come before the general list, which has the same folders with the Japanese pictures,
    // because the first match wins.
    if (STR::g_locale != "ja")
        for (const char* folder : kTranslatedFolders)
            addPictures(folder);
    for (const char* folder : kPictureFolders)
        addPictures(folder);
}

} // namespace

void DataMgr::setSearchPath()
{
    std::vector<std::string> paths;
    addFolders(paths, Files::writablePath() + kDownloads, true);
    addFolders(paths, kPackage, false);
    paths.push_back(kSounds);

    // Has to agree with the resolution folder chosen in addFolders, or pictures would be drawn at
    // the wrong size.
    View::setPixelFactor(EnvMgr::isHd() ? 2 : 1);
    Files::setSearchPaths(std::move(paths));
}
