/*
 * Decides whether a campaign is running and which tokens a battle of a stage brings. TokensOf
 * joins the fixed reward of first place with what DrawnTokensOf picks from the stage's base
 * rewards. The amounts depend on nothing but the stage, the place and the seed, so two sides that
 * pass the same three get the same result.
 */
#include "metagame/records/events/pve.h"

#include "core/server_clock.h"

namespace HandlerResponses::Pve {

// The end is exclusive: at endDate itself the campaign is over. The clock is read once so that
// both comparisons see the same moment.
bool PveEvent::isActive() const {
  const DateTime now = ServerClock::Now();
  return now >= startDate && now < endDate;
}

Tokens DrawnTokensOf(const Stage& stage, int place, int randomSeed) {
  Tokens tokens;
  // First place looks for 3 stars, second for 2 and third for 1. A place without a matching entry
  // draws nothing.
  const auto drawn = std::ranges::find(stage.baseRewards, 4 - place, &BaseRewards::starNum);
  if (drawn == stage.baseRewards.end()) return tokens;
  for (const TokenReward& reward : drawn->reward.tokens) {
    // Both bounds can be reached: for 2 to 5 and seed 7 the span is 4, 7 % 4 is 3, and the amount
    // is 5. The std::max keeps the divisor at 1 or more, so a maximum below the minimum yields the
    // minimum instead of a division by zero.
    const int amount =
        reward.minToken + randomSeed % std::max(reward.maxToken - reward.minToken + 1, 1);
    if (amount > 0) tokens.emplace_back(reward.id, amount);
  }
  return tokens;
}

Tokens TokensOf(const Stage& stage, int place, int randomSeed) {
  Tokens tokens;
  // Merges repeated ids, so a token has one entry in the result: 3 from the fixed reward and 2
  // drawn become 5. DrawnTokensOf does not merge.
  const auto add = [&tokens](UniqueId id, int amount) {
    if (amount < 1) return;
    const auto known = std::ranges::find(tokens, id, &Tokens::value_type::first);
    if (known != tokens.end())
      known->second += amount;
    else
      tokens.emplace_back(id, amount);
  };
  // First place is the one that counts as three stars. Its fixed tokens are added before the drawn
  // ones and so lead the list.
  if (place == 1) {
    for (const TokenReward& reward : stage.fullStarRewards.tokens) add(reward.id, reward.amount);
  }
  for (const auto& [id, amount] : DrawnTokensOf(stage, place, randomSeed)) add(id, amount);
  return tokens;
}

}  // namespace HandlerResponses::Pve
