/*
 * Narrows the catalogue to the tanks that suit a match, makes an item of one of them, and draws
 * its upgrades. Candidates come from the rank's tiers or else from `ForMatch`; the part level
 * functions differ just in the range they hand to `DrawPartLevel`. The draws here go through
 * `BattleRandom`, so their order affects what later draws yield.
 */
#include "battle/bots/bot_tanks.h"

#include "battle/battle_random.h"
#include "battle/session/tank_network_manager.h"
#include "core/random/random_picks.h"
#include "data/tanks/tank_item.h"

namespace BotTanks {
namespace {

// Filters a copy, so the catalogue itself keeps its tanks.
Candidates Where(auto passes) {
  Candidates found = Catalogue::Current().tanks.Items();
  std::erase_if(found, [&](const Def<TankData>& tank) { return !passes(*tank); });
  return found;
}

// The first rule that applies wins, so the order is a ranking: limits for beginners, then a
// contest's fixed tier, then the mode's tier, and last the tanks near the match's average.
Candidates ForMatch(const BotSetting& setting) {
  if (setting.easyBots && setting.config.onlyChaffeeBots)
    return Where(
        [](const TankData& tank) { return tank.UniqueId() == TankNetworkManager::chaffeeId; });
  if (setting.easyBots && Session().OfflineMode()) return {setting.playerTank};
  if (setting.IsContest() && setting.config.botsTier > 0)
    return OfTiers(std::array{setting.config.botsTier});
  if (const auto tier = setting.ModeTier()) return OfTiers(std::array{*tier});
  // An average of 4.5 admits tiers 4 and 5, and an average of 4 admits 3 to 5.
  return Where([&](const TankData& tank) {
    return setting.easyBots
               ? tank.Tier() == 1 && !tank.RequiresPremium()
               : std::abs(setting.averageTier - static_cast<float>(tank.Tier())) < 1.25f;
  });
}

}  // namespace

Candidates OfTiers(std::span<const int> tiers) {
  return Where([&](const TankData& tank) { return std::ranges::count(tiers, tank.Tier()) > 0; });
}

Candidates InitPossibleSpawnsBot(const BotSetting& setting, bool byRank) {
  if (byRank && setting.tierResult && !setting.IsContest() && !setting.ModeTier()) {
    // Tiers for which the catalogue has no tank must not leave the bot without one, so an empty
    // result falls through to the match's rules.
    if (Candidates found = OfTiers(setting.tierResult->Tiers); !found.empty()) return found;
  }
  return ForMatch(setting);
}

std::shared_ptr<TankItem> CreateAny(const Candidates& candidates) {
  const Def<TankData> tank = RandomElementUsing(candidates, BattleRandom::Current());
  if (!tank) Log::Warning("No bot is made: no tank fits this match");
  return tank ? tank->CreateItem() : nullptr;
}

// A draw of 0.5 with exponent 2 and 20 levels gives 0.25 * 20, which is level 5. An exponent above
// 1 favours low levels.
int DrawPartLevel(float min, float max, float exp, int partMaxLevel) {
  return RoundToInt(std::pow(BattleRandom::Current().Range(min, max), exp) *
                    static_cast<float>(partMaxLevel));
}

int GetDefaultPartLevel(const std::optional<BotSetting::TierResult>& tiers, float exp,
                        int partMaxLevel) {
  return DrawPartLevel(tiers ? tiers->Minf : 0, tiers ? tiers->Maxf : 1, exp, partMaxLevel);
}

int GetTeamMatchPartLevel(float exp, int partMaxLevel) {
  return DrawPartLevel(0.8f, 1, exp, partMaxLevel);
}

// The table holds the least share in tenths for tiers 1 to 9: tier 5 draws from 0.6 up, tier 6
// from 0.5. Beyond the table the tier itself sets it, so tier 10 draws from 0.9.
int GetBountyWarPartLevel(int tier, float exp, int partMaxLevel) {
  constexpr std::array kLeastTenths{3, 4, 5, 5, 6, 5, 6, 5, 6};
  const int tenths =
      tier >= 1 && tier <= std::ssize(kLeastTenths) ? kLeastTenths[tier - 1] : tier - 1;
  return DrawPartLevel(static_cast<float>(tenths) / 10, 1, exp, partMaxLevel);
}

// The first part's maximum stands for the whole tank, as `SetPartLevels` gives all parts one
// level.
int PartMaxLevel(const TankItem& tank) {
  return tank.PartsUpgrades().GetMaxLevel(kTankParts.front());
}

void SetPartLevels(TankItem& tank, int level) {
  for (const TankPartName part : kTankParts) tank.PartsUpgrades().Set(part, level);
}

void DrawTechSkill(TankItem& tank, float chance) {
  if (BattleRandom::Current().Value() > chance) return;
  std::vector<const TechTreeNode*> leaves = tank.TechTreeInfo().AllNodes().Items();
  // Keeps just the ends of the tree's branches; if it has none, the tank stays as it is.
  std::erase_if(leaves, std::not_fn(&TechTreeNode::IsLeaf));
  if (const TechTreeNode* leaf = RandomElementUsing(leaves, BattleRandom::Current()))
    tank.TechTreeState().InjectTechSkillNode(leaf->UniqueId());
}

}  // namespace BotTanks
