// Things that carry an id, and searches for one in any sequence of them.
#pragma once

#include <algorithm>
#include <functional>
#include <ranges>

#include "core/types/unique_id.h"

// Inside a class that has this method, the type is spelt `::UniqueId`.
class IUniquelyIdentified {
 public:
  virtual ~IUniquelyIdentified() = default;
  virtual ::UniqueId UniqueId() const = 0;
};

class IUniquelyIdentifiable : public IUniquelyIdentified {
 public:
  virtual void SetUniqueId(::UniqueId id) = 0;
};

// The id of anything with a method or a field named `UniqueId`, or of what a pointer to it points
// at.
template <class T>
UniqueId IdOf(const T& item) {
  if constexpr (requires { *item; }) {
    return item ? IdOf(*item) : UniqueId::Empty;
  } else {
    return std::invoke(&T::UniqueId, item);
  }
}

namespace UniquelyIdentifiedExtensions {

template <class Items, class T = std::ranges::range_value_t<Items>>
T FirstOrDefault(const Items& items, UniqueId id, std::type_identity_t<T> fallback = {}) {
  const auto found = std::ranges::find(items, id, IdOf<T>);
  return found == std::ranges::end(items) ? fallback : *found;
}

template <class Items, class T = std::ranges::range_value_t<Items>>
T First(const Items& items, UniqueId id) {
  const auto found = std::ranges::find(items, id, IdOf<T>);
  if (found == std::ranges::end(items))
    throw InvalidOperationError("No element has the id " + id.ToString());
  return *found;
}

// The fallback also when several elements have the id.
template <class Items, class T = std::ranges::range_value_t<Items>>
T SingleOrDefault(const Items& items, UniqueId id, std::type_identity_t<T> fallback = {}) {
  return std::ranges::count(items, id, IdOf<T>) == 1 ? First(items, id) : fallback;
}

template <class Items, class T = std::ranges::range_value_t<Items>>
T Single(const Items& items, UniqueId id) {
  if (std::ranges::count(items, id, IdOf<T>) > 1)
    throw InvalidOperationError("Several elements have the id " + id.ToString());
  return First(items, id);
}

}  // namespace UniquelyIdentifiedExtensions
