// The decorations of a bot's tank. Where a table, a definition or a candidate is missing, the tank
// stays as it is.
#pragma once

#include "battle/bots/bot_setting.h"

namespace BotCustoms {

using BotWeight = TankNetwork::MatchBotConfig::BotWeight;

// How a decal or pattern is taken from the catalogue when the mode has no table.
struct Fallback {
  // Combines what the configuration asks for with the rules for championships and challenges of
  // high tiers.
  static Fallback For(const BotSetting& setting, bool shouldEquip);

  bool listedOnly;
  bool evenly;  // If false, cheap items of low ranks are much likelier.
};

// The first two decorate the tank only with the probability that the configuration gives.
void AddBotDecalRules(TankItem& tank, const BotSetting& setting, Fallback fallback);
void AddBotPatternRules(TankItem& tank, const BotSetting& setting, Fallback fallback);
void AddBotDroneRules(TankItem& tank, GameMode mode);

// Draws an entry by weight. An entry that stands for the activity's items yields one of the ids in
// `activity`, or nothing if there are none.
std::optional<BotWeight> PveBotWeight(std::span<const BotWeight> weights,
                                      std::span<const UniqueId> activity = {});
void PveDecorate(TankItem& tank, const TankNetwork::MatchBotConfig::BotDecorate& decorate);

// A player's first seven battles have bots with fixed, plain tanks. Returns such a tank in place of
// `tank`.
std::shared_ptr<TankItem> PreBattle7BotInfo(std::shared_ptr<TankItem> tank, int playerBattles);

}  // namespace BotCustoms
