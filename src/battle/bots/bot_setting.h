#pragma once

#include "battle/fwd.h"
#include "battle/records/match_info.h"
#include "data/bots/bot_tier_data.h"
#include "profile/fwd.h"

// What a new bot is made to fit: the match, and the player whose arrival started it.
struct BotSetting {
  using TierResult = BotTierData::RankAreaData::RandomTierResult;
  static constexpr int kBeginnersBattles = 7;

  // The player must have a tank. The constructor draws the tiers that suit his rank.
  BotSetting(const User::Profile& player, GameMode mode, const TankNetwork::MatchInfo& match,
             Def<PlayData> play);

  // The exponent with which part levels and difficulty are drawn for a tank of this tier.
  float Exp(int tier) const;
  // The tier that the mode prescribes, if any.
  std::optional<int> ModeTier() const;
  UniqueId ModeId() const;
  bool IsContest() const { return config.isChampionship || config.isChallenge; }
  bool AllowsGear() const { return !easyBots && playerBattles >= kBeginnersBattles; }

  GameMode mode;
  TankNetwork::MatchConfig config;
  Def<PlayData> play;
  int playerBattles;
  Def<TankData> playerTank;  // The player's strongest.
  bool easyBots;             // True if `playerTank` is of tier 1.
  float averageTier;
  std::optional<TierResult> tierResult;
  std::vector<UniqueId> activityPatterns, activityDecals;
};

// Whether `list`, ids separated by commas, contains `id`.
bool ListsId(std::string_view list, UniqueId id);
