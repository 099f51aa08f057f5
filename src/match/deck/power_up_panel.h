#pragma once

#include "match/hud/fwd.h"
#include "match/hud/hud_panel.h"

class AmmoSkillIconItem;
class CommanderIconItem;
class DroneSkillIconItem;
class PowerUpIconItem;
enum class UIAttrType;

// The row of what works on the player's tank: commanders, boosts, shells' effects and the bonuses
// of the drone's skill. While it is hidden, boosts and shells get no icon.
class PowerUpPanel final : public HudPanel {
 public:
  Event<const std::vector<Def<SkillData>>&> CommanderTapped;

  // If there is an icon of this kind already, its time starts again.
  void PowerUpStarted(const Def<PowerUpData>& data, float time);
  void PowerUpEnded(const Def<PowerUpData>& data);
  void PauseRelatedPowerUps(bool paused);
  void AmmoSkillStarted(const Def<AmmoData>& ammo, float time);
  void InitCommanderIcon(const CommanderRoles& commanders);

  // A type without an icon removes all icons of the drone's skill.
  void SetDroneSkillIcon(UIAttrType type, float percentage);
  void ResetDroneSkillIcon(UIAttrType type);

 private:
  void Defaults() override { _droneSkillIconItems.resize(5); }
  void Wire(Wiring& w) override;
  DroneSkillIconItem* GetDroneSkillByType(UIAttrType type) const;

  Template<PowerUpIconItem> _powerUpIconItem;
  Template<AmmoSkillIconItem> _ammoIconItem;
  Template<CommanderIconItem> _commanderIconItem;
  std::vector<Ref<DroneSkillIconItem>> _droneSkillIconItems;

  std::vector<Ref<PowerUpIconItem>> _powerUpIconItems;
  std::vector<Ref<AmmoSkillIconItem>> _ammoSkillIconItems;
  std::vector<Ref<CommanderIconItem>> poolCommanderIcon;
  FIELDS(_powerUpIconItem, _ammoIconItem, _commanderIconItem, _droneSkillIconItems)
};
