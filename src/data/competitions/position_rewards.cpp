/*
 * Registers the reward types, checks position ranges and writes a tier's token amounts as text.
 */
#include "data/competitions/position_rewards.h"

#include "core/definitions/definition_class.h"
#include "data/content_check.h"

REGISTER_DEFINITION(TournamentRewardData);
REGISTER_DEFINITION(TeamRewardData);
REGISTER_DEFINITION(TeamTierData);

void PositionRangeData::Check(ContentCheck& check) const {
  IdentifiedDefinition::Check(check);
  // A range of a single position, such as 3 to 3, passes.
  check.AtLeast("_toPosition", ToPosition(), FromPosition());
}

std::string TeamTierData::ToString() const {
  if (Rewards().empty()) return "0-0";
  // Only the first token of a reward counts, and a reward without tokens gives 0.
  const auto tokens = [](const LocalAnnex& reward) {
    return reward.tokens.empty() ? 0 : reward.tokens.front().amount;
  };
  return fmt::format("{}-{}", tokens(Rewards().back()), tokens(Rewards().front()));
}
