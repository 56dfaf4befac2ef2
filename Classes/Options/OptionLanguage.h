// The choice of a language: one for all that the player reads, one for the voices that he hears.
#pragma once

#include "Toolkit/JellButton.h"
#include "Toolkit/UILayerModal.h"

#include <string>

/// A button for each language, in that language. Those that are not offered leave no gap.
class OptionLanguageItem : public Layer
{
public:
    void offer(const std::vector<std::string>& codes);
    void toggleButtons(const std::string& code);
    const std::string& selected() const { return m_selected; }

private:
    void onUILoaded() override;

    /// In the order of kCodes; there are voices in the first two languages only.
    Named<CheckButton> m_buttons[5] = {{this, "btn_japanese"},
                                       {this, "btn_english"},
                                       {this, "btn_taiwan", kOptional},
                                       {this, "btn_thai", kOptional},
                                       {this, "btn_korean", kOptional}};
    std::string m_selected;
};

class OptionLanguage : public UILayerModal
{
public:
    static Ref<OptionLanguage> createFromUIFile();

    /// Saves the choice and reads the texts of the language. The rest needs a new login, which replaces the
    /// scene.
    static void choose(const std::string& code);

private:
    void onUILoaded() override;
    void onOk();
    static void resetLang();

    Named<OptionLanguageItem> m_items{this, "items"};
};

class OptionVoice : public UILayerModal
{
public:
    static Ref<OptionVoice> createFromUIFile();

private:
    void onUILoaded() override;
    void onOk();

    Named<OptionLanguageItem> m_items{this, "items"};
};
