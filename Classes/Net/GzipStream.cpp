/*
 * Runs zlib over lent buffers in both directions. When compressing, the caller fills the room from
 * Next(), and the following Next(), Flush() or Close() deflates it into room borrowed from the
 * sink. When expanding, Next() lends what expand() has inflated from the source's blocks. Both
 * classes keep zlib's last result in m_status, which decides whether work may go on.
 */
#include "Net/GzipStream.h"

#include <utility>

namespace {

constexpr int kMemoryLevel = 8;
constexpr int kWindow = MAX_WBITS;
constexpr int kGzipWindow = kWindow + 16; // zlib takes the format from the same number
// 15 + 32 = 47 lets inflate tell gzip from zlib by the header; deflate does not accept it.
constexpr int kAnyWindow = kWindow + 32;

int windowOf(GzipInputStream::Format format)
{
    switch (format) {
    case GzipInputStream::GZIP:
        return kGzipWindow;
    case GzipInputStream::ZLIB:
        return kWindow;
    default:
        return kAnyWindow;
    }
}

/// zlib reads through it, and never writes to its input.
Bytef* bytes(const char* data)
{
    return reinterpret_cast<Bytef*>(const_cast<char*>(data));
}

} // namespace

// --- Compressing -------------------------------------------------------------------------------------------

GzipOutputStream::GzipOutputStream(ZeroCopyOutputStream* sink) : GzipOutputStream(sink, Options()) {}

// m_zlib starts zeroed, so zlib uses its own allocator, and an avail_out of 0 makes the first
// compress() ask the sink for room. A failed deflateInit2 stays in m_status and blocks compress().
GzipOutputStream::GzipOutputStream(ZeroCopyOutputStream* sink, const Options& options)
    : m_sink(sink),
      m_status(deflateInit2(&m_zlib, options.level, Z_DEFLATED,
                            options.format == GZIP ? kGzipWindow : kWindow, kMemoryLevel, options.strategy)),
      m_buffer(options.bufferSize)
{
}

GzipOutputStream::~GzipOutputStream()
{
    Close();
}

std::span<char> GzipOutputStream::Next()
{
    if (!compress(Z_NO_FLUSH))
        return {};
    // The whole buffer counts as filled until BackUp() takes off the unused end.
    m_filled = m_buffer.size();
    m_count += static_cast<std::int64_t>(m_filled);
    return m_buffer;
}

void GzipOutputStream::BackUp(std::size_t count)
{
    m_filled -= count;
    m_count -= static_cast<std::int64_t>(count);
}

bool GzipOutputStream::Flush()
{
    // A full flush also forgets the earlier text, so expansion can restart from this point, at
    // some cost in size.
    const bool done = compress(Z_FULL_FLUSH);
    returnSinkRest();
    return done;
}

bool GzipOutputStream::Close()
{
    compress(Z_FINISH);
    returnSinkRest();
    deflateEnd(&m_zlib);
    return m_status == Z_STREAM_END;
}

bool GzipOutputStream::compress(int flush)
{
    if (m_status != Z_OK)
        return false;
    m_zlib.next_in = bytes(m_buffer.data());
    // m_filled drops to 0 here, so a second flush does not compress the same bytes again.
    m_zlib.avail_in = static_cast<uInt>(std::exchange(m_filled, 0));
    do {
        // Room left from the last call is used up before the sink is asked for more.
        if (m_zlib.avail_out == 0) {
            const std::span<char> room = m_sink->Next();
            if (room.empty()) {
                m_status = Z_BUF_ERROR;
                return false;
            }
            m_zlib.next_out = bytes(room.data());
            m_zlib.avail_out = static_cast<uInt>(room.size());
        }
        m_status = deflate(&m_zlib, flush);
    } while (m_status == Z_OK && m_zlib.avail_out == 0);
    if (m_status == Z_BUF_ERROR) // there was room, but nothing left to write
        m_status = Z_OK;
    return m_status == Z_OK || m_status == Z_STREAM_END;
}

void GzipOutputStream::returnSinkRest()
{
    // With avail_out back at 0, the next compress() asks for new room instead of writing into what
    // was returned.
    if (m_zlib.avail_out > 0)
        m_sink->BackUp(std::exchange(m_zlib.avail_out, 0));
}

// --- Expanding ---------------------------------------------------------------------------------------------

GzipInputStream::GzipInputStream(ZeroCopyInputStream* source, Format format, std::size_t bufferSize)
    : m_source(source), m_status(inflateInit2(&m_zlib, windowOf(format))), m_buffer(bufferSize)
{
    // Makes expanded() 0, equal to m_given, so the first Next() expands.
    m_zlib.avail_out = static_cast<uInt>(bufferSize);
}

GzipInputStream::~GzipInputStream()
{
    inflateEnd(&m_zlib);
}

std::span<const char> GzipInputStream::Next()
{
    // After a BackUp(10) m_given is 10 short of expanded(), and those 10 bytes are lent again
    // without inflating.
    if (m_given == expanded())
        expand();
    const auto block = std::span<const char>(m_buffer).subspan(m_given, expanded() - m_given);
    m_given += block.size();
    m_count += static_cast<std::int64_t>(block.size());
    return block;
}

void GzipInputStream::BackUp(std::size_t count)
{
    m_given -= count;
    m_count -= static_cast<std::int64_t>(count);
}

/// Fills the buffer anew, unless the source ends or is damaged.
void GzipInputStream::expand()
{
    m_given = 0;
    m_zlib.next_out = bytes(m_buffer.data());
    m_zlib.avail_out = static_cast<uInt>(m_buffer.size());
    while (m_zlib.avail_out > 0 && (m_status == Z_OK || m_status == Z_STREAM_END)) {
        if (m_zlib.avail_in == 0) {
            const std::span<const char> block = m_source->Next();
            if (block.empty())
                return;
            m_zlib.next_in = bytes(block.data());
            m_zlib.avail_in = static_cast<uInt>(block.size());
        }
        // Reset only once more input is there: a source that ends after a complete text has
        // returned above.
        if (m_status == Z_STREAM_END)
            inflateReset(&m_zlib);
        m_status = inflate(&m_zlib, Z_NO_FLUSH);
    }
}
