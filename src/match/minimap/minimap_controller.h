#pragma once

#include "engine/storage/asset.h"
#include "match/hud/hud_panel.h"
#include "match/minimap/tank_icons.h"

class CaptureTheFlagController;
class MapDisc;
class SpectatorController;

// The icon of something that a card has put into the world, such as a mine or a turret.
class PowerUpMinimapIcon final : public ui::Widget {
 public:
  struct PowerUpMinimapIconData {
    Ref<SceneObject> target;
    Asset<Sprite> sprite;
    bool team = false;  // Belongs to the player's team.
  };

  void SetUp(const PowerUpMinimapIconData& data);

 private:
  Ref<Image> _image, _backing;
  FIELDS(_backing, _image)
};

// Draws the eye to a new mark: it appears large in the middle, glides to its mark, and stays on it.
class MinimapRing final : public ui::Widget {
 public:
  void Appear();
  void Follow(Vector2 mark);

 private:
  float _age = 0;
};

// The round map in the HUD's corner, about the player's tank and turned with the camera. What lies
// beyond its window is pinned to the rim.
class MinimapController final : public HudPanel {
 public:
  using IconData = PowerUpMinimapIcon::PowerUpMinimapIconData;

  // A record is removed when its target is destroyed.
  std::vector<IconData>& MinimapIcons() { return _minimapIcons; }
  // -1 for nobody.
  void RevengeId(int16_t id);
  void SetIntegralState(bool show, Vector3 position);

  void Zoom(float scale);
  const MapProjection& View() const { return _view; }

 private:
  void Defaults() override { _powerUpIcons.resize(12); }
  void Wire(Wiring& w) override;
  // After the camera has moved.
  void OnLateFrame() override;

  bool FindMap();
  void ShowJamming(bool jammed);
  void Redraw(const TankController& player, float cameraYaw);
  void DrawPowerUps();
  void DrawFlags(const TankController& player);
  void DrawBooster(const TankController& player, const TankController* holder);

  Ref<RectTransform> _map;
  Ref<MapDisc> _rawImage;
  Ref<ConquestIcon> _conquest;
  Ref<TankIcons> _tanks;
  std::vector<Ref<PowerUpMinimapIcon>> _powerUpIcons;
  Ref<Image> _flagAreaA, _flagAreaB, _flagA, _flagB, _integralObject;
  Ref<MinimapRing> _revengeObject, _integralRingObj;
  Ref<Image> _empAttackEffect, _uavEffect;
  float _revengeMaskRadiusOffset = 21;

  Ref<MapInfo> _mapInfo;
  Ref<SpectatorController> _spectator;  // A spectator sees the map of the tank that is watched.
  Ref<CaptureTheFlagController> _captureTheFlagController;
  MapProjection _view;
  std::vector<IconData> _minimapIcons;
  int16_t _revengeId = -1;
  Vector3 _integralPos{0};  // Where the booster was last known to be.
  bool _empPlaying = false;
  FIELDS(_map, _rawImage, _conquest, _tanks, _powerUpIcons, _flagAreaA, _flagAreaB, _flagA, _flagB,
         _integralObject, _revengeObject, _integralRingObj, _empAttackEffect, _uavEffect,
         _revengeMaskRadiusOffset)
};
