#include "metagame/records/events/pve.h"

#include "core/server_clock.h"

namespace HandlerResponses::Pve {

bool PveEvent::isActive() const {
  const DateTime now = ServerClock::Now();
  return now >= startDate && now < endDate;
}

std::vector<std::pair<UniqueId, int>> TokensOf(const Stage& stage, int place, int randomSeed) {
  std::vector<std::pair<UniqueId, int>> tokens;
  const auto add = [&tokens](UniqueId id, int amount) {
    if (amount < 1) return;
    const auto known = std::ranges::find(tokens, id, &std::pair<UniqueId, int>::first);
    if (known != tokens.end())
      known->second += amount;
    else
      tokens.emplace_back(id, amount);
  };
  if (place == 1) {
    for (const TokenReward& reward : stage.fullStarRewards.tokens) add(reward.id, reward.amount);
  }
  const auto drawn = std::ranges::find(stage.baseRewards, 4 - place, &BaseRewards::starNum);
  if (drawn == stage.baseRewards.end()) return tokens;
  for (const TokenReward& reward : drawn->reward.tokens)
    add(reward.id,
        reward.minToken + randomSeed % std::max(reward.maxToken - reward.minToken + 1, 1));
  return tokens;
}

}  // namespace HandlerResponses::Pve
