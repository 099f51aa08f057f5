/*
 * Makes, updates and removes the energy bars of the tanks, held in one map from player to bar. A
 * bar enters the map through AddEnergyBar and leaves it through RemoveEnergyBar; in between, the
 * calls for one player find it with EnergyBarOf and pass over a player who has none. What concerns
 * the local player goes in part to the separate local life bar. ArrangeEnergyBars orders all the
 * bars by distance.
 */
#include "battle/records/battle_profile.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "engine/canvas/canvas.h"
#include "engine/graphics/camera.h"
#include "engine/world/instantiate.h"
#include "match/hud/bars/energy_bar.h"
#include "match/hud/bars/local_life_bar.h"
#include "match/hud/game_hud.h"

// Gives null for a player without a bar, so callers must test the result before they use it.
EnergyBar* GameHud::EnergyBarOf(PlayerId player) const { return _energyBars.ValueOr(player).Get(); }

void GameHud::CreateEnergyBar(TankController& tank) { AddEnergyBar(tank, tank.Energy()); }

void GameHud::AddEnergyBar(TankController& tank, int energy) {
  // A second call for the same player changes nothing, so a bar can be rebuilt only after
  // RemoveEnergyBar. A tank without a profile gets no bar, since the name, flag and clan below
  // come from it.
  if (EnergyBarOf(tank.UserId()) || !tank.UserProfile()) return;
  const TankNetwork::BattleProfile& card = *tank.UserProfile();
  // The bar hangs under the energy layer, so SetBlind can hide all of them by switching off that
  // one object.
  EnergyBar& bar = Instantiate(*_energyBar, &_energyLayer->Object());
  bar.SetActive(true);
  bar.SetEnergy(energy, tank.SecondEnergy, tank.UserId());
  bar.SetTarget(tank.Object(), true);
  bar.SetOffset(kUp * TankController::energyBarOffset);
  if (const Camera* camera = Camera::Main()) bar.SetObserver(&camera->Object());
  bar.VisibleThroughWalls = false;
  bar.SetUserName(card.Nickname(), card.IsPrime());
  // A VIP who hides the status is passed on as no VIP, though the level still goes along.
  bar.SetVipInfo(card.IsVip() && !card.IsVipHide(), card.VipLevel());
  bar.SetUserFlag(card.CountryFlag());
  bar.SetUserSkill(card.EquippedTechSkill());
  bar.SetUserClan(card.ClanName());
  bar.SetAttributeGain(tank.Tank().get());
  bar.SetIntegralState(Session().IsIntegralWarMode());
  // On a bar, B stands for the enemy and A for the player's own side, whatever the real teams are.
  // SetTeam replaces this value once the team is known.
  bar.SetTeam(GameTeam::B);  // A tank without a team is an enemy.
  _energyBars[tank.UserId()] = &bar;
}

void GameHud::RemoveEnergyBar(PlayerId player) {
  // The bar must be found before its entry is erased. The entry has to go too, because the loops
  // over the map use each bar without a test.
  if (EnergyBar* bar = EnergyBarOf(player)) bar->Object().Destroy();
  _energyBars.erase(player);
}

void GameHud::UpdateEnergyBar(PlayerId player, int energy, int maxEnergy, int integral,
                              int secondEnergy) {
  EnergyBar* bar = EnergyBarOf(player);
  if (!bar) return;
  bar->SetMaxEnergy(maxEnergy);
  bar->SetEnergy(energy, secondEnergy, player);
  bar->SetIntegral(integral);
  // From here on only the local player's own bar matters: its values are copied to the life bar.
  // Without an entry in the map the method has already returned, and the life bar is not updated
  // either.
  if (player != _localPlayerId) return;
  // The casts keep the fraction: 30 of 120 gives 0.25, where whole numbers would give 0. A maximum
  // of 0 gives 0 instead of a division by zero.
  const float second =
      maxEnergy > 0 ? static_cast<float>(secondEnergy) / static_cast<float>(maxEnergy) : 0;
  _localLifeBar->SetEnergy(bar->EnergyPercentage(), second, bar->MaxEnergy());
}

void GameHud::OnUpdateEnergyBar(TankController& tank) {
  const PlayerId player = tank.UserId();
  // Another player's tank keeps its bar and only has its gains and skill renewed.
  if (!tank.IsOwnTank()) {
    if (tank.Tank()) ResetAttributeGain(player, *tank.Tank());
    return SetUserBarSkill(player, tank.UserProfile()->EquippedTechSkill());
  }
  // The own bar is built anew with full energy. It must be removed first, or AddEnergyBar would
  // return at once, and its side must be set again because a new bar starts as an enemy's.
  RemoveEnergyBar(player);
  AddEnergyBar(tank, tank.MaxEnergy());
  SetTeam(player, tank.Team());
  HideEnergyBar(player);
}

