#pragma once

namespace engine {

// Lets the heap begin as one block of large pages. The game fills a hundred megabytes while it
// starts, and getting them from the system in pieces of 4 KB would take longer than loading.
void ReserveHeap();

// Gives memory that has been freed back to the system, which the heap does not do by itself for
// what lies between blocks in use. A reserved heap is kept.
void ReturnFreeHeap();

}  // namespace engine
