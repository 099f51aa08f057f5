/*
 * Shows reward videos and pays out what they earn. Every video goes through Play, which mutes the
 * game and, once the ad module answers, has EndShow pass a VideoEnd to the caller's callback.
 * ShowVideo serves placements, whose views are limited per cycle and paid on the client by
 * PayView; the store item is claimed from the server after its video instead. The `_playing` flag
 * keeps a second video from starting during the first. A timer checks each placement's
 * availability and announces changes.
 */
#include "commerce/ads/ads_manager.h"

#include "app/clock.h"
#include "app/menus/claim.h"
#include "app/overlays.h"
#include "app/requests/rewards.h"
#include "app/services.h"
#include "app/session.h"
#include "app/sound/sound_switches.h"
#include "commerce/ads/module/ads.h"
#include "commerce/store/free/ads_free_list_item.h"
#include "commerce/store/free/free_item_contents.h"
#include "core/random/random_picks.h"
#include "data/catalogue.h"
#include "data/gear/ammo_data.h"
#include "data/missions/new_mission_data.h"
#include "data/rewards/ads_placement_data.h"
#include "events/missions/missions_manager.h"
#include "garage/chests/opening/chest_opening_view.h"
#include "garage/rewards/reveal/obtain_item_popup_view.h"
#include "garage/toasts/game_events_controller.h"
#include "metagame/records/store/free_items.h"
#include "metagame/records/user/extend_record.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/ads_placement_state.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "ui/screen_manager.h"

LIVES_WITH_APPLICATION(AdsManager);

namespace {

using ZRV::Modules::AdType;

constexpr float kAvailabilityPeriod = 5;

ZRV::Modules::Ads& AdsModule() { return App::Get<ZRV::Modules::Ads>(); }

// The answer can be null, so callers test it before they read the rewards.
Def<AdsPlacementData> RewardsOf(const Def<Ads::PlacementData>& placement) {
  return placement.As<AdsPlacementData>();
}

// Tells the player that no video could be shown, and offers to try again. `remembered` is what the
// retry needs.
template <class Remembered>
void ShowNoAdsPopup(const Remembered& remembered) {
  if (!App::ScreenManager()) return;
  const auto popup = ui::Get<NoAdsPopUP>();
  popup->RetryingData(remembered);
  App::ScreenManager()->AppendWindow(popup);
}

// Without a record this is the default DateTime, so two calls before the first claim still compare
// equal in ClaimLostStoreItem.
DateTime LastStoreClaim() {
  const auto* record = App::UserProfile().ExtendRecordData();
  return record ? record->adsFreeItem.claimTime : DateTime();
}

}  // namespace

bool AdsManager::IsAvailable() { return AdsModule().HasVideoProviders(); }

Def<Ads::PlacementData> AdsManager::PlacementNamed(std::string_view name) {
  for (const auto& placement : App::UserProfile().AdsPlacements())
    if (placement->AssetName() == name) return placement;
  return nullptr;
}

// Consent is set before the providers start, so that they start with it known. Emptying the map
// makes the next check announce every placement afresh.
void AdsManager::Init(User::LocalProfile&, bool consentGranted) {
  _placementAvailability.clear();
  AdsModule().SetConsent(consentGranted);
  AdsModule().InitializeProviders();
}

// Availability has to be polled, since it can change with time alone, as when a new cycle begins.
// The binding lets a store claim whose answer was lost be settled after a sync.
void AdsManager::OnStart() {
  InvokeRepeating("Availability", 0, kAvailabilityPeriod, [this] {
    for (const auto& placement : App::UserProfile().AdsPlacements()) UpdateAvailability(placement);
  });
  App::ServerSyncDone().Bind(this, &AdsManager::ClaimLostStoreItem);
}

// Brings the cycle's start and count up to the server's time before handing out the state, so
// callers must read the count through here and not from the profile. Although const, it thus
// changes the player's state. Null means no placement, a player who cannot be shown ads, or no
// stored state.
Ads::PlacementState* AdsManager::CurrentCycle(const Def<Ads::PlacementData>& placement) const {
  const User::LocalProfile& player = App::UserProfile();
  Ads::PlacementState* state =
      placement && player.CanShowAds() ? player.GetAdsPlacementState(placement) : nullptr;
  if (state) placement->RollOver(state->_cycleStartDate, state->_cycleCount, App::ServerTime());
  return state;
}

// With a limit of 3, a count of 2 still allows a video and a count of 3 does not.
bool AdsManager::CanShowVideo(const Def<Ads::PlacementData>& placement) const {
  const Ads::PlacementState* cycle = CurrentCycle(placement);
  return cycle && IsAvailable() && cycle->_cycleCount < placement->CycleLimit();
}

// Not the opposite of CanShowVideo: without video providers, or without a cycle, both can be
// false.
bool AdsManager::CanShowNoTimesTip(const Def<Ads::PlacementData>& placement) const {
  const Ads::PlacementState* cycle = CurrentCycle(placement);
  return cycle && cycle->_cycleCount >= placement->CycleLimit();
}

