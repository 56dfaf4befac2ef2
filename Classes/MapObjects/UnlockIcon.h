// One tile in the list of what a new level brings: a picture, a count and perhaps the mark "new". Rows nest
// the file "level_up_notice_unlock_item" and name this class "unlock_icon" in their table.
#pragma once

#include "Engine.h"
#include "engine/Label.h"
#include "engine/Layer.h"
#include "engine/Named.h"
#include "engine/Picture.h"

#include <string>

class UnlockIcon : public Layer
{
public:
    static Ref<UnlockIcon> createFromUIFile();

    /// The kind is "ITEM", "CURRENCY", "OBJECT" …
    void setInfo(std::string kind, int id, const std::string& picture, const std::string& text);
    const std::string& kind() const { return m_kind; }
    int id() const { return m_id; }
    void setNew(bool isNew);
    void refreshNew();

    Picture* icon() const { return m_icon; }
    bool isSelected(Point world) const { return m_icon->hit(world); }

private:
    Named<Picture> m_icon{this, "icon"};
    Named<Label> m_text{this, "text"};
    std::string m_kind;
    int m_id = 0;
    bool m_isNew = false;
};
