#pragma once

#include <cstddef>

// How often this thread has called `new`.
size_t AllocationCount();
