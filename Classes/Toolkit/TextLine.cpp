/*
 * Fills the node with an edit box of its own size once the UI file is read, and passes the start
 * and end of editing on to the delegate, if one is set. The methods that reach the text or the
 * keyboard need that box, so they must not be called earlier.
 */
#include "Toolkit/TextLine.h"

void TextLine::onUILoaded()
{
    m_box = make<EditBox>(size());
    m_box->setPosition(size().width / 2, size().height / 2);
    m_box->setTextColor({0, 0, 0, 255});
    m_box->setDelegate(this);
    addChild(m_box);
}

std::string TextLine::textWithoutSpaces() const
{
    // Works on a copy; the box keeps its spaces.
    std::string typed = text();
    std::erase(typed, ' ');
    return typed;
}

void TextLine::onEditBegan(EditBox*)
{
    if (m_delegate)
        m_delegate->onEditBegin();
}

void TextLine::onEditEnded(EditBox*)
{
    if (m_delegate)
        m_delegate->onEditEnd();
}
