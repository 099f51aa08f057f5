/*
 * Runs the panel on which a card's target is chosen. Show resets the choice and prepares either
 * the crosshair or the spawn points; drags, taps and picks then change it, and ActivatePowerUp
 * turns the chosen map point back into a world position and raises Confirmed. The view keeps its
 * default centre, zoom and yaw, so ToMap and ToWorld are enough to convert points. Each frame
 * redraws the tanks, the conquest area and the mines, and moves the target circle.
 */
#include "match/minimap/power_up_placement.h"

#include "battle/scene/map_info.h"
#include "battle/session/tank_network_manager.h"
#include "battle/session/tank_spawn_point.h"
#include "battle/tank/tank_controller.h"
#include "data/gear/power_up_card_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/events/pointer_events.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/rect_transform.h"
#include "engine/canvas/text/text.h"
#include "engine/graphics/camera.h"
#include "engine/world/component_class.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(MapSpawnPointItem);
REGISTER_COMPONENT(PowerUpPlacement);

void MapSpawnPointItem::Wire(Wiring& w) {
  w.OwnClick(&MapSpawnPointItem::SelectSpawnPoint);
  w.StartsHidden(_selected);
}

bool MapSpawnPointItem::Select() const { return _selected->ActiveSelf(); }

void MapSpawnPointItem::SetSelect(bool select) {
  _selected->SetActive(select);
  _unselected->SetActive(!select);
}

void PowerUpPlacement::Defaults() {
  _landMineIcons.resize(12);
  _spawnPointIcons.resize(24);
}

void PowerUpPlacement::Wire(Wiring& w) {
  w.Click(_confirmButton, &PowerUpPlacement::ActivatePowerUp);
  w.Click(_cancelButton, &PowerUpPlacement::Hide);
  // Drags and taps are only connected if the area has the components that report them.
  if (auto* drags = _placementArea ? _placementArea->GetComponent<DragEvents>() : nullptr)
    w.On(drags->Dragged, &PowerUpPlacement::OnDragPowerUpPlacement);
  if (auto* presses = _placementArea ? _placementArea->GetComponent<PressEvents>() : nullptr)
    w.On(presses->Clicked, &PowerUpPlacement::OnClickPowerUpPlacement);
  for (const auto& icon : _landMineIcons) w.StartsHidden(icon);
  for (const auto& item : _spawnPointIcons) {
    w.StartsHidden(item);
    if (item) w.On(item->Picked, &PowerUpPlacement::OnPicked);
  }
}

void PowerUpPlacement::Show(int slot, const PowerUpCardData& card) {
  _card = slot;
  _requiresSpawnPosition = card.RequiresSpawnPosition();
  _areaRadius = card.AreaRadius();
  // Makes the next redraw put the crosshair near the player again.
  _startPositionPlaced = false;
  // A spawn point picked for an earlier card must not count for this one.
  _spawnPosition.reset();
  _title->SetText(card.Title());
  for (const auto& part : {_targetArea, _indicatorHorizontal, _indicatorVertical})
    part->SetActive(!_requiresSpawnPosition);
  _textTipNormal->SetActive(!_requiresSpawnPosition);
  _textTipSpawnPoint->SetActive(_requiresSpawnPosition);
  _confirmButton->SetInteractable(!_requiresSpawnPosition);
  SetActive(true);
  // The spawn points need the scale that FindMap sets.
  if (FindMap()) UpdateSpawnPoints();
}

// Unlike a plain search, this also runs its second half for a map already found, because the
// circle's size depends on the card.
bool PowerUpPlacement::FindMap() {
  if (!_mapInfo) _mapInfo = World::Current().FindFirst<MapInfo>();
  if (!_mapInfo) return false;
  _rawImage->SetSprite(_mapInfo->MinimapImage());
  // The lower bound of 1 keeps a map without a size from causing a division by zero.
  _view.factor = RectOf(_rawImage).Size() / glm::max(_mapInfo->MapSize() + _mapSizeOffset, 1.f);
  // The circle shows how far the card reaches.
  if (_areaRadius > 0) RectOf(_targetArea).SetSize(2 * _areaRadius * _view.factor);
  // All of the map is in view, so nothing is pinned.
  _view.radius = glm::length(RectOf(_rawImage).Size());
  return true;
}

void PowerUpPlacement::UpdateSpawnPoints() {
  size_t used = 0;
  for (const TankSpawnPoint* point : World::Current().FindAll<TankSpawnPoint>()) {
    // For a card that needs no spawn point nothing is used, so the call after the loop hides the
    // icons left from an earlier card.
    if (!_requiresSpawnPosition || used == _spawnPointIcons.size()) break;
    MapSpawnPointItem& item = *_spawnPointIcons[used++];
    item.SetSelect(false);
    PlaceIcon(item, GetMinimapPos(point->Object().Position()));
  }
  HideIcons(_spawnPointIcons, used);
}

