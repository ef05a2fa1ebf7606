// Returns the memory that the program uses, in MB: pictures, records, objects, and what the graphics driver stores for them. Excludes the
// sanitizers' own memory, and memory that was freed but not yet returned to the system.
#pragma once
#ifdef __SANITIZE_ADDRESS__
#include <cstddef>
extern "C" std::size_t __sanitizer_get_current_allocated_bytes();
inline double heapUse() { return double(__sanitizer_get_current_allocated_bytes()) / 1e6; }
#else
#include <malloc.h>
inline double heapUse() {
    auto heap = mallinfo2();
    return double(heap.uordblks + heap.hblkhd) / 1e6;
}
#endif
