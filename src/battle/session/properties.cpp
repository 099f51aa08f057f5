// The session's creation, and its answers to questions about the current battle.
#include "battle/records/battle_profile.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "data/modes/play_data.h"
#include "data/tanks/tank_item.h"
#include "data/tunables/user_local_profile_data.h"
#include "profile/local_profile.h"

namespace {

// Holds a reference that is tested before use, so that `Current` can create a new session when
// there is none.
struct SessionSlot {
  Ref<TankNetworkManager> session;
};

int Length(auto&& range) { return static_cast<int>(std::ranges::distance(range)); }

}  // namespace

// Creates the session on first use. The new component enters itself in the slot in `OnCreated`,
// which is how later calls find it.
TankNetworkManager& TankNetworkManager::Current() {
  if (const auto& session = Service<SessionSlot>().session) return *session;
  return World::Current().Create("TankNetworkManager").AddComponent<TankNetworkManager>();
}

void TankNetworkManager::OnCreated() {
  NetworkManager::OnCreated();
  // The session's routines go on running while the battle scene replaces the menus, so its object
  // must outlive the change.
  Object().KeepAcrossScenes();
  Service<SessionSlot>().session = this;
  CurrentImplementation<TankSession>::Set(*this);
}

void TankNetworkManager::OnPhysics() {
  if (HasAuthority()) SendWorldEvents();
  if (IsServerActive()) RemoveOverduePlayer();
}

// Null until a match has been set up, so callers have to check it.
const TankNetwork::GameRulesInfo* TankNetworkManager::GameRules() const {
  return _playData ? &_playData->Rules() : nullptr;
}

bool TankNetworkManager::IsNormalFreeAll() const {
  const Def<ModeData>& normal = Catalogue::Current().norMalFreeAll;
  return normal && _playData && _playData->ModeId() == IdOf(normal);
}

Def<TournamentData> TankNetworkManager::Tournament() const {
  return _playData ? _playData->Mode()->Tournament() : nullptr;
}

// Returns 0 for no limit, both outside team matches and for a mode without a tier.
// `EquippedAvailableTankCountInBattle` relies on that.
int TankNetworkManager::TeamMatchModeLimitTier() const {
  return IsTeamMatchMode() ? _playData->Mode()->Tier().value_or(0) : 0;
}

// In a bounty war the count comes from the profile that the player's tank carries in battle.
// Otherwise, or before that tank exists, the local profile's tanks are counted, leaving out empty
// slots and wrong tiers. With a limit of 8, a troop of tiers 8, 7, 8 and an empty slot gives 2.
int TankNetworkManager::EquippedAvailableTankCountInBattle() const {
  if (const TankController* own = LocalController(); own && IsBountyWarMode())
    return own->UserProfile()->Profile().EquippedTankCount();
  const auto& player = User::LocalProfile::Current();
  if (!player) return 0;
  const int tier = TeamMatchModeLimitTier();
  return Length(player->EquippedTanks() | std::views::filter([tier](const auto& tank) {
                  return tank && (tier <= 0 || tank->Tier() == tier);
                }));
}

float TankNetworkManager::BattleScoreMultiplier() {
  const auto& addition = User::Profile::Data().AdditionData();
  return addition && addition->newTutorial ? addition->newTutorial->score : 1;
}

// The bonus ends as soon as the score reaches what the rank needs; an equal score no longer has
// it.
bool TankNetworkManager::HasBattleScoreMultiplier() {
  const Def<RankData>& rank = User::Profile::Data().RankDoubleScore();
  const auto& player = User::LocalProfile::Current();
  return rank && player && player->Stats().Score < rank->ScoreNeeded();
}

int TankNetworkManager::Count() const { return Length(ValidClients()); }
int TankNetworkManager::BotsCount() const { return Length(ValidBots()); }
int TankNetworkManager::PlayersCount() const { return Length(ValidPlayers()); }

// Looks at all records, whereas the counts above go through the `Valid` functions, so the two can
// disagree.
bool TankNetworkManager::HasBots() const {
  return std::ranges::any_of(_spawnedOnServer | std::views::values, &Client::IsBot);
}
bool TankNetworkManager::HasPlayers() const {
  return std::ranges::any_of(_spawnedOnServer | std::views::values, &Client::IsPlayer);
}

// Searches the records of the side that runs the match, while `TankControllerFromId` searches the
// tanks present on the client. An unknown id gives null.
BattleParticipant* TankNetworkManager::FindClient(int playerId) const {
  const ClientPtr* client = _spawnedOnServer.Find(playerId);
  return client ? client->get() : nullptr;
}

TankController* TankNetworkManager::TankControllerFromId(int16_t id) const {
  for (const Ref<TankController>& tank : _spawnedOnClient) {
    // A tank can be in the list before its profile has arrived, and it can't be found by id until
    // then.
    if (tank && tank->UserProfile() && tank->UserId() == id) return tank.Get();
  }
  return nullptr;
}

// Null while the player has no tank on the field, so callers must expect that.
TankController* TankNetworkManager::LocalController() const {
  for (const Ref<TankController>& tank : _spawnedOnClient) {
    if (tank && tank->IsOwnTank()) return tank.Get();
  }
  return nullptr;
}

// Counts the tanks whose profile has an empty public id. Tanks still without a profile are left
// out.
int TankNetworkManager::ActiveJandaias() const {
  return Length(_spawnedOnClient | std::views::filter([](const Ref<TankController>& tank) {
                  return tank && tank->UserProfile() && tank->UserProfile()->PublicId().IsEmpty();
                }));
}
