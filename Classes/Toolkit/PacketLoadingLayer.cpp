#include "Toolkit/PacketLoadingLayer.h"

#include "Toolkit/toolkitClasses.h"
#include "engine/View.h"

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
    const Size design = View::designSize();
    if (m_bg && !m_bg->size().isEmpty())
        m_bg->setScale(design.width / m_bg->size().width, design.height / m_bg->size().height);
}
