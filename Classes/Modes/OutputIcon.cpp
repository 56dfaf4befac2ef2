#include "Modes/OutputIcon.h"

#include "Toolkit/readUI.h"

Ref<OutputIcon> OutputIcon::createFromUIFile()
{
    return readUI<OutputIcon>("output_icon");
}

void OutputIcon::onUILoaded()
{
    for (ParticleSystem* particles : m_particles)
        particles->setVisible(false);
}

void OutputIcon::setInfo(const std::string& image, int count)
{
    show(image, count > 0 ? "+" + std::to_string(count) : "");
}

void OutputIcon::setInfoMinus(const std::string& image, int count)
{
    show(image, count < 0 ? std::to_string(count) : "");
}

void OutputIcon::show(const std::string& image, const std::string& count)
{
    m_icon->swapPicture(image);
    m_count->setString(count);
}

void OutputIcon::turnOff()
{
    m_icon->setVisible(false);
    m_count->setVisible(false);
}

void OutputIcon::setTextColor(Color color)
{
    m_count->setTextColor({color.r, color.g, color.b, 255});
}
