/*
 * Decides in every physics step which team holds a round area, and gives that team its points. The
 * step collects the living tanks inside, compares the two teams' numbers, and passes the result to
 * SetScoringTeam, which restarts the timer on a change and updates the look where no server is
 * active. Score runs last, and only on the side that was initialised as the server, because it
 * uses the holder and the tanks found in the same step.
 */
#include "battle/modes/conquest_controller.h"

#include "battle/records/battle_profile.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "engine/graphics/renderer.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(ConquestController);

void ConquestController::PlaceArea(Vector3 centre, float radius) {
  _radius = radius;
  Object().SetPosition(centre);
  _areaFxRenderer->Object().SetLocalScale({2 * radius, 1, 2 * radius});
}

void ConquestController::Init(bool isServer) {
  _initialized = true;
  _isServer = isServer;
  _scoringTeam = GameTeam::None;
  _inside.reserve(Session().MaxCount());
  // The neutral colour is set directly, because SetScoringTeam does nothing while the holder stays
  // None.
  _areaFxRenderer->OwnMaterial().SetColor(_noneColor);
  _areaFxRenderer->SetActive(!Session().IsServerActive());
}

bool ConquestController::IsInsideArea(const TankController& tank) const {
  return tank.IsAlive() && glm::distance(Object().Position(), tank.Position()) <= _radius;
}

void ConquestController::OnPhysics() {
  if (!_initialized) return;
  CollectTanksInside();
  // Three tanks of A against one of B give a lead of 2, and one against three gives -2. Equal
  // numbers leave the area without a holder, so a draw also restarts the timer.
  const auto lead = std::ranges::count(_inside, GameTeam::A, &TankController::Team) -
                    std::ranges::count(_inside, GameTeam::B, &TankController::Team);
  SetScoringTeam(lead > 0 ? GameTeam::A : lead < 0 ? GameTeam::B : GameTeam::None);
  if (_isServer && _scoringTeam != GameTeam::None && !Session().IsMatchOver()) Score();
}

void ConquestController::CollectTanksInside() {
  _inside.clear();
  const auto look = [this](const Ref<TankController>& tank) {
    if (!tank || !IsInsideArea(*tank)) return;
    _inside.push_back(tank.Get());
    if (tank->IsOwnTank()) tank->InSide = true;
  };
  if (_isServer)
    std::ranges::for_each(Session().ValidClients(), look, &BattleParticipant::TankController);
  else
    std::ranges::for_each(Session().SpawnedOnClient(), look);
}

void ConquestController::SetScoringTeam(GameTeam team) {
  // The exchange stores the new team and returns the old one, so the rest runs only on a change.
  if (std::exchange(_scoringTeam, team) == team) return;
  _scoreTimer = 0;
  if (!Session().IsServerActive()) ShowHolder();
}

void ConquestController::ShowHolder() {
  Material& look = _areaFxRenderer->OwnMaterial();
  if (_scoringTeam == GameTeam::None) return look.SetColor(_noneColor);
  const bool ours = _scoringTeam == Session().LocalPlayerTeam();
  look.SetColor(ours ? _teamAColor : _teamBColor);
  // While tanks fight on the edge of the area, its holder may change many times in a second.
  if (!_audioSource->IsPlaying()) _audioSource->PlayOneShot(ours ? _wonSound : _lostSound);
}

void ConquestController::Score() {
  // Only unbroken time counts: a lead that is lost after 0.9 seconds earns nothing.
  if ((_scoreTimer += Clock::kPhysicsStep) < 1) return;
  _scoreTimer = 0;
  Session().UpdateServerTeamScore(GameMode::Conquest, _scoringTeam, 1);
  for (TankController* tank : _inside) {
    // With three tanks of A and one of B inside, team A gets one point and each of its three
    // players one too.
    if (tank->Team() == _scoringTeam) ++tank->UserProfile()->Stats().score;
  }
}
