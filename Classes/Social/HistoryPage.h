// The play record in the profile: a row for each counter of HistoryMgr.
#pragma once

#include "Toolkit/ItemList.h"
#include "engine/Label.h"
#include "engine/Picture.h"

struct HistoryInfo;

class HistoryItem : public Layer
{
public:
    void setInfo(const HistoryInfo& info);

private:
    Named<Picture> m_icon{this, "icon"};
    Named<Label> m_desc{this, "desc"};
    Named<Label> m_count{this, "count"};
};

class HistoryPage : public Layer
{
public:
    static Ref<HistoryPage> create(Size size);
    void reload(bool keepOffset);

private:
    Ref<ItemList<HistoryItem>> m_rows;
};
