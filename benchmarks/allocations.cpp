#include "allocations.h"

#include <cstdlib>
#include <new>

namespace {

thread_local size_t count = 0;

}  // namespace

size_t AllocationCount() { return count; }

#if __has_feature(address_sanitizer)
// The sanitizer brings the operators itself, and calls this for each allocation.
extern "C" void __sanitizer_malloc_hook(const volatile void*, size_t) { ++count; }
#else
void* operator new(size_t size) {
  ++count;
  if (void* memory = std::malloc(size ? size : 1)) return memory;
  throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }
#endif
