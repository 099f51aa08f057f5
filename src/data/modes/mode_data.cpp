/*
 * Works out the energy that a battle costs this player, and checks that a mode has a title and
 * numbers in range.
 */
#include "data/modes/mode_data.h"

#include "core/definitions/definition_class.h"
#include "data/content_check.h"
#include "data/definition_host.h"

REGISTER_DEFINITION(ModeData);

int ModeData::EnergyCost() const {
  const DefinitionHost& host = DefinitionHost::Current();
  const int cost = _energyCost;
  // The discount is capped at the cost: a cost of 5 with a discount of 2 gives 3, and with a
  // discount of 8 gives 0.
  return host.HasVip() ? cost - std::min(cost, host.EnergyDiscountPerBattle()) : cost;
}

void ModeData::Check(ContentCheck& check) const {
  IdentifiedDefinition::Check(check);
  check.Required("_title", _title);
  check.AtLeast("_maxPlayers", _maxPlayers, 1);
  // Read directly, because `EnergyCost` would take off a VIP's discount.
  check.AtLeast("_energyCost", _energyCost.Get(), 0);
  check.AtLeast("_hardCurrency", HardCurrency(), 0);
  check.Above("_rules._battleTimeSeconds", BattleTimeSeconds(), 0);
  check.AtLeast("_rules._waitTimeSeconds", WaitTimeSeconds(), 0);
}
