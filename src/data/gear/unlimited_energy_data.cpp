/*
 * Makes the items of the unlimited energy definition, checks its data and prints an item. The
 * check runs the base class's first, so a missing id is reported too.
 */
#include "data/gear/unlimited_energy_data.h"

#include "core/definitions/definition_class.h"
#include "data/content_check.h"

REGISTER_DEFINITION(UnlimitedEnergyData);

std::shared_ptr<UnlimitedEnergyItem> UnlimitedEnergyData::CreateItem() {
  return std::make_shared<UnlimitedEnergyItem>(this);
}

void UnlimitedEnergyData::Check(ContentCheck& check) const {
  IdentifiedDefinition::Check(check);
  check.Above("_duration", Duration().TotalSeconds(), 0);
}

std::string UnlimitedEnergyItem::ToString() const {
  return fmt::format("{} (UnlimitedEnergyItem) [Duration={}h]", Title(), Duration().TotalHours());
}
