#pragma once

#include <unordered_set>
#include <vector>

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
