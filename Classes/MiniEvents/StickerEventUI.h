// The window of the sticker mission: its picture, how far the player is, and the button that claims the
// reward. It cannot be closed before its picture is there or has failed.
#pragma once

#include "Options/NoticeInfo.h"
#include "Options/NoticePicture.h"
#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

class StickerEventUI : public UILayerModal
{
public:
    static Ref<StickerEventUI> createFromUIFile(const NoticeInfo& banner);
    bool open() override;
    bool close() override;
    void onExit() override;

private:
    void onUILoaded() override;
    void checkDownload();
    void showTimeLeft();
    void setCounts();
    void onReceive();

    Named<Picture> m_image{this, "image"};
    Named<Label> m_percent{this, "lbl_percent"};
    Named<Label> m_timeLeft{this, "lbl_event_time"};
    Named<Panel> m_gauge{this, "s9s_complete_gauge"};
    Size m_fullGauge;
    NoticeInfo m_banner;
    NoticePicture m_picture;
    bool m_isWaiting = false;
};
