// The languages that the game speaks. One in which anything is missing, be it a single scene, is not among
// them.
#pragma once

#include <string>
#include <vector>

/// As the package lists them.
std::vector<std::string> wholeLanguages();
/// For who reads "ko-kr": "ko". The first one stands in for all that are not there.
std::string spokenLanguage(const std::string& wanted);
