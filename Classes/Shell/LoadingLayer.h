// The full-screen loading screen of the three modes: a title with running dots, how far things are, a tip for
// the player's level, and a resident who walks in place. Nothing behind it can be touched.
#pragma once

#include "Base/Singleton.h"
#include "Toolkit/Curtain.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/Named.h"
#include "engine/Picture.h"

#include <string>

class LoadingLayer : public Curtain
{
public:
    static Ref<LoadingLayer> createFromUIFile();

    void setVisible(bool visible) override;
    /// 0 to 100. Animated, it counts on by itself; a stage that knows better ends that.
    void setPercent(int percent, bool animate);
    /// An empty text picks one of the game's loading texts.
    virtual void setTitle(const std::string& text);
    void removeTitle();
    void setTip(const std::string& text);
    virtual void refreshTip();

    void setShowsResident(bool shows) { m_showsResident = shows; }
    const std::string& residentName() const { return m_residentName; }
    /// Carried over to the next loading screen, so that the same resident goes on walking there.
    static inline std::string& g_residentUiNameSaved = classWide<std::string>();

protected:
    /// The UI file of a resident who may walk here; empty when there are none.
    virtual std::string drawResident() const;

private:
    void onUILoaded() override;
    void onLoading();
    void updatePercent();
    void showPercent();
    void showResident();
    void chooseResident();

    Named<ImageButton> m_bgMenu{this, "bg_menu"};
    Named<ColorLayer> m_bg{this, "bg"};
    Named<Label> m_percentLabel{this, "percent"};
    Named<Label> m_tip{this, "lbl_tip"};
    Numbered<Label, 3> m_titles{this, "title{n}"};
    Named<Panel> m_gauge{this, "gauge"};
    Named<Node> m_residentParent{this, "ad_parent"};

    int m_percent = 0;
    bool m_isFirstCall = true; ///< a new layer is visible, but has not been shown yet
    bool m_showsResident = true;
    std::string m_residentName;
};
