#include "battle/modes/flag_controller.h"

#include "battle/modes/scores_math.h"
#include "battle/records/battle_profile.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "engine/base/enum_names.h"
#include "engine/graphics/renderer.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(FlagController);

namespace {

constexpr float kCarriedScale = 0.6f;
// The player's own tank carries it in front of his camera: small, and beside the turret, so
// that it leaves the sight free.
constexpr float kOwnCarriedScale = 0.3f;
constexpr Vector3 kOwnCarriedAt(-1.2f, -0.8f, -1);
// This is well inside the radius at which a server scores, so that a carrier who can score gets no
// hint.
constexpr float kHintRadius = 3;
// Long enough for several state records, so that all players see the flag at home before it is
// stolen again.
constexpr float kRestSeconds = 0.5f;

}  // namespace

void FlagController::SetUp(GameTeam team, SceneObject& spawn, SceneObject& objective) {
  _team = team;
  _spawn = &spawn;
  _objective = &objective;
  Object().SetParent(&spawn);
  PlaceOnGround(spawn.Position());
}

bool FlagController::IsCarried() const {
  return State() == FlagState::Stolen && _capturedBy && _capturedBy->IsAlive();
}

float FlagController::DistanceToObjective() const {
  return glm::distance(_capturedBy->Position(), _objective->Position());
}

void FlagController::PlaceOnGround(Vector3 position) {
  Object().SetPosition(position * Vector3(1, 0, 1));
  Object().SetRotation({});
  Object().SetLocalScale(Vector3(1));
  _beacon->SetActive(true);
  _model->SetActive(_painted);
}

void FlagController::PlaceOnCarrier() {
  const SceneObject* mount = _capturedBy->TankVisual().FlagPosition();
  if (!mount) mount = &_capturedBy->Object();
  const bool own = _capturedBy->IsOwnTank();
  const float view = _capturedBy->Motion().turretRotation;
  Object().SetPosition(mount->Position() + (own ? Yaw(view) * kOwnCarriedAt : Vector3(0)));
  Object().SetRotation(own ? Yaw(view + 180) : mount->Rotation());
  Object().SetLocalScale(Vector3(own ? kOwnCarriedScale : kCarriedScale));
  _beacon->SetActive(!own);
  _model->SetActive(_painted && !(own && _capturedBy->ScopeActive()));
}

// The server.

void FlagController::OnPhysics() {
  if (!IsServer()) return;
  MarkDirty();
  if (Session().IsMatchOver()) return;
  _rest -= Clock::kPhysicsStep;
  const bool canBeTaken = State() != FlagState::Stolen && _rest <= 0;
  if (TankController* tank = canBeTaken ? FirstTankInReach() : nullptr) CollidedWith(*tank);
  if (State() == FlagState::Stolen) Carry();
}

// Only the first tank in reach counts, so a tank can guard its flag by standing on it.
TankController* FlagController::FirstTankInReach() const {
  for (const auto& client : Session().ValidClients()) {
    TankController& tank = *client->TankController;
    if (tank.IsAlive() && glm::distance(tank.Position(), Object().Position()) <= _radius)
      return &tank;
  }
  return nullptr;
}

void FlagController::CollidedWith(TankController& tank) {
  if (tank.Team() != _team) {
    Change({.capturedById = tank.UserId(), .inSpawn = false, .flagState = FlagState::Stolen},
           &tank);
  } else if (State() == FlagState::Dropped) {
    PlaceOnGround(_spawn->Position());
    Change({.recoveredById = tank.UserId()});
  } else {
    return;
  }
  Log::Debug("{} {}", tank.UserProfile()->Nickname(), EnumName(State()));
  tank.UserProfile()->Stats().score +=
      State() == FlagState::Stolen ? ScoresMath::StealFlag : ScoresMath::RecoverFlag;
}

