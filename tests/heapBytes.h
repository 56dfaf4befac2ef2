// How much of the heap is in use, by all threads of the process.
#pragma once

#include <cstdint>
#include <cstdlib>
#include <string_view>

#include <malloc.h>

/// The sanitisers have a heap of their own.
extern "C" [[gnu::weak]] std::size_t __sanitizer_get_current_allocated_bytes();

/// The C library lets each thread keep up to 240 kB of freed blocks, and counts them as in use; the server's
/// threads fill theirs slowly, which looks like a leak. GLIBC_TUNABLES=glibc.malloc.tcache_count=0 turns it
/// off.
inline bool heapBytesAreExact()
{
    const char* tunables = std::getenv("GLIBC_TUNABLES");
    return __sanitizer_get_current_allocated_bytes ||
           (tunables && std::string_view(tunables).find("tcache_count=0") != std::string_view::npos);
}

inline std::int64_t heapBytes()
{
    if (__sanitizer_get_current_allocated_bytes)
        return static_cast<std::int64_t>(__sanitizer_get_current_allocated_bytes());
    const struct mallinfo2 heap = mallinfo2();
    return static_cast<std::int64_t>(heap.uordblks + heap.hblkhd);
}
