// The developer's options: levels and money for nothing, short cuts, and who is logged in where.
#pragma once

#include "Engine.h"
#include "engine/Label.h"
#include "engine/Layer.h"
#include "engine/Named.h"

#include <functional>
#include <string>

class Level;

class OptionTemp : public Layer
{
public:
    static Ref<OptionTemp> createFromUIFile();
    /// Over everything on the running stage, whose screens close. Nothing happens without "test_operations"
    /// in the developer's settings.
    static void openOnStage();

    /// A long id on up to three lines.
    static std::string wrapped(std::string id);

private:
    void onUILoaded() override;
    void showIds();
    void askAboutLevel(const std::string& question, std::function<void(Level&)> change);
    void onPlusLevel(int levels);
    void onGoFishing();
    void onCharge();
    void onOffline();
    void onChangeLanguage();

    Named<Label> m_plusLevel{this, "str_plus_level"};
    Named<Label> m_plusLevel1{this, "str_plus_level_1"};
    Named<Label> m_ids{this, "lbl_id"};
};
