/*
 * Shows what a gacha of the farm holds, with a note on how it works and marks for rarity,
 * possession and a resident's bonus. present() turns away a gacha without prizes, loads the list
 * and gives it the gacha; setGachaInfo() then chooses button, icon and note and passes the prizes
 * to the base class, which calls complete() for each prize it draws. The gacha is held by pointer,
 * in the list and in its section, so it must outlive the list.
 */
#include "Gacha/GachaDetailUI.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/make_string.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Events/EventMgr.h"
#include "Inventory/InventoryMgr.h"
#include "Modes/StageInterface.h"
#include "Residents/Resident.h"
#include "Residents/ResidentMgr.h"
#include "Toolkit/MsgBox.h"

#include <map>

namespace {

constexpr int kGemGachaOfFishing = 99;

struct Explanation
{
    const char* text;
    const char* icon = ""; ///< empty: that of the gacha
};
// Types that are not listed get the general text. An entry without an icon falls back on the
// picture numbered by the gacha's id.
const std::map<std::string, Explanation> kExplanations = {
    {"FRIEND", {"GACHA_INFO_TEXT_SIMPLE", "gacha_friendship_icon.png"}},
    {"COUPON", {"GACHA_INFO_TEXT_SIMPLE", "gacha_coupon_icon.png"}},
    {"NONOVERLAP", {"GACHA_INFO_TEXT_LIMITED"}},
    {"RESIDENT", {"GACHA_INFO_TEXT", "gacha_icon_01.png"}},
    {"TSURI_FISHBALL", {"GACHA_INFO_TEXT_SIMPLE"}},
};

Explanation explanationOf(const GachaInfo& gacha)
{
    const auto known = kExplanations.find(gacha.gachaType);
    if (known != kExplanations.end())
        return known->second;
    return {gacha.gachaId == kGemGachaOfFishing ? "GACHA_INFO_TEXT_SIMPLE" : "GACHA_INFO_TEXT"};
}

/// Some gachas have a text of their own. Empty for all others.
std::string ownNoteOf(const GachaInfo& gacha)
{
    // For a type "PICKUP" with id 7 this asks for "GACHA_REWARD_TEXT_PICKUP_7". The types in
    // kExplanations are left out below, even if such a text exists.
    const std::string own =
        make_string::format("GACHA_REWARD_TEXT_%s_%d", gacha.gachaType.c_str(), gacha.gachaId);
    return !kExplanations.contains(gacha.gachaType) && STR::has(own) ? STR::get(own) : "";
}

bool isOwned(const GachaInfo& gacha, const GachaOutputInfo& prize)
{
    // Here the event decides, not the inventory: what matters is whether this gacha has already
    // given the prize.
    if (gacha.gachaType == "NONOVERLAP")
        return EventMgr::instance()->getGachaNonOverLapItemId(gacha.gachaId, prize.id);
    const int id = static_cast<int>(prize.id);
    // Anything but an object is looked up as a resident. That holds because complete() asks for
    // residents and objects only; the id of an item would be mistaken for a resident's.
    if (prize.type != "OBJECT")
        return ResidentMgr::instance()->getResidentFromId(id);
    const ObjectCount count = InventoryMgr::instance()->getObjectCount(id);
    return count.mapped > 0 || count.mappable > 0;
}

/// In Japan, what gems buy must tell which gems and coins were not paid for.
bool isFreeCharge(const GachaInfo& gacha, const GachaOutputInfo& prize)
{
    // All of it must hold: coins won for gems are marked, coins won for another currency or a
    // ticket are not.
    return prize.type.starts_with("CURRENCY") && STR::g_locale == "ja" &&
           gacha.price.kind == Price::Currency && gacha.price.id == CURRENCY_GEM &&
           (prize.id == CURRENCY_GEM || prize.id == CURRENCY_COIN);
}

} // namespace

// --- A prize of the farm -----------------------------------------------------------------------------------

