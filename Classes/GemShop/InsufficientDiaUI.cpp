/*
 * Making a new dialog first closes the one in s_live; onOk goes on to the gem shop only when
 * closing has succeeded.
 */
#include "GemShop/InsufficientDiaUI.h"

#include "Toolkit/ScreenHost.h"

Ref<InsufficientDiaUI> InsufficientDiaUI::createFromUIFile()
{
    if (s_live)
        s_live->close();
    const auto dialog = readUI<InsufficientDiaUI>("insufficient_dia_ui");
    s_live = dialog.get();
    return dialog;
}

void InsufficientDiaUI::onUILoaded()
{
    on("onOk", [this] { onOk(); });
    on("onCancel", [this] { close(); });
}

void InsufficientDiaUI::onOk()
{
    if (close())
        ScreenHost::current()->openGemShopUI();
}
