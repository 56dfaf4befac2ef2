// Fills values into texts that were written outside the program.
#pragma once

#include <string>
#include <variant>
#include <vector>

using TextValue = std::variant<long long, std::string>;

/// Replaces the placeholders of a localised text: %d and its like (%02d, %ld, %lld, %u) by the next whole
/// number, %s by the next text, %% by a percent sign. A text whose placeholders differ in kind or number from
/// the values given is shown as it stands.
std::string fillText(const std::string& text, const std::vector<TextValue>& values);
