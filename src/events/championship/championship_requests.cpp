// Requests for signing up, for claiming prizes, and for receiving live updates.
#include "app/menus/claim.h"
#include "app/overlays.h"
#include "app/requests/chests.h"
#include "app/session.h"
#include "core/analytics/events/competition.h"
#include "data/catalogue.h"
#include "data/modes/mode_data.h"
#include "data/tokens/token_kinds.h"
#include "events/championship/championship_data.h"
#include "events/championship/championship_manager.h"
#include "events/championship/claimed_rewards.h"
#include "garage/rewards/claims/missed_rewards.h"
#include "metagame/records/competition/championship_entry.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/local_profile.h"
#include "ui/texts/localized_texts_common.h"

namespace {

// A negative amount gives money back, which the sign-up uses for its refund. Every currency other
// than Hard is taken from the soft balance.
void Pay(Currency currency, int amount) {
  User::LocalProfile& player = App::UserProfile();
  if (currency == Currency::Hard)
    player.SetHardCurrency(player.HardCurrency() - amount);
  else
    player.SetSoftCurrency(player.SoftCurrency() - amount);
}

// Books the part of a claim that is not in chests, because ClaimChampionshipRewardsTask hands
// those out itself. Booking them here too would pay them twice.
void BookBesideChests(const HandlerResponses::ChampionshipClaimResult& result) {
  User::LocalProfile& player = App::UserProfile();
  const HandlerResponses::ChestRewards rewards = RewardsBesideChests(result);
  player.Reward(rewards);
  player.ApplyTechPointsChange(TechPointsChange(rewards.techTreePoints));
  player.ApplyScoreChange(ScoreChange(rewards.score));
  for (const auto& [id, amount] : rewards.specialPrizes.tokens) {
    // Only fragments are reported, although the event's name also speaks of medals.
    if (Catalogue::Current().tankTokenDatas.Get(id).As<CommanderFragmentData>())
      Analytics::GetFragmentOrMedal(id, "Bounty", amount);
  }
}

// Returns the first mode in the catalogue with this game mode, or an empty definition if there is
// none, so the caller must test it.
Def<ModeData> BountyWarMode() {
  for (const Def<ModeData>& mode : Catalogue::Current().modes) {
    if (mode->GameMode() == TankNetwork::GameMode::BountyWarMatch) return mode;
  }
  return {};
}

}  // namespace

// While a sign-up is running, another call is dropped and its callback is not called.
void ChampionshipManager::SignUpPlayerInChampionship(ChampionshipPtr championship,
                                                     std::function<void()> callback) {
  if (!championship || _signUpTask.IsRunning()) return;
  _signUpTask = Start(SignUpPlayerTask(std::move(championship), std::move(callback)));
}

// Takes the price at once, asks the server, and then either stores the new entry or gives the
// price back and resyncs.
Routine ChampionshipManager::SignUpPlayerTask(ChampionshipPtr championship,
                                              std::function<void()> callback) {
  // These values are read before the wait. The refund must equal what was paid even if the cost
  // changes meanwhile, and the player's id shows later whether the same profile is still loaded.
  const UniqueId id = championship->id;
  const Currency currency = championship->EntryCurrency();
  const int price = championship->EntryCost();
  const UniqueId player = App::UserProfile().PublicId();
  const auto lock = App::ClaimLock::Take(*this, "championship sign-up", nullptr, false);
  // Without the lock nothing has been paid yet, so leaving here needs no refund. The callback is
  // not called either.
  if (!lock) co_return;
  Pay(currency, price);
  Analytics::SignUpChampionshipsForTier(std::to_string(championship->tier));
  App::ShowLoadingScreen(LocalizationKey("championship.signingUp").GetLocalized());
  const auto request = co_await App::GetMetagameHandlerClient().SignUpPlayerInChampionship(id);
  const auto record = request->ResultOr(nullptr);
  if (!record) {
    // The reconnect takes the loading screen away, so a message over it tells why.
    App::HideLoadingScreen(App::CommonLocalizedTexts().ProccessingKeys.processing.GetLocalized());
    // With less than two seconds left by the client's clock, the sign-up may already be over for
    // the server. So 1.5 seconds left gives "signUpOver", and 5 seconds left gives "signUpFailed".
    constexpr TimeSpan kClocksDiffer = TimeSpan::FromSeconds(2);
    const bool isOver = championship->TimeToFinishSignUp() < kClocksDiffer;
    const LocalizationKey why = isOver ? "championship.signUpOver" : "championship.signUpFailed";
    lock->Fail([&] { App::ShowErrorMessage(why.GetLocalized()); });
    // The server may have signed the player up although its answer was lost. The price is returned,
    // and the reconnect brings the true balance.
    if (App::UserProfile().PublicId() == player) Pay(currency, -price);
    App::ResyncServer();
  } else {
    App::HideLoadingScreen(LocalizationKey("championship.signedUp").GetLocalized());
    // The entry is stored before the event below is raised, so that listeners already find it. If
    // it cannot be parsed, the event is raised all the same.
    if (EntryPtr entry = ParseChampionshipEntry(*record))
      _currentEntrys[record->championshipId] = std::move(entry);
    PlayerSignedUpInChampionship.Raise(id);
    // The ids are compared because the player may be signed up for the war while this sign-up was
    // for another championship.
    if (const auto war = BountyWarChampionship();
        war && war->id == id && IsBountyWarPlayerSigned()) {
      war->InitNormalEquipTechs();
      if (const Def<ModeData> mode = BountyWarMode())
        Analytics::SendSignUpSuccessThinkingLogEvent(IdOf(mode), id);
    }
  }
  // Runs after success and failure alike, so the caller must not take it as proof of a sign-up.
  if (callback) callback();
}

