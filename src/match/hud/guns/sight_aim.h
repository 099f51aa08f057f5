#pragma once

#include "engine/math/color.h"
#include "engine/physics/physics.h"
#include "match/hud/world_to_screen_hud_item.h"
#include "platform/localization/localization_key.h"

class ReloadRings;

// Follows the point where the gun aims, and takes its colour from what a shot there would do.
class SightAim final : public WorldToScreenHudItem {
 public:
  struct ColorEntry {
    float modifier = 0;
    Color color;
    FIELDS(modifier, color)
  };

  void SetUp(TankController& tank);
  // Null if the gun points at nothing. The hit's collider may be destroyed at any time, so it is
  // held as a `Ref`.
  void SetHit(const RaycastHit* hit);
  SceneObject* HitObject() const;
  TankController* HitTank() const { return _hitTank.Get(); }
  // Jumps there instead of gliding.
  void SetAimToTarget();
  ReloadRings& Rings() const;

  void UpdateSight(const TankController* target);
  Color InterpolateSightColor(float bonus, bool canFire) const;
  // Also colours the label.
  std::string GetCalculateDamageMultilierTips(float bonus);

 private:
  void OnFrame() override;
  void OnDisabled() override { _interpolate = true; }
  Routine SetInterpolateOff();
  bool IsTeamMate(const TankController& tank) const;
  void ShowDistance(int distance, float bonus);

  Ref<Image> _crosshairImage, _highlightImage, _friendlyImage;
  Ref<Text> _distanceText;
  Ref<ReloadRings> _rings;
  ColorEntry _lowestDamage, _neutralDamage, _highestDamage;
  LocalizationKey _damageKey = "hud.sight.damage", _tooCloseKey = "hud.sight.tooClose";
  LocalizationKey _tooFarAwayKey = "hud.sight.tooFar";

  GameTeam _team = GameTeam::None;
  Ref<TankController> _tank, _hitTank;
  Ref<Collider> _hitCollider;
  RaycastHit _hit{};
  // What the label was written for: distance, bonus and ammunition.
  std::tuple<int, float, const AmmoData*> _written{-1, 0, nullptr};
  FIELDS_AND(WorldToScreenHudItem, _crosshairImage, _highlightImage, _friendlyImage, _distanceText,
             _rings, _lowestDamage, _neutralDamage, _highestDamage, _damageKey, _tooCloseKey,
             _tooFarAwayKey)
};
