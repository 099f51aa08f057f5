#include "engine/base/heap.h"

#include <malloc.h>
#include <sys/mman.h>
#include <unistd.h>

#include <thread>

namespace engine {

void ReserveHeap() {
  constexpr int kMegabyte = 1 << 20;
  constexpr uintptr_t kLargePage = 2 * kMegabyte;
  mallopt(M_MMAP_THRESHOLD, 32 * kMegabyte);  // Pictures come from the heap, too.
  mallopt(M_TRIM_THRESHOLD, 256 * kMegabyte);
  mallopt(M_TOP_PAD, 112 * kMegabyte);  // How much more than it must the heap grows at once.
  // One part for the main thread, which then never waits for the others, and one that they share.
  mallopt(M_ARENA_MAX, 2);
  const auto end = [] { return reinterpret_cast<uintptr_t>(sbrk(0)); };
  const uintptr_t first = (end() + kLargePage - 1) / kLargePage * kLargePage;
  // Larger than any gap in the heap, which therefore grows. Without `volatile` the compiler would
  // leave it out.
  void* volatile block = std::malloc(16 * kMegabyte);
  std::free(block);
  if (end() <= first) return;
  void* const pages = reinterpret_cast<void*>(first);
  const size_t size = end() - first;
  madvise(pages, size, MADV_HUGEPAGE);
  // A frame that is the first to touch a large page would wait for it for some milliseconds.
  std::thread([=] { madvise(pages, size, MADV_POPULATE_WRITE); }).detach();
}

}  // namespace engine
