/*
 * Closes in two ways: bringing the parent train screen back, or casting off its order.
 */
#include "Orders/MassOrderPassUI.h"

#include "Orders/MassOrderUI.h"

Ref<MassOrderPassUI> MassOrderPassUI::createFromUIFile()
{
    return readUI<MassOrderPassUI>("mass_order_pass");
}

void MassOrderPassUI::onUILoaded()
{
    on("close", [this] { close(); });
    on("continue", [this] { close(); });
    on("send", [this] { onSend(); });
}

MassOrderUI* MassOrderPassUI::trainScreen() const
{
    return dynamic_cast<MassOrderUI*>(parent());
}

bool MassOrderPassUI::close()
{
    if (MassOrderUI* screen = trainScreen())
        screen->comeBack();
    return UILayerModal::close();
}

void MassOrderPassUI::onSend()
{
    if (MassOrderUI* screen = trainScreen())
        screen->castOffOrder();
    // Calls the base directly, since the override would bring back the screen of a train just sent
    // away.
    UILayerModal::close();
}
