#pragma once

// What `convert` makes of each item, in their order.
template <class Items, class Convert>
auto ConvertAll(const Items& items, Convert convert) {
  std::vector<std::decay_t<decltype(std::invoke(convert, *std::begin(items)))>> converted;
  for (const auto& item : items) converted.push_back(std::invoke(convert, item));
  return converted;
}
