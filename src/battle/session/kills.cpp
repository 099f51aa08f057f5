// What a kill is worth. It runs inside the hit that caused it, on the side with authority.
#include "battle/modes/integral_loot_spawner.h"
#include "battle/modes/player_stats_controller.h"
#include "battle/modes/scores_math.h"
#include "battle/records/battle_profile.h"
#include "battle/scene/loot_spawner.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "data/tanks/tank_item.h"

using TankNetwork::KillEvent;

namespace {

TankNetwork::BattleStats& StatsOf(const TankController& tank) {
  return tank.UserProfile()->Stats();
}
int TierOf(const TankController& tank) { return tank.Tank()->Tier(); }

}  // namespace

void TankNetworkManager::TankCheckKill(TankController& target, const Hit& hit) {
  // The damage must have been applied to the target before this call, or a deadly hit would still
  // find it alive.
  if (hit.Damage < 1 || target.IsAlive()) return;
  TankController& killer = hit.Attacker();
  KillEvent event{{.whoId = killer.UserId(), .targetId = target.UserId()}};
  event.assistId = -1;
  // The exchange hands out the first kill once and clears the flag. A tank that kills itself uses
  // it up too, though it gets no score for it.
  event.firstKill = std::exchange(_matchFirstBlood, false);
  // Read before killer.Killed(target) at the end, so the score rests on the combo as it stood
  // before the tank is told of this kill.
  event.comboMultiplier = killer.ComboMultiplier();

  if (&killer != &target) ScoreKill(killer, target, hit, event);
  ++StatsOf(target).deaths;
  // Must be settled before the event copies the flag and before ScoreOneLifeModes counts who is
  // left.
  if (IsMode(GameMode::LastManStanding))
    target.SetDontRespawn(!target.UserProfile()->HasTankLeft());
  event.dontRespawn = target.DontRespawn();

  target.ServerRegisterUserKilled(killer, !IsBountyWarMode());
  // The assistant is read from the target, so this has to come before ClearAssists.
  if (&killer != &target) ScoreAssist(killer, target, event);
  target.ClearAssists();
  // The scoring stands on the left of && on purpose: it changes scores and must run even when the
  // hit's source allows no kill cam.
  event.killCam = ScoreOneLifeModes(killer, target) && hit.Source().AllowKillCam();
  DropLoot(killer, target, event.killCam);

  if (_offlineMode)
    OnKilled(event);
  else
    SendToAll(TankNetworkEvents::ServerKilled, event);
  killer.Killed(target);
}

void TankNetworkManager::ScoreKill(TankController& killer, TankController& victim, const Hit& hit,
                                   KillEvent& event) {
  TankNetwork::BattleStats& stats = StatsOf(killer);
  const bool lastManStanding = IsMode(GameMode::LastManStanding);
  const bool revenge = killer.WhoKilledMe() == victim.UserId();
  // One hit is enough for the whole energy: with a maximum of 100, a hit of 100 counts and one of
  // 99 doesn't.
  const bool oneShot = hit.Damage >= victim.MaxEnergy() && !lastManStanding;
  if (CountsScores()) {
    // The flags act as 0 or 1, so a bonus that wasn't earned adds nothing. In LastManStanding
    // oneShot is false, which leaves revenge as the only part.
    event.score = revenge * ScoresMath::Revenge + oneShot * ScoresMath::OneShotKill;
    if (!lastManStanding)
      event.score += ScoresMath::KillScore(event.firstKill, TierOf(victim)) +
                     ScoresMath::ComboScore(event.comboMultiplier);
  }
  // Clears the debt, so that the next kill of the same victim isn't a revenge again unless he has
  // struck back.
  if (revenge) killer.SetWhoKilledMe(-1);

  stats.hasFirstKill |= event.firstKill;
  // Counts the kills made during a combo, not the multiplier: a multiplier of 3 still adds 1.
  stats.combos += event.comboMultiplier > 0;
  stats.revengeKills += revenge;
  stats.oneShotKills += oneShot;
  stats.score += event.score;
  ++stats.kills;
  // DeathMatch is given the points of the kill, TeamMatch one point a kill whatever the score.
  UpdateServerTeamScore(GameMode::DeathMatch, killer.Team(), event.score);
  UpdateServerTeamScore(GameMode::TeamMatch, killer.Team(), 1);
}

