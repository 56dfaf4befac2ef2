/*
 * Joins the streams into calls on whole texts: WriteToOutput() copies into whatever room a sink
 * lends, and Compress() uses it to feed a gzip stream that writes into a string.
 */
#include "Net/GzipUtil.h"

#include <algorithm>

std::optional<std::string> GzipUtil::Compress(std::string_view text, const GzipOutputStream::Options& options)
{
    std::string compressed;
    StringOutputStream sink(&compressed);
    GzipOutputStream gzip(&sink, options);
    const bool written = WriteToOutput(&gzip, text);
    // Close() comes first so that it runs even after a failed write. It also cuts the string to
    // its true length, which must happen before the string is returned.
    if (!gzip.Close() || !written)
        return std::nullopt;
    return compressed;
}

std::string GzipUtil::Uncompress(std::string_view bytes)
{
    ArrayInputStream source(bytes);
    GzipInputStream gzip(&source);
    std::string text;
    for (auto block = gzip.Next(); !block.empty(); block = gzip.Next())
        text.append(block.begin(), block.end());
    return text;
}

bool GzipUtil::WriteToOutput(ZeroCopyOutputStream* sink, std::string_view bytes)
{
    while (!bytes.empty()) {
        const std::span<char> room = sink->Next();
        if (room.empty())
            return false;
        const std::size_t count = std::min(room.size(), bytes.size());
        std::copy_n(bytes.begin(), count, room.begin());
        // For 70000 bytes and rooms of 65536, the first round returns 0 and the second returns
        // 65536 - 4464 = 61072.
        sink->BackUp(room.size() - count);
        bytes.remove_prefix(count);
    }
    return true;
}
