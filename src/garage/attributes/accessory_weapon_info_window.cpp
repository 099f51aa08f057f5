/*
 * Compares the accessory weapon of the equipped tank with what an upgrade would make of it. The
 * window gives its rows their types when it is assembled, and `SetupUpgrade` later builds one
 * `Comparison` that the rows share. A row draws its bars from that through `AttributeBar`, and
 * takes a separate pair of values for the replacement time, where more is better although the
 * printed time falls.
 */
#include "garage/attributes/accessory_weapon_info_window.h"

#include "app/session.h"
#include "data/catalogue.h"
#include "data/tanks/tank_upgrades.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "profile/local_profile.h"
#include "ui/theme.h"

REGISTER_COMPONENT(AccessoryWeaponAttributeStatInfo);
REGISTER_COMPONENT(AccessoryWeaponInfoWindow);

namespace {

using WeaponValue = UIAccessoryWeaponAttributeType;

struct WeaponRow {
  WeaponValue type;
  const char *icon, *text;
};
// The order matters: the row at index i of the window gets the entry at index i, and `Defaults`
// makes as many rows as there are entries.
constexpr WeaponRow kWeaponRows[] = {
    {WeaponValue::Damage, "fire", "attribute.weaponDamage"},
    {WeaponValue::BulletCapacity, "ammo", "attribute.weaponLoad"},
    {WeaponValue::BulletReplacementTime, "clock", "attribute.weaponReload"}};

}  // namespace

void AccessoryWeaponAttributeStatInfo::SetAttrType(Type type) {
  _attrType = type;
  const auto row = std::ranges::find(kWeaponRows, type, &WeaponRow::type);
  // A type without an entry has neither icon nor name, so the row is hidden.
  if (row == std::end(kWeaponRows)) return SetActive(false);
  _icon->SetSprite(ui::Theme::Icon(row->icon));
  _name->SetText(LocalizationKey(row->text).GetLocalized());
}

std::string AccessoryWeaponAttributeStatInfo::GetFormattedValue(Type type, float value) {
  return type == Type::Null ? std::string() : Format("{0:F2}", value);
}

// Searches the whole catalogue for the highest value of this type, so that bars of different tanks
// share one scale.
float AccessoryWeaponAttributeStatInfo::BestValue() const {
  float best = 0;
  for (const Def<TankData>& tank : Catalogue::Current().tanks) {
    if (tank->AccessoryWeaponType() == AccessoryWeapon::Null) continue;
    const std::shared_ptr<TankItem> item = tank->CreateItem();
    // The item was created just for this measurement, so raising its parts to their highest level
    // does not touch the player's tanks.
    for (const TankPartName part : kTankParts)
      item->PartsUpgrades().Set(part, item->PartsUpgrades().GetMaxLevel(part));
    // Both sets count, because a value that upgrades lower would have its maximum in the base set.
    for (const AccessoryAttributes& each :
         {item->BaseAccessoryWeaponAttributes(), item->UpgradedAccessoryWeaponAttributes()}) {
      best = std::max(
          best, UIAccessoryWeaponAttribute::FromTankAttributes(each).GetAttributeValue(_attrType));
    }
  }
  return best;
}

void AccessoryWeaponAttributeStatInfo::Setup(const Comparison& comparison) {
  SetActive(_attrType != Type::AttackInterval && _attrType != Type::Null);
  const bool isTime = _attrType == Type::BulletReplacementTime;
  const float current =
      (isTime ? comparison.currentTime : comparison.current).GetAttributeValue(_attrType);
  const float compared =
      (isTime ? comparison.comparedTime : comparison.compared).GetAttributeValue(_attrType);
  const float gain = compared - current;
  ShowBars(FillOf(current), FillOf(compared), gain > 0);
  // Differences below 0.0001 count as none. Hiding comes after `ShowBars`, because it also empties
  // the comparing bar again.
  if (std::abs(gain) < 1e-4f)
    HideGain();
  else
    ShowGain(((gain > 0) != isTime ? "+" : "-") + GetFormattedValue(_attrType, std::abs(gain)),
             gain > 0 ? _green : _red);
  // The text comes from the plain values even for the replacement time, so the player reads the
  // real time while the bar shows the effect of the upgrades.
  _currentAttribute->SetText(
      GetFormattedValue(_attrType, comparison.current.GetAttributeValue(_attrType)));
}

void AccessoryWeaponInfoWindow::Defaults() { _attributeStatInfos.resize(std::size(kWeaponRows)); }

void AccessoryWeaponInfoWindow::OnAssembled() {
  ui::Widget::OnAssembled();
  // The layout may hold more or fewer rows than there are types, and some may be empty.
  for (size_t i = 0; i < std::min(_attributeStatInfos.size(), std::size(kWeaponRows)); ++i)
    if (_attributeStatInfos[i]) _attributeStatInfos[i]->SetAttrType(kWeaponRows[i].type);
}

void AccessoryWeaponInfoWindow::SetupUpgrade(const std::shared_ptr<TankItem>& selected,
                                             const std::shared_ptr<BuyablePartUpgrade>& upgrade) {
  const std::shared_ptr<TankItem>& tank = App::UserProfile().EquippedTank();
  if (!tank) return;
  const auto shown = UIAccessoryWeaponAttribute::FromTankAttributes;
  AccessoryWeaponAttributeStatInfo::Comparison comparison;
  // Both sides start out equal, which shows no gain. They stay so without an upgrade or while the
  // weapon of `selected` is locked.
  comparison.current = comparison.compared = shown(tank->UpgradedAccessoryWeaponAttributes());
  comparison.currentTime = comparison.comparedTime =
      shown(tank->UpgradedAccessoryWeaponAttributesForAbs());
  if (upgrade && selected && selected->AccessoryWeaponUnlock()) {
    const TankPartName part = upgrade->PartName();
    const int level = upgrade->Level();
    // The values come from the equipped tank; `selected` only decides whether the weapon is
    // unlocked.
    comparison.compared = shown(tank->GetAccessoryWeaponAttributesForPartUpgrade(part, level));
    comparison.comparedTime =
        shown(tank->GetAccessoryWeaponAttributesForPartUpgradeAbs(part, level));
  }
  for (const auto& row : _attributeStatInfos) row->Setup(comparison);
}
