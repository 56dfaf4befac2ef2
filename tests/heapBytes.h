// How much of the heap is in use, by all threads of the process.
#pragma once

#include <cstdint>

#include <malloc.h>

/// The sanitisers have a heap of their own.
extern "C" [[gnu::weak]] std::size_t __sanitizer_get_current_allocated_bytes();

inline std::int64_t heapBytes()
{
    if (__sanitizer_get_current_allocated_bytes)
        return static_cast<std::int64_t>(__sanitizer_get_current_allocated_bytes());
    const struct mallinfo2 heap = mallinfo2();
    return static_cast<std::int64_t>(heap.uordblks + heap.hblkhd);
}
