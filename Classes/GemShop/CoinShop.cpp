/*
 * Loads the coin panel, centres it over a background that covers the screen, and removes it at a
 * tap on the close button or that background.
 */
#include "GemShop/CoinShop.h"

#include "Toolkit/NodeUtil.h"
#include "engine/View.h"

Ref<CoinShop> CoinShop::createFromUIFile()
{
    return readUI<CoinShop>("coin_shop");
}

void CoinShop::onUILoaded()
{
    on("onClose", [this] { removeFromParent(); });
    on("onBg", [this] { removeFromParent(); });
    on("onBoard", [] {}); // keeps the tap from the background
    NodeUtil::coverScreen(m_bg);
    m_root->setPosition(View::designSize().width / 2, View::designSize().height / 2);
}
