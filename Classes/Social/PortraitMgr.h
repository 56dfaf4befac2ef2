// Turns a reference to somebody's picture into the name of one that can be shown at once. Pictures from the
// web are fetched in the background and kept as files for two weeks. Until one is there the answer is the
// default picture; a screen asks again when its flag in Stage::g_portraitSection is set. Main thread only.
//
//     PortraitMgr* portraits = PortraitMgr::instance();
//     portraits->show(m_face, portraits->getPortrait(helper.imgUrl));
#pragma once

#include "Base/EnvMgr.h"
#include "Base/Singleton.h"
#include "Engine.h"
#include "Social/PortraitQueue.h"

#include <map>
#include <set>
#include <string>
#include <vector>

/// Which flag of Stage::g_portraitSection belongs to which screen.
enum PortraitSection
{
    PORTRAIT_BILLBOARD,
    PORTRAIT_INVITE_FRIENDS,
    PORTRAIT_SOCIAL_LIST,
    PORTRAIT_ROADSIDE_SHOP,
    PORTRAIT_MASS_ORDER,
    PORTRAIT_TREE_HELP,
    PORTRAIT_TRAIN_HELP,
    PORTRAIT_RANKING,
    PORTRAIT_CONTRIBUTION
};

/// One of the packaged pictures that the player may choose.
struct PortraitItem
{
    int id = 0;
    std::string name;
};

class PortraitMgr : public Singleton<PortraitMgr>
{
public:
    static constexpr const char* kDefault = "portrait_basic.png";

    /// Deletes the files that are old.
    void cleanUp();
    /// Makes the folder ready, for the owner's eyes alone.
    void init();
    /// Forgets what waits to be fetched; what is under way still arrives.
    void uninit();

    /// For "img_7", a web address or an empty text: a packaged picture or the path of a file.
    std::string getPortrait(const std::string& url, bool flag = false);
    /// Only the game's own figures have one, and on a development server everybody.
    std::string getPortrait(std::int64_t userId);
    /// Puts an answer of getPortrait() in the place of the picture. A file is decoded in the background, so
    /// that a long list costs no frame; the last call for a picture wins.
    void show(Picture* picture, const std::string& name);
    /// By his address, or by his id when he has none.
    void show(Picture* picture, const std::string& url, std::int64_t userId)
    {
        show(picture, url.empty() ? getPortrait(userId) : getPortrait(url));
    }

    // --- The player's own choice ---------------------------------------------------------------------------
    /// His face, wherever he is.
    void showOwn(Picture* picture);
    void setProfileImageList(const Json::Value& list);
    const PortraitItem* getPortraitItem(int index) const;
    std::string getSelectImg() const;
    /// Takes the picture of his account, or else the chosen one, and tells the server.
    void selectImageSave(bool useAccountPicture);

    /// Makes a small square picture at the path from the one beside it, whose name ends in "_temp".
    void shrinkImage(const std::string& path);

    std::vector<PortraitItem> profileImages;
    int& selectedImageId = EnvMgr::instance()->myPortrait; ///< his user record sets it, too
    int chosenImageId = 0;                                 ///< −1: he has cancelled

private:
    void onSavePortrait(const std::string& path);

    PortraitQueue m_downloadQueue;
    std::set<std::string> m_pendingShrinks;
    std::map<const Picture*, std::string> m_awaited; ///< files that are being decoded for them
};
