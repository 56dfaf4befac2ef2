/*
 * Creates an EditBox as large as the node once that has loaded, and passes the start of editing on
 * to a delegate, if one is set.
 */
#include "Social/FarmNameEdit.h"

namespace {
constexpr int kMostCharacters = 18;
}

void FarmNameEdit::onUILoaded()
{
    m_box = make<EditBox>(size());
    m_box->setPosition(size().width / 2, size().height / 2);
    m_box->setTextColor({0, 0, 0, 255});
    m_box->setMaxLength(kMostCharacters);
    m_box->setDelegate(this);
    addChild(m_box);
}

void FarmNameEdit::onEditBegan(EditBox*)
{
    if (m_delegate)
        m_delegate->onEditBegin();
}
