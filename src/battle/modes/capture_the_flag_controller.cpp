/*
 * Makes the two flags, ties each to its own base and to the enemy's, and passes their events on to
 * the HUD, the accolades and the score. Both ways of activation go through RaiseFlags; Activate
 * then also sends the flags home and spawns them. FlagInObjective is the rule for scoring: on a
 * client it can only show a hint, while a server adds the points and returns the flag.
 */
#include "battle/modes/capture_the_flag_controller.h"

#include "battle/hud.h"
#include "battle/modes/scores_math.h"
#include "battle/records/battle_profile.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "core/analytics/events/match.h"
#include "engine/graphics/renderer.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"

REGISTER_COMPONENT(CaptureTheFlagController);

namespace {

// The events tell of the deeds of all tanks, but only those of the player's own tank are praised
// and reported. The score is just shown here and added to nothing.
void Praise(const TankController& tank, int score, const auto& report) {
  if (!tank.IsOwnTank()) return;
  Hud().ShowAccolade(KillAccolades::Score, score);
  report(tank.UserProfile()->PublicId(), tank.Team());
}

void OnStolen(TankController& thief) {
  Hud().FlagStolen(thief.Team());
  Praise(thief, ScoresMath::StealFlag, Analytics::TankStolenFlag);
}

void OnRecovered(TankController& rescuer) {
  // Only a tank of the flag's own team can recover it, so the rescuer's team also names the flag.
  // In a capture the two differ, and there the team is taken from the flag.
  Hud().FlagReturned(rescuer.Team(), false);
  Praise(rescuer, ScoresMath::RecoverFlag, Analytics::TankRecoveredFlag);
}

void OnCaptured(FlagController& flag, TankController& scorer) {
  Hud().FlagReturned(flag.Team(), true);
  Praise(scorer, ScoresMath::CaptureFlag, Analytics::TankCapturedFlag);
}

void OnDropped(FlagController& flag) { Hud().FlagDropped(flag.Team()); }

}  // namespace

void CaptureTheFlagController::PlaceBases(Vector3 a, Vector3 b) {
  _spawnA->SetPosition(a);
  _spawnB->SetPosition(b);
}

void CaptureTheFlagController::Activate() {
  RaiseFlags();
  for (const Ref<FlagController>& flag : {_flagA, _flagB}) {
    flag->FlagCaptured();  // Back to its base, in case the last match left it elsewhere.
    Session().Spawn(*flag);
  }
}

void CaptureTheFlagController::ActivateClient() { RaiseFlags(); }

void CaptureTheFlagController::RaiseFlags() {
  // Activate runs for each match, so later calls keep the flags and their bindings. One check is
  // enough, as both flags are made together.
  if (_flagA) return;
  _flagA = &MakeFlag(GameTeam::A, *_spawnA, *_spawnB);
  _flagB = &MakeFlag(GameTeam::B, *_spawnB, *_spawnA);
  if (!Session().IsServerActive()) Start(PaintBases());
}

FlagController& CaptureTheFlagController::MakeFlag(GameTeam team, SceneObject& base,
                                                   SceneObject& objective) {
  base.SetActive(true);
  auto& flag = *Instantiate(_flagTemplate.Get()->Root()).GetComponent<FlagController>();
  flag.SetUp(team, base, objective);
  flag.EventFlagInObjective.Bind(this, &CaptureTheFlagController::FlagInObjective);
  flag.EventStolen.Bind(this, [](TankController& tank) { OnStolen(tank); });
  flag.EventRecovered.Bind(this, [](TankController& tank) { OnRecovered(tank); });
  flag.EventCaptured.Bind(this,
                          [](FlagController& won, TankController& tank) { OnCaptured(won, tank); });
  flag.EventFlagDropped.Bind(this, [](FlagController& lost) { OnDropped(lost); });
  return flag;
}

// The colours depend on the viewer's team, which is unknown until his tank exists. For a player of
// team B, the effects of base A get `_teamBColor`, the enemy's.
Routine CaptureTheFlagController::PaintBases() {
  while (!Session().LocalController()) co_await NextFrame{};
  const bool inTeamA = Session().LocalController()->Team() == GameTeam::A;
  for (const Ref<Renderer>& effect : _effectsTeamA)
    effect->OwnMaterial().SetColor(inTeamA ? _teamAColor : _teamBColor);
  for (const Ref<Renderer>& effect : _effectsTeamB)
    effect->OwnMaterial().SetColor(inTeamA ? _teamBColor : _teamAColor);
}

// A team scores only while its own flag is at home.
void CaptureTheFlagController::FlagInObjective(FlagController& flag) {
  // The flag raises this event only while a living tank carries it, so there is a carrier to refer
  // to.
  TankController& carrier = *flag.CapturedBy();
  // The carrier holds the enemy's flag: whoever brings flag A is in team B, and it is flag B that
  // must be at home.
  const FlagController& own = flag.Team() == GameTeam::A ? *_flagB : *_flagA;
  if (own.State() != FlagController::FlagState::InSpawn) {
    if (carrier.IsOwnTank()) Hud().RecoverFlagTipState(true);
  } else if (flag.IsServer()) {
    Session().UpdateServerTeamScore(GameMode::CaptureTheFlag, carrier.Team(), 1);
    carrier.UserProfile()->Stats().score += ScoresMath::CaptureFlag;
    // The event comes again in every step at the objective. Sending the flag home ends the
    // carrying, so one capture scores once; a carrier who has to wait for his own flag scores in a
    // step after its return.
    flag.FlagCaptured();
  }
}
