// Texts compressed and expanded in one call.
#pragma once

#include "Net/GzipStream.h"

#include <optional>
#include <string>
#include <string_view>

class GzipUtil
{
public:
    /// Nothing when it failed; the text is then better sent as it is.
    static std::optional<std::string> Compress(std::string_view text,
                                               const GzipOutputStream::Options& options = {});
    /// Of gzip or zlib data. What is damaged ends the text.
    static std::string Uncompress(std::string_view bytes);
    /// False when the sink runs out.
    static bool WriteToOutput(ZeroCopyOutputStream* sink, std::string_view bytes);
};
