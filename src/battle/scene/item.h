#pragma once

#include "data/gear/power_up_data.h"
#include "engine/animation/curve.h"
#include "engine/netplay/network_object.h"
#include "engine/storage/asset.h"
#include "engine/storage/object_template.h"

class TankController;

// Something on the map that a tank picks up. Its collider is a trigger on `Layers::Trigger`. It
// moves in physics steps, since its height decides when it can be taken.
class Item : public NetworkObject {
 public:
  using ItemType = MapItemType;
  enum class SpawnType { ParachuteDrop, TankDestructionDrop };

  explicit Item(ItemType type = ItemType::None) : _type(type) {}

  // The item of a template; null, and logged, if it has none. Clients can mirror only one that is
  // named by its path.
  static Item* Of(const Asset<ObjectTemplate>& itemTemplate);
  // Called on a template's item: puts a copy of it into the battle. A server's clients get the copy
  // too.
  Item& Drop(SpawnType how, Vector3 position, Quaternion rotation = {});

  ItemType Type() const { return _type; }
  SpawnType SpawnMethod() const { return _spawnType; }
  void SetSpawnMethod(SpawnType how) { _spawnType = how; }
  // From the item's place on the map to the point where its parachute opens.
  Vector3 Offset() const { return _offset; }
  Vector3 SpawnPosition() const { return _spawnPosition; }
  void SetSpawnPosition(Vector3 position) { _spawnPosition = position; }
  // The direction in which the item hopped out of a wreck; zero if it came by parachute.
  Vector3 SpawnDirection() const { return _spawnDirection; }
  void SetSpawnDirection(Vector3 direction) { _spawnDirection = direction; }
  bool HasLanded() const { return _timer >= 1; }
  void ShowHighlightEffect(bool show);

  // True once the item has been picked up. It is then destroyed by the end of the frame.
  bool Collided() const { return _collided; }
  void SetCollided(bool collided) { _collided = collided; }
  // What the item does to the tank. Kinds without an effect here only count in the statistics.
  virtual void ApplyEffect(TankController& tank) {}

  void Serialize(NetworkWriter& writer, bool initial) override;
  void Deserialize(NetworkReader& reader, bool initial) override;

 private:
  // For a kind's own end; not called while the application quits.
  virtual void SelfDestroy() {}

  void OnCreated() override;
  void OnPhysics() override;
  void OnDestroyed() override;

  void BeginArrival();
  void Land();
  Vector3 FinalPosition() const;

  Ref<SceneObject> _spawnerObject, _highlightEffect;
  Asset<ObjectTemplate> _pickedUpFeedback;
  Curve _heightCurve{{0, 0}, {0.5f, 3}, {1, 0}};
  Vector3 _offset{0, 100, 0};
  UniqueId _templateAssetId;
  SpawnType _spawnType = SpawnType::ParachuteDrop;

  ItemType _type;
  std::string _templatePath;
  bool _collided = false;
  Vector3 _spawnPosition{0}, _spawnDirection{0};
  float _timer = 0;  // The arrival's progress, from 0 to 1.
  FIELDS(_spawnerObject, _highlightEffect, _pickedUpFeedback, _heightCurve, _offset,
         _templateAssetId, _spawnType)
};