void AdsManager::UpdateAvailability(const Def<Ads::PlacementData>& placement) {
  const bool available = CanShowVideo(placement);
  // try_emplace leaves an existing entry alone. A new placement is therefore announced at once,
  // and a known one only if the exchange, which also stores the new value, finds a different old
  // one.
  const auto [announced, isNew] = _placementAvailability.try_emplace(IdOf(placement), available);
  if (isNew || std::exchange(announced->second, available) != available)
    AvailabilityChanged.Raise(placement);
}

// Each call draws one of the placement's ammunition kinds afresh and leaves its index in
// `ammoindex`, even if the verdict is a refusal. `adsAmmoId` changes only on Allowed. With a limit
// of 100 and a reward of 20, owning 100 is Full, owning 90 is WouldOverfill, and owning 80 goes on
// to the check of the views.
AdsManager::AmmoAdVerdict AdsManager::CanShowAmmosAd(const Def<Ads::PlacementData>& placement) {
  const auto rewarding = RewardsOf(placement);
  if (!rewarding || rewarding->Ammos().empty()) return AmmoAdVerdict::NoViewsLeft;
  ammoindex = Random::Shared().Range(0, static_cast<int>(rewarding->Ammos().size()));
  const auto& [ammo, amount] = rewarding->Ammos()[ammoindex];
  const int owned = App::UserProfile().Inventory().GetAmount(ammo->CreateItem());
  if (owned >= ammo->Limit()) return AmmoAdVerdict::Full;
  if (owned + amount > ammo->Limit()) return AmmoAdVerdict::WouldOverfill;
  if (CanShowNoTimesTip(placement)) return AmmoAdVerdict::NoViewsLeft;
  adsAmmoId = IdOf(ammo);
  return AmmoAdVerdict::Allowed;
}

// The old sound settings are stored on the device. If the game crashes during the video, the next
// start restores them.
void AdsManager::Play(const std::string& location, Over over) {
  _playing = true;
  // Both settings must be stored before they are switched off below, or the stored values would be
  // "off" and the sound would stay off after the video.
  App::SetPreAdAudioEnabled(App::AudioEnabled());
  App::SetPreAdMusicEnabled(App::MusicEnabled());
  App::SetAudioEnabled(false);
  App::SetMusicEnabled(false);
  AdsModule().Show(AdType::Video, location, [this, over = std::move(over)](bool earned) {
    _playing = false;
    RestoreSound();
    if (!earned) Log::Info("[AdsManager] Show Ad not completed. User did not earn the reward.");
    // A video that opened but earned nothing is Aborted and still counts as a view in ShowVideo.
    // NotShown costs no view and brings up a message.
    Start(EndShow(over, earned                         ? VideoEnd::Earned
                        : AdsModule().VideoHasOpened() ? VideoEnd::Aborted
                                                       : VideoEnd::NotShown));
  });
}

// Waits for a running connect, because the view can only be reported when the new profile has been
// loaded.
Routine AdsManager::EndShow(Over over, VideoEnd end) {
  while (App::Connecting() != 0) co_await NextFrame{};
  over(end);
}

// Only switches back on what was on before the video, so a player who had muted the game keeps it
// muted.
void AdsManager::RestoreSound() {
  if (App::PreAdAudioEnabled()) App::SetAudioEnabled(true);
  if (App::PreAdMusicEnabled()) App::SetMusicEnabled(true);
}

// A refused request gives a task that is already complete with false. Otherwise the task completes
// after the callback below has counted, paid and announced the view, so whoever waits for it finds
// the reward in the profile.
TaskPtr<bool> AdsManager::ShowVideo(const Def<Ads::PlacementData>& placement) {
  if (_playing || !CanShowVideo(placement)) return Framework::CompletedTask(false);
  const auto task = Framework::MakeTask<Framework::ActionTask<bool>>();
  // The offered ammunition may change during the video, so the current id is kept.
  const auto over = [this, task, placement, ammo = adsAmmoId](VideoEnd end) {
    // The view is counted after the video, because a reconnect during the video replaces the
    // player's counts.
    if (Ads::PlacementState* cycle = CurrentCycle(placement); cycle && end != VideoEnd::NotShown)
      ++cycle->_cycleCount;
    if (end == VideoEnd::Earned) PayView(placement, ammo);
    // Must follow the count, so that a view that used up the cycle is announced as no longer
    // available.
    UpdateAvailability(placement);
    if (end == VideoEnd::NotShown) ShowNoAdsPopup(placement);
    task->Complete(end == VideoEnd::Earned);
  };
  Play(placement->AssetName(), over);
  return task;
}

// Puts back the ammunition id that was current when the video started, as CanShowAmmosAd may have
// drawn another since. This has to come first, because TipsAdRewerds picks the ammunition to show
// by that id.
void AdsManager::PayView(const Def<Ads::PlacementData>& placement, UniqueId ammo) {
  Log::Info("[AdsManager] Show Ad completed. User earned the reward.");
  adsAmmoId = ammo;
  App::UserProfile().ApplyAdsRewards(placement);
  TipsAdRewerds(placement);
  WatchedAd.Raise(placement);
  App::MissionsManager().UpDateNewMissionProgress(NewMissionType::NEWWATCHADS, 0);
}

