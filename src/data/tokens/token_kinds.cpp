/*
 * Registers the kinds of token, and the channel definition, and holds the few bodies that are not
 * in the header.
 */
#include "data/tokens/token_kinds.h"

#include "core/definitions/definition_class.h"
#include "data/content_check.h"

REGISTER_DEFINITION(TankTokenData);
REGISTER_DEFINITION(RaffleTicketsData);
REGISTER_DEFINITION(IntegralTokenData);
REGISTER_DEFINITION(PartUpgradeDiscountCard);
REGISTER_DEFINITION(PartReduceWaitTimeCard);
REGISTER_DEFINITION(PartFinishUpgradeCard);
REGISTER_DEFINITION(ExperienceCard);
REGISTER_DEFINITION(CommanderFragmentData);
REGISTER_DEFINITION(CommanderMedalData);
REGISTER_DEFINITION(TankTokenChannelData);

void PartUpgradeDiscountCard::Check(ContentCheck& check) const {
  TokenData::Check(check);
  // A share, so 0.5 is half and 50 is out of range.
  check.Within("_discount", Discount(), 0, 1);
}

std::string CommanderFragmentData::Title() const {
  // Before `::` the lookup skips functions, so this is the enum and not the method `FragmentType`.
  const bool common = _roleFragmentType == FragmentType::CommanderCommonFragment;
  return common || !_commanderName ? TokenData::Title() : KeyTitle().GetLocalized(CommanderName());
}
