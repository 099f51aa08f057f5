#pragma once

#include "data/gear/power_up_data.h"
#include "engine/netplay/network_object.h"

class TankController;

// Something on the map that a tank picks up. Its collider is a trigger on `Layers::Trigger`.
class Item : public NetworkObject {
 public:
  using ItemType = MapItemType;

  explicit Item(ItemType type = ItemType::None) : _type(type) {}

  ItemType Type() const { return _type; }
  // Picked up, and gone by the end of the frame.
  bool Collided() const { return _collided; }
  void SetCollided(bool collided) { _collided = collided; }
  virtual void ApplyEffect(TankController& tank) {}

 private:
  ItemType _type;
  bool _collided = false;
};
