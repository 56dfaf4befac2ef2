/*
 * Connects the two answers to the handlers that each derived popup supplies.
 */
#include "Shell/QuestionPopup.h"

#include "Toolkit/NodeUtil.h"

void QuestionPopup::onUILoaded()
{
    on("onOk", [this] { onOk(); });
    on("onCancel", [this] { onCancel(); });
    on("onBg", [] {});
    NodeUtil::coverScreen(m_bg);
}

void QuestionPopup::leave()
{
    run(removeSelf());
}
