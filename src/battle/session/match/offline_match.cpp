/*
 * Runs a match inside the client itself, without a connection. `StartOfflineClient` resets the
 * session's shared state and starts the routine `StartOfflineMatch`, which enters the battle and
 * then fills it in one of two ways: with the tanks that the scene already holds, or with the local
 * player and bots. Either way a tank gets a generated profile, a record through `Register` and a
 * place in `_spawnedOnClient`, where the session's lookups find it. The player has to be added
 * before the bots, because `_firstClient` is the model for the league and rank of profiles
 * generated later.
 */
#include "battle/battle_host.h"
#include "battle/battle_random.h"
#include "battle/hud.h"
#include "battle/input/controller.h"
#include "battle/modes/game_status.h"
#include "battle/powerups/skill_controller_base.h"
#include "battle/records/battle_profile.h"
#include "battle/scene/scene_tank.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "core/analytics/quality_timers.h"
#include "core/random/random_picks.h"
#include "data/modes/play_data.h"
#include "data/progress/flag_data.h"
#include "data/tanks/tank_item.h"
#include "engine/base/enum_names.h"
#include "engine/navigation/nav_mesh.h"
#include "metagame/records/clans/clan_store.h"
#include "profile/local_profile.h"

namespace {

// Both the size of the deck that a generated profile gets and the limit on the cards copied into
// it. The two uses must agree, or the copy would run past the deck's end.
constexpr size_t kDeckSlots = 3;

// In the catalogue's order. If they were sorted by name, the player's language would change which
// flag is drawn.
std::vector<Def<FlagData>> FlagsOf(FlagData::Continent continent) {
  std::vector<Def<FlagData>> flags;
  std::ranges::copy_if(
      Catalogue::Current().flags, std::back_inserter(flags),
      [continent](const auto& flag) { return flag->FlagContinent() == continent; });
  return flags;
}

}  // namespace

// The lists are emptied before the routine starts, so that lookups which walk `_spawnedOnClient`,
// such as `LocalController`, can't return a tank of the previous match.
void TankNetworkManager::StartOfflineClient(TankNetwork::MatchInfo matchInfo, Deck powerUpCards) {
  StopAll();
  _offlineMode = true;
  _clientState = std::make_shared<ImmutableClientState>();
  _spawnedOnClient.clear();
  _visualRequests.clear();
  ForgetParticipants();
  Start(StartOfflineMatch(std::move(matchInfo), std::move(powerUpCards)));
}

// Both parameters are taken by value because the routine is suspended while the battle loads. The
// cards are read only after that, when a reference to the caller's deck might no longer be valid.
Routine TankNetworkManager::StartOfflineMatch(TankNetwork::MatchInfo matchInfo, Deck powerUpCards) {
  GameQualityAnalytics::StartGameLoading();
  // Overrides the configuration that the caller passed. This must happen before `SetupMatch`,
  // which takes `matchInfo` over.
  matchInfo.Config = TankNetwork::MatchConfig::Offline();
  const Def<::PlayData> play = SetupMatch(std::move(matchInfo));
  co_await BattleHost::Current().GoToBattle(play);
  // The first use computes the navigation mesh. That takes so long that the player would notice it
  // if he were driving already.
  (void)NavSurface::Current();

  const TankNetwork::GameRulesInfo& rules = play->Rules();
  Hud().SetGameRules(rules);
  Hud().SetUpWaitingPanel(play->Mode());
  if (const std::string objective = play->BattleObjectiveMessage(); !objective.empty())
    Hud().ShowAccoladeRoutine(KillAccolades::BattleObjective, 0, objective, 0);
  Log::Info("Game Rules: time: {} mode: {}", rules.TimeSeconds(), EnumName(rules.Mode()));

  // A scene with its own tanks counts as scripted. Its spawn points are still collected, but it
  // gets no game clock, no local player, no `InitMatch` and no bots.
  const bool scripted = InitSceneTanks();
  CollectSpawnPoints();
  if (scripted) co_return;

  Hud().ShowGameTime();
  if (!AddOfflinePlayer(powerUpCards)) co_return BattleHost::Current().MatchStartFailed();
  InitMatch();
  // Counts from 1 because the player already fills one place: with `_maxPlayers` at 10, nine bots
  // are added, and with 1, none.
  for (int bot = 1; bot < _maxPlayers; ++bot) ServerAddBot();
}

