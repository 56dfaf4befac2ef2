#include "Toolkit/PacketLoadingLayer.h"

#include "Toolkit/NodeUtil.h"
#include "Toolkit/toolkitClasses.h"

Ref<PacketLoadingLayer> PacketLoadingLayer::createFromUIFile()
{
    return UIFile::readAs<PacketLoadingLayer>("packet_loading",
                                              toolkitClasses().add<PacketLoadingLayer>("PacketLoading"));
}

bool PacketLoadingLayer::onAssignUIFileMember(Node*, const std::string& name, Node* node)
{
    return assignMember(name, node, {{"bg", m_bg}});
}

void PacketLoadingLayer::onUIFileLoaded(Node*)
{
    if (m_bg)
        NodeUtil::coverScreen(m_bg);
}