void TankNetworkManager::ScoreAssist(TankController& killer, TankController& victim,
                                     KillEvent& event) {
  const Ref<TankController>& assistant = victim.Assisted();
  if (!assistant || IsMode(GameMode::LastManStanding)) return;
  event.assistId = assistant->UserId();
  // Half of the plain kill score, without the bonuses for first kill or combo.
  event.assistScore = CountsScores() ? ScoresMath::KillScore(false, TierOf(victim)) / 2 : 0;
  StatsOf(*assistant).score += event.assistScore;
  UpdateServerTeamScore(GameMode::DeathMatch, killer.Team(), event.assistScore);
}

bool TankNetworkManager::ScoreOneLifeModes(TankController& killer, TankController& victim) {
  // Without the controller no kill ends a round, so the caller gets no kill cam.
  if (!_playerStatsController) return false;
  if (const Client* client = FindClient(victim.UserId()))
    _playerStatsController->PlayerDied(*client);
  if (const Client* client = FindClient(killer.UserId()))
    _playerStatsController->PlayerKill(*client);

  auto tanks =
      ValidClients() | std::views::transform([](const ClientPtr& client) -> TankController& {
        return *client->TankController;
      });
  const auto count = [&](auto test) {
    return static_cast<int>(std::ranges::count_if(tanks, test));
  };
  // A tank that kills itself rewards nobody, but the callers below still find out whether the
  // round is over.
  const auto reward = [&](auto scoreFor) {
    if (&killer == &victim) return;
    for (const TankController& tank : tanks) StatsOf(tank).score += scoreFor(tank);
  };
  if (IsMode(GameMode::LastManStanding)) {
    // A dead tank that may respawn is still in the match. With two tanks alive, one dead but with
    // a tank in reserve and one out for good, left is 3 and only the two alive are rewarded.
    const int left =
        count([](const TankController& tank) { return tank.IsAlive() || !tank.DontRespawn(); });
    reward([&](const TankController& tank) {
      return tank.IsAlive() ? ScoresMath::LastManStandingSurviveScore(left, TierOf(victim)) : 0;
    });
    return left == 1;
  }
  if (IsMode(GameMode::HardcoreDeathMatch)) {
    // The victim is dead already, so zero means that nobody of his team is alive.
    const bool wipedOut = count([&](const TankController& tank) {
                            return tank.IsAlive() && tank.Team() == victim.Team();
                          }) == 0;
    // The whole team of the killer scores, its dead included. The victory part is multiplied by 0
    // until the last enemy falls, and then goes by the tier of each player's own tank.
    reward([&](const TankController& tank) {
      if (tank.Team() != killer.Team()) return 0;
      return ScoresMath::HardcoreDeathMatchKillScore(TierOf(victim)) +
             wipedOut * ScoresMath::HardcoreDeathMatchVictoryScore(TierOf(tank));
    });
    return wipedOut;
  }
  return false;
}

void TankNetworkManager::DropLoot(TankController& killer, TankController& victim, bool killCam) {
  const Vector3 toKiller = Normalized(killer.Position() - victim.Position());
  // The kill cam only holds back the ordinary loot. The booster and the points below are dropped
  // regardless.
  if (_lootSpawner && !killCam) _lootSpawner->SpawnLoot(victim.Position(), toKiller);
  if (!_integralLootSpawner) return;

  DropBooster(victim, toKiller);
  const IntegralLootData& rules = IntegralLootSpawner::Data();
  const int points = victim.Integral();
  // A victim at or below the limit keeps all his points.
  if (points <= rules.TotalIntegralMinLimit()) return;
  // The percentage is a fraction. At 0.3 a victim with 50 points, if that is above the limit,
  // drops 15 and keeps 35; the subtraction makes both parts add up to the old total whatever the
  // rounding.
  const int drop = RoundToInt(rules.KillDropPercentage() * static_cast<float>(points));
  victim.SetIntegral(points - drop);
  _integralLootSpawner->SpawnLoot(victim.Position(), toKiller, drop);
}

void TankNetworkManager::GiveKillScore(TankController& player) {
  TankNetwork::BattleStats& stats = StatsOf(player);
  // First blood is only looked at here, not used up. The combo count is raised first, so the score
  // goes by the new count.
  const int score = (_matchFirstBlood ? ScoresMath::KillScore(true, TierOf(player)) : 0) +
                    ScoresMath::ComboScore(++stats.combos);
  stats.score += score;
  UpdateServerTeamScore(GameMode::DeathMatch, player.Team(), score);
}
