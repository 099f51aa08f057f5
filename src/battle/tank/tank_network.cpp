// Prediction on the owner's client, the server's intake, and the stream of states between them.
#include "battle/hud.h"
#include "battle/records/battle_profile.h"
#include "battle/records/messages.h"
#include "battle/tank/tank_controller.h"
#include "battle/tank/tank_session.h"
#include "data/modes/game_rules.h"
#include "data/tokens/commander_modifier.h"

namespace {

// In order: the inputs in one message, the inputs waiting on the server, and the unanswered
// commands after which the client logs a warning.
constexpr size_t kLargestBatch = 20, kLongestQueue = 24, kLongestWait = 60;

bool IsFinite(const UserInput& input) {
  return std::isfinite(input.direction.x) && std::isfinite(input.direction.y) &&
         std::isfinite(input.turretAngle);
}

}  // namespace

// Reconciles before predicting, so that the new command starts from the corrected pose. The
// command is kept for the replay and its input is queued for sending.
void TankController::StepLocalPlayer() {
  if (!_initialized || TankSession::Current().StopRegisteringInputs()) return;
  Reconciliate(_receivedStateFromServer);
  const UserCommand command = Predict(NextInput());
  _userCommandLocal.push_back(command);
  if (_userInputMessage.size() < kLargestBatch) _userInputMessage.push_back(command.input);
  // Tests for equality, so the warning appears when the list grows past the limit and not again in
  // each later step.
  if (_userCommandLocal.size() == kLongestWait + 1)
    Log::Warning("taking too long to receive from server");
  SendCommands();
  RespawnCountDown();
}

// Records the outcome after the input was applied. Reconciliate() compares it with the state the
// server reports for the same tick.
TankController::UserCommand TankController::Predict(const UserInput& input) {
  ApplyInput(input);
  return {input, Pose(), _motion.turretTargetRotation, _motion.stepsFree};
}

void TankController::SendCommands() {
  _sendElapsedTime += Clock::kPhysicsStep;
  if (_sendElapsedTime <= SendInterval()) return;
  _sendElapsedTime = 0;
  SendToServer(TankNetworkEvents::ClientInputs, _userInputMessage);
  _userInputMessage.clear();
}

int TankController::FindInputIndex(int tick) const {
  const auto found = std::ranges::find(
      _userCommandLocal, tick, [](const UserCommand& command) { return command.input.tick; });
  return found == _userCommandLocal.end() ? -1
                                          : static_cast<int>(found - _userCommandLocal.begin());
}

// Compares the server's state with what was predicted for the same tick, and only if they differ
// goes back to that state and replays the later inputs. With commands 10 to 14 and a state for 12,
// the first three are dropped, and 13 and 14 are replayed if needed.
void TankController::Reconciliate(const UserState& receivedState) {
  constexpr float kFarthest = 0.1f, kWidestAngle = 1;
  const int index = FindInputIndex(receivedState.tick);
  // This runs in every step, often with a state already dealt with. Its command has been erased by
  // then, so nothing is found.
  if (index < 0) return;
  // A copy, since the erase below destroys the element.
  const UserCommand predicted = _userCommandLocal[index];
  _userCommandLocal.erase(_userCommandLocal.begin(), _userCommandLocal.begin() + index + 1);

  const auto near = [](float a, float b) { return std::abs(DeltaAngle(a, b)) <= kWidestAngle; };
  // Small differences are left alone. DeltaAngle() compares across the full turn, so 359.8 and 0.3
  // are half a degree apart.
  if (glm::distance(predicted.pose.position, receivedState.position) <= kFarthest &&
      near(predicted.pose.rotation, receivedState.rotation) &&
      near(predicted.turretTargetRotation, receivedState.turretTargetRotation))
    return;

  Log::Write(Log::Level::Debug, "resync state");
  ForceState(receivedState);
  // The server's state doesn't include this value, but the replay needs it to stop at a wall as the
  // server did.
  _motion.stepsFree = predicted.stepsFree;
  _replaying = true;
  // Each command is overwritten with its new outcome. Otherwise the next state would be compared
  // with the old, wrong prediction and cause another resync.
  for (UserCommand& command : _userCommandLocal) command = Predict(command.input);
  _replaying = false;
}

