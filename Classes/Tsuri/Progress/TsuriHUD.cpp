#include "Tsuri/Progress/TsuriHUD.h"

TsuriHUD::TsuriHUD() = default;
Ref<TsuriHUD> TsuriHUD::createFromUIFile()
{
    return nullptr;
}
void TsuriHUD::show(TSURI_HUD_MODE) {}
void TsuriHUD::hide() {}
void TsuriHUD::restore() {}
void TsuriHUD::refresh(bool) {}
void TsuriHUD::refreshBanner() {}
void TsuriHUD::refreshGachaNewMark() {}
void TsuriHUD::startBoostIcon(int, std::int64_t) {}
void TsuriHUD::restartBoostIcon(int, std::int64_t) {}
void TsuriHUD::showSoundEffect(const std::string&, std::int64_t) {}
void TsuriHUD::showAchieveNewMark(bool) {}
void TsuriHUD::showDailyMissionNew(bool) {}
void TsuriHUD::showMailNew(bool) {}
void TsuriHUD::showToolboxNew(bool) {}
void TsuriHUD::showGachaNewMark(bool) {}
void TsuriHUD::setSpotQuestNew(bool) {}
void TsuriHUD::openToolBox(bool) {}
Point TsuriHUD::getExpWorldPos() const
{
    return {};
}
Point TsuriHUD::getCoinWorldPos() const
{
    return {};
}
Point TsuriHUD::getGemWorldPos() const
{
    return {};
}
Point TsuriHUD::getToolBoxBtnPos() const
{
    return {};
}
Point TsuriHUD::getLetterBtnPos() const
{
    return {};
}
Point TsuriHUD::getShopBtnPos() const
{
    return {};
}
Point TsuriHUD::getBoostBtnPos() const
{
    return {};
}
