/*
 * Keeps yes-or-no marks as small files through FileMgr; a flag is set while its file begins with
 * "1". Folder names start with "flags", which FileMgr places in the current player's own folder.
 */
#include "Data/FileFlagUtil.h"

#include "Data/FileMgr.h"

namespace {

constexpr const char* kSet = "1";

std::string folderOf(const std::string& group)
{
    return group.empty() ? "flags" : "flags_" + group;
}

} // namespace

void FileFlagUtil::writeFlag(const std::string& group, const std::string& name)
{
    FileMgr::instance()->saveFile(folderOf(group), name, kSet);
}

bool FileFlagUtil::readFlag(const std::string& group, const std::string& name)
{
    return FileMgr::instance()->loadFile(folderOf(group) + "/" + name).starts_with(kSet);
}

void FileFlagUtil::removeFlag(const std::string& group, const std::string& name)
{
    FileMgr::instance()->removeFile(folderOf(group) + "/" + name);
}