// Builds the player's battle profile with the same generator as the bots', but from his own
// nickname, tanks and flag, and always in team A. Returns false without a local profile or a tank,
// and the caller then reports that the start failed.
bool TankNetworkManager::AddOfflinePlayer(const Deck& powerUpCards) {
  const auto& player = User::LocalProfile::Current();
  if (!player) return false;
  const ProfilePtr profile = GenerateBotUserProfile(player->Nickname(), {}, GameTeam::A,
                                                    player->EquippedTanks(), player->CountryFlag());
  // Cards after the third are dropped. With fewer than three, the remaining slots stay as the
  // generator made them.
  std::ranges::copy(powerUpCards | std::views::take(kDeckSlots), profile->BattleDeck().begin());
  profile->SetClanCardInfo(BattleHost::Current().ClanCards(), BattleHost::Current().ClanStore());

  TankController* tank = InstantiateTank(profile, true);
  if (!tank) return false;
  tank->SetOfflineLocalPlayer(true);
  SetupOfflineTank(*tank, false);
  // The record is looked up by player id, so this has to follow `SetupOfflineTank`, which
  // registers it.
  _firstClient = _spawnedOnServer.at(profile->PlayerId());
  return true;
}

// Expects a tank that already has its profile and tank item, since both are read here. Bots are
// registered with empty user ids. The visual is loaded by a routine of its own, so the tank may
// still lack it when this returns.
void TankNetworkManager::SetupOfflineTank(TankController& tank, bool isBot) {
  const auto player = isBot ? nullptr : User::LocalProfile::Current();
  Register({tank.UserProfile(), player ? player->Id() : UniqueId(),
            player ? player->PublicId() : UniqueId(), &tank, isBot});
  tank.EventInitialized.Bind(this, &TankNetworkManager::TankInitializedClient);
  tank.EventHitReceived.Bind(this, &TankNetworkManager::TankCheckKill);
  tank.SetIsBot(isBot);
  _spawnedOnClient.push_back(&tank);
  Start(LoadTankVisual(tank.Position(), &tank, tank.Tank()->Data()));
}

// Inactive tanks are included because `InitOfflineTank` activates them itself. Each needs a
// `TankController` on the same object. All slots of its troop are filled with the same item. The
// result tells the caller whether the scene is scripted.
bool TankNetworkManager::InitSceneTanks() {
  const auto sceneTanks = World::Current().FindAll<SceneTank>(Search::IncludeInactive);
  for (const SceneTank* each : sceneTanks) {
    InitOfflineTank(*each->GetComponent<TankController>(),
                    TankList(User::Profile::EquippedTanksCount, each->TankData()->CreateItem()),
                    each->Team(), each->Name(), each->HideEnergybar(), each->Visual());
  }
  return !sceneTanks.empty();
}

// Takes the first flag of the continent `Other`. If the catalogue has none, the null flag makes
// the generator draw a European one.
void TankNetworkManager::InitOfflineTank(TankController& tank, TankList tanks, GameTeam team,
                                         std::string_view name, bool hideEnergyBar,
                                         ITankVisual* visual) {
  const auto flags = FlagsOf(FlagData::Continent::Other);
  const ProfilePtr profile = GenerateBotUserProfile(name, {}, team, std::move(tanks),
                                                    flags.empty() ? nullptr : flags.front());
  Register({profile, {}, {}, &tank, false});
  // Activate it first, since a tank that was never active lacks its parts. Its `OnStart` runs only
  // in the next frame.
  tank.SetActive(true);
  Equip(tank, profile);
  tank.AddSkill(profile->EquippedTechSkill());
  tank.Reset();
  tank.EventInitialized.Bind(this, &TankNetworkManager::TankInitializedClient);
  if (hideEnergyBar)
    tank.EventInitialized.Bind(this,
                               [](TankController& ready) { Hud().HideEnergyBar(ready.UserId()); });
  _spawnedOnClient.push_back(&tank);
  // A visual placed in the scene is used as it is, and only a tank without one has it loaded.
  tank.SetVisual(visual);
  if (!visual) Start(LoadTankVisual(tank.Position(), &tank, tank.Tank()->Data()));
}

