// A label that types its text out, one character after another.
#pragma once

#include "Engine.h"
#include "engine/Label.h"
#include "engine/UIFile.h"

#include <cstdint>
#include <string>

class LabelTalk : public Label
{
public:
    static Ref<LabelTalk> create() { return make<LabelTalk>(); }
    LabelTalk();

    /// Begins to type it.
    void setString(const std::string& text) override;
    void showAll();
    bool isAllShown() const { return m_allShown; }
    const std::string& fullText() const { return m_fullText; }

    void onEnter() override;
    /// The pace is that of the wall clock: a label that was hidden, or in the background, catches up.
    void update(float seconds) override;

private:
    std::string m_fullText;
    std::int64_t m_lastTime = 0; ///< microseconds, as the next
    std::int64_t m_elapsed = 0;
    std::int64_t m_shownCount = 0;
    bool m_allShown = false;
};

using LabelTalkLoader = LoaderOf<LabelTalk>;