// Only one kind of reward is shown for each view: gems if there are any, otherwise energy,
// otherwise ammunition.
void AdsManager::TipsAdRewerds(const Def<Ads::PlacementData>& placement) const {
  const auto rewarding = RewardsOf(placement);
  if (!rewarding || !App::ScreenManager()) return;
  if (const int gems = rewarding->CurrencyReward().HardCurrency(); gems > 0)
    return App::GameEventsController().AppUserProfileADHardRewerd(gems);
  if (const int energy = rewarding->EnergyReward().Energy(); energy > 0)
    return App::GameEventsController().AppUserProfileADFuelRewerd(energy);
  const auto popup = ui::Get<ObtainItemPopupView>();
  // The placement may list several kinds of ammunition; only the one that was offered for this
  // view is shown.
  for (const auto& [ammo, amount] : rewarding->Ammos()) {
    if (IdOf(ammo) == adsAmmoId && amount > 0) popup->ObtainData.Add(ObtainAmmoData(ammo, amount));
  }
  popup->FinishAdd();
}

// Has no placement, so neither a cycle limit nor CanShowVideo applies, and no view is counted.
// `completed` runs only for an earned video, and before the task completes.
TaskPtr<bool> AdsManager::ShowTowerOfFortuneContinueVideo(std::function<void()> completed) {
  constexpr char kLocation[] = "TowerOfFortuneContinue";
  if (_playing) return Framework::CompletedTask(false);
  const auto task = Framework::MakeTask<Framework::ActionTask<bool>>();
  AdsModule().LogAdOpportunityEvent(AdType::Video, kLocation);
  Play(kLocation, [task, completed = std::move(completed)](VideoEnd end) {
    if (end == VideoEnd::Earned && completed) completed();
    if (end == VideoEnd::NotShown)
      App::ShowErrorMessage(LocalizationKey("store.noVideo").GetLocalized());
    task->Complete(end == VideoEnd::Earned);
  });
  return task;
}

// The popup is given `completed`, so that a retry can still lead to the same reward.
void AdsManager::ShowStorFreeItemVider(std::function<void()> completed) {
  if (_playing) return;
  Play("StorFreeItem", [completed = std::move(completed)](VideoEnd end) {
    if (end == VideoEnd::Earned && completed) completed();
    if (end == VideoEnd::NotShown) ShowNoAdsPopup(completed);
  });
}

void AdsManager::ClainStoreAdsReward() {
  ShowStorFreeItemVider([this] { ClaimStoreItem(); });
}

// Asks the server for the item and applies it to the profile only from its answer. App::Claim is
// given the request and the steps for either outcome: `pay` books the contents and mission
// progress, `reveal` tells listeners and opens the chest view, and `failed` prepares a possible
// repeat.
void AdsManager::ClaimStoreItem() {
  using Answer = std::shared_ptr<HandlerResponses::StoreAdsFreeItem>;
  const auto pay = [](const Answer& claimed) {
    App::UserProfile().Reward(ContentsOfFreeItem(claimed->freeItem));
    App::MissionsManager().UpDateNewMissionProgress(NewMissionType::NEWWATCHADS, 0);
    App::MissionsManager().UpDateNewMissionProgress(NewMissionType::NEWFREECLAIMCHEST, 0);
  };
  const auto reveal = [this](const Answer& claimed) {
    StoreAdsRewardReceive.Raise(true);
    if (App::ScreenManager())
      ui::Get<ChestOpeningView>()->ShowMultipleChestsView({ContentsOfFreeItem(claimed->freeItem)});
    Invoke("Inventory", 1, [] { App::GetMetagameHandlerClient().GetInventory(); });
  };
  // The answer may have been lost after the server has paid.
  const auto failed = [this, claim = StoreClaim{App::UserProfile().Id(), LastStoreClaim()}] {
    // Has to be set before the resync is asked for, because ClaimLostStoreItem reads it when a
    // sync is done. If errors are not being held back, the claim is not repeated.
    if (App::HoldsErrorsBack()) _lostStoreItem = claim;
    StoreAdsRewardReceive.Raise(false);
    App::ResyncServer();
  };
  App::Claim<Answer>(this, {.id = "store video item",
                            .request = [] { return App::ClaimStoreAdsFreeItem(); },
                            .pay = pay,
                            .reveal = reveal,
                            .failed = failed});
}

// Repeats a claim that got no answer, unless the player's record shows that the server has handled
// it.
void AdsManager::ClaimLostStoreItem() {
  // Emptied first, so one failure leads to one repeat at most; a repeat that fails can store
  // itself again. If the claim time is unchanged, the server has not recorded the claim and it is
  // sent again. If it has moved on, or another player is logged in, the claim is dropped.
  const auto lost = std::exchange(_lostStoreItem, std::nullopt);
  if (lost && lost->player == App::UserProfile().Id() && lost->previous == LastStoreClaim())
    ClaimStoreItem();
}
