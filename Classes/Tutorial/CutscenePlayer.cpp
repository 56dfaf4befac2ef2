/*
 * Plays the shots of a tutorial script on a screen read from a UI file. Loading notes the named
 * nodes in m_members, through which each shot then sets texts, adds child files and runs
 * timelines. Button, tap, timer and auto-run all end in hideSoon(), then hide(), which takes the
 * screen away; onExit() then cleans up and completes the step. While a cutscene stands over a map,
 * a rest shared among the cutscenes keeps the menu and the zoom off.
 */
#include "Tutorial/CutscenePlayer.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Data/DataMgr.h"
#include "Data/FileMgr.h"
#include "Data/Object.h"
#include "Map/MapView.h"
#include "Toolkit/NodeUtil.h"
#include "Tutorial/TutSeqCutscene.h"
#include "Tutorial/TutorialMgr.h"
#include "engine/Json.h"
#include "engine/Picture.h"
#include "engine/Player.h"
#include "engine/Texture.h"

#include <algorithm>

namespace {

constexpr float kLongestTouchDelay = 0.5f;
constexpr float kAutoWait = 0.5f;
constexpr int kMasteryExample = 500060;
constexpr bool kDescription = true;

/// A label of this name has the text of that key, whatever the script says.
struct FixedText
{
    const char* member; ///< "{n}" here and in the key stands for a number
    const char* key;
    bool isDescription = false;
};

constexpr FixedText kFixedTexts[] = {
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
    {"title_house_building", "ROOM_HOUSE_BUILDING"},
    {"title_gacha", "SPECIAL_GACHA_TITLE"},
    {"desc_coupon", "TUTO_COUPON", kDescription},
    {"desc_train", "TUTO_TRAIN", kDescription},
    {"desc_seed_inven_second_tab", "SECOND_TAB", kDescription},
    {"desc_mastery1", "MASTERY_ORDER_TEXT_1"},
    {"desc_mastery2", "MASTERY_ORDER_TEXT_2"},
    {"desc_mastery3", "MASTERY_INFO_TEXT"},
    {"desc_sub_coupon", "COUPON_GACHA"},
    {"close_gacha", "CLOSE"},
    {"close_house_building", "CLOSE"},
    {"ingame_text{n}", "INTRO_TEXT_{n}"},
    {"msg_gacha_{n}", "SPECIAL_GACHA_MESSAGE_{n}"},
    {"msg_house_building_{n}", "ROOM_HOUSE_BUILDING_TIP_{n}"},
    {"msg_apiary_{n}", "BEEHIVE_TIP_{n}"},
    {"msg_limited_shop_{n}", "LIMITED_SHOP_TIP_{n}"},
    {"msg_event_shop_{n}", "EVENT_BUILDING_TIP_{n}"},
    {"train_tip_{n}", "TRAIN_BOX_TICKET_TIP_{n}"},
    {"msg_season_{n}", "PUZZLE_EVENT_TIP_{n}"},
    {"msg_compose_{n}", "COMPOSE_LAB_TIP_{n}"},
    {"msg_battle_combat_{n}", "ROBOT_CRASH_TIP_{n}"},
    {"mix_text_{n}", "EVNET_PROLOGUE_{n}"},
};

// Anything but an object, a missing member included, gives an empty list, so a shot can leave out
// what it does not need.
CutsceneShot::ByMember readByMember(const Json::Value& object)
{
    CutsceneShot::ByMember pairs;
    if (object.isObject())
        for (const std::string& name : object.getMemberNames())
            pairs.emplace_back(name, json::text(object, name));
    return pairs;
}

// Replaces one occurrence at most; a text without the mark comes back unchanged.
std::string withFirstReplaced(std::string text, std::string_view mark, const std::string& value)
{
    if (const std::size_t place = text.find(mark); place != std::string::npos)
        text.replace(place, mark.size(), value);
    return text;
}

} // namespace

