// What a bot's tank wears. Where a table, a definition or a candidate is missing, it stays as it
// is.
#pragma once

#include "battle/bots/bot_setting.h"

namespace BotCustoms {

using BotWeight = TankNetwork::MatchBotConfig::BotWeight;

// How a decal or pattern is taken from the catalogue when the mode has no table.
struct Fallback {
  // The configuration's wish, and the contests of the high tiers.
  static Fallback For(const BotSetting& setting, bool shouldEquip);

  bool listedOnly;
  bool evenly;  // Else the cheap ones of the low ranks are much likelier.
};

// Both first draw against the configuration's chance.
void AddBotDecalRules(TankItem& tank, const BotSetting& setting, Fallback fallback);
void AddBotPatternRules(TankItem& tank, const BotSetting& setting, Fallback fallback);
void AddBotDroneRules(TankItem& tank, GameMode mode);

// An entry that stands for the activity gives one of its ids, or none without any.
std::optional<BotWeight> PveBotWeight(std::span<const BotWeight> weights,
                                      std::span<const UniqueId> activity = {});
void PveDecorate(TankItem& tank, const TankNetwork::MatchBotConfig::BotDecorate& decorate);

// In his first seven battles a player meets fixed, plain tanks in place of this one.
std::shared_ptr<TankItem> PreBattle7BotInfo(std::shared_ptr<TankItem> tank, int playerBattles);

}  // namespace BotCustoms
