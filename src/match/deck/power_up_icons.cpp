/*
 * Fills four kinds of icon from game data and lets two of them follow time or another object. A
 * boost icon counts its clock up from Init and draws the share that is left, but does not remove
 * itself: PowerUpPanel does that. The commander icon keeps the unlocked skills and hands them out
 * on a click, while the drone icon only switches between pictures. The card icon watches a scene
 * object and hides itself once that object is gone.
 */
#include "match/deck/power_up_icons.h"

#include "data/gear/power_up_card_data.h"
#include "data/gear/power_up_data.h"
#include "data/tanks/ui_attributes.h"
#include "data/tokens/commander_item.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/commanders/cells/stars.h"
#include "metagame/records/user/commanders.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(PowerUpIconItem);
REGISTER_COMPONENT(CommanderIconItem);
REGISTER_COMPONENT(DroneSkillIconItem);
REGISTER_COMPONENT(PowerUpCardEnergyBarIcon);

namespace {

// A factor below 1, such as a shorter reload, is a gain too.
std::string BonusText(float factor) { return fmt::format("+{:.0f}%", std::abs(1 - factor) * 100); }

}  // namespace

void PowerUpIconItem::Init(Def<::PowerUpData> data, float time) {
  _powerUpData = std::move(data);
  _timer = 0;
  _maxTimer = time;
  const bool damage = _powerUpData->ItemType() == MapItemType::DamagePowerUpItem;
  // Other kinds of boost use only the timer and get no percentage.
  if (!damage && _powerUpData->ItemType() != MapItemType::FireRatePowerUpItem) return;
  const TankAttributesChange& change = _powerUpData->AttributesChange();
  // A scale of 0.8 gives "+20%", just as 1.2 does.
  _powerUpPercentage->SetText(
      BonusText((damage ? change.BaseDamage() : change.RoundsPerMinute()).Scale()));
  _damagePower->SetActive(damage);
  _fireRatePower->SetActive(!damage);
}

void PowerUpIconItem::OnPhysics() {
  _timer += Clock::kPhysicsStep;
  // With 4 of 10 seconds passed, the overlay is filled to (10 - 4) / 10 = 0.6.
  _overlayImage->SetFillAmount((_maxTimer - _timer) / _maxTimer);
}

void CommanderIconItem::Wire(Wiring& w) {
  w.OwnClick([this] {
    if (HasSkill()) ShowSkills.Raise(_skills);
  });
}

void CommanderIconItem::Setup(const Def<CommanderData>& commander,
                              const HandlerResponses::Metagame::CommanderRoleResult* role) {
  _icon->SetSprite(commander->Thumbnail());
  const int stars = static_cast<int>(commander->StarList().size());
  _starListItem->SetupStarInfo(role ? role->star : 0, role ? stars : 0);
  // Clearing first makes HasSkill false for a commander without a role, even if the icon held
  // skills before.
  _skills.clear();
  if (role) _skills = CommanderItem(commander).GetUnlockedSkills(role->star);
}

void DroneSkillIconItem::Setup(UIAttrType type, float percentage) {
  _armorPower->SetActive(type == UIAttrType::Armor);
  _hurtPower->SetActive(type == UIAttrType::Attack);
  _firecrackerPower->SetActive(type == UIAttrType::FireSpeed);
  _wheelPower->SetActive(type == UIAttrType::Movement);
  _extraArmor->SetActive(type == UIAttrType::ExtraArmor);
  _percentage->SetText(BonusText(percentage));
}

void PowerUpCardEnergyBarIcon::Activate(SceneObject& powerUpItem, Def<PowerUpCardData> data) {
  if (!data) return;
  _powerUpItem = &powerUpItem;
  _data = std::move(data);
  _thum->SetSprite(_data->Thumbnail());
  SetActive(true);
  using enum PowerUpCardData::Type;
  if (const auto type = _data->CardType(); type != Armor)
    _bg->SetColor(type == Attack ? _bgAttack : type == Support ? _bgSupport : _bgDefense);
}

void PowerUpCardEnergyBarIcon::OnFrame() {
  // The definition is dropped together with the object, so Data() is null on an icon that hid
  // itself.
  if (_powerUpItem) return;
  _data = nullptr;
  SetActive(false);
}
