// Makes the report of one player's match for the metagame server.
#include "battle/battle_host.h"
#include "battle/records/battle_profile.h"
#include "battle/records/match_end_info.h"
#include "battle/session/match/match_standing.h"
#include "battle/session/tank_network_manager.h"
#include "data/gear/power_up_card_data.h"
#include "data/modes/offline_limits.h"
#include "data/modes/play_data.h"

using namespace TankNetwork;

namespace {

// A negative count is taken as 0. With 3 items and a league that pays 10 for each, the result is
// 30.
int ScoreOfPickUps(const BattleProfile& card) {
  return std::max(card.Stats().GetCollected(MapItemType::ScoreItem), 0) *
         card.Profile().League()->RewardDropScore();
}

// Counts uses, not different cards: one card played twice adds 2. A card id that is not found adds
// nothing.
int CardsUsed(const BattleStats& stats, PowerUpCardData::Rarity rarity) {
  return static_cast<int>(
      std::ranges::count_if(stats.consumedCards, [rarity](const BattleStats::PowerUpCard& used) {
        const auto card = TankNetworkManager::PowerUpCards().Get(used.cardId);
        return card && card->CardRarity() == rarity;
      }));
}

void AddDeeds(MatchEndUserInfo& info, const BattleProfile& card) {
  const BattleStats& stats = card.Stats();
  // The score without its share from pick-ups: a score of 250 with 30 from items gives 220.
  info.KillsScore = stats.score - ScoreOfPickUps(card);
  info.ShotsFired = stats.Shots();
  info.ShotsHit = stats.Hits();
  info.DistanceDriven = RoundToInt(stats.distanceDriven);
  info.SoftPacks = stats.GetCollected(MapItemType::SoftCurrencyItem);
  info.HardPacks = stats.GetCollected(MapItemType::HardCurrencyItem);
  info.ScorePacks = stats.GetCollected(MapItemType::ScoreItem);
  info.GasPacks = stats.GetCollected(MapItemType::GasItem);
  info.DropsTotal = stats.TotalPacks();
  info.CommonPowerupsUsed = CardsUsed(stats, PowerUpCardData::Rarity::Common);
  info.RarePowerupsUsed = CardsUsed(stats, PowerUpCardData::Rarity::Rare);
  // Golden cards have no counter of their own. They count as legendary ones, so that missions
  // include them.
  info.EpicPowerupsUsed = CardsUsed(stats, PowerUpCardData::Rarity::Legendary) +
                          CardsUsed(stats, PowerUpCardData::Rarity::GoldenLegend);
  info.HasFirstKill = stats.hasFirstKill;
  info.DamageInflicted = stats.damageInflicted;
  info.HitsAtEnemyRear = stats.backHits;
  info.MaxComboMultiplier = stats.maxComboMultiplier;
}

auto PlayerInfo(const TankNetworkManager& session, const BattleProfile& card,
                const MatchStanding& standing, int teamMatchRank) {
  const auto info = std::make_shared<MatchEndUserInfo>();
  const ModeData& mode = *session.PlayData()->Mode();
  AddDeeds(*info, card);
  info->Victory = standing.HasWon(card);
  info->FFABattlePlayed = !session.IsTeams();
  info->SquadBattlePlayed = session.IsTeamMatchMode();
  // A squad match is not reported as a team battle too. The conquest flag is set independently of
  // these.
  info->TeamBattlePlayed = session.IsTeams() && !info->SquadBattlePlayed;
  info->ConquestBattlePlayed = session.IsMode(GameMode::Conquest);
  // This tells whether the standing earns a chest, not whether one was handed out. Offline it is
  // false, and so is the tournament win that is derived from it.
  info->GainedChest = !session.OfflineMode() && standing.EarnsChest(card);
  info->Tournament = session.Tournament();
  info->WinTournamentBattle = info->Tournament && info->GainedChest;
  info->ClanWarSyncBattle = mode.ClanWarSyncBattle();
  if (info->SquadBattlePlayed) {
    // -1 marks a mode without a tier.
    info->Tier = mode.Tier().value_or(-1);
    info->SquadRank = teamMatchRank;
  }
  if (const PlayerScore* score = standing.ScoreOf(card.PlayerId()))
    info->Integral = score->integral;
  // Making the report has a side effect here: each call for a second or third place in a
  // free-for-all adds to the host's count, so make one report for each player and match.
  if (session.IsMode(GameMode::FreeForAll) && standing.IsSecondOrThird(card.PlayerId()))
    BattleHost::Current().AddNoviceRewardTotalBattles();
  return info;
}

auto BotInfo(const BattleProfile& card) {
  const auto info = std::make_shared<MatchEndBotInfo>();
  info->FlagId = IdOf(card.CountryFlag());
  info->RankId = IdOf(card.Rank());
  info->Nickname = card.Nickname();
  info->ClanName = card.ClanName();
  return info;
}

}  // namespace

// The type of the report depends on `isBot`; the fields below are common to both. `rank` counts
// from 1, unlike the indexes of the standing.
std::shared_ptr<MatchEndBattleHistoryInfo> TankNetworkManager::GenerateUserInfo(
    UniqueId userId, const BattleProfile& card, bool isBot, int rank, const MatchStanding& standing,
    int teamMatchRank) const {
  std::shared_ptr<MatchEndBattleHistoryInfo> info;
  if (isBot)
    info = BotInfo(card);
  else
    info = PlayerInfo(*this, card, standing, teamMatchRank);

  const PlayerScore* score = standing.ScoreOf(card.PlayerId());
  info->IsBot = isBot;
  info->UserId = userId;
  info->UserPublicId = card.PublicId();
  info->BattlefieldRank = rank;
  info->Kills = card.Stats().kills;
  info->Deaths = card.Stats().deaths;
  // A points war reports the integral from the final scores. A player missing there falls back to
  // the card's score.
  info->BattleHistoryScore = score && IsIntegralWarMode() ? score->integral : card.Stats().score;
  info->SkillId = IdOf(card.EquippedTechSkill());
  // Without teams, `None` is reported, whatever team the card holds.
  info->Team = std::to_underlying(IsTeams() ? card.Team() : GameTeam::None);
  info->CommanderId = _matchInfo->CommanderId;
  info->StageId = _matchInfo->CommanderStageId;
  return info;
}

// Limits the card in place, so it must run before anything is derived from the card. The kills are
// lost here; Settle keeps them for the results.
void TankNetworkManager::ClampOfflineBattleResult(BattleProfile& card) {
  using Limits = OfflineLimits;
  BattleStats& stats = card.Stats();
  // Must be computed before the packs are clamped, since ScoreOfPickUps reads their counts. Say an
  // item pays 10 and the limit is 5 items: a score of 200 with 8 items has 120 from fighting, and
  // ends as 120 + 50 = 170, if 120 is within the highest score.
  const int fought =
      Clamp(std::max(stats.score, 0) - ScoreOfPickUps(card), 0, Limits::kHighestScore);
  for (auto& [type, count] : stats.collectedPacks) count = Clamp(count, 0, Limits::kMostPickUps);
  stats.deaths = Clamp(stats.deaths, 0, Limits::kMostDeaths);
  stats.kills = 0;
  stats.score = fought + ScoreOfPickUps(card);
}
