#pragma once

#include <optional>

class Hit;
class TankController;
struct TankAttributesChange;

// One source's share of a tank's second energy, which hits use up before the tank's own.
class EnergyShield {
 public:
  // What the change would add to the tank's full energy.
  static int SizeFor(const TankController& tank, const TankAttributesChange& change);

  int Energy() const { return _energy; }
  int Size() const { return _size; }

  // For a tank whose totals hold nothing of it: at first, after `Drop`, and after a respawn.
  void Raise(TankController& tank, int size);
  // Answers whether it still stands; nothing if it was empty already.
  std::optional<bool> Soak(TankController& tank, Hit& hit);
  // Takes what is left out of the tank's totals.
  void Drop(TankController& tank);

 private:
  int _energy = 0, _size = 0;
};
