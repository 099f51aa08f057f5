/*
 * Collects in one object what the making of a bot depends on: the match's config, the player's
 * record and strongest tank, and the tiers and activity items from the catalogue. The members'
 * order matters, as `easyBots` is read from `playerTank`. Without tier data in the catalogue,
 * `tierResult` and both activity lists stay empty.
 */
#include "battle/bots/bot_setting.h"

#include "battle/battle_random.h"
#include "battle/session/tank_network_manager.h"
#include "data/modes/play_data.h"
#include "data/tanks/tank_item.h"
#include "data/tanks/ui_attributes.h"
#include "engine/base/strings.h"
#include "profile/profile.h"

namespace {

// An empty slot counts as INT_MIN and so loses to a real tank. If there are no slots, or all are
// empty, `EquippedTank()` decides.
Def<TankData> StrongestTank(const User::Profile& player) {
  const auto power = [](const std::shared_ptr<TankItem>& tank) {
    return tank ? UIAttributes::CurrentTankPower(tank->Mass(), *tank) : INT_MIN;
  };
  const auto strongest = std::ranges::max_element(player.EquippedTanks(), {}, power);
  const bool found = strongest != player.EquippedTanks().end() && *strongest;
  return (found ? *strongest : player.EquippedTank())->Data();
}

}  // namespace

BotSetting::BotSetting(const User::Profile& player, GameMode mode,
                       const TankNetwork::MatchInfo& match, Def<PlayData> play)
    : mode(mode),
      config(match.Config.value_or(TankNetwork::MatchConfig())),
      play(std::move(play)),
      playerBattles(player.Stats().Battles),
      playerTank(StrongestTank(player)),
      easyBots(playerTank->Tier() == 1),
      averageTier(Session().TankAverageTier()) {
  if (const Def<BotTierData>& tiers = Catalogue::Current().botTierData) {
    tierResult = tiers->GetTierBatas(player.Rank(), BattleRandom::Current());
    activityPatterns = tiers->GetActivityItemPatternIds(ModeId());
    activityDecals = tiers->GetActivityItemDecalIds(ModeId());
  }
}

// With a maximum of 5 and a minimum of 1, say, tier 3 gives 2 and tier 8 gives 1. Shares below 1
// shrink less under a smaller exponent, so higher tiers draw better parts.
float BotSetting::Exp(int tier) const {
  return std::max(config.botsUpgradesExpMax - static_cast<float>(tier), config.botsUpgradesExpMin);
}

std::optional<int> BotSetting::ModeTier() const {
  return play && play->Mode() ? play->Mode()->Tier() : std::nullopt;
}

UniqueId BotSetting::ModeId() const { return play ? play->ModeId() : UniqueId(); }

// Whole entries are compared, so id 12 is not found in "112,121".
bool ListsId(std::string_view list, UniqueId id) {
  return std::ranges::count(Split(list, ','), id.ToString()) > 0;
}
