/*
 * Fills a tile with its picture and text, and keeps the mark "new" as a flag, so that refreshNew()
 * can run the matching sequence again without being told the state.
 */
#include "MapObjects/UnlockIcon.h"

#include "Toolkit/readUI.h"
#include "engine/Player.h"

Ref<UnlockIcon> UnlockIcon::createFromUIFile()
{
    return readUI<UnlockIcon>("level_up_notice_unlock_item");
}

void UnlockIcon::setInfo(std::string kind, int id, const std::string& picture, const std::string& text)
{
    m_kind = std::move(kind);
    m_id = id;
    m_icon->swapPicture(picture);
    m_text->setString(text);
}

void UnlockIcon::setNew(bool isNew)
{
    m_isNew = isNew;
    refreshNew();
}

void UnlockIcon::refreshNew()
{
    Player::of(this)->run(m_isNew ? "new" : "normal");
}
