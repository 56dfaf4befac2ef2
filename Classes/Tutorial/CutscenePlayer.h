// The screen of a cutscene, as farm, fishing and house have it in common. All that it shows comes from its UI
// file and from the shot that it plays. It takes every touch, and ends by its OK button, by a tap, after a
// time, or by itself once the talk is over.
#pragma once

#include "Base/ScreenLog.h"
#include "Toolkit/JellButton.h"
#include "Toolkit/LayerTouch.h"
#include "Toolkit/readUI.h"
#include "Tutorial/LabelTalk.h"
#include "Tutorial/TutorialDialect.h"
#include "engine/Sound.h"

#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

class TutSeqCutscene;

/// What one step of a script has the screen do.
struct CutsceneShot
{
    /// By the name of a member of the UI file, in the order of those names.
    using ByMember = std::vector<std::pair<std::string, std::string>>;
    static CutsceneShot read(const Json::Value& step, const TutorialDialect& dialect);

    std::string uxfName; ///< the UI file of the screen
    std::string animationName;
    std::string soundName;
    float soundDelay = 0;
    bool commentPreprocessor = false; ///< the comments may hold the name of the farm
    ByMember comments;
    ByMember commentKeys;  ///< of texts in the player's language
    ByMember uxfs;         ///< UI files that go into members; their names are members from then on
    ByMember uxfSequences; ///< run after those have come
    float timeToEnd = -1;  ///< seconds; never unless above 0
    bool touchToEnd = false;
};

class CutscenePlayer : public LayerTouch
{
public:
    CutscenePlayer();
    ~CutscenePlayer() override;
    /// Whether any cutscene stands over a map.
    static bool isPlaying() { return !s_rest.expired(); }

    /// Plays the step, and completes it at its end. The step shown before is not completed.
    void setTutSeqCutscene(TutSeqCutscene* step);
    std::string getUxfName() const;
    /// On top of what earlier shots have left.
    void play(const CutsceneShot& shot);
    /// Ends the screen. Buttons and steps ask by hideSoon(), which does so in the next frame.
    void hide();
    void hideSoon();

    void setText(const std::string& member, const std::string& text);
    void insertUxfMember(const std::string& member, const std::string& childFile);
    void setSequence(const std::string& member, const std::string& sequence);
    void animateSequence(const std::string& sequence);
    /// One at a time.
    void playSound(const std::string& file);
    void stopSound();

    void update(float seconds) override;
    void onEnter() override;
    void onExit() override;
    bool isAskedAmongScreens() const override { return true; }
    bool pbTouchBegan(Touch*) override { return true; }
    bool pbTouchMoved(Touch*) override { return true; }
    bool pbTouchEnded(Touch*) override { return true; }
    bool pbTouchCancelled(Touch*) override { return true; }

protected:
    /// Of the inner nodes of a cutscene's file.
    static ClassTable classes();
    /// A screen that plays the step. Null when the file cannot be read.
    template <class Screen>
    static Ref<Screen> read(const std::string& file, TutSeqCutscene* step,
                            const ClassTable& inner = classes())
    {
        auto screen = readUI<Screen>(file, inner);
        if (screen)
            screen->setTutSeqCutscene(step);
        else
            logAssert("Failed to load tutorial cutscene.");
        return screen;
    }
    void onUILoaded() override;
    /// Null when there is none of that name and class.
    template <class T>
    T* member(const std::string& name) const
    {
        const auto found = m_members.find(name);
        return found != m_members.end() ? dynamic_cast<T*>(found->second.get()) : nullptr;
    }

private:
    class MapAtRest;

    void noteMembers(const Node& parent);
    void showFixedTexts();
    void onBg();
    void onAutoBtn();
    void refreshAutoBtn();

    Named<ImageButton> m_bg{this, "bg", kOptional};
    Named<LabelTalk> m_comment{this, "comment", kOptional};
    Named<JellButton> m_btnOk{this, "btn_ok", kOptional};
    Named<Label> m_lblBtn{this, "lbl_btn", kOptional};
    Named<JellButton> m_autoBtn{this, "auto_btn", kOptional};
    std::map<std::string, Ref<Node>> m_members; ///< the first of each name

    Ref<TutSeqCutscene> m_tutSeqCutscene;
    float m_timeLeft = 0;
    bool m_touchToEnd = false;
    bool m_touchEnabled = false;
    bool m_hidden = false; ///< it came to its end, and was not just taken away with the stage
    ActionId m_touchDelay = 0;
    EffectId m_soundId = 0;
    /// Shared with a cutscene that comes before this one has gone.
    std::shared_ptr<MapAtRest> m_rest;
    static inline std::weak_ptr<MapAtRest> s_rest;
};
