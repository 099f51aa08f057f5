/*
 * Puts whole bots together, either for the running session or for a mode and match given by the
 * caller. Both ways gather the settings, make a full set of tanks, name the bot and then add gear
 * and commanders. The exponent travels by reference through the making of the tanks and ends up in
 * the bot's `exp`. If the tanks can't be made, the result has a null profile.
 */
#include "battle/bots/bot_rules.h"

#include "battle/bots/bot_customs.h"
#include "battle/bots/bot_tanks.h"
#include "battle/records/battle_profile.h"
#include "battle/session/tank_network_manager.h"
#include "data/tanks/tank_clone.h"
#include "data/tanks/tank_item.h"

using namespace BotCustoms;
using namespace BotProfiles;
using namespace BotTanks;

namespace {

using TankNetwork::MatchBotConfig;

// Makes one tank for each slot, or none at all if one of them can't be made. `exp` becomes the
// exponent of the last tank.
Tanks MakeTanks(const BotSetting& setting, float& exp, auto create, auto fit) {
  Tanks tanks;
  for (size_t slot = 0; slot < User::Profile::EquippedTanksCount; ++slot) {
    const std::shared_ptr<TankItem> tank = create(slot);
    if (!tank) return {};
    // Has to precede `fit`, because some of the callbacks read this same `exp` by reference for
    // the tank at hand.
    exp = setting.Exp(tank->Tier());
    fit(*tank);
    // Comes last, so a beginner's fixed tank is not upgraded or decorated by `fit`. `exp` still
    // belongs to the tank it replaces.
    tanks.push_back(PreBattle7BotInfo(tank, setting.playerBattles));
  }
  return tanks;
}

// In the bounty war a bot mirrors the player's troop.
Candidates TroopOf(const User::Profile& player) {
  Candidates troop;
  for (const auto& tank : player.EquippedTanks()) {
    // Gaps close up: a troop of A, an empty slot and B becomes A, B, so B moves to slot 1 and slot
    // 2 is left to `CreateAny`.
    if (const auto data = tank ? Catalogue::Current().tanks.Get(IdOf(tank->Data())) : nullptr)
      troop.push_back(data);
  }
  return troop;
}

void Upgrade(TankItem& tank, const BotSetting& setting) {
  const float exp = setting.Exp(tank.Tier());
  const int most = PartMaxLevel(tank);
  if (setting.mode == GameMode::BountyWarMatch) {
    SetPartLevels(tank, GetBountyWarPartLevel(tank.Tier(), exp, most));
    // Set after the general levels, so that they can't overwrite it.
    tank.PartsUpgrades().Set(TankPartName::AccessoryWeapon, INT_MAX);
  } else if (setting.mode == GameMode::TeamMatch) {
    SetPartLevels(tank, GetTeamMatchPartLevel(exp, most));
  } else {
    SetPartLevels(tank, GetDefaultPartLevel(setting.tierResult, exp, most));
  }
  DrawTechSkill(tank, setting.config.botsSkillChance);
}

Tanks MakeStageTanks(const BotSetting& setting, const MatchBotConfig& stage, float& exp) {
  const Candidates candidates = OfTiers(std::array{stage.tier});
  const auto fit = [&](TankItem& tank) {
    // Without a level range the tank keeps the levels it was created with; of several ranges the
    // first counts.
    if (!stage.botTier.empty())
      SetPartLevels(tank, DrawPartLevel(stage.botTier[0].minf, stage.botTier[0].maxf, exp,
                                        PartMaxLevel(tank)));
    PveDecorate(tank, stage.decorate);
  };
  return MakeTanks(setting, exp, [&](size_t) { return CreateAny(candidates); }, fit);
}

Tanks MakeMatchTanks(const BotSetting& setting, const User::Profile& player, float& exp) {
  const bool online = !Session().OfflineMode(), bounty = setting.mode == GameMode::BountyWarMatch;
  Candidates candidates = bounty ? TroopOf(player) : Candidates();
  // Also serves a bounty war in which no tank of the player's troop is found in the catalogue.
  if (candidates.empty()) candidates = InitPossibleSpawnsBot(setting, online && !bounty);

  const auto create = [&](size_t slot) {
    // The bounty war copies the troop slot by slot and draws from it once it runs out.
    return bounty && slot < candidates.size() ? Utils::CloneTankData(candidates[slot])
                                              : CreateAny(candidates);
  };
  const auto fit = [&](TankItem& tank) {
    if (!setting.easyBots) Upgrade(tank, setting);
    // Offline bots can get a drone, but neither decal nor pattern.
    if (online) {
      AddBotDecalRules(tank, setting, Fallback::For(setting, setting.config.shouldEquipDecal));
      AddBotPatternRules(tank, setting, Fallback::For(setting, setting.config.shouldEquipPattern));
    }
    AddBotDroneRules(tank, setting.mode);
  };
  return MakeTanks(setting, exp, create, fit);
}

Ranks RanksFor(GameMode mode, const Tanks& tanks) {
  if (mode == GameMode::BountyWarMatch) return Catalogue::Current().botRandomRanks;
  return mode == GameMode::LastManStanding ? Ranks() : GetRandomRankData(tanks);
}

}  // namespace

