#pragma once

#include "core/fwd.h"
#include "engine/world/world.h"

namespace App {

// In place of a function's static variable: one value for each world and each place of call, made
// at its first use. For .cpp files only.
//   Event<>& OffersSeen() { return PerWorld<Event<>>(); }
template <class T, class Place = decltype([] {})>
T& PerWorld() {
  struct Slot {
    T value{};
  };
  return Service<Slot>().value;
}

}  // namespace App
