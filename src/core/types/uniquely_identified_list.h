#pragma once

#include <optional>
#include <vector>

#include "core/types/id_index.h"
#include "core/types/uniquely_identified.h"
#include "engine/fields/mapping.h"

// An ordered list in which no two elements share an id, with a quick look-up by id. T is a record
// or a pointer to one (see `IdOf`), which may be only declared until an element is added. An
// element's id must not change while it is in the list. Stored as a plain list.
template <class T>
class UniquelyIdentifiedList {
 public:
  using value_type = T;

  UniquelyIdentifiedList() = default;
  // Raises an argument error for a duplicate, as `Add`, `Insert` and `Set` do.
  UniquelyIdentifiedList(std::vector<T> items) : _list(std::move(items)) {
    for (int i = 0; i < Count(); ++i) _index.Insert(i, NewId(_list[i]));
  }
  UniquelyIdentifiedList(std::initializer_list<T> items)
      : UniquelyIdentifiedList(std::vector<T>(items)) {}

  const std::vector<T>& Items() const { return _list; }
  auto begin() const { return _list.begin(); }
  auto end() const { return _list.end(); }
  size_t size() const { return _list.size(); }
  bool empty() const { return _list.empty(); }
  int Count() const { return static_cast<int>(_list.size()); }

  // -1 when absent. An item counts as any other with its id.
  int IndexOf(UniqueId id) const { return _index.Find(id); }
  int IndexOf(const T& item) const { return IndexOf(IdOf(item)); }
  bool Contains(UniqueId id) const { return IndexOf(id) >= 0; }
  bool Contains(const T& item) const { return IndexOf(item) >= 0; }

  // The element in its place, or null.
  auto* Find(this auto& self, UniqueId id) {
    const int index = self.IndexOf(id);
    return index < 0 ? nullptr : &self._list[index];
  }
  T Get(UniqueId id, T fallback = {}) const {
    const T* found = Find(id);
    return found ? *found : fallback;
  }
  T Get(std::optional<UniqueId> id) const { return id ? Get(*id) : T{}; }

  const T& operator[](UniqueId id) const {
    if (const T* found = Find(id)) return *found;
    throw KeyNotFoundError(id.ToString());
  }
  const T& operator[](int index) const { return _list[Checked(index, Count())]; }

  void Add(T item) { Insert(Count(), std::move(item)); }
  void Insert(int index, T item) {
    _index.Insert(Checked(index, Count() + 1), NewId(item));
    _list.insert(_list.begin() + index, std::move(item));
  }
  void Set(int index, T item) {
    if (IndexOf(item) != Checked(index, Count())) _index.Replace(index, NewId(item));
    _list[index] = std::move(item);
  }

  void RemoveAt(int index) {
    _index.Erase(Checked(index, Count()));
    _list.erase(_list.begin() + index);
  }
  bool Remove(UniqueId id) {
    const int index = IndexOf(id);
    if (index >= 0) RemoveAt(index);
    return index >= 0;
  }
  bool Remove(const T& item) { return Remove(IdOf(item)); }
  void Clear() {
    _index.Clear();
    _list.clear();
  }

  // The elements must know their ids once they are read. A duplicate is reported and left out.
  void ReadJson(const Json& json, Reading& reading) {
    std::vector<T> items;
    reading.Read(items, json);
    Clear();
    for (T& item : items) {
      if (Contains(item))
        reading.Report("Duplicated key: " + IdOf(item).ToString());
      else
        Add(std::move(item));
    }
  }
  Json ToJson() const { return WriteJson(_list); }

 private:
  static int Checked(int index, int limit) {
    if (index >= 0 && index < limit) return index;
    throw RangeError(fmt::format("Position {} is outside the list", index), "index");
  }

  UniqueId NewId(const T& item) const {
    const UniqueId id = IdOf(item);
    if (Contains(id)) throw ArgumentError(fmt::format("Duplicated key: {} > {}", id, TextOf(item)));
    return id;
  }

  template <class Item>
  static std::string TextOf(const Item& item) {
    if constexpr (requires { item.ToString(); })
      return item.ToString();
    else if constexpr (requires { *item; })
      return item ? TextOf(*item) : "null";
    else
      return TypeName(typeid(item));
  }

  std::vector<T> _list;
  IdIndex _index;
};

template <class Items, class T = std::ranges::range_value_t<Items>>
UniquelyIdentifiedList<T> ToUniquelyIdentifiedList(const Items& items) {
  return std::vector<T>(std::ranges::begin(items), std::ranges::end(items));
}
