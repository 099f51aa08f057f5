/*
 * Moves a dropped item from its spawn point to its resting place and mirrors it to clients. Of
 * finds the item in a template and Drop copies it. Creation starts the arrival, OnPhysics advances
 * it until _timer reaches 1, and Land fixes the final state. The spawn type must be known before
 * the arrival starts, because it decides the timer, the path and the end point.
 */
#include "battle/scene/item.h"

#include "engine/loading/scenes.h"
#include "engine/netplay/network_manager.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"

REGISTER_COMPONENT(Item);

namespace {

// The share of the arrival that passes in a second.
constexpr float kHopRate = 2, kParachuteRate = 0.15f;
constexpr float kParachuteHeight = 100;
constexpr float kFeedbackSeconds = 3;

}  // namespace

// Keeps the path on the template's own item, because Drop passes it to the network along with the
// copy.
Item* Item::Of(const Asset<ObjectTemplate>& itemTemplate) {
  const auto stored = itemTemplate.Get();
  Item* item = stored ? stored->Root().GetComponent<Item>() : nullptr;
  if (!item)
    Log::Error("There is no item in the template \"{}\"",
               stored ? stored->name : itemTemplate.Path());
  else if (item->_templatePath.empty())
    item->_templatePath = itemTemplate.Path();
  return item;
}

Item& Item::Drop(SpawnType how, Vector3 position, Quaternion rotation) {
  _spawnType = how;  // The copy needs it as it is created.
  Item& item = Instantiate(*this, position, rotation);
  if (NetworkManager* network = NetworkManager::Find()) network->Spawn(item, _templatePath);
  return item;
}

void Item::OnCreated() {
  SetAssetId(_templateAssetId.ToWire());
  _spawnPosition = Object().Position();
  BeginArrival();
}

void Item::BeginArrival() {
  const bool byParachute = _spawnType == SpawnType::ParachuteDrop;
  // The timer starts at the share already fallen. With the default offset, a spawn height of 100
  // gives 0, and a height of 0 gives 1, so that item lands at once.
  _timer = byParachute ? (_offset.y - _spawnPosition.y) / kParachuteHeight : 0;
  if (!byParachute) {
    // The direction must be read before the rotation is reset, or it would be lost.
    _spawnDirection = Object().Forward();
    Object().SetRotation({});
  }
  if (_spawnerObject) _spawnerObject->SetActive(byParachute);
  ShowHighlightEffect(false);
  // OnPhysics skips landed items, so one whose timer starts at 1 has to be landed here.
  if (HasLanded()) Land();
}

void Item::OnPhysics() {
  if (HasLanded()) return;
  if (_spawnType == SpawnType::ParachuteDrop) {
    _timer += kParachuteRate * Clock::kPhysicsStep;
    Object().SetPosition(Lerp(_spawnPosition, FinalPosition(), _timer));
  } else {
    // At 2 per second the hop takes half a second, and the default curve peaks at height 3 halfway
    // through.
    _timer += kHopRate * Clock::kPhysicsStep;
    Object().SetPosition({_spawnPosition.x, _heightCurve.Evaluate(_timer), _spawnPosition.z});
  }
  if (HasLanded()) Land();
}

Vector3 Item::FinalPosition() const {
  return _spawnType == SpawnType::ParachuteDrop ? _spawnPosition * Vector3(1, 0, 1)
                                                : _spawnPosition;
}

void Item::Land() {
  if (_spawnerObject) _spawnerObject->SetActive(false);
  ShowHighlightEffect(true);
  Object().SetPosition(FinalPosition());
}

void Item::ShowHighlightEffect(bool show) {
  if (_highlightEffect) _highlightEffect->SetActive(show);
}

void Item::Serialize(NetworkWriter& writer, bool initial) {
  if (initial) writer.Write(_spawnType == SpawnType::ParachuteDrop);
}

void Item::Deserialize(NetworkReader& reader, bool initial) {
  if (!initial) return;
  _spawnType = reader.Read<bool>() ? SpawnType::ParachuteDrop : SpawnType::TankDestructionDrop;
  BeginArrival();
}

void Item::OnDestroyed() {
  World& world = Object().GetWorld();
  if (world.IsQuitting()) return;
  // An item that goes together with its scene leaves no feedback behind, but SelfDestroy still
  // runs for it.
  const bool sceneCloses =
      !std::ranges::count(world.Service<Scenes>().LoadedScenes(), Object().Scene(), &Scene::handle);
  if (const auto feedback = sceneCloses ? nullptr : _pickedUpFeedback.Get())
    Instantiate(feedback->Root(), {_spawnPosition.x, 0.01f, _spawnPosition.z}, {})
        .Destroy(kFeedbackSeconds);
  SelfDestroy();
}
