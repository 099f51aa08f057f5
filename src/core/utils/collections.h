#pragma once

#include <functional>
#include <unordered_set>
#include <vector>

namespace Utils {

// All of `first`, then what of `second` has a hash that none of `first` has.
template <class T>
std::vector<T> Union(std::vector<T> first, const std::vector<T>& second) {
  std::unordered_set<size_t> known;
  for (const T& item : first) known.insert(std::hash<T>()(item));
  for (const T& item : second) {
    if (!known.contains(std::hash<T>()(item))) first.push_back(item);
  }
  return first;
}

template <class T, class... Lists>
std::vector<T> ConcatLists(std::vector<T> first, const Lists&... others) {
  (first.insert(first.end(), others.begin(), others.end()), ...);
  return first;
}

}  // namespace Utils

template <class T>
std::vector<T> AsEnumerable(T item) {
  return {std::move(item)};
}
