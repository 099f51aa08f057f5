// What makes a measured battle as busy as one can be.
#pragma once

#include <benchmark/benchmark.h>

// Gives every tank a skill and a drone, which stay with it through a respawn. For a server.
void EquipAllTanks();

// Has the tanks play all the catalogue's cards in turn: in a battle of eight each plays one in 16
// seconds, which is more than the cool-downs let a player.
class CardPlayer {
 public:
  // Before each step of the world that decides.
  void Step();

 private:
  double _due = 0;
  size_t _played = 0;
};

// Reports how many drones, skills and cards are at work in the current world.
void CountEquipment(benchmark::State& state);
