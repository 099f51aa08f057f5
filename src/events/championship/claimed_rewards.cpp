/*
 * Repacks the player's own rewards from a claim result into the structure that holds a chest's
 * contents. The chests in the same result are not read here, so a caller has to handle those
 * itself.
 */
#include "events/championship/claimed_rewards.h"

HandlerResponses::ChestRewards RewardsBesideChests(
    const HandlerResponses::ChampionshipClaimResult& result) {
  const HandlerResponses::ChampionshipClaimedRewards& own = result.playerRewards;
  HandlerResponses::ChestRewards rewards{.softCurrency = own.soft,
                                         .hardCurrency = own.hard,
                                         .score = own.score,
                                         .techTreePoints = own.techTreePoints,
                                         .tankShredCurrency = own.tankShredCurrency};
  // The target is keyed by card id, so only the amount is taken over from each entry.
  for (const auto& [id, card] : own.powerUpCards) rewards.cards[id] = card.amount;
  rewards.specialPrizes.ammo = own.ammo;
  rewards.specialPrizes.unlimitedEnergy = own.unlimitedEnergies;
  for (const auto& token : own.tokens)
    rewards.specialPrizes.tokens.push_back({token.id, token.amount});
  // Patterns and decals end up in one list, patterns first. The loop runs over pointers so that
  // neither container is copied.
  for (const auto* customs : {&own.patterns, &own.decals}) {
    for (const UniqueId id : *customs) rewards.specialPrizes.patternDecal.push_back({.id = id});
  }
  return rewards;
}
