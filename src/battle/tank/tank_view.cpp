// The tank's picture, and what its player sees through it: camera, controls and HUD.
#include "battle/battle_host.h"
#include "battle/cameras/game_camera.h"
#include "battle/hud.h"
#include "battle/input/input_controller.h"
#include "battle/records/battle_profile.h"
#include "battle/skills/skill_effect_controller.h"
#include "battle/tank/tank_controller.h"
#include "data/clans/social_card_item_data.h"
#include "data/tanks/tank_item.h"
#include "data/tokens/commander_modifier.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/renderer.h"
#include "engine/storage/settings.h"

// Swaps the drawn model. Listeners hear of the old one's end while it still exists, and of the new
// one only after Init has tied it to this tank. A model that arrives while the tank is dead is
// hidden.
void TankController::SetVisual(ITankVisual* visual) {
  if (_tankBody) {
    TankBodyDestroyAction.Raise();
    _tankBody->Destroy();
  }
  _tankBody = visual;
  TankVisual().Init(*this);
  TankBodyInitAction.Raise();
  if (IsDead()) TankVisual().Active(false);
  if (InCloak || IsAntiRadar) ApplyCloak(true);  // Cards may act before the model has loaded.
}

// Falls back on the tank's own object where nothing is drawn, as on the server, so callers need no
// null check.
SceneObject& TankController::TankBody() const {
  SceneObject* body = TankVisual().Body();
  return body ? *body : Object();
}

// Only the player's own tank is corrected in jumps, so its drawn model must glide. The others glide
// already.
float TankController::LerpFactor() const { return IsOwnTank() ? Time::DeltaTime() * 6 : 1; }

// Does nothing until the tank is initialized, except for the offline player's own tank.
void TankController::ApplyCustoms() {
  if (_initialized || _offlineLocalPlayer) UpdateStats();
}

void TankController::UpdateStats() {
  if (!_profile) return Log::Warning("User profile not found");
  TankVisual().ApplyDecal(_profile->EquippedDecal());
  TankVisual().ApplyPattern(_profile->EquippedPattern());
  TankVisual().ApplyTrail(_profile->EquippedTrail());
  // In a bounty war the clan pieces are left as they are; the decal, pattern and trail above still
  // apply.
  if (IsBountyWar()) return;
  ApplyEquipClanFlag(_profile->EquippedClanFlagId());
  ApplyEquipClanDecorate(_profile->EquippedClanDecorateId());
}

void TankController::ApplyEquipClanFlag(UniqueId id) {
  TankVisual().ApplyClanFlag(FindClanCard(id));
}

void TankController::ApplyEquipClanDecorate(UniqueId id) {
  const Def<SocialCardItemData> card = FindClanCard(id);
  // A missing card gives a null template, which removes the decoration.
  TankVisual().ApplyClanDec(card ? card->Template() : nullptr);
}

// Effects on a cloaked tank must not reveal it, so they are hidden. Effects that cover its own
// player's view stay.
void TankController::FollowVisualMode() {
  const TankVisualMode mode = TankVisual().VisualMode();
  const bool cloaked = mode == TankVisualMode::Cloak;
  // The mode is stored on each call, but only a step into or out of Cloak goes on. Base to XRay
  // ends here, Base to Cloak hides the effects.
  if (cloaked == (std::exchange(_prevVisualMode, mode) == TankVisualMode::Cloak)) return;
  for (Renderer* renderer : Object().GetComponentsInChildren<Renderer>(Search::IncludeInactive)) {
    const auto* effect = renderer->Object().GetComponentInParent<SkillEffectController>();
    const bool stays = effect && effect->CoversView();
    // Renderers on the tank's own object are left alone; this concerns its children only.
    if (&renderer->Object() != &Object() && !stays) renderer->SetActive(!cloaked);
  }
}

void TankController::OnStartClient() {
  Hud().SetEnergyBarOffset(UserId(), kUp * energyBarOffset);
  EventInitialized.Raise(*this);
}

void TankController::OnStartLocalPlayer() {
  TakeControls();
  EventInitialized.Raise(*this);
  // The player may join with the tank already dead, so the last state from the server decides
  // which of the two views comes first.
  const UserState& state = _receivedStateFromServer;
  if (IsDead())
    KilledLocal(state.respawnTime, 0);
  else
    RespawnLocal(state.tick);
  // Input ticks must not lag behind the server's: with a local 0 and a received 120 counting goes
  // on from 120, while a local 130 stays.
  _inputTicks = std::max(_inputTicks, state.tick);
}

