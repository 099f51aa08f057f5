// The panel's title and the skills that it shows.
#include "data/gear/drone_data.h"
#include "data/gear/skill_data.h"
#include "data/tanks/tank_upgrades.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "garage/action_panel/buy_button_window.h"
#include "garage/upgrades/upgrade_list_window.h"
#include "ui/theme.h"

void BuyButtonWindow::SetTitle() {
  _titltText->SetText(LocalizationKey("upgrades.attributes").GetLocalized());
}

// Any type other than Null and MachineGun is titled as a rocket launcher.
void BuyButtonWindow::SetTitle(AccessoryWeapon type) {
  if (type == AccessoryWeapon::Null) return SetTitle();
  _titltText->SetText(LocalizationKey(type == AccessoryWeapon::MachineGun ? "common.machineGun"
                                                                          : "common.rocketLauncher")
                          .GetLocalized());
}

// The general title is set first and replaced only for an accessory weapon's upgrade. Both paths
// also set the skill's visibility, so nothing of an earlier weapon stays on the panel.
void BuyButtonWindow::SetAttributeTitle() {
  SetTitle();
  const auto* upgrade = dynamic_cast<const BuyablePartUpgrade*>(_tankUnlockingInfo.get());
  const bool weapon = _currentVending == BuyRegionVeding::Upgrade && upgrade &&
                      upgrade->PartName() == TankPartName::AccessoryWeapon;
  if (!weapon) return ShowSpecialEffect(false);
  SetTitle(upgrade->Tank()->Data()->AccessoryWeaponType());
  SetSpecialEffect(*upgrade->Tank()->Data());
}

// A weapon without a skill hides the block; its text is set all the same but isn't seen.
void BuyButtonWindow::SetSpecialEffect(const TankData& tank) {
  ShowSpecialEffect(static_cast<bool>(tank.AccessoryWeaponSkill()));
  _accessoryWeaponSkillText->SetText(tank.AccessoryWeaponSkillDes());
}

void BuyButtonWindow::ShowSpecialEffect(bool show) { _accessoryWeaponSkillInfoGo->SetActive(show); }

// The tank is kept because OpenTechTree() opens the tree for it later.
void BuyButtonWindow::TankSkillData(std::shared_ptr<TankItem> tank) {
  _tankData = std::move(tank);
  ShowTechSkill();
}

void BuyButtonWindow::ShowTechSkill() {
  // Without a tank the button is hidden and its old title and icon are left alone. A tank without
  // an equipped skill keeps the button, with a substitute title and the tree icon.
  _techSkillButton->SetActive(_tankData != nullptr);
  if (!_tankData) return;
  const Def<SkillData> skill = _tankData->EquippedTechSkill();
  _skillNameTitle->SetText(skill ? skill->Title()
                                 : LocalizationKey("upgrades.noSkill").GetLocalized());
  _skillIcon->SetSprite(skill ? skill->Thumbnail() : ui::Theme::Icon("tree"));
}

// A null drone and a drone without a skill both close the pop-up.
void BuyButtonWindow::ShowDroneSkillPop(const DronePowerUpData* drone) {
  const Def<SkillData> skill = drone ? drone->DroneSkill() : nullptr;
  _droneSkillPop->SetActive(static_cast<bool>(skill));
  if (!skill) return;
  _droneSkillPopTitle->SetText(skill->Title());
  _droneSkillPopContent->SetText(skill->Description());
}

// Reads the scene object itself, so no separate flag has to be kept in step.
bool BuyButtonWindow::ShowsDroneSkillPop() const { return _droneSkillPop->ActiveSelf(); }
