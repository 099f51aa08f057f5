// The client's way into a match, online or offline.
#include "battle/battle_host.h"
#include "battle/battle_random.h"
#include "battle/hud.h"
#include "battle/records/battle_profile.h"
#include "battle/session/match/match_analytics.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "battle/visual/load_template.h"
#include "core/analytics/events/commerce/rewards.h"
#include "core/analytics/events/competition.h"
#include "core/analytics/events/progression.h"
#include "core/assets/asset_manager.h"
#include "data/modes/play_data.h"
#include "data/tanks/tank_data.h"
#include "engine/world/instantiate.h"
#include "profile/local_profile.h"

using AssetSystem::AssetManager;

namespace {

void Dress(TankController& tank, const SceneObject& model, Vector3 position) {
  // Checked on the template, before anything is instantiated, so a model without a visual leaves
  // the tank as it is.
  if (!model.GetComponent<ITankVisual>()) return;
  ITankVisual& visual = *Instantiate(model, position, Quaternion()).GetComponent<ITankVisual>();
  tank.SetVisual(&visual);
  visual.InstantSync();
  if (tank.IsAlive()) tank.CameraFollowLocalPlayer();  // Otherwise the view stays at the wreck.
  tank.ApplyCustoms();
}

// This compares profiles: a tank is spawned before the room tells which one is the player's.
bool IsLocalPlayers(const TankController& tank) {
  // Without a local profile no tank counts as the player's.
  const auto& player = User::LocalProfile::Current();
  return player && tank.UserProfile()->PublicId() == player->PublicId();
}

void PayForMode(User::LocalProfile& player, const ModeData& mode) {
  if (const int price = mode.HardCurrency(); price > 0) {
    player.SetHardCurrency(player.HardCurrency() - price);
    if (mode.GameMode() == GameMode::TeamMatch)
      Analytics::SummitDuelCostHard(price, mode.Tier().value_or(0));
  }
  // Free energy spares only the energy; the hard currency above is taken regardless.
  if (!player.HasFreeEnergy()) player.SetEnergy(player.Energy() - mode.EnergyCost());
}

}  // namespace

// The two onboarding maps are compared first, and either may be unset. An id that is found nowhere
// gives the onboarding map, so callers can't tell from the result that the id was unknown.
Def<PlayData> TankNetworkManager::GetPlayData(UniqueId id) {
  const Catalogue& catalogue = Catalogue::Current();
  for (const Def<::PlayData>& play : {catalogue.onboardingMap, catalogue.onboardingArenaMap}) {
    if (play && IdOf(play) == id) return play;
  }
  return catalogue.playDatas.Get(id, catalogue.onboardingMap);
}

Def<PlayData> TankNetworkManager::SetupMatch(TankNetwork::MatchInfo info) {
  _playData = GetPlayData(info.PlayDataId);
  // Without a mode, the previous limit of players stays.
  if (_playData && _playData->Mode()) _maxPlayers = _playData->Mode()->MaxPlayers();
  if (info.Config && info.Config->connection) {
    Log::Info("Overwrite connection config with {}", info.Config->connection->ToString());
    disconnectTimeout = info.Config->connection->disconnectionTimeout;
  }
  // Moved last, because the lines above still read `info`.
  _matchInfo = std::move(info);
  return _playData;
}

// If a tank's model is not on the device, the model of the catalogue's first tank is shown.
Routine TankNetworkManager::LoadTankVisual(Vector3 position, Ref<TankController> tank,
                                           Def<TankData> data) {
  if (!AssetManager::Instance() || !Service<TankModels>().wanted) co_return;
  // Taken before the first wait, as the tank may be destroyed by the time loading ends.
  const int tankId = tank->Object().InstanceId();
  // Numbers the requests of each tank, so that only the latest one dresses it. If request 1
  // finishes after request 2 was made, it finds 2 in the map and drops its model.
  const int request = ++_visualRequests[tankId];
  std::shared_ptr<ObjectTemplate> model;
  if (AssetManager::AreAssetIdsAvailable({data->TemplateVisual()}))
    model = co_await LoadTemplate(data->TemplateVisual());
  // Also reached when the tank's own model was available but failed to load.
  if (!model) model = co_await LoadTemplate(Tanks()[0]->TemplateVisual());
  if (model && tank && _visualRequests.ValueOr(tankId) == request)
    Dress(*tank, model->Root(), position);
}

void TankNetworkManager::TankInitializedClient(TankController& tank) {
  if (tank.IsOwnTank()) {
    // Set before the loop below, which compares every tank with it.
    _localPlayerTeam = tank.Team();
    Hud().SetLocalPlayer(tank);
    Hud().LocalPlayerInitTank();
    // The own tank can be initialized more than once in a match. The flag lets only the first time
    // report the start and take the fee.
    if (!std::exchange(_clientState->Started, true)) {
      ReportMatchStart(*this);
      ChargeEntry(tank);
    }
  } else if (!IsLocalPlayers(tank) && _announced.insert(tank.UserId()).second) {
    Hud().BattleLogJoinedLeft(tank, true);
  }
  // All tanks are gone through again, because those that came before the own tank were compared
  // with an older team.
  for (const Ref<TankController>& each : _spawnedOnClient) {
    if (each) Hud().SetTeam(each->UserId(), each->Team() != _localPlayerTeam);
  }
}

// Takes the entry fee from the local profile. The server has done the same already.
void TankNetworkManager::ChargeEntry(TankController& tank) {
  const auto& player = User::LocalProfile::Current();
  if (!player) return;
  BattleHost& host = BattleHost::Current();
  if (const int cost =
          BountyWarChampionshipEntry ? host.DoubleCost(*BountyWarChampionshipEntry) : 0;
      cost > 0) {
    player->SetHardCurrency(player->HardCurrency() - cost);
    Analytics::SendDoubleRewardsThinkingLogEvent(cost);
  }
  // The battle is spent only in a points war, and the mission is refreshed only if that succeeded.
  if (IsIntegralWarMode() && host.SpendIntegralWarBattle())
    host.RefreshIntegralMission(HandlerResponses::IntegralMissionType::integralWar, 1);
  // The mode's price is not taken from an offline player, nor for a map outside the catalogue's
  // list, where GetPlayData may have fallen back to the onboarding map.
  if (!tank.OfflineLocalPlayer() && Catalogue::Current().playDatas.Contains(_matchInfo->PlayDataId))
    PayForMode(*player, *_playData->Mode());
  if (IsPveMode()) Analytics::CommanderRelicaBattleStartAnalytics(CommanderStageId);
}

// Picks a point on the ground within 70% of the area's radius, as 0.35 of the diameter is 0.7 of
// the radius. For a scale of 10 at (20, 3, 5), x lies between 16.5 and 23.5, and the height
// becomes 0. Without an area the result is the origin.
Vector3 TankNetworkManager::GetConquestAreaRandomPos() const {
  constexpr float kShareOfDiameter = 0.35f;
  if (!_conquestArea) return Vector3(0);
  const Vector3 offset =
      BattleRandom::Current().InsideUnitSphere() * _conquestArea->LocalScale().x * kShareOfDiameter;
  return (_conquestArea->Position() + offset) * Vector3(1, 0, 1);
}
