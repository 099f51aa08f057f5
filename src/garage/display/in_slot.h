#pragma once

#include <memory>
#include <vector>

// What one of the profile's lists holds for this troop slot; null if the list is shorter.
template <class T>
std::shared_ptr<T> InSlot(const std::vector<std::shared_ptr<T>>& slots, int index) {
  return index >= 0 && index < std::ssize(slots) ? slots[index] : nullptr;
}
