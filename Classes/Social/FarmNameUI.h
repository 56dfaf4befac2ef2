// Renames the farm. It closes when the server has accepted the text, and the reply stores what was sent
// (CommOnProfile.cpp): what is typed meanwhile does not count.
#pragma once

#include "Toolkit/TextLine.h"
#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

/// The line for the farm's name, or its message.
class FarmNameEdit : public TextLine
{
public:
    const std::string& getFarmName() const { return text(); }
    void setFarmName(const std::string& name) { setText(name); }
};

/// What all screens have in common that ask for a line of text and wait for the server's word on it.
class FarmTextUI : public UILayerModal, private TextLineDelegate
{
public:
    /// The text is empty, or the server has refused it. OK can be pressed again.
    void showUnavailable();
    void onBg() override {}
    bool pbTouchBegan(Touch*) override { return true; }

protected:
    template <class Screen>
    static Ref<Screen> read(const char* file)
    {
        return static_cast<Screen*>(read(file, loaderFor<Screen>()).get());
    }
    void setUp(const std::string& text, const char* refusalKey);
    /// False while a request is under way. These screens have no other way out, so no lock is for good.
    bool lockOk();

    Named<FarmNameEdit> m_edit{this, "farm_name_edit"};
    Named<Label> m_refusal{this, "lbl_desc"};
    bool m_okLocked = false;

private:
    static Ref<Node> read(const char* file, const NodeLoader* root);
    void onEditBegin() override { m_refusal->setVisible(false); }
    void enableOkPush() { m_okLocked = false; }
};

class FarmNameUI : public FarmTextUI
{
public:
    static Ref<FarmNameUI> createFromUIFile() { return read<FarmNameUI>("farm_name_ui"); }
    bool open() override;

protected:
    void onUILoaded() override;
    virtual void fill();
    virtual const std::string& currentText() const;
    virtual void send(const std::string& text) const;
    /// Then an empty text closes the screen, and changes nothing.
    virtual bool mayBeEmpty() const { return false; }

    Named<Label> m_title{this, "lbl_title"};

private:
    void onOk();
};
