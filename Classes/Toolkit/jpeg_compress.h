// Makes small pictures of large ones, and makes sure that they still look alike.
#pragma once

#include <string>

/// Writes the picture in the source file to the target file as JPEG, of a quality from 1 to 100. False when
/// that failed or the result is too far from the original.
bool jpeg_compress(float quality, const std::string& source, const std::string& target);