// Other players' tanks are not predicted; they glide towards the latest state by a fixed share per
// step. Beyond 20 units the position jumps instead. States up to the respawn tick are skipped, as
// they would pull the tank back to where it died.
void TankController::StepRemote() {
  constexpr float kJumpBeyond = 20, kBlend = Clock::kPhysicsStep * 2.333f;
  const UserState& state = _receivedStateFromServer;
  if (IsDead() || state.tick <= _lastRespawnTick) return;
  const bool jumps = glm::distance(Position(), state.position) > kJumpBeyond;
  const Quaternion turret = Nlerp(_turretPivot->Rotation(), Yaw(state.turretRotation), kBlend);
  Object().SetPosition(jumps ? state.position : Lerp(Position(), state.position, kBlend));
  Object().SetRotation(Nlerp(Object().Rotation(), Yaw(state.rotation), kBlend));
  _turretPivot->SetRotation(turret);

  // These values control how the drawn tank leans, smokes and sounds.
  constexpr float kCreeping = 0.5f;
  _motion.velocity = state.velocity;
  _motion.turretRotation = EulerAngles(turret).y;
  TankVisual().SetEngineState(std::abs(state.velocity) > kCreeping ? EngineState::Accelerating
                                                                   : EngineState::Idle);
}

void TankController::OnStartServer() {
  _offlinePlay = false;
  _userInputReceived.reserve(kLongestQueue);
  InitState();
  _stateBuffer.Reset(Pose());
  PublishMotion();
}

void TankController::ServerRegisterUserInput(std::span<const UserInput> inputs) {
  // The budget is charged for the whole batch, so a batch it refuses is dropped entirely.
  if (!_inputBudget.Admit(static_cast<int>(inputs.size()), Time::PhysicsTime())) return;
  for (const UserInput& input : inputs) RegisterNetworkInput(input);
}

void TankController::RegisterNetworkInput(const UserInput& input) {
  if (TankSession::Current().StopRegisteringInputs() || !IsFinite(input)) return;
  // Inputs at or before the last applied tick are ignored, as are those that find the queue full.
  // The check for finite numbers keeps a NaN from entering the motion, where it would persist from
  // step to step.
  if (_userInputReceived.size() < kLongestQueue && input.tick > _currentServerState.tick)
    _userInputReceived.push_back(input);
}

// Applies each waiting input as a movement step of its own. Tick and motion are published
// together, because the client looks up its prediction by that tick.
void TankController::StepServer() {
  for (UserInput& input : _userInputReceived) {
    // For a player's tank, his client has reversed the direction already.
    if (_isBot && OppositeDirection()) input.direction = -input.direction;
    ApplyInput(input);
    _currentServerState.tick = input.tick;
    PublishMotion();
    const int scope = Clamp<int>(input.scopeLevel, 0, MaxScopeLevel());
    // std::exchange stores the new level and returns the old one, so the event is raised only on a
    // change.
    if (std::exchange(_scopeLevel, scope) != scope) ScopeActiveChanged.Raise();
    _stateBuffer.Step(Pose());
  }
  _userInputReceived.clear();
  PublishStatus();
  ServerUpdate();
  RespawnCountDown();
  MarkDirty();
}

void TankController::PublishMotion() {
  UserState& state = _currentServerState;
  state.position = Position();
  state.rotation = _motion.rotation;
  state.velocity = _motion.velocity;
  state.turnVelocity = _motion.turnVelocity;
  state.turretRotation = _motion.turretRotation;
  state.turretTargetRotation = _motion.turretTargetRotation;
}

// The status is written once per server step, while PublishMotion() runs after each input.
void TankController::PublishStatus() {
  UserState& state = _currentServerState;
  state.energy = _energy;
  state.reload = _reloadPercent;
  state.subWeaponReload = _subWeaponReloadPercent;
  state.subWeaponShells = TruncateToInt<int16_t>(_currentSubWeaponShells);
  state.idleTime = IdleTime();
  state.timeWithoutDamage = _currentTimeWithoutDamage;
  state.respawnTime = _currentRespawnTime;
  state.integral = Integral();
  state.possessIntegralBooster = _possessIntegralBooster;
  state.subWeaponAmmoId = _subWeaponAmmoId;
  state.cardCoolingTimeItems = _cardCoolingTime;
  state.secondEnergy = TruncateToInt<uint16_t>(SecondEnergy);
  state.everySecondEnergy = EverySecondEnergy;
}

