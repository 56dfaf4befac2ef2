// Deals that cost gems at one tap, without a question: a place in a queue, the end of a wait. After each of
// them, and when a screen opens, all of them rest for a moment: another button may have come under the finger
// by then, and a second tap of the same moment was not meant to pay.
#pragma once

namespace oneTapDeals {

void rest();
bool areResting();

} // namespace oneTapDeals
