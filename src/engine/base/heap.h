#pragma once

namespace engine {

// Lets the heap begin as one block of large pages. The game fills a hundred megabytes while it
// starts, and getting them from the system in pieces of 4 KB would take longer than loading.
void ReserveHeap();

}  // namespace engine
