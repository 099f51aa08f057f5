#pragma once

#include <algorithm>
#include <ranges>

#include "core/definitions/def.h"
#include "core/types/uniquely_identified_list.h"

template <class T>
using DefinitionList = UniquelyIdentifiedList<Def<T>>;

// The steps of a ladder, lowest first by their `CompareTo`; equal ones keep their order. The order
// is fixed when the list is made: later overrides may break it, so nothing here searches by halves.
template <class T>
class DefinitionLadder : public DefinitionList<T> {
 public:
  DefinitionLadder() = default;
  explicit DefinitionLadder(std::vector<Def<T>> steps) : DefinitionList<T>(std::move(steps)) {
    Sort();
  }

  void Sort() {
    std::vector<Def<T>> steps = this->Items();
    std::ranges::stable_sort(steps, [](const Def<T>& a, const Def<T>& b) { return *a < *b; });
    DefinitionList<T>::operator=(std::move(steps));
  }

  // None at the ends, and for a step that is not in the list.
  Def<T> GetNext(const Def<T>& step) const {
    return Nearest(step, +1, [](const T&) { return true; });
  }
  Def<T> GetPrev(const Def<T>& step) const {
    return Nearest(step, -1, [](const T&) { return true; });
  }

 protected:
  Def<T> Nearest(const Def<T>& step, int direction, auto accepts) const {
    const int start = this->IndexOf(step);
    if (start < 0) return nullptr;
    for (int i = start + direction; i >= 0 && i < this->Count(); i += direction) {
      if (std::invoke(accepts, *(*this)[i])) return (*this)[i];
    }
    return nullptr;
  }

  // The last step whose threshold is at most `value`.
  Def<T> LastReached(auto threshold, int64_t value) const {
    for (const Def<T>& step : this->Items() | std::views::reverse) {
      if (std::invoke(threshold, *step) <= value) return step;
    }
    return nullptr;
  }
};

// For the `CompareTo` of a step.
inline int ThreeWay(int64_t a, int64_t b) { return (a > b) - (a < b); }
