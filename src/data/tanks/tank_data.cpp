/*
 * Makes items from a tank's definition, decides whether the tank or its accessory weapon is marked
 * as new, and checks the configured values.
 */
#include "data/tanks/tank_data.h"

#include "core/definitions/definition_class.h"
#include "core/device/build_info.h"
#include "core/utils/versions.h"
#include "data/content_check.h"
#include "data/definition_host.h"
#include "data/tanks/tank_item.h"

REGISTER_DEFINITION(TankData);

std::shared_ptr<TankItem> TankData::CreateItem() { return std::make_shared<TankItem>(this); }

// An empty version means that the tank is never marked, and having seen the tank ends the mark.
bool TankData::IsThisVersionNewAdd() const {
  return !versionAdditionForTank.empty() &&
         Utils::CheckAddVersion(versionAdditionForTank, ZRV::Core::BuildInfo::AppVersion()) >= 0 &&
         !DefinitionHost::Current().HasSeenTank(UniqueId());
}

// The version must match the app's exactly, so the mark goes away with the next version, seen or
// not.
bool TankData::HasNewRedPointForAccessoryWeapon() const {
  return !versionAdditionForAccessoryWeapon.empty() &&
         versionAdditionForAccessoryWeapon == ZRV::Core::BuildInfo::AppVersion();
}

void TankData::Check(ContentCheck& check) const {
  IdentifiedDefinition::Check(check);
  check.Required("_title", _title);
  check.Required("_templateAssetId", !_templateAssetId.IsEmpty());
  check.Within("_tier", Tier(), 1, 7);
  // `MaxSpeed` divides by the mass.
  check.Above("_mass", _mass, 0);
  check.Record("_storeInfo", BaseStoreInfo());
  check.Record("_baseAttributes", BaseAttributes());
  check.Record("_parts", _parts);
  check.Record("_techTree", _techTree);
}