GachaContents::Section FarmGachaContents::sectionOf(const GachaInfo& gacha, const std::string& title)
{
    // The prizes are copied, but the gacha is only pointed to, for complete() to read whenever a
    // row is drawn.
    Section prizes{.title = title, .prizes = gacha.probList, .gacha = &gacha};
    // The file and inRow belong together. If inRow stayed 4 with a file of two items, the third
    // and fourth prize of each row would never be shown.
    if (!gacha.isCheckGet) {
        prizes.rowFile = "gacha_shop_item_list_01_item_row";
        prizes.inRow = 2;
    }
    return prizes;
}

void FarmGachaContents::complete(GachaPrizeItem& item, const Section& section) const
{
    const GachaOutputInfo& prize = item.prize();
    // Relies on a section made by sectionOf(), which sets the gacha; the default is null.
    const GachaInfo& gacha = *section.gacha;
    if (isFreeCharge(gacha, prize))
        item.addToName(STR::get("FREE_CHARGE"));
    const bool isResident = prize.type == "RESIDENT" || prize.type == "RESIDENT_MAIL";
    // Items and currencies end here, with at most the addition to their name. The marks below stay
    // hidden, as show() left them.
    if (!isResident && prize.type != "OBJECT")
        return;
    item.showRarity();
    if (gacha.isCheckGet)
        item.showOwned(isOwned(gacha, prize));
    if (!isResident)
        return;
    const int id = static_cast<int>(prize.id);
    const Resident* resident = ResidentMgr::instance()->getResidentFromId(id);
    // A resident the player does not have yet is shown with the bonus of grade 1.
    item.bonus().showRankingBonus(id, resident ? resident->grade : 1);
}

// --- The list ----------------------------------------------------------------------------------------------

Ref<GachaDetailUI> GachaDetailUI::createFromUIFile()
{
    return readUI<GachaDetailUI>("gacha_shop_item_list_01");
}

void GachaDetailUI::present(const GachaInfo& gacha)
{
    if (gacha.probList.empty())
        return logAssert("gacha output list is empty");
    const Ref<GachaDetailUI> list = createFromUIFile();
    if (!list)
        return;
    // Has to come after the file is read, since showContents() fills the rows that onUILoaded()
    // makes.
    list->setGachaInfo(&gacha);
    StageInterface::m_instance->presentOnTop(list, stageZ::kDialog);
}

void GachaDetailUI::onUILoaded()
{
    GachaContents::onUILoaded();
    on("onHelp", [this] { showHelp(); });
    on("onProbability", [] {
        // The wait begins before the request. processGetGachaNoticeUrl() ends it and opens the
        // page, or tells of the refusal.
        StageInterface::m_instance->showPacketLoading();
        Comm::instance()->getGachaNoticeUrl();
    });
}

void GachaDetailUI::setGachaInfo(const GachaInfo* gacha)
{
    m_gacha = gacha;
    // Just one of the two buttons is visible: the ticket's for "PICKUP", the other for all other
    // types.
    m_ticketProbability->setVisible(gacha->gachaType == "PICKUP");
    m_probability->setVisible(!m_ticketProbability->isVisible());
    const std::string icon = explanationOf(*gacha).icon;
    // Without an icon in the table, the id is padded to two digits: 3 gives "gacha_icon_03.png".
    showContents({icon.empty() ? make_string::format("gacha_icon_%02d.png", gacha->gachaId) : icon,
                  explanation(*gacha)},
                 {contentsOf(*gacha)});
}

std::string GachaDetailUI::explanation(const GachaInfo& gacha) const
{
    const std::string note = ownNoteOf(gacha);
    return note.empty() ? STR::get(explanationOf(gacha).text) : note;
}

void GachaDetailUI::showHelp()
{
    const auto box = MsgBox::createWithFormat("", MsgBox::GACHA_INFO);
    if (!box)
        return logAssert("MsgBox::type_gacha_detail creation failure.");
    // Takes the same explanation() as the note at the top of the list, so the two agree. It needs
    // m_gacha, which setGachaInfo() sets before the list is presented.
    box->setMessage(explanation(*m_gacha));
    addChild(box, kHighestZ);
}
