// Fills values into texts that were written outside the program.
#pragma once

#include <string>
#include <variant>
#include <vector>

using TextValue = std::variant<long long, std::string>;

/// Replaces the placeholders of a localised text: %d and its like (%02d, %ld, %lld, %u) by the next whole
/// number, %s by the next text, %% by a percent sign. It may leave out the last values. A text that asks for
/// more, or for other kinds, is shown as it stands.
std::string fillText(const std::string& text, const std::vector<TextValue>& values);

// For texts that need not have a place for their number:

/// "3 days"
std::string withNumberInFront(const std::string& text, long long number);
/// "Followers : 3"
std::string withNumberBehind(const std::string& text, long long number);