// Ties the input controller, HUD and camera to this tank. The scene may lack a controller or a
// camera, so the other methods check both pointers before use; _aim, however, has to exist by now.
void TankController::TakeControls() {
  World& world = Object().GetWorld();
  _inputController = world.FindFirst<::InputController>();
  if (_inputController) {
    _inputController->SetControllable(this);
    _inputController->ForceInput(0, false);
  }
  Hud().Setup(*this, *_aim);
  Hud().HideEnergyBar(UserId());
  ShowLootTotals();

  _camera = world.FindFirst<GameCamera>();
  if (_camera) {
    _camera->SetLimits(_tank->InGameCamera());
    // Needs _camera to be set, or it returns without giving the camera a target.
    CameraFollowLocalPlayer();
    _camera->EnableOrbit();
  }
  // The mere presence of the key turns the mode on; its stored value is not read.
  SetNewMoveMode(Service<Settings>().HasKey("NEW_MOVE_MODE"));
  ResetTurret();
}

void TankController::CameraFollowLocalPlayer() {
  if (!IsOwnTank() || !_camera) return;
  // The drawn turret is preferred because it glides, while the simulated pivot jumps when the
  // server corrects the tank. The pivot serves until a model has loaded.
  SceneObject* drawn = TankVisual().Turret();
  _camera->SetTarget(drawn ? drawn : _turretPivot.Get());
  _camera->InstantRotation(_motion.turretTargetRotation, _camera->YMinLimit());
}

void TankController::SetCameraActive(bool active) {
  if (_camera) {
    active ? _camera->EnableOrbit() : _camera->DisableOrbit();
    if (auto* lens = _camera->GetComponent<Camera>()) lens->SetEnabled(active);
  }
  if (_inputController) {
    _inputController->SetInputEnabled(active);
    // The trigger is released in both directions, so that a held press does not outlast the
    // switch.
    _inputController->FirePress(false);
  }
  if (active) return Hud().ShowSightAim();
  Hud().HideEnergyBar(UserId());
  Hud().HideSightAim();
  LeaveScope();
}

// While the tank lives, the camera follows the turret's target rotation; while it waits to
// respawn, the HUD counts down instead. With a respawn time of 10 and 4 already passed, 6 is
// shown.
void TankController::FollowAim() {
  if (IsAlive()) {
    if (_camera) _camera->SetRotation(_motion.turretTargetRotation, _camera->YMinLimit());
  } else if (_waitingToRespawn && !_dontRespawn) {
    Hud().UpdateRespawnCountDown(_respawnTime - _currentRespawnTime);
    Hud().HideAllTutorials();
  }
  // If the line of fire meets nothing, the aim mark keeps its last position.
  if (const auto hit = FireInDirection(_turretPivot->Forward())) _aim->SetPosition(hit->point);
  Hud().SetHoldActive(_inputController && _inputController->Hold());
}

// Camera, model and HUD change at once on this device, while the level enters the simulation
// through _userInput. A dead tank that scopes in changes only the former.
void TankController::ScopeButtonState(int level) {
  _scopeLevel = level;
  if (_camera) _camera->Scope(level);
  TankVisual().Render(!ScopeActive());
  // Leaving the scope is passed on even while the tank is dead, or the server would start its next
  // life with the scope on.
  if (IsAlive() || !ScopeActive()) _userInput.scopeLevel = static_cast<int16_t>(level);
  ScopeActiveChanged.Raise();
  Hud().SetAllEnergyBarOffset(kUp * (ScopeActive() ? energyBarZoomOffset : energyBarOffset));
  Hud().UpdateScope(ScopeActive(), level, MaxScopeLevel());
}

void TankController::LeaveScope() {
  if (_inputController) _inputController->DeactivateScope();
}

