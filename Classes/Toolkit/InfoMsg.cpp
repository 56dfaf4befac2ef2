/*
 * A popup that gets its text at creation, animates only after the modal layer agreed to open, and
 * closes on its button.
 */
#include "Toolkit/InfoMsg.h"

#include "Toolkit/readUI.h"

Ref<InfoMsg> InfoMsg::createFromUIFile(const std::string& message)
{
    auto popup = readUI<InfoMsg>("information_popup");
    if (popup)
        popup->m_message->setString(message);
    return popup;
}

bool InfoMsg::open()
{
    if (!UILayerModal::open())
        return false;
    player()->run("open");
    return true;
}

void InfoMsg::onUILoaded()
{
    on("onOk", [this] { close(); });
}
