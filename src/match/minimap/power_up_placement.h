#pragma once

#include <span>

#include "engine/canvas/events/pointer_handlers.h"
#include "match/minimap/tank_icons.h"

// One of the spawn points that a card may be played at.
class MapSpawnPointItem final : public ui::Widget {
 public:
  Event<MapSpawnPointItem&> Picked;

  bool Select() const;
  void SetSelect(bool select);
  void SelectSpawnPoint() { Picked.Raise(*this); }

 private:
  void Wire(Wiring& w) override;

  Ref<Image> _unselected, _selected;
  FIELDS(_unselected, _selected)
};

// The whole map, on which the player chooses where a card acts: any point, with a crosshair that he
// drags or taps into place, or else one of the spawn points. Places on it count from its middle.
class PowerUpPlacement final : public ui::Widget {
 public:
  // Raised with the card's slot in the deck and the chosen place in the world. The panel is closed
  // by then.
  Event<int, Vector3> Confirmed;

  // `slot` is the card's in the deck.
  void Show(int slot, const PowerUpCardData& card);
  void Hide() { SetActive(false); }
  // Shows the mines that a scan has found. With `reset` the scan has ended; mines that another scan
  // has found stay visible.
  void SetLandMine(std::span<const Ref<SceneObject>> mines, bool reset);

  // Ignores a point that is outside the map or too close to its edge.
  void PlacePowerUpPositio(Vector2 point);
  void SetSpawnPointPosition(Vector2 point) { _spawnPosition = point; }
  // Does nothing while no spawn point is picked for a card that needs one.
  void ActivatePowerUp();

  Vector2 GetMinimapPos(Vector3 world) const { return _view.ToMap(world); }
  Vector3 GetWorldPosition(Vector2 point) const { return _view.ToWorld(point); }

 private:
  void Defaults() override;
  void Wire(Wiring& w) override;
  void OnLateFrame() override;

  bool FindMap();
  void UpdateSpawnPoints();
  void Redraw(const TankController& player, float cameraYaw);
  void DrawMines();
  void OnPicked(MapSpawnPointItem& picked);
  void OnDragPowerUpPlacement(const PointerEvent& event);
  void OnClickPowerUpPlacement(const PointerEvent& event);

  Ref<Text> _title, _textTipNormal, _textTipSpawnPoint;
  Ref<Button> _confirmButton, _cancelButton;
  Ref<Image> _placementArea, _rawImage, _targetArea, _indicatorHorizontal, _indicatorVertical;
  Ref<RectTransform> _map;
  Ref<ConquestIcon> _conquest;
  Ref<TankIcons> _tanks;
  std::vector<Ref<Image>> _landMineIcons;
  std::vector<Ref<MapSpawnPointItem>> _spawnPointIcons;
  Vector2 _mapSizeOffset{0};

  Ref<MapInfo> _mapInfo;
  MapProjection _view;
  std::vector<Ref<SceneObject>> _mines;  // A mine is listed once for each scan that has found it.
  int _card = 0;
  bool _requiresSpawnPosition = false, _startPositionPlaced = false;
  float _areaRadius = 0;
  Vector2 _powerUpPos{0};
  std::optional<Vector2> _spawnPosition;
  FIELDS(_title, _textTipNormal, _textTipSpawnPoint, _confirmButton, _cancelButton, _placementArea,
         _rawImage, _targetArea, _indicatorHorizontal, _indicatorVertical, _map, _conquest, _tanks,
         _landMineIcons, _spawnPointIcons, _mapSizeOffset)
};