void GameHud::ShowEnergyBar(PlayerId player) {
  if (EnergyBar* bar = EnergyBarOf(player)) bar->Show();
}

void GameHud::HideEnergyBar(PlayerId player) {
  if (EnergyBar* bar = EnergyBarOf(player)) bar->Hide();
}

void GameHud::HideAllEnergyBars() {
  for (const auto& [player, bar] : _energyBars) bar->Hide();
}

void GameHud::SetTeam(PlayerId player, bool isEnemy) {
  if (EnergyBar* bar = EnergyBarOf(player)) bar->SetTeam(isEnemy ? GameTeam::B : GameTeam::A);
}

void GameHud::SetTeam(PlayerId player, GameTeam team) {
  // GameTeam::None leaves the bar as it was. If the local player is in B, a tank of B counts as a
  // friend and its bar gets A.
  if (team != GameTeam::None) SetTeam(player, team != _localPlayerTeam);
}

void GameHud::SetUserBarSkill(PlayerId player, const Def<SkillData>& skill) {
  if (EnergyBar* bar = EnergyBarOf(player)) bar->SetUserSkill(skill);
}

void GameHud::ResetAttributeGain(PlayerId player, const TankItem& tank) {
  if (EnergyBar* bar = EnergyBarOf(player)) bar->SetAttributeGain(&tank);
}

void GameHud::SetEnergyAwaysVisible(PlayerId player) {
  if (EnergyBar* bar = EnergyBarOf(player)) bar->VisibleThroughWalls = true;
}

void GameHud::SetEneryBarsObserver(SceneObject* observer) {
  for (const auto& [player, bar] : _energyBars) bar->SetObserver(observer);
}

void GameHud::SetEnergyBarOffset(PlayerId player, Vector3 offset) {
  if (EnergyBar* bar = EnergyBarOf(player)) bar->SetOffset(offset);
}

void GameHud::SetAllEnergyBarOffset(Vector3 offset) {
  for (const auto& [player, bar] : _energyBars) {
    if (player != _localPlayerId) bar->SetOffset(offset);
  }
}

void GameHud::SetEnergyBarsRevengeIcon(PlayerId player) {
  // When no revenge is tracked, the id -1 stands for nobody. Every bar is set below, so the one
  // marked before loses its icon.
  const PlayerId hunted = IsRevengeTracking() ? player : PlayerId{-1};
  MarkRevengeOnMinimap(hunted);
  for (const auto& [owner, bar] : _energyBars) bar->SetRevengeIcon(owner == hunted);
}

void GameHud::PlayCritical(PlayerId player) {
  if (EnergyBar* bar = EnergyBarOf(player)) bar->PlayCriticalAnim();
}

void GameHud::PlayMissAttack(PlayerId player) {
  if (EnergyBar* bar = EnergyBarOf(player)) bar->PlayMissAttactor("-0");
}

void GameHud::DisplayMissed(PlayerId player) {
  // The local player sees his own effect on the life bar and not on a bar over his tank.
  if (player == _localPlayerId) return _localLifeBar->SetMissedEffect();
  if (EnergyBar* bar = EnergyBarOf(player)) bar->SetMissedEffect();
}

void GameHud::PlaySelfExplosionCountDown(PlayerId player, float seconds, bool isSelf) {
  if (isSelf) return _localLifeBar->PlaySelfExplosionCountDown(seconds);
  if (EnergyBar* bar = EnergyBarOf(player)) bar->PlaySelfExplosionCountDown(seconds);
}

void GameHud::SetBlind(const Def<AmmoData>& ammo, float seconds) {
  // The bars keep taking updates while the layer is off. The seconds go only to the icon, so
  // UnSetBlind has to be called to bring the layer back.
  _energyLayer->SetActive(false);
  ShowAmmoSkillIcon(ammo, seconds);
}

void GameHud::UnSetBlind() { _energyLayer->SetActive(true); }

// The nearest is drawn on top, and the others make room for its name.
void GameHud::ArrangeEnergyBars() {
  // The list is filled afresh on each call, so it holds no bar that was removed since the last
  // one.
  _nearestBars.clear();
  for (const auto& [player, bar] : _energyBars) _nearestBars.push_back(bar.Get());
  std::ranges::sort(_nearestBars, {}, &EnergyBar::Distance);
  for (size_t i = 0; i < _nearestBars.size(); ++i) {
    // Of three bars the nearest gets order 0 and the others -1 and -2. Each keeps clear only of
    // the nearer ones before it in the list, so the first has none to avoid and the third has two.
    _nearestBars[i]->Layer().SetSortingOrder(-static_cast<int>(i));
    _nearestBars[i]->KeepClearOf(std::span(_nearestBars).first(i));
  }
}
