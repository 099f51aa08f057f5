#pragma once

#include "core/fwd.h"
#include "engine/world/world.h"

// Holds the component of the scene that implements the interface `Seam`, for as long as that
// component lives; a service. While there is none, a plain `Seam` is used instead.
template <class Seam>
class Seat {
 public:
  static Seam& Current() {
    Seat& seat = Service<Seat>();
    return seat._alive ? *seat._holder : seat._standIn;
  }
  static void Take(std::derived_from<Seam> auto& holder) {
    Seat& seat = Service<Seat>();
    seat._alive = &holder;
    seat._holder = &holder;
  }

 private:
  AnyRef _alive;
  Seam* _holder = nullptr;
  Seam _standIn;
};
