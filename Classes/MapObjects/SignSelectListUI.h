// The strip of messages that stands beside the edit popup of a sign. A tap puts one on the sign at once; the
// choice is kept or undone together with the sign's place.
#pragma once

#include "Base/Singleton.h"
#include "Toolkit/ItemList.h"
#include "engine/Picture.h"

class MapObject;
struct SignInfo;

class SignMessageItem : public Layer
{
public:
    void setInfo(const SignInfo& sign, int index, int currentId);
    int signId() const { return m_signId; }
    /// "normal", "current" or "click".
    void showAs(const char* look);

private:
    Named<Picture> m_image{this, "image"};
    int m_signId = 0;
};

using SignMessageTable = ItemList<SignMessageItem>;

class SignSelectListUI : public Layer
{
public:
    /// It is the open list from now on. Null for an object that offers no messages.
    static Ref<SignSelectListUI> createFromUIFile(MapObject* sign);
    /// Of the open list, if there is one.
    static void close();

    void onMsgSelected(int signId);
    int selectedId() const { return m_selectedId; }

    /// Touches on the board are not for the farm, where they would set the sign down.
    bool onTouchBegan(Touch* touch, TouchEvent*) override { return isBoardTouched(touch); }
    bool isBoardTouched(Touch* touch) const;

private:
    void setSign(MapObject& sign, const SignInfo& messages);
    void onRowTouched(SignMessageItem& touched);

    static inline Weak<SignSelectListUI>& s_open = classWide<Weak<SignSelectListUI>>();

    Named<Node> m_board{this, "board"};
    Named<Node> m_tableLayer{this, "tableLayer"};
    Ref<SignMessageTable> m_table;
    Weak<MapObject> m_sign;
    int m_selectedId = 1;
};
