#include "engine/base/heap.h"

#include <malloc.h>
#include <sys/mman.h>
#include <unistd.h>

#include <thread>

namespace engine {
namespace {

bool isReserved = false;

}  // namespace

void ReserveHeap() {
  isReserved = true;
  constexpr int kMegabyte = 1 << 20;
  constexpr uintptr_t kLargePage = 2 * kMegabyte;
  mallopt(M_MMAP_THRESHOLD, 32 * kMegabyte);  // So pictures come from the heap, too.
  mallopt(M_TRIM_THRESHOLD, 256 * kMegabyte);
  mallopt(M_TOP_PAD, 112 * kMegabyte);  // The heap grows by large pieces.
  // Two heaps: one for the main thread, which so never waits for a lock, and one for all others.
  mallopt(M_ARENA_MAX, 2);
  const auto end = [] { return reinterpret_cast<uintptr_t>(sbrk(0)); };
  const uintptr_t first = (end() + kLargePage - 1) / kLargePage * kLargePage;
  // No gap in the heap holds this block, so the heap grows now. Without `volatile` the compiler
  // would leave the block out.
  void* volatile block = std::malloc(16 * kMegabyte);
  std::free(block);
  if (end() <= first) return;
  void* const pages = reinterpret_cast<void*>(first);
  const size_t size = end() - first;
  madvise(pages, size, MADV_HUGEPAGE);
  // A frame that is the first to touch a large page would wait for it for some milliseconds.
  std::thread([=] { madvise(pages, size, MADV_POPULATE_WRITE); }).detach();
}

void ReturnFreeHeap() {
  if (!isReserved) malloc_trim(0);
}

}  // namespace engine
