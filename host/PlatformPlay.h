// Connects the stand-in of the publisher's platform to this program: its servers, its pages on the screen,
// and what a tester wants to meet while he signs in.
#pragma once

#include "host/Options.h"

#include <string>

namespace host {

/// What --platform may say, with commas between.
std::string platformWords();
bool arePlatformWords(const std::string& words);

void connectPlatform(const Options& options);

} // namespace host
