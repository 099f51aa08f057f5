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
  mallopt(M_TOP_PAD, 128 * kMegabyte);  // How much the heap grows at once.
  mallopt(M_ARENA_MAX, 1);              // What one thread has freed, another can use.
  const auto end = [] { return reinterpret_cast<uintptr_t>(sbrk(0)); };
  const uintptr_t first = (end() + kLargePage - 1) / kLargePage * kLargePage;
  void* volatile block = std::malloc(kMegabyte);  // Else the compiler would leave it out.
  std::free(block);
  if (end() <= first) return;
  void* const pages = reinterpret_cast<void*>(first);
  const size_t size = end() - first;
  madvise(pages, size, MADV_HUGEPAGE);
  // A frame that is the first to touch a large page would wait for it for some milliseconds.
  std::thread([=] { madvise(pages, size, MADV_POPULATE_WRITE); }).detach();
}

}  // namespace engine
