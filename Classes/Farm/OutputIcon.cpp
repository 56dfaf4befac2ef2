/*
 * Fills an icon and its count from a UI file, then lets callers set the picture, the text and the
 * colour. The file may lack any of these parts, so each is checked before use.
 */
#include "Farm/OutputIcon.h"

#include "Base/ScreenLog.h"
#include "Toolkit/toolkitClasses.h"

Ref<OutputIcon> OutputIcon::createFromUIFile()
{
    auto icon = UIFile::readAs<OutputIcon>("output_icon", toolkitClasses().add<OutputIcon>("output_icon"));
    if (!icon)
        logAssert("OutputIcon loading failed.");
    return icon;
}

bool OutputIcon::onAssignUIFileMember(Node*, const std::string& name, Node* node)
{
    return assignMember(name, node, {{"icon", m_icon}, {"count", m_count}, {"particle", m_particles}});
}

void OutputIcon::onUIFileLoaded(Node*)
{
    // Hidden from the start, so an effect that starts them has to make them visible too.
    for (const auto& particles : m_particles)
        if (particles)
            particles->setVisible(false);
}

void OutputIcon::setInfo(const std::string& image, int count)
{
    // A count of 5 reads "+5"; 0 or less empties the text, but the picture is swapped all the
    // same.
    show(image, count > 0 ? "+" + std::to_string(count) : "");
}

void OutputIcon::setInfoMinus(const std::string& image, int count)
{
    // The minus comes with the number: -3 reads "-3".
    show(image, count < 0 ? std::to_string(count) : "");
}

void OutputIcon::show(const std::string& image, const std::string& count)
{
    if (m_icon)
        m_icon->swapPicture(image);
    if (m_count)
        m_count->setString(count);
}

void OutputIcon::turnOff()
{
    // Setting new info does not undo this, as show() leaves the visibility alone.
    if (m_icon)
        m_icon->setVisible(false);
    if (m_count)
        m_count->setVisible(false);
}

void OutputIcon::setTextColor(Color color)
{
    if (m_count)
        m_count->setTextColor({color.r, color.g, color.b, 255});
}
