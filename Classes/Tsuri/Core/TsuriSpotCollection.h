// The fish book, opened at a spot. Its pages are the spots of one area.
#pragma once

#include "Tsuri/Core/TsuriFishBook.h"

class TsuriSpotCollection : public TsuriFishBook
{
public:
    static Ref<TsuriSpotCollection> createFromUIFile(int spotId);
    bool open() override;
    bool close() override;

private:
    void onUILoaded() override;
    /// With the first fish on it that he has caught.
    void setCollectionData();
    void turnPage(int way);

    Named<Label> m_areaName{this, "lbl_area_name"};
    Named<JellButton> m_previousPage{this, "previous_page_btn"};
    Named<JellButton> m_nextPage{this, "next_page_btn"};
    int m_spotId = 0;
};
