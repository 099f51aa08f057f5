#include "events/championship/claimed_rewards.h"

std::vector<HandlerResponses::ChestRewards> ClaimedRewards(
    const HandlerResponses::ChampionshipClaimResult& result) {
  const HandlerResponses::ChampionshipClaimedRewards& own = result.playerRewards;
  HandlerResponses::ChestRewards rest{.softCurrency = own.soft,
                                      .hardCurrency = own.hard,
                                      .score = own.score,
                                      .techTreePoints = own.techTreePoints,
                                      .tankShredCurrency = own.tankShredCurrency};
  for (const auto& [id, card] : own.powerUpCards) rest.cards[id] = card.amount;
  rest.specialPrizes.ammo = own.ammo;
  rest.specialPrizes.unlimitedEnergy = own.unlimitedEnergies;
  for (const auto& token : own.tokens)
    rest.specialPrizes.tokens.push_back({token.id, token.amount});
  for (const auto* customs : {&own.patterns, &own.decals}) {
    for (const UniqueId id : *customs) rest.specialPrizes.patternDecal.push_back({.id = id});
  }

  std::vector<HandlerResponses::ChestRewards> rewards = result.chestRewards;
  const bool isEmpty = rest.softCurrency + rest.hardCurrency + rest.score + rest.techTreePoints +
                               rest.tankShredCurrency ==
                           0 &&
                       rest.cards.empty() && rest.specialPrizes.ammo.empty() &&
                       rest.specialPrizes.unlimitedEnergy.empty() &&
                       rest.specialPrizes.tokens.empty() && rest.specialPrizes.patternDecal.empty();
  if (!isEmpty) rewards.push_back(std::move(rest));
  return rewards;
}
