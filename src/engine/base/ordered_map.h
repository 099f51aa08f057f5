/*
 * Keeps the entries in a vector and, once there are more than a few, their positions in a hash
 * index. Lookups go through `IndexOf`, which scans the vector while the index is empty. Whatever
 * changes the entries must therefore bring the index up to date.
 */
#pragma once

#include <initializer_list>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/base/error.h"

namespace engine {

// A map that is walked in the order of insertion. Adding and erasing move the values, as in a
// vector.
template <class Key, class Value>
class OrderedMap {
 public:
  using key_type = Key;
  using mapped_type = Value;
  using value_type = std::pair<Key, Value>;

  OrderedMap() = default;
  OrderedMap(std::initializer_list<value_type> entries) {
    // A key given twice keeps its first place and takes the last value.
    for (const auto& [key, value] : entries) (*this)[key] = value;
  }

  // On a map that is not const the keys can be written too, but changing one would leave the index
  // outdated.
  auto begin(this auto& self) { return self._entries.begin(); }
  auto end(this auto& self) { return self._entries.end(); }
  size_t size() const { return _entries.size(); }
  bool empty() const { return _entries.empty(); }
  void reserve(size_t count) { _entries.reserve(count); }

  // For a missing key `IndexOf` gives `size()`, which makes this `end()`.
  auto find(this auto& self, const Key& key) { return self.begin() + self.IndexOf(key); }
  bool contains(const Key& key) const { return IndexOf(key) != size(); }

  // The value, or null.
  auto* Find(this auto& self, const Key& key) {
    auto found = self.find(key);
    return found == self.end() ? nullptr : &found->second;
  }
  Value ValueOr(const Key& key, Value fallback = {}) const {
    const Value* value = Find(key);
    return value ? *value : fallback;
  }
  auto& at(this auto& self, const Key& key) {
    if (auto* value = self.Find(key)) return *value;
    throw KeyNotFoundError("The given key was not present in the map");
  }

  // Adds a default value for a missing key. The reference holds until entries are next added or
  // erased.
  Value& operator[](const Key& key) {
    if (Value* value = Find(key)) return *value;
    _entries.emplace_back(key, Value());
    IndexNewEntries();
    return _entries.back().second;
  }

  bool erase(const Key& key) {
    auto found = find(key);
    if (found == end()) return false;
    _entries.erase(found);
    // Erasing shifts the positions of all later entries, so the index is built anew, or stays
    // empty if eight or fewer remain.
    _index.clear();
    IndexNewEntries();
    return true;
  }
  void clear() {
    _entries.clear();
    _index.clear();
  }

  // The order counts: the same pairs inserted in another order are not equal.
  bool operator==(const OrderedMap& other) const { return _entries == other._entries; }

 private:
  static constexpr size_t kScannedEntries = 8;

  size_t IndexOf(const Key& key) const {
    if (!_index.empty()) {
      auto found = _index.find(key);
      return found == _index.end() ? size() : found->second;
    }
    size_t i = 0;
    while (i < size() && !(_entries[i].first == key)) ++i;
    return i;
  }
  void IndexNewEntries() {
    if (size() <= kScannedEntries) return;
    // The ninth entry finds the index empty, so all nine go in; after that just the new one does.
    for (size_t i = _index.size(); i < size(); ++i) _index.emplace(_entries[i].first, i);
  }

  std::vector<value_type> _entries;
  std::unordered_map<Key, size_t> _index;  // Empty while a scan is quicker.
};

}  // namespace engine
