#include "data/gear/ammo_data.h"

#include "core/definitions/definition_class.h"
#include "core/device/build_info.h"
#include "data/content_check.h"
#include "data/definition_host.h"
#include "engine/base/strings.h"
#include "engine/storage/settings.h"

REGISTER_DEFINITION(AmmoData);
REGISTER_DEFINITION(AmmoFactoryData);

ScaleBias AmmoData::DistanceBias::From(float distance) const {
  if (range != RangeType::Short && range != RangeType::Long) return ScaleBias::One;
  const float raw = coefficient * std::pow(std::abs(distance - baseDistance), exponent);
  const float rounded =
      std::abs(raw) < 1e16f ? static_cast<float>(std::nearbyint(raw * 100.0) / 100) : raw;
  const bool fades = range == RangeType::Long ? distance < baseDistance : distance > baseDistance;
  return ScaleBias::Scaled(Clamp(fades ? -rounded : rounded, minValue, maxValue) + 1);
}

std::shared_ptr<AmmoItem> AmmoData::CreateItem() { return std::make_shared<AmmoItem>(this); }

TankAttributesChange AmmoData::CalculateChanges(float hitDistance) const {
  TankAttributesChange change;
  change._baseDamage = CalculateModifier(hitDistance);
  return change;
}

std::string AmmoData::SeenKey() const {
  return fmt::format("NewShells_{}_{}", DefinitionHost::Current().PublicGUID(), UniqueId());
}

bool AmmoData::NewShells() const {
  return !_addVersion.empty() && _addVersion == ZRV::Core::BuildInfo::AppVersion() &&
         !Service<Settings>().HasKey(SeenKey());
}

void AmmoData::SetNewShells(bool isNew) {
  if (isNew || !NewShells()) return;
  Service<Settings>().SetInt(SeenKey(), 0);
  Service<Settings>().Save();
}

void AmmoData::Overwrite(const JsonOverride& content) {
  // `_standard` decides the shell's id, and the catalogue has already listed the shell by that id.
  // So the server must not change it.
  Json fields = content.Content();
  fields.Remove("_standard");
  OverwriteDefinition(*this, fields);
}

std::string AmmoData::ToString() const {
  return FormatInvariant(
      "{0}, Name: {1}, DamageMultiplier: {2}, DistanceMultiplier: {3}, ArmorPenetration: {4}",
      DefinitionAsset::ToString(), Name(), _damageMultiplier, WriteJson(_distanceMultiplier),
      _armorPenetration);
}

void AmmoData::Check(ContentCheck& check) const {
  if (!_standard) IdentifiedDefinition::Check(check);
  check.Required("_title", _title);
  const bool isSpecial = !_standard && !_subWeaponStandard;
  check.AtLeast("_limit", Limit(), isSpecial ? 1 : 0);
  if (isSpecial) {
    check.Required("_useEffectDescription", _useEffectDescription);
    check.Required("_waysToObtainDescription", _waysToObtainDescription);
  }
  check.Within("_distanceMultiplier.minValue", _distanceMultiplier.minValue, -1,
               _distanceMultiplier.maxValue);
}

ClaimableList AmmoFactoryData::GetClaimables() const {
  if (!Ammo()) return {};
  return {std::make_shared<InventoryPack>(Ammo()->CreateItem(), Amount())};
}

int AmmoFactoryData::GetVersionValue() const {
  if (!_addVersion.contains('.')) return 0;
  double sum = 0;
  for (const std::string_view part : Split(_addVersion, '.'))
    sum += ParseNumber<int>(Trim(part)).value_or(0);
  return TruncateToInt(sum);
}

void AmmoFactoryData::Check(ContentCheck& check) const {
  check.Required("_ammo", Ammo());
  check.AtLeast("_amount", Amount(), 1);
}
