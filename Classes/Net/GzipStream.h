// Streams that compress into another stream, and read what another stream has compressed.
#pragma once

#include "Net/ZeroCopyStream.h"

#include <vector>

#include <zlib.h>

class GzipOutputStream : public ZeroCopyOutputStream
{
public:
    enum Format
    {
        GZIP = 1,
        ZLIB = 2
    };
    struct Options
    {
        Format format = GZIP;
        std::size_t bufferSize = 65536;
        int level = Z_DEFAULT_COMPRESSION;
        int strategy = Z_DEFAULT_STRATEGY;
    };

    /// The sink outlives the stream.
    explicit GzipOutputStream(ZeroCopyOutputStream* sink);
    GzipOutputStream(ZeroCopyOutputStream* sink, const Options& options);
    ~GzipOutputStream() override;
    GzipOutputStream(const GzipOutputStream&) = delete;
    GzipOutputStream& operator=(const GzipOutputStream&) = delete;

    std::span<char> Next() override;
    void BackUp(std::size_t count) override;
    /// Before compression.
    std::int64_t ByteCount() const override { return m_count; }

    /// Sends on all that was written so far. False when it did not get through.
    bool Flush();
    /// Completes the compressed data. False when it is not whole.
    bool Close();

private:
    bool compress(int flush);
    void returnSinkRest();

    ZeroCopyOutputStream* m_sink;
    z_stream m_zlib{};
    int m_status;
    std::vector<char> m_buffer;
    std::size_t m_filled = 0; // of the buffer, not yet compressed
    std::int64_t m_count = 0;
};

class GzipInputStream : public ZeroCopyInputStream
{
public:
    enum Format
    {
        AUTO = 0,
        GZIP = 1,
        ZLIB = 2
    };

    /// The source outlives the stream. Several compressed texts in a row are read as one.
    explicit GzipInputStream(ZeroCopyInputStream* source, Format format = AUTO,
                             std::size_t bufferSize = 65536);
    ~GzipInputStream() override;
    GzipInputStream(const GzipInputStream&) = delete;
    GzipInputStream& operator=(const GzipInputStream&) = delete;

    std::span<const char> Next() override;
    void BackUp(std::size_t count) override;
    std::int64_t ByteCount() const override { return m_count; }

private:
    std::size_t expanded() const { return m_buffer.size() - m_zlib.avail_out; }
    void expand();

    ZeroCopyInputStream* m_source;
    z_stream m_zlib{};
    int m_status;
    std::vector<char> m_buffer;
    std::size_t m_given = 0; // of the buffer, lent already
    std::int64_t m_count = 0;
};
