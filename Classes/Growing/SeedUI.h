// The tray of seeds over an empty field, six to a page. A seed that is dragged out of it sows that field
// first, and then every empty one that the finger crosses. The stage keeps one; the popups of mine and fisher
// are this one with tools in it.
#pragma once

#include "Growing/DragPopup.h"
#include "Growing/SeedIcon.h"
#include "engine/Menu.h"

#include <array>

class MapObject;

class SeedUI : public DragPopup
{
public:
    static Ref<SeedUI> createFromUIFile();
    SeedUI();
    ~SeedUI() override;

    /// Before it is opened. It shows the page that it showed last, if this object has it.
    void setField(MapObject* object);
    /// Null while it is closed.
    MapObject* mapObject() const;
    SeedIcon* getIconSelected(Point world) const override;
    bool close() override;
    bool keepsHudAtRest() const override { return true; }

protected:
    template <class Popup>
    static Ref<Popup> read()
    {
        return readUI<Popup>("seed_inven_hj", ClassTable().add<SeedIcon>("SeedIcon"));
    }
    void onUILoaded() override;
    virtual void setPage();
    /// The dragged icon has followed the finger to a new place.
    virtual void offerItem(Touch* touch, Item* item);

    /// The short tray, for an object whose setPage() calls showTools().
    void setToolUser(MapObject* object, const std::string& portrait);
    void showTools(const std::array<int, 3>& itemIds);

private:
    void setPageCount(int count);
    void turnTo(int page);
    void showItem(SeedIcon& icon, Item* item, bool isLocked);
    void onBtn() { turnTo((m_page + 1) % m_pageCount); }
    void onPortrait();

    SeedIcon* heldSeed() const { return static_cast<SeedIcon*>(heldIcon()); }
    void onIconTaken(Touch* touch) override;
    void onIconDragged(Touch* touch) override;
    void putBack(DragIcon& icon) override;
    bool isOnSubject(Touch* touch) override;

    Numbered<SeedIcon, 6> m_icons{this, "icon{n}"};
    Named<Menu> m_menu{this, "menu"};
    Numbered<Picture, 4> m_pageMarks{this, "page{n}"};
    Numbered<ImageButton, 4> m_tabs{this, "tab_btn{n}"};
    Numbered<Node, 4> m_tabBackgrounds{this, "tab_bg{n}"};
    Named<Picture> m_portrait{this, "portrait"};
    Named<Label> m_name{this, "name"};

    Weak<MapObject> m_mapObject;
    int m_page = 0;
    int m_pageCount = 1;
    bool m_isOwnFieldPlanted = false;
};
