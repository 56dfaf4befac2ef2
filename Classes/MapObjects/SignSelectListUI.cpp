/*
 * Fills and drives the list from which a sign's message is picked. createFromUIFile() looks up the
 * messages, closes a list that is still open and has setSign() build the table, whose rows are
 * dressed by setInfo(). A tap goes through onRowTouched() to onMsgSelected(), which changes the
 * sign at once and keeps the id in m_selectedId. s_open holds the one open list until close()
 * removes it.
 */
#include "MapObjects/SignSelectListUI.h"

#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Map/MapLayer.h"
#include "MapObjects/MapObject.h"
#include "engine/Player.h"
#include "engine/Touch.h"

#include <iterator>

namespace {

constexpr int kFirstMessage = 1;

/// A new sign goes on with the message of the one that it replaces, if it has so many.
int firstChoice(const MapObject& sign, const SignInfo& messages)
{
    const MapObject* standing = sign.mapLayer() ? sign.mapLayer()->getOldSignObject() : nullptr;
    if (!standing)
        return sign.object()->signId;
    const int id = standing->object()->signId;
    // The id is compared with the number of messages, which relies on ids that count up from 1.
    // With 4 messages, 4 is kept and 5 falls back to 1.
    return std::ssize(messages.images) < id ? kFirstMessage : id;
}

} // namespace

void SignMessageItem::setInfo(const SignInfo& sign, int index, int currentId)
{
    m_signId = sign.images[index].first;
    showAs(m_signId == currentId ? "current" : "normal");
    m_image->showPicture(sign.getImageName(m_signId));
}

void SignMessageItem::showAs(const char* look)
{
    Player::of(this)->run(look);
}

Ref<SignSelectListUI> SignSelectListUI::createFromUIFile(MapObject* sign)
{
    const SignInfo* messages = sign ? DataMgr::instance()->getSignObjectInfo(sign->objectId()) : nullptr;
    auto list = messages ? readUI<SignSelectListUI>("object_sign_ui") : nullptr;
    // Tested before close(), so a failure leaves a list that is already open in place.
    if (!list)
        return nullptr;
    close();
    s_open = list;
    list->setSign(*sign, *messages);
    return list;
}

void SignSelectListUI::close()
{
    if (SignSelectListUI* list = s_open) {
        // Cleared first, so that a close() during the removal finds nothing to do.
        s_open = nullptr;
        list->removeFromParent();
    }
}

void SignSelectListUI::setSign(MapObject& sign, const SignInfo& messages)
{
    m_sign = &sign;
    m_selectedId = firstChoice(sign, messages);
    m_table = make<SignMessageTable>(
        m_tableLayer, ListLayout{.item = "object_sign_item", .direction = ScrollView::Direction::Horizontal});
    m_table->onTap([this](SignMessageItem& row, int) { onRowTouched(row); });
    // The messages are captured by value, so the callback does not depend on the caller's
    // reference.
    m_table->show(messages.images.size(), [this, messages](SignMessageItem& row, int index) {
        // A choice above 1 can come from the sign being replaced and not be stored on this one
        // yet, so m_selectedId decides; otherwise the sign's own id does.
        const bool isChosen = m_selectedId > kFirstMessage || !m_sign;
        row.setInfo(messages, index, isChosen ? m_selectedId : m_sign->object()->signId);
    });
}

void SignSelectListUI::onRowTouched(SignMessageItem& touched)
{
    m_table->forEach([this](SignMessageItem& row, int) {
        row.showAs(row.signId() < kFirstMessage || row.signId() == m_selectedId ? "current" : "normal");
    });
    // A second tap on the chosen row ends here and does not set the sign again.
    if (touched.signId() == m_selectedId)
        return;
    onMsgSelected(touched.signId());
    // Must follow onMsgSelected(), which turns every row to "normal" and would wipe out this look.
    touched.showAs("click");
}

void SignSelectListUI::onMsgSelected(int signId)
{
    m_table->forEach([](SignMessageItem& row, int) { row.showAs("normal"); });
    if (m_sign)
        m_sign->setSignId(signId);
    m_selectedId = signId;
}

bool SignSelectListUI::isBoardTouched(Touch* touch) const
{
    return m_board->hit(touch->location());
}