void PowerUpPlacement::SetLandMine(std::span<const Ref<SceneObject>> mines, bool reset) {
  for (const Ref<SceneObject>& mine : mines) {
    const auto found = std::ranges::find(_mines, mine);
    if (!reset)
      _mines.push_back(mine);
    else if (found != _mines.end())
      _mines.erase(found);
  }
}

void PowerUpPlacement::OnLateFrame() {
  constexpr float kGlideRate = 15;
  const TankController* player = Session().LocalController();
  if (!player || !_mapInfo) return;
  // Jamming hides the map, but the redraw and the circle's glide go on.
  _map->SetActive(player->EMP() == 0);
  if (const Camera* camera = Camera::Main()) Redraw(*player, camera->Object().EulerAngles().y);
  RectTransform& marker = RectOf(_targetArea);
  // The circle glides while the crosshair lines jump. At 60 frames a second it covers a quarter of
  // the remaining way in each frame; the clamp prevents overshooting in frames longer than 1/15 of
  // a second.
  marker.SetAnchoredPosition(
      glm::mix(marker.AnchoredPosition(), _powerUpPos, Clamp01(Time::DeltaTime() * kGlideRate)));
}

void PowerUpPlacement::Redraw(const TankController& player, float cameraYaw) {
  constexpr float kStartAhead = 80;
  _view.player = _view.ToMap(player.Position());
  if (!std::exchange(_startPositionPlaced, true)) {
    // Yaw 0 is north and 90 is east, so sine goes with x: at yaw 90 the start lies 80 map units to
    // the right of the player.
    const float angle = glm::radians(cameraYaw);
    PlacePowerUpPositio(_view.player);  // Stays if the next one is ignored.
    PlacePowerUpPositio(_view.player + Vector2(std::sin(angle), std::cos(angle)) * kStartAhead);
  }
  _tanks->Draw(player, cameraYaw, _view);
  _conquest->Draw(player, _view);
  DrawMines();
}

void PowerUpPlacement::DrawMines() {
  size_t used = 0;
  for (const Ref<SceneObject>& mine : _mines) {
    // Destroyed mines are passed over without using up an icon.
    if (mine && used < _landMineIcons.size())
      PlaceIcon(*_landMineIcons[used++], GetMinimapPos(mine->Position()));
  }
  HideIcons(_landMineIcons, used);
}

void PowerUpPlacement::PlacePowerUpPositio(Vector2 point) {
  const Vector2 half = RectOf(_placementArea).Size() / 2.f;
  // On an area 400 wide, x = 199 is accepted and 200 is not. The negated form also turns away NaN,
  // for which every comparison is false.
  if (!(std::abs(point.x) < half.x && std::abs(point.y) < half.y)) return;
  _powerUpPos = point;
  RectOf(_indicatorHorizontal).SetAnchoredY(point.y);
  RectOf(_indicatorVertical).SetAnchoredX(point.x);
}

void PowerUpPlacement::OnDragPowerUpPlacement(const PointerEvent& event) {
  const RectTransform& area = RectOf(_placementArea);
  // Adds the pointer's movement in local units, so the crosshair keeps its distance from the
  // finger. A step that would leave the area is dropped whole, and the next one counts from the
  // last accepted point.
  PlacePowerUpPositio(_powerUpPos + area.ScreenToLocal(event.position) -
                      area.ScreenToLocal(event.position - event.delta));
}

void PowerUpPlacement::OnClickPowerUpPlacement(const PointerEvent& event) {
  const RectTransform& area = RectOf(_placementArea);
  // Local points count from the area's origin but map points from its middle, so the middle is
  // subtracted. In a drag it cancels out.
  PlacePowerUpPositio(area.ScreenToLocal(event.position) - area.LocalRect().Center());
}

void PowerUpPlacement::OnPicked(MapSpawnPointItem& picked) {
  for (const auto& item : _spawnPointIcons) item->SetSelect(item.Get() == &picked);
  // UpdateSpawnPoints placed the icon at its map point, so its anchored position can be converted
  // straight back to the world.
  SetSpawnPointPosition(RectOf(picked).AnchoredPosition());
  _confirmButton->SetInteractable(true);
}

void PowerUpPlacement::ActivatePowerUp() {
  if (_requiresSpawnPosition && !_spawnPosition) return;
  Hide();
  // The world position has height 0, because the map knows only x and z.
  Confirmed.Raise(_card, GetWorldPosition(_requiresSpawnPosition ? *_spawnPosition : _powerUpPos));
}
