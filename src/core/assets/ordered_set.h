#pragma once

#include <algorithm>
#include <span>
#include <unordered_set>
#include <vector>

#include "engine/base/error.h"

namespace AssetSystem {

// A set that is walked in the order of insertion.
template <class T, class Hash = std::hash<T>, class Equal = std::equal_to<T>>
class OrderedSet {
 public:
  auto begin() const { return _list.begin(); }
  auto end() const { return _list.end(); }
  size_t Count() const { return _list.size(); }
  const T& operator[](size_t position) const { return _list.at(position); }
  bool Contains(const T& item) const { return _members.contains(item); }
  bool IsReadOnly() const { return false; }
  // Raises an argument error when the elements do not fit behind `start`.
  void CopyTo(std::span<T> array, size_t start) const {
    if (start > array.size() || array.size() - start < _list.size())
      throw engine::ArgumentError("The array is too short for the set", "array");
    std::ranges::copy(_list, array.begin() + start);
  }

  bool Add(const T& item) {
    if (!_members.insert(item).second) return false;
    _list.push_back(item);
    return true;
  }
  // These answer with the number of elements that came or went.
  int AddRange(const auto& items) {
    int added = 0;
    for (const T& item : items) added += Add(item);
    return added;
  }
  int RemoveAll(auto predicate) {
    return std::erase_if(_list,
                         [&](const T& item) { return predicate(item) && _members.erase(item); });
  }
  bool Remove(T item) {
    return RemoveAll([&](const T& other) { return Equal()(item, other); });
  }
  void Clear() {
    _members.clear();
    _list.clear();
  }

 private:
  std::unordered_set<T, Hash, Equal> _members;
  std::vector<T> _list;
};

}  // namespace AssetSystem
