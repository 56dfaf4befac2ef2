#include "Tutorial/CutscenePlayer.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Data/FileMgr.h"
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

CutsceneShot::ByMember readByMember(const Json::Value& object)
{
    CutsceneShot::ByMember pairs;
    if (object.isObject())
        for (const std::string& name : object.getMemberNames())
            pairs.emplace_back(name, json::text(object, name));
    return pairs;
}

std::string withFirstReplaced(std::string text, std::string_view mark, const std::string& value)
{
    if (const std::size_t place = text.find(mark); place != std::string::npos)
        text.replace(place, mark.size(), value);
    return text;
}

} // namespace

CutsceneShot CutsceneShot::read(const Json::Value& step, const TutorialDialect& dialect)
{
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

// --- Loading -----------------------------------------------------------------------------------------------

CutscenePlayer::CutscenePlayer() = default;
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
    noteMembers(*this);
    if (m_bg)
        NodeUtil::coverScreen(m_bg);
    if (m_lblBtn)
        m_lblBtn->setString(STR::get("OK"));
    FileMgr::instance()->loadTutorialAutoRunOption();
    refreshAutoBtn();
}

void CutscenePlayer::noteMembers(const Node& parent)
{
    for (const Ref<Node>& child : parent.children()) {
        if (!child->name().empty())
            m_members.emplace(child->name(), child);
        noteMembers(*child);
    }
}

void CutscenePlayer::showFixedTexts(std::span<const FixedText> texts)
{
    for (const auto& [name, node] : m_members) {
        auto* label = dynamic_cast<Label*>(node.get());
        if (!label)
            continue;
        for (const FixedText& fixed : texts) {
            const int number = numberIn(fixed.member, name);
            if (number < 0 && name != fixed.member)
                continue;
            const std::string key = withFirstReplaced(fixed.key, "{n}", std::to_string(number));
            label->setString(fixed.isDescription ? STR::getDescription(key) : STR::get(key));
        }
    }
}

// --- Playing -----------------------------------------------------------------------------------------------

void CutscenePlayer::setTutSeqCutscene(TutSeqCutscene* step)
{
    if (!step)
        return logAssert("tutSeqCutscene is NULL.");
    m_tutSeqCutscene = step;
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
    scheduleUpdate();
    animateSequence(shot.animationName);
    if (!shot.soundName.empty())
        run(sequence({delay(shot.soundDelay), call([this, file = shot.soundName] { playSound(file); })}));

    const std::string& farmName = EnvMgr::instance()->myNickname;
    for (const auto& [name, text] : shot.comments)
        setText(name, shot.commentPreprocessor ? withFirstReplaced(text, "%%FARMNAME%%", farmName) : text);
    for (const auto& [name, key] : shot.commentKeys)
        setText(name, STR::get(key));
    for (const auto& [name, file] : shot.uxfs)
        insertUxfMember(name, file);
    for (const auto& [name, timeline] : shot.uxfSequences)
        setSequence(name, timeline);

    const Player* player = Player::of(this);
    const float touchDelay = player && player->has(shot.animationName)
                                 ? std::min(player->length(shot.animationName), kLongestTouchDelay)
                                 : kLongestTouchDelay;
    m_touchEnabled = false;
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
    if (!dynamic_cast<Layer*>(child.get()))
        return logError("Failed to load tutorial cutscene's child uxf '" + childFile + "'.");
    child->setVisible(true);
    holder->addChild(child);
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
    stopSound();
    m_soundId = SoundMgr::instance()->playEff(file);
}

void CutscenePlayer::stopSound()
{
    if (m_soundId != 0)
        SoundMgr::instance()->stopEff(std::exchange(m_soundId, 0));
}

// --- Ending ------------------------------------------------------------------------------------------------

void CutscenePlayer::onBg()
{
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
    if (auto* face = m_autoBtn ? dynamic_cast<Picture*>(m_autoBtn->normalImage()) : nullptr)
        face->swapPicture(TutorialMgr::g_autoRun ? "npc_talkbox_skip_button_on.png"
                                                 : "npc_talkbox_skip_button_off.png");
}

void CutscenePlayer::update(float seconds)
{
    if (m_timeLeft > 0) {
        if ((m_timeLeft -= seconds) <= 0)
            hideSoon();
    } else if (TutorialMgr::g_autoRun && m_comment && m_comment->isAllShown()) {
        if ((TutorialMgr::g_autoWait -= seconds) < 0) {
            TutorialMgr::g_autoWait = kAutoWait;
            hideSoon();
        }
    }
}

void CutscenePlayer::hideSoon()
{
    run(call([this] { hide(); }));
}

void CutscenePlayer::hide()
{
    m_hidden = true;
    removeAllChildren();
    m_members.clear();
    removeFromParent();
}

void CutscenePlayer::onExit()
{
    stopSound();
    LayerTouch::onExit();
    Textures::dropUnused();
    const Ref<TutSeqCutscene> step = std::exchange(m_tutSeqCutscene, nullptr);
    if (!step)
        return;
    if (step->manager && step->manager->cutscene.get() == this)
        step->manager->cutscene = nullptr;
    if (m_hidden)
        step->complete();
}
