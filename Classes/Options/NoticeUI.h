// Shows one notice: the words of its page, or its picture, which it downloads the first time. It cannot be
// closed before that has ended; then the stage goes on with the next notice.
#pragma once

#include "Options/NoticeInfo.h"
#include "Options/NoticePicture.h"
#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"
#include "engine/Menu.h"

class NoticeUI : public UILayerModal
{
public:
    static Ref<NoticeUI> createFromUIFile();

    /// One of the start, or of a return home: the next is of the same kind.
    void setNotice(const NoticeInfo& notice, bool startup);
    bool open() override;
    bool close() override;
    bool opensNext() const override { return true; }
    bool mustBeAnswered() const override { return true; }

private:
    void onUILoaded() override;
    void checkDownload();
    void showPicture();

    Named<Picture> m_check{this, "check_image"};
    Named<Picture> m_image{this, "image"};
    Named<Picture> m_loading{this, "loading"};
    Named<Label> m_words{this, "words"};
    Named<Node> m_noPicture{this, "no_picture"};
    Named<ImageButton> m_link{this, "link_btn"};
    std::optional<NoticeInfo> m_notice;
    bool m_isOfStartup = false;
    NoticePicture m_picture;
};
