/*
 * Gives a large part of GameHud bodies that only call Pending with one shared label. They read
 * none of their arguments, touch no member of the HUD and do not call one another, so no order of
 * calls matters among them. Those with a result return null, false or 0 after the call, and
 * callers must cope with that. The files for energy bars, guns and modes define many of the same
 * methods, and a program may hold only one definition of each, so a method must be built from one
 * place alone.
 */
#include "engine/base/pending.h"
#include "match/hud/game_hud.h"

void GameHud::ShowGameTime() { Pending("the HUD's panels"); }
void GameHud::ShowGameTimeOnly() { Pending("the HUD's panels"); }
void GameHud::HideGameTime() { Pending("the HUD's panels"); }
void GameHud::UpdateGameTime(int secondsLeft) { Pending("the HUD's panels"); }
// The two scores come in the fixed order of the teams and not as own and enemy, so the player's
// side has to be worked out from his team.
void GameHud::UpdateTeamsScore(int teamA, int teamB) { Pending("the HUD's panels"); }
void GameHud::SetPing(int milliseconds) { Pending("the HUD's panels"); }
void GameHud::OnLoadingBarCompleted() { Pending("the HUD's panels"); }
// The overloads of SetUpWaitingPanel are told apart by the type of the argument alone.
// WaitForChampionship reaches the one for ChampionshipData by passing the object itself.
void GameHud::SetUpWaitingPanel(const Def<ModeData>& mode) { Pending("the HUD's panels"); }
void GameHud::SetUpWaitingPanel(const TournamentData& tournament) { Pending("the HUD's panels"); }
void GameHud::SetUpWaitingPanel(const ChampionshipData& championship) {
  Pending("the HUD's panels");
}
// WaitForClanWar passes a raw pointer here without testing it, so null has to be expected as an
// argument.
void GameHud::SetUpWaitingPanel(const HandlerResponses::Clans::ClanWarResult* war) {
  Pending("the HUD's panels");
}
// Takes a pointer where the championship overload above takes a reference. WaitForBountyWar passes
// it on untested, so null can arrive here as well.
void GameHud::SetUpBountyWarWaitingPanel(const ChampionshipData* championship) {
  Pending("the HUD's panels");
}
void GameHud::SetupBountyWarDoubleBattleInfo(bool isDouble) { Pending("the HUD's panels"); }
void GameHud::FlagStolen(GameTeam team) { Pending("the HUD's panels"); }
void GameHud::FlagDropped(GameTeam team) { Pending("the HUD's panels"); }
void GameHud::FlagReturned(GameTeam team, bool captured) { Pending("the HUD's panels"); }
void GameHud::RecoverFlagTipState(bool show) { Pending("the HUD's panels"); }
// `isLocal` is decided by the caller and comes in addition to the id, so the two must agree.
void GameHud::ShowIntegralState(PlayerId player, bool carrying, bool isLocal) {
  Pending("the HUD's panels");
}
void GameHud::SetIntegralState(Vector3 position, bool active) { Pending("the HUD's panels"); }
void GameHud::AddIntegral(int points) { Pending("the HUD's panels"); }
void GameHud::ReduceIntegral(int points) { Pending("the HUD's panels"); }
void GameHud::ShowIntegralCountDown(float seconds, bool isNormal) { Pending("the HUD's panels"); }
void GameHud::SetIntegralPanel(bool show) { Pending("the HUD's panels"); }
void GameHud::ShowWaitingPhase(int secondsToStart) { Pending("the HUD's panels"); }
void GameHud::ShowRunningPhase() { Pending("the HUD's panels"); }
void GameHud::ReportHistory(int secondsLeft) { Pending("the HUD's panels"); }
void GameHud::ShowModePanels() { Pending("the HUD's panels"); }
void GameHud::ShowSightAim() { Pending("the HUD's panels"); }
void GameHud::HideSightAim() { Pending("the HUD's panels"); }
void GameHud::ResetAim() { Pending("the HUD's panels"); }
void GameHud::UpdateRaycastHit(const RaycastHit* hit) { Pending("the HUD's panels"); }
SceneObject* GameHud::AimingAt() const {
  Pending("the HUD's panels");
  // The empty braces give a null pointer, so a caller must test the result before using the
  // object.
  return {};
}
void GameHud::HitMe(float degrees) { Pending("the HUD's panels"); }
void GameHud::SetHoldActive(bool holding) { Pending("the HUD's panels"); }
void GameHud::FireSoundEffect() { Pending("the HUD's panels"); }
// The shell count comes both before and after the change, so that a gain can be told from a shot.
// Both are plain integers beside a third, and the compiler does not notice if they are swapped.
void GameHud::UpdateReload(float percent, int shellsBefore, int shells, int maxShells,
                           bool canFire) {
  Pending("the HUD's panels");
}
void GameHud::SetSecondaryReload(bool active) { Pending("the HUD's panels"); }
void GameHud::UpdateCharge(float charge, bool canFire) { Pending("the HUD's panels"); }
void GameHud::ChargeClose() { Pending("the HUD's panels"); }
void GameHud::UpdateScope(bool active, int level, int maxLevel) { Pending("the HUD's panels"); }
bool GameHud::ScopeEnable() const {
  Pending("the HUD's panels");
  // Callers are told that the scope is not shown, whatever UpdateScope was given before.
  return false;
}
void GameHud::HideTankIcon() { Pending("the HUD's panels"); }
// The three flags and the four numbers convert into one another silently, so the order of the
// arguments has to be checked by hand at each call.
void GameHud::UpdateSubWeaponReload(float percent, int shells, bool unlocked, bool hasMagazine,
                                    float delay, int maxShells, bool locked) {
  Pending("the HUD's panels");
}
float GameHud::RemainingLoadingTimeOfMachineGun() const {
  Pending("the HUD's panels");
  // The empty braces give 0 for a float.
  return {};
}
void GameHud::OnUpdateSubWeaponInfo(TankController& tank) { Pending("the HUD's panels"); }
void GameHud::RefreshSubWeaponAmmoAmout() { Pending("the HUD's panels"); }
void GameHud::LoadGunTip() { Pending("the HUD's panels"); }
void GameHud::ShowShotButton() { Pending("the HUD's panels"); }
void GameHud::HideShotButton() { Pending("the HUD's panels"); }
void GameHud::ShowScopeButton() { Pending("the HUD's panels"); }
void GameHud::HideScopeButton() { Pending("the HUD's panels"); }
void GameHud::HideSubWeapon() { Pending("the HUD's panels"); }
void GameHud::HideAmmoSelector() { Pending("the HUD's panels"); }
void GameHud::UpdateAmmo() { Pending("the HUD's panels"); }
void GameHud::ShowBattleControls(bool show) { Pending("the HUD's panels"); }
void GameHud::SetupGuns(TankController& tank, SceneObject& aim) { Pending("the HUD's panels"); }
void GameHud::UpdateSelectedAmmo(const Def<AmmoData>& ammo) { Pending("the HUD's panels"); }
EnergyBar* GameHud::EnergyBarOf(PlayerId player) const {
  Pending("the HUD's panels");
  // Null is also the answer for a player without a bar, so callers that test for it need no
  // special case.
  return {};
}
void GameHud::CreateEnergyBar(TankController& tank) { Pending("the HUD's panels"); }
void GameHud::RemoveEnergyBar(PlayerId player) { Pending("the HUD's panels"); }
void GameHud::ShowEnergyBar(PlayerId player) { Pending("the HUD's panels"); }
void GameHud::HideEnergyBar(PlayerId player) { Pending("the HUD's panels"); }
void GameHud::HideAllEnergyBars() { Pending("the HUD's panels"); }
// All four values after the player are plain integers, with the second energy last and the
// integral between it and the maximum. A wrong order compiles without complaint.
void GameHud::UpdateEnergyBar(PlayerId player, int energy, int maxEnergy, int integral,
                              int secondEnergy) {
  Pending("the HUD's panels");
}
void GameHud::OnUpdateEnergyBar(TankController& tank) { Pending("the HUD's panels"); }
// This overload is told whether the player is an enemy, the next one his real team. The type of
// the second argument picks between them, so a GameTeam must not be turned into a bool on the way.
void GameHud::SetTeam(PlayerId player, bool isEnemy) { Pending("the HUD's panels"); }
void GameHud::SetTeam(PlayerId player, GameTeam team) { Pending("the HUD's panels"); }
void GameHud::SetUserBarSkill(PlayerId player, const Def<SkillData>& skill) {
  Pending("the HUD's panels");
}
void GameHud::ResetAttributeGain(PlayerId player, const TankItem& tank) {
  Pending("the HUD's panels");
}
void GameHud::SetEnergyAwaysVisible(PlayerId player) { Pending("the HUD's panels"); }
// Applies to all bars at once and so takes no player, unlike most of the setters around it.
void GameHud::SetEneryBarsObserver(SceneObject* observer) { Pending("the HUD's panels"); }
void GameHud::SetEnergyBarOffset(PlayerId player, Vector3 offset) { Pending("the HUD's panels"); }
void GameHud::SetAllEnergyBarOffset(Vector3 offset) { Pending("the HUD's panels"); }
void GameHud::SetEnergyBarsRevengeIcon(PlayerId player) { Pending("the HUD's panels"); }
void GameHud::PlayCritical(PlayerId player) { Pending("the HUD's panels"); }
void GameHud::PlayMissAttack(PlayerId player) { Pending("the HUD's panels"); }
void GameHud::DisplayMissed(PlayerId player) { Pending("the HUD's panels"); }
// The caller says with `isSelf` whether the countdown is the local player's own; the id alone does
// not decide it.
void GameHud::PlaySelfExplosionCountDown(PlayerId player, float seconds, bool isSelf) {
  Pending("the HUD's panels");
}
void GameHud::SetBlind(const Def<AmmoData>& ammo, float seconds) { Pending("the HUD's panels"); }
void GameHud::UnSetBlind() { Pending("the HUD's panels"); }
void GameHud::SortEnergyBars() { Pending("the HUD's panels"); }
