// The guest book as the profile shows it: a note to a row, the newest first. Pulling past the last asks for
// the next page.
#pragma once

#include "Mail/GuestBookMgr.h"
#include "Toolkit/ItemList.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/Picture.h"

class GuestBookItem : public Layer
{
public:
    void setInfo(const GuestBookInfo& info);
    /// In the place of the date.
    void showVisitButton(bool show);
    bool isByPlayer() const;

private:
    void onUILoaded() override;
    void onVisit();
    void onDelete();
    static void deleteGuestBook(std::int64_t bookId);

    Named<Label> m_level{this, "level"};
    Named<Label> m_farmName{this, "farmname"};
    Named<Label> m_msg{this, "msg"};
    Named<Label> m_date{this, "date"};
    Named<Picture> m_portrait{this, "portrait"};
    Named<Picture> m_icon{this, "icon"};
    Named<ImageButton> m_visitBtn{this, "visit_btn"};
    Named<ImageButton> m_deleteBtn{this, "delete_btn"};
    GuestBookInfo m_info;
};

class GuestBookPage : public Layer
{
public:
    /// At least 320 points wide.
    static Ref<GuestBookPage> create(Size size);
    /// The one that was made last.
    static inline auto& s_current = classWide<Weak<GuestBookPage>>();

    /// Without keepOffset it shows the newest notes.
    void reload(bool keepOffset);
    /// For portraits that have arrived.
    void refreshRows() { m_rows->refresh(); }

private:
    void onScroll();

    Ref<ItemList<GuestBookItem>> m_rows;
    bool m_isReloading = false;
};
