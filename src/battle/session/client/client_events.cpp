// The handlers of events that the side with authority reports. A message about a tank that this
// client doesn't have is ignored.
#include "battle/battle_host.h"
#include "battle/cameras/new_kill_cam.h"
#include "battle/hud.h"
#include "battle/modes/integral_loot_spawner.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "data/missions/new_mission_data.h"

using TankNetwork::KillEvent;
using TankNetwork::WorldEvent;

namespace {

// The first rule that fits wins: a bounty war hides all other kinds, and a first kill outranks a
// revenge, which outranks the streak.
KillAccolades AccoladeOf(const KillEvent& event, bool revenge, bool bountyWar) {
  using enum KillAccolades;
  constexpr std::array kByStreak{OneKill,  DoubleKill, TripleKill, QuadKill,
                                 FiveKill, SixKill,    SevenKill,  MultiKill};
  if (bountyWar) return DynamicKill;
  if (event.firstKill) return FirstKill;
  if (revenge) return Revenge;
  // A multiplier of 0 gives `OneKill`, 1 gives `DoubleKill`, and anything from 7 up gives
  // `MultiKill`. Negative values must be sorted out first, since `size_t` can't hold them.
  return event.comboMultiplier < 0
             ? Score
             : kByStreak[std::min<size_t>(event.comboMultiplier, kByStreak.size() - 1)];
}

// Counts the kill for the missions, settles an open revenge and shows the accolade. The result
// tells `OnKilled` whether an accolade was shown: `Score` means none.
KillAccolades CelebrateKill(const TankNetworkManager& session, TankController& killer,
                            const KillEvent& event) {
  // The multiplier counts from 0, so a value of 2 is a streak of 3.
  const int streak = TruncateToInt(event.comboMultiplier + 1.0);
  BattleHost& host = BattleHost::Current();
  host.UpDateNewMissionProgress(NewMissionType::NEWKILLTANK, 0);
  if (session.IsIntegralWarMode())
    host.RefreshIntegralMission(HandlerResponses::IntegralMissionType::integralWarKillTank, 1);
  host.UpDateNewMissionProgress(NewMissionType::NEWCONTINUOUSKILLING, streak);

  // Must be read before the mark is cleared. Clearing it makes one death good for one revenge
  // only.
  const bool revenge = killer.WhoKilledMe() == event.targetId;
  if (revenge) {
    killer.SetWhoKilledMe(-1);
    if (!session.IsBountyWarMode()) Hud().SetRevengeHUD(nullptr);
    Hud().SetEnergyBarsRevengeIcon(-1);
  }
  const KillAccolades accolade = AccoladeOf(event, revenge, session.IsBountyWarMode());
  if (accolade != KillAccolades::Score)
    Hud().ShowAccolade(accolade, event.score, "killScore", streak);
  return accolade;
}

}  // namespace

// The killer and the victim must both be known here, but the assistant may be null.
void TankNetworkManager::OnKilled(const KillEvent& event) {
  TankController* killer = TankControllerFromId(event.whoId);
  TankController* victim = TankControllerFromId(event.targetId);
  TankController* assistant = TankControllerFromId(event.assistId);
  if (event.type != WorldEvent::Type::TankKilled || !killer || !victim) return;

  KillAccolades accolade = KillAccolades::Score;
  // A tank that has killed itself earns no accolade and offers no revenge, yet its death is
  // carried out below like any other.
  const bool killedItself = killer == victim;
  if (killer->IsOwnTank() && !killedItself) {
    accolade = CelebrateKill(*this, *killer, event);
  } else if (victim->IsLocalPlayer() && !killedItself) {
    // A victim who won't respawn can't take revenge, so null is passed instead of the killer.
    if (!IsBountyWarMode()) Hud().SetRevengeHUD(event.dontRespawn ? nullptr : killer);
    Hud().SetEnergyBarsRevengeIcon(killer->UserId());
  }
  // Set before `ClientKilled`, so that the flag already holds when the death is handled.
  victim->SetDontRespawn(event.dontRespawn);
  victim->ClientKilled(killer, event.killCam, !IsBountyWarMode());
  if (event.killCam) StartKillCam(*killer, *victim);

  // `accolade` is still `Score` if no accolade was shown for the kill itself, so an assist never
  // follows one for the same event.
  if (assistant && assistant->IsOwnTank() && accolade == KillAccolades::Score && !IsBountyWarMode())
    Hud().ShowAccolade(KillAccolades::Assist, event.assistScore, "assistScore", 0);
  if (IsIntegralWarMode()) Hud().ShowIntegralState(victim->UserId(), false, victim->IsOwnTank());
  Hud().BattleLogKilled(*killer, *victim, assistant);
}

void TankNetworkManager::StartKillCam(TankController& killer, TankController& victim) {
  auto* killCam = World::Current().FindFirst<NewKillCam>();
  // Without a kill cam in the scene the victim explodes at once. Otherwise the scene is handed to
  // the cam and no explosion is started here.
  killCam ? killCam->ShowKill(killer, victim) : victim.Explode();
}

void TankNetworkManager::OnSpawnIntegralLoot(const WorldEvent& event) {
  // The spawner is looked up on first need and kept. If the scene has none, the next event looks
  // again, and until then only the HUD reacts.
  if (!_integralLootSpawner)
    _integralLootSpawner = World::Current().FindFirst<IntegralLootSpawner>();
  if (event.type == WorldEvent::Type::SpawnSpecialIntegralLoot) {
    // For special loot the HUD is told of the start and the end alike, while the effect belongs to
    // the start only.
    Hud().SetIntegralState(event.hitPoint, event.active);
    if (event.active && _integralLootSpawner) _integralLootSpawner->ShowSpawnSpecialEffect();
  } else {
    Hud().ShowAccolade(KillAccolades::AppearIntegral);
    if (_integralLootSpawner) _integralLootSpawner->ShowSpawnNormalEffect();
  }
}

void TankNetworkManager::OnBeginIntegralCountDown(const TankNetwork::IntegralLootEvent& event) {
  Hud().ShowIntegralCountDown(
      event.countDown, event.type == TankNetwork::IntegralLootEvent::Type::SpawnNormalIntegralLoot);
}

// Takes plain values instead of an event and passes them on to the listeners unchecked.
// `OnSkillActivation` has made sure that the user's tank exists.
void TankNetworkManager::HandleSkillActivation(int16_t whoId, int16_t targetId, UniqueId skillId,
                                               int number, bool active) {
  SkillActivationEvent.Raise(whoId, targetId, skillId, number, active);
}
