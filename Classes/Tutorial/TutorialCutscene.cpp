#include "Tutorial/TutorialCutscene.h"

#include "Base/ScreenLog.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "Orders/OrderItemUI.h"
#include "Toolkit/currencyIcons.h"
#include "engine/Picture.h"

namespace {

constexpr int kMasteryExample = 500060;
constexpr bool kDescription = true;

constexpr CutscenePlayer::FixedText kFixedTexts[] = {
    {"title_apiary", "BEEHIVE"},
    {"title_harvest", "HARVEST"},
    {"title_seed", "SEED"},
    {"title_feed", "FEED"},
    {"title_get_egg", "GET_EGG"},
    {"title_make_bread", "MAKE_BREAD"},
    {"title_move_object", "MOVE_OBJECT"},
    {"title_coupon", "TUTO_COUPON"},
    {"title_make_bait", "MAKE_BAIT"},
    {"title_fishing", "FISHING"},
    {"title_train_order", "TUTO_TRAIN"},
    {"title_mastery1", "MASTERY_ORDER"},
    {"title_mastery2", "MASTERY_INFO"},
    {"title_seed_inven_second_tab", "SECOND_TAB"},
    {"title_limited", "LIMITED_SHOP_NAME_1"},
    {"title_event_building", "EVENT_BUILDING"},
    {"title_train_box_ticket", "TRAIN_BOX_TICKET"},
    {"title_season", "PUZZLE_EVENT"},
    {"title_compose", "COMPOSE_LAB"},
    {"title_battle_combat", "ROBOT_CRASH"},
    {"title_mixgacha", "EVNET_PROLOGUE"},
    {"title_gacha", "SPECIAL_GACHA_TITLE"},
    {"desc_coupon", "TUTO_COUPON", kDescription},
    {"desc_train", "TUTO_TRAIN", kDescription},
    {"desc_seed_inven_second_tab", "SECOND_TAB", kDescription},
    {"desc_mastery1", "MASTERY_ORDER_TEXT_1"},
    {"desc_mastery2", "MASTERY_ORDER_TEXT_2"},
    {"desc_mastery3", "MASTERY_INFO_TEXT"},
    {"desc_sub_coupon", "COUPON_GACHA"},
    {"close_gacha", "CLOSE"},
    {"ingame_text{n}", "INTRO_TEXT_{n}"},
    {"msg_gacha_{n}", "SPECIAL_GACHA_MESSAGE_{n}"},
    {"msg_apiary_{n}", "BEEHIVE_TIP_{n}"},
    {"msg_limited_shop_{n}", "LIMITED_SHOP_TIP_{n}"},
    {"msg_event_shop_{n}", "EVENT_BUILDING_TIP_{n}"},
    {"train_tip_{n}", "TRAIN_BOX_TICKET_TIP_{n}"},
    {"msg_season_{n}", "PUZZLE_EVENT_TIP_{n}"},
    {"msg_compose_{n}", "COMPOSE_LAB_TIP_{n}"},
    {"msg_battle_combat_{n}", "ROBOT_CRASH_TIP_{n}"},
    {"mix_text_{n}", "EVNET_PROLOGUE_{n}"},
};

constexpr std::pair<const char*, int> kEventCurrencyIcons[] = {{"limitedshop_item1", 6},
                                                               {"limitedshop_item2", 5}};

} // namespace

class TutorialCutscene::FarmAtRest
{
public:
    explicit FarmAtRest(Stage& stage) : m_stage(&stage), m_mapZoomWasEnabled(stage.enableMapZoom(false))
    {
        stage.disableMenu();
    }
    FarmAtRest(const FarmAtRest&) = delete;
    ~FarmAtRest()
    {
        if (!m_stage || !m_stage->mapLayer())
            return;
        m_stage->enableMapZoom(m_mapZoomWasEnabled);
        m_stage->enableMenu();
    }

private:
    Weak<Stage> m_stage;
    bool m_mapZoomWasEnabled;
};

TutorialCutscene::TutorialCutscene() = default;
TutorialCutscene::~TutorialCutscene() = default;

Ref<TutorialCutscene> TutorialCutscene::createFromUIFile(const std::string& file, TutSeqCutscene* step)
{
    auto screen = readUI<TutorialCutscene>(file, classes().add<OrderCharacterUI>("OrderCharacterUI"));
    if (screen)
        screen->setTutSeqCutscene(step);
    else
        logAssert("Failed to load tutorial cutscene.");
    return screen;
}

void TutorialCutscene::onUILoaded()
{
    CutscenePlayer::onUILoaded();
    showFixedTexts(kFixedTexts);
    if (auto* label = member<Label>("desc_sub_mastery")) {
        const Object* kind = DataMgr::instance()->getObject(kMasteryExample);
        label->setString(kind ? kind->getName() : "");
    }
    for (const auto& [name, currency] : kEventCurrencyIcons)
        if (auto* icon = member<Picture>(name))
            icon->swapPicture(currencyIcons::ofEventCurrency(currency, false));
}

bool TutorialCutscene::isPlaying()
{
    return !s_rest.expired();
}

void TutorialCutscene::onEnter()
{
    CutscenePlayer::onEnter();
    m_rest = s_rest.lock();
    if (!m_rest && Stage::g_stage)
        s_rest = m_rest = std::make_shared<FarmAtRest>(*Stage::g_stage);
}

void TutorialCutscene::onExit()
{
    m_rest.reset();
    CutscenePlayer::onExit();
}