// A call is ignored while the last request is still running. The outcome is not passed on, so the
// caller does not learn of a failure.
void ChampionshipManager::JoinChampionship() {
  if (_joinTask && !_joinTask->IsFinished()) return;
  _joinTask = App::GetMetagameHandlerClient().JoinChampionship();
  _joinTask->OnFinished(this, [](auto& ended) { ended.ResultOr(false); });
}

void ChampionshipManager::LeaveChampionship() {
  if (_leaveTask && !_leaveTask->IsFinished()) return;
  _leaveTask = App::GetMetagameHandlerClient().LeaveChampionship();
  _leaveTask->OnFinished(this, [](auto& ended) { ended.ResultOr(false); });
}

// Only the id is handed on, because a refresh during the wait replaces the championship objects in
// the list.
void ChampionshipManager::ClaimChampionshipRewards(ChampionshipPtr championship) {
  if (championship && !_claimTask.IsRunning())
    _claimTask = Start(ClaimChampionshipRewardsTask(championship->id));
}

// Marks the entry as claimed, announces the result, and then books the prizes in the local
// profile. If the request fails, nothing is booked, and the resync brings the true state.
Routine ChampionshipManager::ClaimChampionshipRewardsTask(UniqueId championshipId) {
  const auto lock = App::ClaimLock::Take(*this, {}, nullptr, false);
  if (!lock) co_return;
  const auto request =
      co_await App::GetMetagameHandlerClient().ClaimChampionshipRewards(championshipId);
  const auto result = request->ResultOr(nullptr);
  if (!result) {
    Log::Info("<color=#ff0000>ClaimBountyWarReward:fail</color>");
    lock->Fail([&] { FailedToClaimChampionshipRewards.Raise(championshipId); });
    // The server may have paid although its answer was lost.
    App::ExpectMissedRewards();
    App::ResyncServer();
    co_return;
  }
  Log::Info("<color=#ff0000>ClaimBountyWarReward:success</color>");
  // Set before the event is raised, so that listeners see the entry as claimed. The entry may be
  // gone by now, hence the lookup.
  if (const EntryPtr* entry = _currentEntrys.Find(championshipId)) (*entry)->claimedRewards = true;
  ChampionshipRewardsClaimed.Raise(championshipId, *result);
  for (const auto& chest : result->chestRewards)
    App::UserProfile().Reward(chest, "ClaimChampionshipReward");
  // For any other championship, this task books only the chests.
  if (IsBountyWar(championshipId)) BookBesideChests(*result);
  if (const EntryPtr entry = ChampionshipEntry())
    Analytics::GetChampionshipsReward(entry->GetPlayerPosition(App::UserProfile().PublicId()));
  if (IsBountyWarPlayerSigned() && IsBountyWar(championshipId))
    Analytics::SendClaimReardThinkingLogEvent();
  // The inventory is awaited before the refresh, which replaces the entries that the steps above
  // have used.
  co_await App::GetInventory();
  RefreshChampionships();  // The player can sign up for the next one.
}

// Like the two calls below, this only sends the request. No task is kept, so repeated calls are
// not held back, and nothing changes locally.
void ChampionshipManager::ActivateQAChampionshipBattleRoyale(int roundDuration,
                                                             int intervalDuration) {
  App::GetMetagameHandlerClient().ActivateQAChampionshipBattleRoyale(roundDuration,
                                                                     intervalDuration);
}

void ChampionshipManager::ActivateQAChampionshipFreeForAll(int roundDuration,
                                                           int intervalDuration) {
  App::GetMetagameHandlerClient().ActivateQAChampionshipFreeForAll(roundDuration, intervalDuration);
}

void ChampionshipManager::ActivateQAChampionshipBountyWar(int roundDuration, int intervalDuration) {
  App::GetMetagameHandlerClient().ActivateQAChampionshipBountyWar(roundDuration, intervalDuration);
}
