/*
 * Lets the player pick a text language or a voice language and applies the choice after OK. Both
 * screens fill the same kind of button layer through offer and toggleButtons; the layer only
 * remembers the code picked last, and no setting changes until onOk has closed the screen. A new
 * text language is saved and set at once, while the new login that brings the rest is posted to
 * the main thread. A new voice needs that login only if its pack is not on the device yet.
 */
#include "Options/OptionLanguage.h"

#include "Base/STR.h"
#include "Base/SoundMgr.h"
#include "Base/languages.h"
#include "Data/DataMgr.h"
#include "Data/FileMgr.h"
#include "Farm/Stage.h"
#include "Shell/ApiCaller.h"
#include "Shell/GameApp.h"
#include "engine/Device.h"
#include "engine/MainThread.h"

#include <algorithm>
#include <iterator>

namespace {

constexpr float kRowStep = 37;
// The index ties kCodes, kSelectors and m_buttons together, so a new language needs an entry at
// the same place in all three.
constexpr const char* kCodes[] = {"ja", "en", "zh-tw", "th", "ko"};
constexpr const char* kSelectors[] = {"on_japanese", "on_english", "on_taiwan", "on_thai", "on_korean"};

/// What the player has done is sent first, and the scene is replaced. He comes to the farm, which waits for
/// its texts before it builds its screens.
void loginAgain()
{
    if (Stage::g_stage)
        Stage::g_stage->clearGlobalVariable();
    if (GameApp* game = GameApp::instance()) {
        game->setVoice();
        game->startAtFarm();
    }
    STR::reset();
    DataMgr::instance()->changeLang();
}

} // namespace

// --- The buttons -------------------------------------------------------------------------------------------

void OptionLanguageItem::onUILoaded()
{
    for (std::size_t i = 0; i < std::size(kCodes); ++i)
        on(kSelectors[i], [this, code = kCodes[i]] { toggleButtons(code); });
}

void OptionLanguageItem::offer(const std::vector<std::string>& codes)
{
    // Buttons that the UI file lacks are skipped, and those not in codes are hidden. Only the rest
    // take part in the layout below.
    std::vector<Node*> offered;
    for (std::size_t i = 0; i < std::size(kCodes); ++i) {
        if (!m_buttons[i])
            continue;
        m_buttons[i]->setVisible(std::ranges::count(codes, kCodes[i]) > 0);
        if (m_buttons[i]->isVisible())
            offered.push_back(m_buttons[i]);
    }
    // Centres the column on the middle of the layer. Three buttons start at half the height + 37,
    // then come 0 and -37 from the middle; two stand at +18.5 and -18.5.
    float y = (size().height + kRowStep * static_cast<float>(offered.size() - 1)) / 2;
    for (Node* button : offered) {
        button->setPosition({button->position().x, y});
        y -= kRowStep;
    }
}

void OptionLanguageItem::toggleButtons(const std::string& code)
{
    // Kept even when no button has this code; then none is checked and selected() still returns
    // it.
    m_selected = code;
    for (std::size_t i = 0; i < std::size(kCodes); ++i)
        if (m_buttons[i])
            m_buttons[i]->setChecked(kCodes[i] == code);
}

// --- Texts -------------------------------------------------------------------------------------------------

Ref<OptionLanguage> OptionLanguage::createFromUIFile()
{
    return readUI<OptionLanguage>("setting_language",
                                  ClassTable().add<OptionLanguageItem>("option_language_item"));
}

void OptionLanguage::onUILoaded()
{
    on("onOk", [this] { onOk(); });
    on("onClose", [this] { close(); });
    m_items->offer(wholeLanguages());
    m_items->toggleButtons(STR::g_locale);
}

void OptionLanguage::onOk()
{
    // A copy, since selected() returns a reference into the button layer, which must not be needed
    // once the screen has closed.
    const std::string code = m_items->selected();
    close();
    if (code != STR::g_locale)
        choose(code);
}

void OptionLanguage::choose(const std::string& code)
{
    // The locale is set before the calls below, because saveLangOption and setLocalLangInfo are
    // not handed the code.
    STR::g_locale = code;
    FileMgr::instance()->saveLangOption();
    Device::setLanguage(code);
    STR::setLocalLangInfo();
    ApiCaller::getInstance()->setUILanguage(code);
    if (StageInterface* stage = StageInterface::m_instance)
        stage->holdPacketLoading(); // and the frame that shows it comes before the work
    // No screen or scene waits for it: whatever closes now, the change is not left half done.
    MainThread::post([] { MainThread::post(resetLang); });
}

// Reached through two posts: the first task does nothing but queue this one, which puts it behind
// the frame in between.
void OptionLanguage::resetLang()
{
    loginAgain();
}

// --- Voices ------------------------------------------------------------------------------------------------

Ref<OptionVoice> OptionVoice::createFromUIFile()
{
    return readUI<OptionVoice>("setting_voice", ClassTable().add<OptionLanguageItem>("option_voice_item"));
}

void OptionVoice::onUILoaded()
{
    on("onOk", [this] { onOk(); });
    on("onClose", [this] { close(); });
    // Hides the other three buttons where the UI file has them.
    m_items->offer({"ja", "en"});
    m_items->toggleButtons(SoundMgr::g_voice);
}

void OptionVoice::onOk()
{
    const std::string code = m_items->selected();
    close();
    if (code == SoundMgr::g_voice)
        return;
    SoundMgr::g_voice = code;
    FileMgr::instance()->saveVoiceOption();
    // Whatever is not "ja" counts as English, which holds because onUILoaded offers just these
    // two.
    const bool isThere = code == "ja" ? SoundMgr::g_voiceJPdownloaded : SoundMgr::g_voiceENdownloaded;
    if (isThere)
        DataMgr::instance()->setSearchPath();
    else
        MainThread::post(loginAgain); // it fetches the pack
}