void FlagController::Carry() {
  if (!IsCarried()) {
    PlaceOnGround(Object().Position());
    return Change({.inSpawn = false, .flagState = FlagState::Dropped});
  }
  Object().SetPosition(_capturedBy->Position());
  if (DistanceToObjective() < _radius) EventFlagInObjective.Raise(*this);
}

void FlagController::FlagCaptured() {
  if (!IsServer()) return;
  PlaceOnGround(_spawn->Position());
  Change({});
}

void FlagController::Change(const Record& record, TankController* carrier) {
  _record = record;
  _capturedBy = carrier;
  _rest = State() == FlagState::InSpawn ? kRestSeconds : 0;
  Log::Debug("Flag {} is {}", EnumName(_team), EnumName(State()));
  EventStateChanged.Raise();
}

void FlagController::Serialize(NetworkWriter& writer, bool initial) {
  if (initial) writer.Write(std::string(EnumName(_team)));
  writer.Write(_record);
}

// A client.

void FlagController::Deserialize(NetworkReader& reader, bool initial) {
  if (initial && reader.Read<std::string>() != EnumName(_team)) reader.Fail("another team's flag");
  const auto record = reader.Read<Record>();
  if (record.flagState < FlagState::InSpawn || record.flagState > FlagState::Dropped)
    reader.Fail("no state of a flag");
  if (reader.Failed()) return;
  _record = record;
  // The flag was spawned at the place where it lies, so the tank that has dropped it no longer
  // matters.
  if (initial && State() == FlagState::Dropped) _shown.capturedById = kNobody;
  // The change is shown only when the player's own tank is known, since that decides who is friend
  // and who is foe.
  if (!initial && Session().LocalController()) ShowChange();
}

void FlagController::ShowChange() {
  _capturedBy = Session().TankControllerFromId(_record.capturedById);
  if (State() == FlagState::Stolen && !_capturedBy) return;
  const Record before = std::exchange(_shown, _record);
  if (State() == FlagState::Stolen) return ShowStolen(before);
  if (State() != before.flagState) {
    if (State() == FlagState::InSpawn) return ShowReturn(before);
    _loser = Session().TankControllerFromId(before.capturedById);
    PlaceOnGround(Object().Position());
    EventFlagDropped.Raise(*this);
  }
  // The flag lies where its carrier was destroyed. The state that tells of his destruction may come
  // after the flag's; once it has come, the carrier is forgotten, as his later deaths don't matter.
  if (State() != FlagState::Dropped || !_loser || _loser->ReceivedState().energy >= 1) return;
  PlaceOnGround(_loser->ReceivedState().position);
  _loser = nullptr;
}

void FlagController::ShowStolen(const Record& before) {
  if (before.capturedById != _record.capturedById) {
    PlaceOnCarrier();
    EventStolen.Raise(*_capturedBy);
  }
  if (IsCarried() && DistanceToObjective() < kHintRadius) EventFlagInObjective.Raise(*this);
}

// A flag may be dropped and returned between two records. So the record's rescuer tells whether the
// flag was recovered or captured, and not the state before.
void FlagController::ShowReturn(const Record& before) {
  PlaceOnGround(_spawn->Position());
  if (_record.recoveredById != kNobody) {
    if (TankController* rescuer = Session().TankControllerFromId(_record.recoveredById))
      EventRecovered.Raise(*rescuer);
  } else if (TankController* scorer = Session().TankControllerFromId(before.capturedById)) {
    EventCaptured.Raise(*this, *scorer);
  }
}

void FlagController::OnLateFrame() {
  if (IsServer()) return;
  if (const TankController* viewer = _painted ? nullptr : Session().LocalController())
    ShowTo(*viewer);
  if (IsCarried()) PlaceOnCarrier();
}

void FlagController::ShowTo(const TankController& viewer) {
  for (const Ref<Renderer>& renderer : _renderers)
    renderer->OwnMaterial().SetColor(viewer.Team() == _team ? _teamAColor : _teamBColor);
  _model->SetActive(true);
  _painted = true;
}
