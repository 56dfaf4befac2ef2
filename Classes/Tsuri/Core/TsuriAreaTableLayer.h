// The areas of the fishing grounds, side by side, and one place for those to come. The boat lies at the one
// that the player opened last.
#pragma once

#include "Base/Singleton.h"
#include "Engine.h"
#include "Toolkit/IndicatorCallback.h"
#include "Toolkit/ItemList.h"
#include "engine/Label.h"
#include "engine/Layer.h"
#include "engine/Named.h"

class TsuriAreaTableItem : public Layer
{
public:
    /// 0: the place of what is to come, which shows nothing else.
    void setAreaId(int areaId);

private:
    Named<Label> m_name{this, "name", kOptional};
    Named<Label> m_waters{this, "waters", kOptional};
    Named<Node> m_boat{this, "tobbin_boat", kOptional};
    Named<Node> m_newSpot{this, "newSpot", kOptional};
    Named<Layer> m_newSpotShow{this, "spot_unlock_new", kOptional};
};

class TsuriAreaTableLayer : public Layer, public IndicatorCallback
{
public:
    /// Shows the present data, at the same place.
    void reload();

    /// A lesson points at an area; the others cannot be opened meanwhile.
    void activateIndicator(int index);
    void deactivateIndicator();

    void indicatorDissappeared() override {}
    void disabledItemTouched() override {}

    /// It outlasts the stage.
    static inline int& g_selectedAreaId = classWide(1);

private:
    void onUILoaded() override;
    void open(int areaId);

    Ref<ItemList<TsuriAreaTableItem>> m_areas;
};
