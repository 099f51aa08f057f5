// Which tanks a bot drives, and how far they are upgraded.
#pragma once

#include "battle/bots/bot_setting.h"

namespace BotTanks {

using Candidates = std::vector<Def<TankData>>;

Candidates OfTiers(std::span<const int> tiers);
// The tanks that a bot may get. If `byRank` and the mode allow it, they have the tiers drawn for
// the player's rank. Otherwise, or if there are none, the match and its present tanks decide.
Candidates InitPossibleSpawnsBot(const BotSetting& setting, bool byRank);
// Null without candidates.
std::shared_ptr<TankItem> CreateAny(const Candidates& candidates);

// A draw from `min` to `max`, raised to `exp`, as a share of `partMaxLevel`.
int DrawPartLevel(float min, float max, float exp, int partMaxLevel);
int GetDefaultPartLevel(const std::optional<BotSetting::TierResult>& tiers, float exp,
                        int partMaxLevel);
int GetTeamMatchPartLevel(float exp, int partMaxLevel);
int GetBountyWarPartLevel(int tier, float exp, int partMaxLevel);
int PartMaxLevel(const TankItem& tank);
void SetPartLevels(TankItem& tank, int level);

void DrawTechSkill(TankItem& tank, float chance);

}  // namespace BotTanks
