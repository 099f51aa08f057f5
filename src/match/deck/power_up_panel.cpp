/*
 * Keeps the row of icons for the effects on a tank. Boost and shell icons are copied from
 * templates on demand and found again by item kind or by ammo id, so an effect that starts twice
 * restarts its icon instead of adding another. Commander icons are destroyed and built anew for
 * each list, and their taps are passed on through CommanderTapped. The drone's icons are not made
 * here: they come with the layout and are switched on and off by attribute type.
 */
#include "match/deck/power_up_panel.h"

#include "data/gear/ammo_data.h"
#include "data/gear/power_up_data.h"
#include "data/tanks/ui_attributes.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "match/deck/power_up_icons.h"
#include "match/hud/ammo/ammo_skill_icon_item.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(PowerUpPanel);

namespace {

// The first of `icons` that `matches`, or else a new copy of `original` beside it.
template <class Icon>
Icon& IconFor(std::vector<Ref<Icon>>& icons, const Template<Icon>& original, auto matches) {
  // References to icons that are gone must go first, because the predicates read through them
  // without a check.
  std::erase(icons, nullptr);
  const auto found = std::ranges::find_if(icons, matches);
  Icon& icon = found != icons.end()
                   ? **found
                   : *icons.emplace_back(&Instantiate(*original, original->Object().Parent()));
  icon.SetActive(true);
  return icon;
}

auto OfKind(const Def<PowerUpData>& data) {
  // Only the kind is compared, so two different definitions of one kind share an icon.
  return [kind = data->ItemType()](const Ref<PowerUpIconItem>& icon) {
    return icon->PowerUpData()->ItemType() == kind;
  };
}

}  // namespace

void PowerUpPanel::Wire(Wiring& w) {
  for (const Ref<DroneSkillIconItem>& icon : _droneSkillIconItems) w.StartsHidden(icon);
}

void PowerUpPanel::PowerUpStarted(const Def<PowerUpData>& data, float time) {
  constexpr int kPlace = 2;
  if (!ActiveInHierarchy()) return;
  PowerUpIconItem& icon = IconFor(_powerUpIconItems, _powerUpIconItem, OfKind(data));
  // A fresh copy has no definition until Init runs, so this test must come before it. A reused
  // icon keeps its place in the row.
  if (!icon.PowerUpData()) icon.Object().SetSiblingIndex(kPlace);  // It is new.
  icon.Init(data, time);
}

void PowerUpPanel::PowerUpEnded(const Def<PowerUpData>& data) {
  const auto found = std::ranges::find_if(_powerUpIconItems, OfKind(data));
  if (found == _powerUpIconItems.end()) return;
  (*found)->Object().Destroy();
  // The destroyed object lives on until the end of the frame. Without erasing it here, a boost of
  // the same kind that starts in that time would reuse an icon that is about to vanish.
  _powerUpIconItems.erase(found);
}

void PowerUpPanel::PauseRelatedPowerUps(bool paused) {
  // The timers themselves are not touched, so a countdown can go on from where it stood.
  for (const Ref<PowerUpIconItem>& icon : _powerUpIconItems) icon->SetEnabled(!paused);
}

void PowerUpPanel::AmmoSkillStarted(const Def<AmmoData>& ammo, float time) {
  if (!ActiveInHierarchy()) return;
  const auto same = [&](const auto& icon) { return IdOf(icon->AmmoData()) == IdOf(ammo); };
  IconFor(_ammoSkillIconItems, _ammoIconItem, same).Init(ammo, time);
}

void PowerUpPanel::InitCommanderIcon(const CommanderRoles& commanders) {
  for (const Ref<CommanderIconItem>& icon : std::exchange(poolCommanderIcon, {})) {
    icon->SetActive(false);  // The object is destroyed only after this frame, so hide it now.
    icon->Object().Destroy();
  }
  for (const auto& [commander, role] : commanders) {
    CommanderIconItem& icon =
        Instantiate(*_commanderIconItem, _commanderIconItem->Object().Parent());
    icon.Setup(commander, role);
    icon.SetActive(icon.HasSkill());
    // Each icon goes to the front, so commanders A, B, C end up as C, B, A.
    icon.Object().SetSiblingIndex(0);
    icon.ShowSkills.Bind(
        this, [this](const std::vector<Def<SkillData>>& skills) { CommanderTapped.Raise(skills); });
    poolCommanderIcon.emplace_back(&icon);
  }
}

DroneSkillIconItem* PowerUpPanel::GetDroneSkillByType(UIAttrType type) const {
  using enum UIAttrType;
  constexpr std::array kOrder{Attack, FireSpeed, Movement, Armor, ExtraArmor};
  const auto found = std::ranges::find(kOrder, type);
  // The position in kOrder is also the index in the layout's list, so both must keep the same
  // order: Movement is at 2 and takes the third icon.
  return found == kOrder.end() ? nullptr : _droneSkillIconItems[found - kOrder.begin()].Get();
}

void PowerUpPanel::SetDroneSkillIcon(UIAttrType type, float percentage) {
  if (DroneSkillIconItem* icon = GetDroneSkillByType(type)) {
    icon->Setup(type, percentage);
    return icon->SetActive(true);
  }
  for (const Ref<DroneSkillIconItem>& icon : _droneSkillIconItems) icon->SetActive(false);
}

void PowerUpPanel::ResetDroneSkillIcon(UIAttrType type) {
  if (DroneSkillIconItem* icon = GetDroneSkillByType(type)) icon->SetActive(false);
}
