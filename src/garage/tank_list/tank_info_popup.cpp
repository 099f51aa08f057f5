/*
 * Fills two windows about a single tank: a popup with its texts, fully upgraded figures, skills
 * and accessory weapon, and a window that draws its current attributes as bars. The popup works in
 * two steps: SetUp stores the tank's item and writes the texts, and Show later builds the skill
 * cells and the weapon panel from that stored item. The bar window is filled by a single call and
 * keeps nothing.
 */
#include "garage/tank_list/tank_info_popup.h"

#include "core/text/format.h"
#include "data/tanks/tank_item.h"
#include "data/tanks/ui_attributes.h"
#include "engine/canvas/controls/slider.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/tank_list/tank_facts.h"
#include "garage/tech_tree/research/tank_skill_info.h"

REGISTER_COMPONENT(TankInfoPopup);
REGISTER_COMPONENT(TankInfoWindow);

// The caller borrows the pointers and must not delete them. The result is empty when no node has a
// skill.
std::vector<const TechTreeNode*> SkillNodesOf(const TankItem& tank) {
  std::vector<const TechTreeNode*> nodes;
  for (const TechTreeNode* node : tank.TechTreeInfo().AllNodes())
    if (node->Skill()) nodes.push_back(node);
  return nodes;
}

void TankInfoPopup::SetUp(const Def<TankData>& tank) {
  tankItem = FirstOrCreate(tank);
  _thumbnail->SetSprite(tank->Thumbnail());
  _typeImage->SetSprite(TankTypeIcon(*tank));
  _modelText->SetText(tank->Title());
  _typeText->SetText(tank->TypeDescription());
  _countryText->SetText(tank->Origin());
  _timeText->SetText(tank->TankServicePeriod());
  _briefIntroductionText->SetText(tank->TankIntroduction());

  const UIAttributes best =
      UIAttributes::FromTankAttributes(tankItem->Mass(), tankItem->MaxedAttributes());
  _armorMaxText->SetText(std::to_string(best.Armor));
  _attackMaxText->SetText(std::to_string(best.Attack));
  // Up to two decimals are kept here and trailing zeros dropped, so 7.5 stays "7.5", while the
  // speed below has exactly one decimal, so 40 becomes "40.0".
  _shootingSpeedText->SetText(Format("{0:0.##}", best.FireSpeed) + _oneShot.GetLocalized());
  _moveSpeedText->SetText(Format("{0:F1}", best.Movement) + _kilometre.GetLocalized());
}

void TankInfoPopup::Show() {
  Window::Show();
  // Before the first SetUp there is no item, and SetupSubWeapon would dereference null.
  if (!tankItem) return;
  ShowSkillCells(techCellList, _techCell, *__techCellParent, tankItem);
  SetupSubWeapon();
}

void TankInfoPopup::SetupSubWeapon() {
  const AccessoryWeapon weapon = tankItem->Data()->AccessoryWeaponType();
  _subWeaponPanel->SetActive(weapon != AccessoryWeapon::Null);
  // Leaving here keeps the part lookup below to tanks that have such a weapon.
  if (weapon == AccessoryWeapon::Null) return;
  _subWeaponPanel->SetAsLastSibling();
  _subWeaponTitleText->SetText(tankItem->Parts()[TankPartName::AccessoryWeapon].Title());
  _subWeaponIcon->SetSprite(tankItem->Data()->AccessoryWeaponThumbnail());
  // A weapon other than the rocket launcher gets the machine gun text, so a new kind needs its own
  // case here.
  _subWeaponDescriptionText->SetText((weapon == AccessoryWeapon::RocketLauncher
                                          ? _rocketDescriptionKey
                                          : _machineGunDescriptionKey)
                                         .GetLocalized());
}

void TankInfoWindow::Setup(const std::shared_ptr<TankItem>& tank,
                           const std::shared_ptr<TankItem>&) {
  const TankAttributes now = tank->CurrentAttributes();
  // The bar gets a fraction of `best` and the label the rounded value itself: damage 250 of 500
  // fills half the bar and reads "250".
  const auto show = [](Slider& bar, Text& label, float value, float best, std::string_view unit) {
    bar.SetNormalizedValue(value / best);
    label.SetText(fmt::format("{}{}", RoundToInt(value), unit));
  };
  // Shots per minute from a reload time in seconds: 4 s gives 15 rpm, an eighth of the 120 that
  // fills the bar.
  const float rate = 60 / now.ReloadTime();
  // The root of twice the force, divided by the friction: force 5000 and friction 2 give 100 / 2 =
  // 50 kph, half the bar.
  const float speed = std::sqrt(2 * now.Force()) / now.ForwardFriction();
  show(*_attackSlider, *_attack, now.BaseDamage(), 500, "");
  show(*_armorSlider, *_armor, static_cast<float>(now.TotalEnergy()), 5000, "");
  show(*_fireSlider, *_fire, rate, 120, " rpm");
  show(*_movementSlider, *_movement, speed, 100, " kph");
}
