// The farm's mail box: when a mail runs out, who may take what, and the taking itself. An attachment is
// credited at once; the server's reply only confirms it.
#pragma once

#include "Base/Singleton.h"
#include "Engine.h"
#include "Mail/MailStore.h"
#include "engine/Geometry.h"

class MailMgr : public MailStore, public Singleton<MailMgr>
{
public:
    /// The text of the mail that is exchanged, not taken.
    static constexpr int kDiaTicketMail = 73;
    static constexpr int kLevelForObjects = 8;

    /// Takes the times of the last mail that came and of the last that was read.
    void setUserInfo(const Json::Value& userInfo) { readTimes(userInfo); }
    /// The server's order is the right one.
    void sortMailInfos() {}

    // --- Running out ---------------------------------------------------------------------------------------
    /// What is not there has run out, too.
    static bool isMailDateExpired(const MailInfo* mail);
    bool isMailDateExpired(std::int64_t index) { return isMailDateExpired(getMailInfoByIndex(index)); }
    /// Whether it runs out within four days.
    static bool isLimitedMail(const MailInfo* mail);
    bool isDeleteSoon() const;
    /// Shows the time that it has left.
    static void getDay(const MailInfo* mail, Label* label);
    static std::string getTimeToString(std::int64_t seconds);
    static Color getTimeToColor(std::int64_t seconds);

    // --- Taking --------------------------------------------------------------------------------------------
    static bool isResidentTicket(const Reward& attach);
    /// The player level from which it can be taken.
    static int getUnlockLevel(const Reward& attach);
    /// With a flight from that point of the screen. False when the mail is gone, taken or has run out.
    bool takeAttach(std::int64_t mailId, Point from);
    /// The pickup ticket that was taken last goes back into the box.
    void onTicketRefused();
    /// Whatever the player's level.
    bool canTakeAttachAll() const;
    /// Only what is for the house flies. It leaves what the level does not allow, and what needs a show of
    /// its own. False when nothing was left to take.
    bool takeAttachAll();

private:
    /// Credits it, and lets it fly from there; the server is not told here.
    static void takeAttach(MailInfo& mail, std::optional<Point> from);

    std::int64_t m_pickedTicketMail = 0;
};
