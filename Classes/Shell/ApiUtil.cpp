#include "Shell/ApiUtil.h"

#include "Base/make_string.h"
#include "Engine.h"
#include "engine/Clock.h"

std::string ApiUtil::generateTimestampWithRandomPostfix()
{
    constexpr unsigned kPostfixes = 99'999;
    return make_string::format("%lld%05u", static_cast<long long>(Clock::seconds()),
                               Random::below(kPostfixes));
}