// Ends in one of two ways: the respawn window, or spectating if the tank will not return. Either
// window opens after showDelay, but the buttons go at once.
void TankController::ShowOwnDeath(float showDelay) {
  if (_dontRespawn || !BattleHost::Current().TutorialRewardsRecorded())
    Hud().DeactivatePowerUpButton();
  Hud().HideSightAim();
  LeaveScope();
  // The callback reads _respawnTime when it runs, so a value that changes during the delay is the
  // one shown.
  if (!_dontRespawn)
    return Invoke("ShowRespawnWindow", showDelay,
                  [this] { Hud().ShowRespawnWindow(_respawnTime); });
  Spectating = true;
  Hud().HideShotButton();
  Hud().HideScopeButton();
  Hud().HideAmmoSelector();
  Invoke("ShowSpectateWindow", showDelay, [] { Hud().SpectateGame(); });
}

void TankController::ShowOwnRespawn() {
  LeaveScope();
  CameraFollowLocalPlayer();
  if (_inputController) _inputController->ForceInput(0, false);
  ResetTurret();
  Hud().ShowSightAim();
  Hud().HideRespawnWindow();
  // The rest reads _profile without a check and applies only to the local player, not to every
  // tank that counts as the player's own.
  if (!IsLocalPlayer()) return;
  TankVisual().ApplyTrail(_profile->EquippedTrail());
  Hud().SetUpPowerUpCard4thActive(*this);
}

// The bar has to be created before its team is set, since the HUD finds it by user id.
void TankController::ShowEnergyBar() {
  Hud().CreateEnergyBar(*this);
  Hud().SetTeam(UserId(), Team());
}

void TankController::UpdateEnergyBar() const {
  Hud().UpdateEnergyBar(UserId(), _energy, MaxEnergy(), Integral(), SecondEnergy);
}

void TankController::ShowReload(int shellsBefore, float subWeaponDelay) const {
  Hud().UpdateReload(_reloadPercent, shellsBefore, _currentShells, MaxShells(), CanFire());
  Hud().UpdateSubWeaponReload(_subWeaponReloadPercent, _currentSubWeaponShells, _subWeaponUnlocked,
                              _weaponAttributes.BulletCapacity() > 1, subWeaponDelay,
                              MaxSubWeaponShells(), SubWeaponLocked());
}

void TankController::ShowOwnStatus(int shellsBefore, int pointsBefore) {
  // Turns the remaining share back into seconds, the reverse of StepSubWeaponReload: 0.25 of an 8
  // s reload gives 2 s.
  ShowReload(shellsBefore,
             Lerp(0, _weaponAttributes.BulletReplacementTime(), _subWeaponReloadPercent));
  Hud().UpdateCardConnlingTime({_cardCoolingTime.begin(), _cardCoolingTime.end()});
  // Only a loss is reported: going from 50 points to 30 passes 20, a gain passes nothing.
  if (Integral() < pointsBefore) Hud().ReduceIntegral(pointsBefore - Integral());

  const User::Profile& owner = _profile->Profile();
  // The exchange comes first in the condition, so the flag is set on the first call even if that
  // call returns here.
  if (std::exchange(_initialCommanderIcon, true) || IsBountyWar() || owner.UserCommanders().empty())
    return;
  const auto& aboard = _profile->CurTankEquipCommander();
  // Works on a copy, so dropping the commanders who are not aboard the current tank leaves the
  // profile intact.
  auto commanders = owner.UserCommanders();
  std::erase_if(commanders, [&](const auto& commander) {
    return std::ranges::find(aboard, commander.roleId) == aboard.end();
  });
  owner.CommanderModifier()->RoleFilter(commanders);
  Hud().SetCommanderInfos(commanders);
}

void TankController::SetLocalPlayerBlind(const Ammo& ammo, float time) {
  if (!IsOwnTank()) return;
  Hud().SetBlind(ammo, time);
  IsInBlinding = true;
}

void TankController::UnSetLocalPlayerBlind() {
  if (!IsOwnTank()) return;
  Hud().UnSetBlind();
  IsInBlinding = false;
}

// The interference is added to the range, so a negative value shortens it. A distance equal to the
// range is out of reach.
bool TankController::HasSignalToReach(float distance, float interference) const {
  return distance < _radioSignal * RadioSignalModifier.Current() + interference;
}

// The other tank's jamming scales this tank's unmodified signal. With a signal of 500, a signal
// modifier of 1 and a jamming modifier of 1.2, the interference is 500 - 600 = -100 and the reach
// 400; a jamming modifier of 1 changes nothing.
bool TankController::HasSignalToReach(const TankController& other) const {
  return HasSignalToReach(glm::distance(Position(), other.Position()),
                          _radioSignal - _radioSignal * other.RadioJammingModifier.Current());
}