// Call this before Rewind(). It keeps the present pose, to which Resume() returns the tank.
void TankController::SaveSnaphot() {
  _stateSnapshot = Pose();
  _stateBuffer.BeginRewind();
}

void TankController::Rewind() { Place(_stateBuffer.Rewind()); }

void TankController::Resume() { Place(_stateSnapshot); }

void TankController::Serialize(NetworkWriter& writer, bool initial) {
  // The first message must hold current values even if no step has run since they changed.
  if (initial) {
    PublishMotion();
    PublishStatus();
  }
  _currentServerState.shells = TruncateToInt<int16_t>(_currentShells);
  writer(_currentServerState);
  // ReadOwner() has to read these in exactly this order.
  if (initial) writer(_randomSeed, *_profile, _profile->Stats(), _aiDifficult);
}

void TankController::Deserialize(NetworkReader& reader, bool initial) {
  // Reads into a spare state, so a broken message leaves the last good one untouched. The swap
  // follows only when everything was read. Updates that arrive before the initial message are
  // dropped.
  reader(_incomingState);
  if (reader.Failed() || !(initial ? ReadOwner(reader) : _initialized)) return;
  std::swap(_receivedStateFromServer, _incomingState);
  if (initial) {
    ForceState(_receivedStateFromServer);
    _initialized = true;
    UpdateStats();
    Hud().RemoveEnergyBar(UserId());
    ShowEnergyBar();
  }
  TakeStatus(_receivedStateFromServer);
  // A tank that is already dead when the client joins has its visual hidden too.
  if (initial && IsDead()) Start(DisableVisual());
}

bool TankController::ReadOwner(NetworkReader& reader) {
  // Fills a new profile and puts it in place only once it is complete and has a tank, so a failed
  // read changes no profile.
  auto profile = std::make_shared<TankNetwork::BattleProfile>();
  reader(_randomSeed, *profile, profile->Stats(), _aiDifficult);
  if (!reader.Failed() && !profile->EquippedTank()) reader.Fail("The owner has no tank");
  if (reader.Failed()) return false;

  _offlinePlay = false;
  _profile = std::move(profile);
  // A player who joins now has not been told of the earlier deaths.
  const auto* rules = TankSession::Current().GameRules();
  if (rules && rules->Mode() == TankNetwork::GameMode::LastManStanding)
    _dontRespawn = !_profile->HasTankLeft();
  if (IsBountyWar())
    _profile->Profile().CommanderModifier()->GenerateAttributes({});
  else
    InitClanCardAttributes();
  SetTank(_profile->EquippedTank());
  RenewTechSkills();
  InitCommander();
  return true;
}

// Copies the server's status into the tank. The old shells and points are taken first, because the
// lines below overwrite them and the HUD needs both old and new.
void TankController::TakeStatus(const UserState& state) {
  const int shellsBefore = _currentShells, pointsBefore = Integral();
  const bool boosterChanged = _possessIntegralBooster != state.possessIntegralBooster;
  // The message of the respawn brings the new position. If a state after it comes first, the tank
  // stays dead until then; and one from before it does not bring the death back.
  const bool bringsOldDeath =
      _lastRespawnTick > 0 && state.tick <= _lastRespawnTick && !state.energy;
  if (!bringsOldDeath) SetEnergy(_waitingToRespawn ? 0 : state.energy);
  TakeMagazines(state);
  _idle.Set(state.idleTime, state.tick);
  _currentTimeWithoutDamage = state.timeWithoutDamage;
  if (state.integral != pointsBefore) SetIntegral(state.integral);
  _possessIntegralBooster = state.possessIntegralBooster;
  _subWeaponAmmoId = state.subWeaponAmmoId;
  _cardCoolingTime = state.cardCoolingTimeItems;
  SecondEnergy = state.secondEnergy;
  EverySecondEnergy = state.everySecondEnergy;

  if (IsLocalPlayer()) ShowOwnStatus(shellsBefore, pointsBefore);
  UpdateEnergyBar();
  if (boosterChanged) Hud().ShowIntegralState(UserId(), _possessIntegralBooster, IsLocalPlayer());
}
