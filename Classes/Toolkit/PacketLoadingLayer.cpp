/*
 * Builds the layer from its UI file and, once that is read, stretches the background over the
 * screen if there is one.
 */
#include "Toolkit/PacketLoadingLayer.h"

#include "Toolkit/NodeUtil.h"
#include "Toolkit/readUI.h"

Ref<PacketLoadingLayer> PacketLoadingLayer::createFromUIFile()
{
    return readUI<PacketLoadingLayer>("packet_loading");
}

void PacketLoadingLayer::onUILoaded()
{
    if (m_bg)
        NodeUtil::coverScreen(m_bg);
}
