#pragma once

#include "core/fwd.h"
#include "engine/world/world.h"

namespace App {

// In place of a function's static variable: its own value in each world, made at the first use.
//   Event<>& OffersSeen() { return PerWorld<OffersSeen>(); }
template <auto& kFunction, auto... kInitial>
decltype(kFunction()) PerWorld() {
  struct Slot {
    std::remove_reference_t<decltype(kFunction())> value{kInitial...};
  };
  return Service<Slot>().value;
}

}  // namespace App
