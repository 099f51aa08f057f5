#pragma once

#include "core/fwd.h"
#include "engine/world/world.h"

// The place of a seam that a component of the scene fills for as long as it lives; a service. While
// the place is empty, a plain `Seam` answers.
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
