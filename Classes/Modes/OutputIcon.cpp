/*
 * Fills the flying icon: the two setInfo methods turn a count into signed text, or into none if
 * the sign does not fit, and show fits the ground to that text.
 */
#include "Modes/OutputIcon.h"

#include "Toolkit/readUI.h"

namespace {
constexpr float kMargin = 7; // beside the number, on its ground
}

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
    // Measured after the text is set: a label 30 wide gets a ground of 44.
    m_ground->setWidth(m_count->size().width + 2 * kMargin);
    m_number->setVisible(!count.empty());
}

void OutputIcon::turnOff()
{
    // The node itself stays visible, so particles that were started on it can still be seen.
    m_icon->setVisible(false);
    m_number->setVisible(false);
}

void OutputIcon::setTextColor(Color color)
{
    m_count->setTextColor({color.r, color.g, color.b, 255});
}