CutsceneShot CutsceneShot::read(const Json::Value& step, const TutorialDialect& dialect)
{
    // A missing time becomes -1, which update() never counts down. The keys taken from the dialect
    // are those in which the scripts of the modes differ.
    const Json::Value& timeToEnd = json::member(step, "time_to_end");
    return {.uxfName = json::text(step, dialect.fileKey),
            .animationName = json::text(step, "animation_name"),
            .soundName = json::text(step, "sound_name"),
            .soundDelay = static_cast<float>(json::real(step, "sound_delay")),
            .commentPreprocessor = json::flag(step, "comment_preprocessor"),
            .comments = readByMember(json::member(step, "comments")),
            .commentKeys = readByMember(json::member(step, "comments_langinfo")),
            .uxfs = readByMember(json::member(step, dialect.childrenKey)),
            .uxfSequences = readByMember(json::member(step, dialect.sequencesKey)),
            .timeToEnd = timeToEnd.isNull() ? -1 : static_cast<float>(json::real(timeToEnd)),
            .touchToEnd = json::flag(step, "touch_to_end")};
}

/// The HUD's buttons and the map's zoom rest while it lives.
class CutscenePlayer::MapAtRest
{
public:
    // The mode must have a map, which onEnter() checks first. m_map has to stay declared before
    // m_couldZoom, since members are initialized in that order and the second reads through the
    // first.
    explicit MapAtRest(TutorialMode& mode)
        : m_mode(mode), m_map(mode.map()), m_couldZoom(std::exchange(m_map->m_pinchEnabled, false))
    {
        mode.enableMenu(false);
    }
    // A copy would switch menu and zoom back on when it dies, while the other still needs them
    // off.
    MapAtRest(const MapAtRest&) = delete;
    ~MapAtRest()
    {
        if (!m_map || m_mode.map() != m_map.get())
            return; // the player has gone elsewhere
        m_map->m_pinchEnabled = m_couldZoom;
        m_mode.enableMenu(true);
    }

private:
    TutorialMode& m_mode;
    Weak<MapView> m_map;
    bool m_couldZoom;
};

// --- Loading -----------------------------------------------------------------------------------------------

CutscenePlayer::CutscenePlayer() = default;
// The header merely declares TutSeqCutscene and MapAtRest; here both are complete when the members
// holding them are destroyed.
CutscenePlayer::~CutscenePlayer() = default;

ClassTable CutscenePlayer::classes()
{
    return ClassTable().add<LabelTalkLoader>("LabelTalk").add<Layer>("OrderCharacterUI");
}

void CutscenePlayer::onUILoaded()
{
    on("onOk", [this] { hideSoon(); });
    on("onBg", [this] { onBg(); });
    on("on_auto_btn", [this] { onAutoBtn(); });
    // Has to come before showFixedTexts(), which looks for its labels among the noted members.
    noteMembers(*this);
    if (m_bg)
        NodeUtil::coverScreen(m_bg);
    if (m_lblBtn)
        m_lblBtn->setString(STR::get("OK"));
    showFixedTexts();
    // Read before the button is refreshed, so that its picture shows the saved choice.
    FileMgr::instance()->loadTutorialAutoRunOption();
    refreshAutoBtn();
}

// Goes depth first and notes a node before its descendants. As emplace() keeps an existing entry,
// a later node of the same name cannot be reached by name.
void CutscenePlayer::noteMembers(const Node& parent)
{
    for (const Ref<Node>& child : parent.children()) {
        if (!child->name().empty())
            m_members.emplace(child->name(), child);
        noteMembers(*child);
    }
}

void CutscenePlayer::showFixedTexts()
{
    for (const auto& [name, node] : m_members) {
        auto* label = dynamic_cast<Label*>(node.get());
        if (!label)
            continue;
        for (const FixedText& fixed : kFixedTexts) {
            // A label "ingame_text3" fits "ingame_text{n}" with number 3 and gets the text of
            // "INTRO_TEXT_3". An entry without a number has to equal the name, and its key stays
            // as it is, having no "{n}" to replace.
            const int number = numberIn(fixed.member, name);
            if (number < 0 && name != fixed.member)
                continue;
            const std::string key = withFirstReplaced(fixed.key, "{n}", std::to_string(number));
            label->setString(fixed.isDescription ? STR::getDescription(key) : STR::get(key));
        }
    }
    // This text is the name of an object from the data, not a key; an unknown object leaves the
    // label empty.
    if (auto* label = member<Label>("desc_sub_mastery")) {
        const Object* kind = DataMgr::instance()->getObject(kMasteryExample);
        label->setString(kind ? kind->getName() : "");
    }
}

