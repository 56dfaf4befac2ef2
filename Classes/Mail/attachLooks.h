// Icon, name and amount of what the farm's mails bring. An id that the master data lacks is logged.
#pragma once

#include "Mail/MailScreens.h"

struct Reward;

namespace attachLooks {

/// With a small icon, which for many only tells the kind.
AttachLook inRow(const Reward& attach);
AttachLook inLetter(const Reward& attach);
/// Of what an advert has earned.
AttachLook asPrize(const Reward& reward);

} // namespace attachLooks
