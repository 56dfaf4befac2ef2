// The picture of a notice. It is downloaded the first time, and kept among the files of the game.
//
//     m_picture.load(notice);
//     … each frame, until it is no longer pending:
//     if (const Ref<Texture> picture = m_picture.take())
//         m_image->swapPicture(picture);
#pragma once

#include "Engine.h"
#include "Net/BackgroundTask.h"

#include <string>

class NoticeInfo;

class NoticePicture
{
public:
    /// From one that has no picture, none comes.
    void load(const NoticeInfo& notice);
    bool isPending() const { return m_download.isRunning(); }
    /// Null when there is none. What is no picture is removed, so that the next load tries again.
    Ref<Texture> take();

private:
    std::string m_file; ///< in the writable folder; empty without a picture
    BackgroundTask<bool> m_download;
};
