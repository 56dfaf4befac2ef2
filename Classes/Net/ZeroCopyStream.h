// Streams that lend their buffers, so that no byte is copied on its way from one to the next.
#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>

class ZeroCopyOutputStream
{
public:
    virtual ~ZeroCopyOutputStream() = default;
    /// A buffer to fill; empty when no more can be had.
    virtual std::span<char> Next() = 0;
    /// Gives back the end of the last buffer, unused.
    virtual void BackUp(std::size_t count) = 0;
    /// Written so far.
    virtual std::int64_t ByteCount() const = 0;
};

class ZeroCopyInputStream
{
public:
    virtual ~ZeroCopyInputStream() = default;
    /// The next bytes; empty at the end and after a fault.
    virtual std::span<const char> Next() = 0;
    /// The last bytes of the last block will come again.
    virtual void BackUp(std::size_t count) = 0;
    /// False when the end comes first.
    bool Skip(std::int64_t count);
    /// Read so far.
    virtual std::int64_t ByteCount() const = 0;
};

/// Appends to a text of the caller's.
class StringOutputStream : public ZeroCopyOutputStream
{
public:
    explicit StringOutputStream(std::string* target) : m_target(target) {}

    std::span<char> Next() override;
    void BackUp(std::size_t count) override { m_target->resize(m_target->size() - count); }
    std::int64_t ByteCount() const override { return static_cast<std::int64_t>(m_target->size()); }

private:
    std::string* m_target;
};

/// Reads bytes that the caller keeps, whole or in blocks.
class ArrayInputStream : public ZeroCopyInputStream
{
public:
    /// A block size of 0 lends everything at once.
    explicit ArrayInputStream(std::string_view bytes, std::size_t blockSize = 0);

    std::span<const char> Next() override;
    void BackUp(std::size_t count) override { m_position -= count; }
    std::int64_t ByteCount() const override { return static_cast<std::int64_t>(m_position); }

private:
    std::string_view m_bytes;
    std::size_t m_blockSize;
    std::size_t m_position = 0;
};
