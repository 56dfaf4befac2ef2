// The mailbox.
#include "server/Mail.h"

#include "server/Actions.h"

namespace server {
namespace {

constexpr Time kKeptFor = 30 * 86'400;

Json::Value getMail(const Call& call)
{
    const Records<Mail> box = call.player.records<Mail>();
    for (const Mail& mail : box.all())
        if (mail.endsAt <= call.world.now())
            box.erase(mail.id);
    return record({{"mail_list", toJson(box.all())}});
}

// PENDING mail: taking what is attached; the texts of MailText
const AddActions kActions{once("mail_get", getMail)};

} // namespace

void sendMail(Player to, MailText text, const Goods& attached)
{
    const Id id = to.newServerId();
    const Time now = to.world().now();
    to.records<Mail>().put(id, {id, static_cast<int>(text), now, now + kKeptFor, attached});
}

} // namespace server
