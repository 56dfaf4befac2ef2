// Names and addresses that come with downloaded data, before they reach the disk or the browser.
#pragma once

#include <string_view>

/// Whether it names a file in a folder and can lead nowhere else: no separator, no control character, no dot
/// at the beginning, and short enough to take an ending.
bool isPlainFileName(std::string_view name);
/// Whether it is an http or https address with a host, free of blanks and control characters.
bool isWebAddress(std::string_view address);