// Does nothing in an online match. Pausing stops the match status as well as each bot's tank,
// driver and input; calling it with false starts them again.
void TankNetworkManager::SetOfflineGameStatus(bool pause) {
  if (!_offlineMode) return;
  if (_gameStatus) _gameStatus->SetEnabled(!pause);
  for (const Ref<TankController>& bot : ValidBotControllers()) {
    bot->SetEnabled(!pause);
    if (auto* driver = bot->GetComponent<Controller>()) {
      driver->SetEnabled(!pause);
      driver->SetInputEnabled(!pause);
    }
  }
}

// Never 0, which stands for "no target" in a skill's activation.
int16_t TankNetworkManager::NextPlayerId() {
  int16_t id = _playerId.Next();
  // With n ids in use, at most n + 1 values are unusable, counting 0, so n + 1 redraws are enough
  // as long as `Next` doesn't repeat itself within them. If 1 and 2 are in use and the first draw
  // is 0, the three passes move on to 1, 2 and 3, and 3 is returned. The bound also keeps the loop
  // from running forever.
  for (size_t taken = _spawnedOnServer.size() + 1; taken > 0; --taken) {
    if (id != 0 && !_spawnedOnServer.contains(id)) break;
    id = _playerId.Next();
  }
  return id;
}

// Serves bots, scene tanks and the offline player alike. What the caller leaves out is filled in:
// an empty name, a null flag, and the rank if `randomRanks` is empty.
TankNetworkManager::ProfilePtr TankNetworkManager::GenerateBotUserProfile(
    std::string_view name, std::string_view clanName, GameTeam team, TankList tanks,
    Def<FlagData> flag, std::span<const Def<RankData>> randomRanks) {
  Random& random = BattleRandom::Current();
  const auto profile = std::make_shared<User::Profile>(UniqueId::Empty);
  profile->SetNickname(name.empty() ? "Rookie" : name);
  profile->SetClanName(std::string(clanName));
  profile->SetCountryFlag(flag ? flag
                               : RandomElementUsing(FlagsOf(FlagData::Continent::Europe), random));
  profile->SetBattleDeck(Deck(kDeckSlots));

  // A troop's first slot may be empty.
  const auto first = std::ranges::find_if(tanks, [](const auto& each) { return each != nullptr; });
  const std::shared_ptr<TankItem> tank = first == tanks.end() ? nullptr : *first;
  // Has to be computed before the list is moved into the profile, because `first` points into it.
  // For a troop of empty, A, B the index is 1 and the tank is A. For a troop without any tank the
  // index is 0 and the tank is null.
  profile->SetEquippedTankIndex(tank ? static_cast<int>(first - tanks.begin()) : 0);
  profile->SetEquippedTanks(std::move(tanks));
  profile->SetEquippedTank(tank);

  // `SetRank` never lowers a rank, so the bot gets the higher one of these two.
  const User::Profile* model =
      _firstClient && _firstClient->IsValid() ? &_firstClient->UserProfile->Profile() : nullptr;
  if (model) profile->SetLeague(model->League());
  // Given ranks replace both other sources, so neither the first player's rank nor the tank's is
  // looked at. The league is still copied from the first player.
  if (!randomRanks.empty()) {
    profile->SetRank(RandomElementUsing(randomRanks, random));
  } else {
    if (model) profile->SetRank(model->Rank());
    if (tank) profile->SetRank(tank->UnlockedRank());
  }
  return GeneratePlayerUserProfile(profile, team);
}

// Each call uses up a player id. The id isn't reserved in `_spawnedOnServer` until the profile is
// registered, so of two profiles made before that, only the advance of `_playerId` keeps the ids
// apart.
TankNetworkManager::ProfilePtr TankNetworkManager::GeneratePlayerUserProfile(
    std::shared_ptr<User::Profile> profile, GameTeam team) {
  return std::make_shared<BattleProfile>(NextPlayerId(), std::move(profile), team);
}