// --- Playing -----------------------------------------------------------------------------------------------

void CutscenePlayer::setTutSeqCutscene(TutSeqCutscene* step)
{
    if (!step)
        return logAssert("tutSeqCutscene is NULL.");
    m_tutSeqCutscene = step;
    // A step that removes has no shot to play: the screen hides, and the step is completed on the
    // way out.
    if (step->remove)
        hideSoon();
    else
        play(step->shot);
}

std::string CutscenePlayer::getUxfName() const
{
    if (m_tutSeqCutscene)
        return m_tutSeqCutscene->shot.uxfName;
    logAssert("m_tutSeqCutscene fault in TutorialCutscene.");
    return {};
}

void CutscenePlayer::play(const CutsceneShot& shot)
{
    m_timeLeft = shot.timeToEnd;
    m_touchToEnd = shot.touchToEnd;
    // update() has to run for both the timer and the auto-run to end the screen.
    scheduleUpdate();
    animateSequence(shot.animationName);
    // The file name is captured by copy, so the delayed call does not depend on the shot still
    // being there.
    if (!shot.soundName.empty())
        run(sequence({delay(shot.soundDelay), call([this, file = shot.soundName] { playSound(file); })}));

    const std::string& farmName = EnvMgr::instance()->myNickname;
    for (const auto& [name, text] : shot.comments)
        setText(name, shot.commentPreprocessor ? withFirstReplaced(text, "%%FARMNAME%%", farmName) : text);
    // Runs after the plain comments, so a label named in both lists ends up with the text of the
    // key.
    for (const auto& [name, key] : shot.commentKeys)
        setText(name, STR::get(key));
    for (const auto& [name, file] : shot.uxfs)
        insertUxfMember(name, file);
    // A name here may be that of a file inserted just above, hence the order.
    for (const auto& [name, timeline] : shot.uxfSequences)
        setSequence(name, timeline);

    const Player* player = Player::of(this);
    // Taps count once the animation is over, but after half a second at the latest: 0.3 s of
    // animation gives 0.3, 2 s gives 0.5. Without such an animation it is 0.5 too.
    const float touchDelay = player && player->has(shot.animationName)
                                 ? std::min(player->length(shot.animationName), kLongestTouchDelay)
                                 : kLongestTouchDelay;
    m_touchEnabled = false;
    // A delay left from the shot before would otherwise enable touches too early for this one.
    stopAction(m_touchDelay);
    m_touchDelay = run(sequence({delay(touchDelay), call([this] { m_touchEnabled = true; })}));
}

void CutscenePlayer::setText(const std::string& name, const std::string& text)
{
    if (auto* label = member<Label>(name))
        label->setString(text);
    else
        logError("Uxf member not found in TutorialCutscene::setText.");
}

void CutscenePlayer::insertUxfMember(const std::string& name, const std::string& childFile)
{
    Node* holder = member<Node>(name);
    if (!holder)
        return logError("Uxf member not found in TutorialCutscene::insertUxfMember.");
    const Ref<Node> child = readUI(childFile, nullptr, classes());
    // The cast gives null both for a failed load and for a root that is no Layer, so one check
    // covers both.
    if (!dynamic_cast<Layer*>(child.get()))
        return logError("Failed to load tutorial cutscene's child uxf '" + childFile + "'.");
    child->setVisible(true);
    holder->addChild(child);
    // The child is noted by its file name alone. Its inner nodes are not, so setText() cannot
    // reach them.
    m_members.emplace(childFile, child);
}

void CutscenePlayer::setSequence(const std::string& name, const std::string& timeline)
{
    const Node* node = member<Node>(name);
    if (!node)
        logError("Uxf member not found in TutorialCutscene::setSequence.");
    else if (Player* player = Player::of(node))
        player->run(timeline);
}

void CutscenePlayer::animateSequence(const std::string& timeline)
{
    if (Player* player = Player::of(this))
        player->run(timeline);
}