NewBot MakeMatchBot(const User::Profile& firstPlayer) {
  Log::Debug("_tankPatternsCount:{},________tankDecalsCount:{}",
             Catalogue::Current().tankPatterns.Count(), Catalogue::Current().tankDecals.Count());
  const TankNetworkManager& session = Session();
  const GameMode mode = session.GameRules() ? session.GameRules()->Mode() : GameMode::FreeForAll;
  const TankNetwork::MatchInfo match = session.MatchInfo().value_or(TankNetwork::MatchInfo());
  const MatchBotConfig stage = match.BotConfig.value_or(MatchBotConfig());
  const BotSetting setting(firstPlayer, mode, match, session.PlayData());

  float exp = 0;
  const Tanks tanks = session.IsPveMode() ? MakeStageTanks(setting, stage, exp)
                                          : MakeMatchTanks(setting, firstPlayer, exp);
  // Returning here keeps the code below, such as `GetRandomRankData`, from meeting an empty list.
  if (tanks.empty()) return {};
  const GameTeam team = !session.IsTeams()           ? GameTeam::None
                        : session.AutoBalanceTeams() ? GameTeam::B
                                                     : GameTeam::A;
  NewBot bot = session.OfflineMode() ? NameOffline(setting, team, tanks)
                                     : NameOnline(setting, team, tanks, RanksFor(mode, tanks));
  bot.exp = exp;

  TankNetwork::BattleProfile& profile = *bot.profile;
  if (setting.AllowsGear()) {
    // Only the bounty war limits the cards to the configured list.
    DealCards(profile, setting, session.IsBountyWarMode());
    DealAmmo(profile, setting.config);
  }
  // Commanders by rank need the rank of the profile that the naming has made, so this can't move
  // up.
  if (session.IsBountyWarMode())
    profile.InitEmptyEquipTechs();
  else
    SetCommanders(profile, session.IsPveMode() ? PveAddCommander(stage.decorate.commander)
                                               : CommandersOfRank(profile.Rank()));
  return bot;
}

NewBot BaseBotNetworkRule::CreateBattleProfile(const User::Profile& firstPlayer, GameMode mode,
                                               const TankNetwork::MatchInfo& match) const {
  BotSetting setting(firstPlayer, mode, match, TankNetworkManager::GetPlayData(match.PlayDataId));
  // Cleared before `Fallback::For` reads the configuration, so its pick is even only when it is
  // also limited to the list.
  setting.config.isChampionship = setting.config.isChallenge = false;
  const Candidates candidates = InitPossibleSpawnsBot(setting, true);

  float exp = 0;
  const auto fit = [&](TankItem& tank) {
    if (!setting.easyBots) {
      // `exp` already holds the exponent for this tank, since `MakeTanks` assigns it before
      // calling `fit`.
      SetPartLevels(tank, GetDefaultPartLevel(setting.tierResult, exp, PartMaxLevel(tank)));
      DrawTechSkill(tank, setting.config.botsSkillChance);
    }
    // `true` limits a decal from the catalogue to the configured list, whatever `shouldEquipDecal`
    // says.
    AddBotDecalRules(tank, setting, Fallback::For(setting, true));
    AddBotPatternRules(tank, setting, Fallback::For(setting, setting.config.shouldEquipPattern));
    AddBotDroneRules(tank, mode);
  };
  const Tanks tanks = MakeTanks(setting, exp, [&](size_t) { return CreateAny(candidates); }, fit);
  if (tanks.empty()) return {};

  NewBot bot = NameOnline(setting, GameTeam::None, tanks, GetRandomRankData(tanks));
  bot.exp = exp;
  // Unlike in `MakeMatchBot`, no ammo is dealt.
  if (setting.AllowsGear()) DealCards(*bot.profile, setting, false);
  SetCommanders(*bot.profile, CommandersOfRank(bot.profile->Rank()));
  return bot;
}

const BaseBotNetworkRule& BotFactoryManager::GetAddBotRule(GameMode mode) {
  // Both rules are static, so the returned reference stays valid after the call.
  static const BaseBotNetworkRule kDefault;
  static const PVEAddBot kPve;
  return mode == kPve.ConfigMode() ? kPve : kDefault;
}
