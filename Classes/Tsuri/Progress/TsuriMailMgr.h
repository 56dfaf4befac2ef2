// Fishing's own mailbox. What the player takes is credited at once, and the server hears of it. Rods are the
// exception: they come with its reply. So does all that belongs to the farm, which loads it anew.
#pragma once

#include "Base/Singleton.h"
#include "Engine.h"
#include "Mail/MailStore.h"
#include "engine/Geometry.h"

class TsuriMailMgr : public MailStore, public Singleton<TsuriMailMgr>
{
public:
    /// The times of the last mail that came and of the last that was read. With ask, an empty box is fetched.
    void setMailInfo(const Json::Value& status, bool ask);
    /// The newest first.
    void sortTsuriMailInfos();
    /// Whether the HUD marks its button.
    void showNews() const;

    /// Tells the player when he cannot take it: his level does not allow it, its gacha is over, or he has no
    /// room for another rod.
    static bool expectTakeable(const Reward& attach);
    /// With a flight from that point of the screen. False when the mail is gone or taken.
    bool takeAttach(std::int64_t mailId, Point from);
    bool canTakeAttachAll() const;
    /// Without flights. It leaves tickets, for each comes with a draw, and what expectTakeable() would
    /// refuse. False when there was nothing to take.
    bool takeAttachAll();

private:
    /// Their places in the list, with as many rods as there is room for.
    std::vector<std::size_t> takeableAtOnce() const;
    /// Credits it; the server is not told here.
    static void takeAttach(MailInfo& mail, std::optional<Point> from);
    void afterTake();
};
