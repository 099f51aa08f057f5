#pragma once

#include <optional>

class Hit;
class TankController;
struct TankAttributesChange;

// One source's share of a tank's second energy, which hits use up before the tank's own.
class EnergyShield {
 public:
  // How much this change would raise the tank's full energy. The shield gets that size.
  static int SizeFor(const TankController& tank, const TankAttributesChange& change);

  int Energy() const { return _energy; }
  int Size() const { return _size; }

  // Adds the shield to the tank's totals. Call it only while they don't include this shield: at
  // first, after `Drop`, and after a respawn.
  void Raise(TankController& tank, int size);
  // Lets the shield take its part of the hit. Returns whether any of it is left, or nothing if it
  // was empty before.
  std::optional<bool> Soak(TankController& tank, Hit& hit);
  // Removes the rest of the shield from the tank's totals.
  void Drop(TankController& tank);

 private:
  int _energy = 0, _size = 0;
};