void CutscenePlayer::playSound(const std::string& file)
{
    // m_soundId remembers a single sound, so the one before must stop first or it could no longer
    // be stopped.
    stopSound();
    m_soundId = SoundMgr::instance()->playEff(file);
}

void CutscenePlayer::stopSound()
{
    // The id is set back to 0, which makes a second call harmless.
    if (m_soundId != 0)
        SoundMgr::instance()->stopEff(std::exchange(m_soundId, 0));
}

void CutscenePlayer::onEnter()
{
    LayerTouch::onEnter();
    TutorialScript* script = m_tutSeqCutscene ? m_tutSeqCutscene->manager.get() : nullptr;
    // Joins the rest of a cutscene that is still there instead of making another. A second rest
    // would find the zoom already off, remember false, and leave it off at the end; the first to
    // go would also enable the menu under the other screen.
    m_rest = s_rest.lock();
    if (!m_rest && script && script->mode.map())
        s_rest = m_rest = std::make_shared<MapAtRest>(script->mode);
}

// --- Ending ------------------------------------------------------------------------------------------------

void CutscenePlayer::onBg()
{
    // The first tap shows the rest of a running talk. A later one ends the screen, provided that
    // the shot allows it, the delay has passed and there is no OK button.
    if (m_comment && !m_comment->isAllShown())
        m_comment->showAll();
    else if (m_touchEnabled && m_touchToEnd && !m_btnOk)
        hideSoon();
}

void CutscenePlayer::onAutoBtn()
{
    TutorialMgr::g_autoRun = !TutorialMgr::g_autoRun;
    FileMgr::instance()->saveTutorialAutoRunOption(TutorialMgr::g_autoRun);
    refreshAutoBtn();
}

void CutscenePlayer::refreshAutoBtn()
{
    // Does nothing when the file has no such button or its normal image is no Picture.
    if (auto* face = m_autoBtn ? dynamic_cast<Picture*>(m_autoBtn->normalImage()) : nullptr)
        face->swapPicture(TutorialMgr::g_autoRun ? "npc_talkbox_skip_button_on.png"
                                                 : "npc_talkbox_skip_button_off.png");
}

void CutscenePlayer::update(float seconds)
{
    // A running timer goes first, and auto-run has to wait for it. With 0.05 s left, a frame of
    // 0.1 s takes the time below 0 and hides the screen.
    if (m_timeLeft > 0) {
        if ((m_timeLeft -= seconds) <= 0)
            hideSoon();
    } else if (TutorialMgr::g_autoRun && m_comment && m_comment->isAllShown()) {
        // Counts only while the talk is fully shown. The wait is static and outlives the screen,
        // so it is set back before hiding; left below 0, it would end the next talk in the first
        // frame after it is all shown.
        if ((TutorialMgr::g_autoWait -= seconds) < 0) {
            TutorialMgr::g_autoWait = kAutoWait;
            hideSoon();
        }
    }
}

void CutscenePlayer::hideSoon()
{
    // hide() removes the very buttons whose callbacks ask for it, so it runs as an action and not
    // inside the callback.
    run(call([this] { hide(); }));
}

void CutscenePlayer::hide()
{
    // Set before removeFromParent(), because onExit() reads it to decide whether the step is
    // completed.
    m_hidden = true;
    removeAllChildren();
    // The map holds references of its own, which would keep the removed nodes alive.
    m_members.clear();
    removeFromParent();
}

void CutscenePlayer::onExit()
{
    stopSound();
    // The last cutscene to let go brings menu and zoom back, and does so before the step is
    // completed below.
    m_rest.reset();
    LayerTouch::onExit();
    Textures::dropUnused();
    // Taking the step out of the member keeps it alive until complete() returns, and a further
    // onExit() finds none to complete again.
    const Ref<TutSeqCutscene> step = std::exchange(m_tutSeqCutscene, nullptr);
    if (!step)
        return;
    // The script may already point to a following cutscene, which must stay; the pointer is
    // cleared just when it still means this one.
    if (step->manager && step->manager->cutscene.get() == this)
        step->manager->cutscene = nullptr;
    if (m_hidden)
        step->complete();
}
