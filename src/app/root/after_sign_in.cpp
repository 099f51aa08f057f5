/*
 * Takes a signed-in player into the game and settles what he did offline. `EnterGame` starts the
 * store, support and ads, then picks the first scene. `FinishSync` reports an unsent match, pays
 * tutorial rewards and offline videos, and only then announces the sync, so listeners find the
 * settled profile. Until then the videos and the one unsent match wait in per-world storage,
 * filled through `AddOfflineWatchedAd` and `ResendMatchEndAtConnect`.
 */
#include "app/root/after_sign_in.h"

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/offline.h"
#include "app/overlays/app_overlays.h"
#include "app/overlays/loading.h"
#include "app/per_world.h"
#include "app/requests/tutorial_records.h"
#include "app/root/app_root.h"
#include "app/services.h"
#include "app/session.h"
#include "app/sync/profile_sync.h"
#include "commerce/ads/ads_manager.h"
#include "commerce/offers/remote/remote_offers_manager.h"
#include "commerce/orders/handling/server_acknowledger.h"
#include "commerce/store/powerup_shop_manager.h"
#include "commerce/store/store.h"
#include "core/analytics/attribution.h"
#include "core/analytics/crash_report.h"
#include "core/analytics/events/session.h"
#include "core/device/region.h"
#include "core/tasks/task.h"
#include "data/progress/player_level_data.h"
#include "data/rewards/ads_placement_data.h"
#include "data/tanks/tank_item.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/device/device.h"
#include "engine/storage/settings.h"
#include "events/event_state.h"
#include "garage/customs/customs_lists.h"
#include "garage/inventory/inventory_notification.h"
#include "garage/rewards/claims/missed_rewards.h"
#include "metagame/session/metagame_handler_client.h"
#include "platform/consent/gdpr_helper.h"
#include "platform/support/customer_support.h"
#include "profile/ads_placement_state.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "social/teams/team_hours.h"
#include "tutorial/tutorial_steps.h"

namespace App {
namespace {

using namespace ZRV::Modules::GDPRHelper;
using ZRV::Core::BuildInfo;
using ZRV::Modules::GDPRConsentStatus;

std::vector<WatchedVideo>& OfflineWatchedAds() { return PerWorld<OfflineWatchedAds>(); }

// `send` repeats the report of the match. `gains` holds what it earned, except that its stats are
// the totals after the match and not a difference.
struct UnreportedMatch {
  std::function<TaskPtr<bool>()> send;
  Balances gains;
};
std::optional<UnreportedMatch>& MatchEndResend() { return PerWorld<MatchEndResend>(); }

// The data that is sent with each payment.
Json StorePayload(const User::LocalProfile& profile) {
  const std::string build = BuildInfo::BuildNumber();
  return Json::Object{{"userId", profile.Id()},
                      {"player_id", profile.Id()},
                      {"protocolVersion", BuildInfo::AppVersion()},
                      {"countryCode", ZRV::Region::Id()},
                      {"locale", ZRV::Region::Locale()},
                      {"platform", Service<Device>().platform},
                      {"buildNumber", build.empty() ? "0" : build},
                      {"openCondition", "0"}};
}

void StartCustomerSupport(const User::LocalProfile& profile) {
  ZRV::Modules::CustomerSupport::Initialize(nullptr);
  ZRV::Modules::CustomerSupport::SetTicketExtraData(Json::Object{{"UserId", profile.PublicId()},
                                                                 {"ClanId", profile.ClanId()},
                                                                 {"ClanName", profile.ClanName()}});
}

// Only `ConsentNotGranted` passes false; every other status passes true.
void StartAds(GDPRConsentStatus consent) {
  AdsManager().Init(UserProfile(), consent != GDPRConsentStatus::ConsentNotGranted);
}

void StartFeatures(User::LocalProfile& profile) {
  Store().Initialize(User::LocalProfile::Current(), StorePayload(profile),
                     &Get<ServerAcknowledger>());
  PowerupShopManager().Init();
  StartCustomerSupport(profile);
  SendChangesOf(profile);
  InventoryNotification().Watch(profile);
  // If the player still has to be asked, ads start when his answer arrives; otherwise they start
  // at once.
  if (ShouldAskForConsent())
    OnConsentResolvedAction().Bind(&StartAds);
  else
    StartAds(GDPRConsentStatus::ConsentGranted);
}

bool HasTutorialRewards() { return GetTutorialsDate(TutorialType::TutorialRewards, 1); }

Routine ResendMatchEnd() {
  if (!MatchEndResend()) co_return;
  Log::Info("resendUserInfo");
  // A copy, because the stored match can be cleared or replaced while the routine waits for the
  // answer.
  const UnreportedMatch match = *MatchEndResend();
  const TaskPtr<bool> sent = co_await match.send();
  // After a failure the match stays stored, so the next sync tries again.
  if (!sent->ResultOr(false)) co_return;
  MatchEndResend().reset();
  User::LocalProfile& profile = UserProfile();
  // When only the first answer was lost, the fetched profile holds the battle and its gains.
  if (match.gains.stats.Battles == profile.Stats().Battles) co_return;
  // A new rank pays when the stats are set, but the gains hold its currencies already.
  const Balances before = Balances::Of(profile);
  const Def<PlayerLevelData> levelBefore = profile.PlayerLevel();
  // The stats are totals, so they replace the profile's, but only if they are ahead. With 41
  // battles noted and 40 fetched they are set; with 42 fetched the profile keeps its own.
  if (match.gains.stats.Battles > profile.Stats().Battles) profile.SetStats(match.gains.stats);
  // Counts from the balance before the stats were set. If that was 100, a new rank paid 20 and the
  // gains are 25 with those 20 included, the result is 125 and not 145.
  profile.SetHardCurrency(before.hardCurrency + match.gains.hardCurrency);
  profile.SetSoftCurrency(before.softCurrency + match.gains.softCurrency);
  profile.SetTechPoints(before.techPoints + match.gains.techPoints);
  // Empty slots and tanks missing from the inventory are passed over; each remaining tank gets the
  // full amount.
  for (const auto& slot : profile.EquippedTanks()) {
    if (const auto tank = slot ? profile.Inventory().Find<TankItem>(slot->UniqueId()) : nullptr)
      tank->SetTechPoints(tank->TechPoints() + match.gains.tankTechPoints);
  }
  // The gains were noted before the results paid for a new level.
  if (profile.PlayerLevel() != levelBefore)
    profile.ApplyEmailAnnex(profile.PlayerLevel()->Reward(), {}, true, false, {});
}

constexpr char kFirstLessonKey[] = "FirstLessonWon";

// Step 1 of `TutorialRewards` marks the rewards as paid. Once it is on record, the mark of the
// kept first lesson has served its purpose and is deleted; otherwise the step is reported and the
// rewards are applied without waiting for the answer.
void PayTutorialRewards() {
  if (HasTutorialRewards()) return Service<Settings>().DeleteKey(kFirstLessonKey);
  RecordTutorialStepDateResponse(TutorialType::TutorialRewards, 1);
  UserProfile().ApplyChanges(UserProfileData().TutorialRewards());
  UserProfile().SetTutorialFinished(true);
}

// A new cycle begins hours after the last one, and the two sides' clocks differ by less.
bool IsSameRecord(const HandlerResponses::UserAdState& a, const HandlerResponses::UserAdState& b) {
  const auto startOf = [](const auto& state) { return state.cycleStartDate.value_or(DateTime()); };
  // With equal counts, starts at 12:00 and 12:10 are the same record, but 12:00 and 12:30 are not.
  // Two states without a start date match as well.
  return a.cycleCount == b.cycleCount && std::abs((startOf(a) - startOf(b)).TotalMinutes()) < 30;
}

void PayOfflineAds() {
  // The list is emptied before the loop, so a video cannot be paid again by a later sync.
  for (const auto& [placement, ammoId, recorded] : std::exchange(OfflineWatchedAds(), {})) {
    Ads::PlacementState* state = UserProfile().GetAdsPlacementState(placement);
    // A record that differs from the one noted offline means that the server has moved on, so the
    // video is not paid. `_recorded` does not change in this loop, so two videos of one placement
    // can both pass.
    if (state && !IsSameRecord(state->_recorded, recorded)) continue;
    // `OnWatchedAds` reports whatever ammo `adsAmmoId` names, so the ammo offered with the video
    // takes its place for a moment and the present offer is put back afterwards.
    const UniqueId offeredNow = std::exchange(AdsManager().adsAmmoId, ammoId);
    UserProfile().ApplyAdsRewards(placement);
    if (state) ++state->_cycleCount;
    OnWatchedAds(placement);
    AdsManager().adsAmmoId = offeredNow;
  }
}

void IntroducePlayer(UniqueId publicId) {
  const std::string id = publicId.ToString();
  ZRV::Modules::AppsFlyerModule::AppsFlyer::Instance()->TrackAppLaunch(id);
  CrashlyticsWrapper::SetIdentifier(id);
  CrashlyticsWrapper::SetKeyValue("PublicId", id);
  Analytics::Init(publicId);
}

// The old check-in results and team time are dropped before the event is raised, so its listeners
// cannot pick them up.
void AnnounceSync() {
  SetDailyCheckInResult(nullptr);
  SetCheckInResult(nullptr);
  ForgetTeamTime();
  ServerSyncDone().RaiseGuarded("ServerSyncDone");
  UpdateTankPatternsSlot();
}

}  // namespace

void OnWatchedAds(const Def<Ads::PlacementData>& placement) {
  GetMetagameHandlerClient().WatchedAd(*placement, ServerTime(), AdsManager().adsAmmoId);
}

void AddOfflineWatchedAd(WatchedVideo video) { OfflineWatchedAds().push_back(std::move(video)); }

// There is room for one match only; a second call replaces the first.
void ResendMatchEndAtConnect(std::function<TaskPtr<bool>()> send, Balances gains) {
  MatchEndResend() = {std::move(send), gains};
}

void ForgetOfflinePlay() {
  OfflineWatchedAds().clear();
  MatchEndResend().reset();
}

Balances Balances::Of(const User::LocalProfile& profile) {
  return {profile.HardCurrency(), profile.SoftCurrency(), profile.Stats(), profile.TechPoints(),
          profile.EquippedTankTechPoints()};
}

// Subtracts everything but the stats, which stay totals because `ResendMatchEnd` compares their
// battle count with the profile's.
Balances Balances::Since(const Balances& earlier) const {
  return {hardCurrency - earlier.hardCurrency, softCurrency - earlier.softCurrency, stats,
          techPoints - earlier.techPoints, tankTechPoints - earlier.tankTechPoints};
}

bool& SkipsFirstBattle() { return PerWorld<SkipsFirstBattle>(); }

// Saved at once, so the mark outlasts the app being closed before the tutorial rewards are on
// record.
void KeepFirstLesson() {
  Service<Settings>().SetInt(kFirstLessonKey, 1);
  Service<Settings>().Save();
}

bool IsFirstLessonKept() { return Service<Settings>().HasKey(kFirstLessonKey); }

Routine EnterGame() {
  StartFeatures(UserProfile());
  if (State() == AppState::FirstConnection) co_return;  // The player is looking at the title scene.
  // Outside the main state it is enough to fade in. Within it, any one of the three signs of a
  // finished or skipped first battle leads to the garage, and a player with none of them goes to
  // the onboarding battle.
  if (State() != AppState::Main)
    AppRoot::Get().InitialFadeFromBlack();
  else if (HasTutorialRewards() || SkipsFirstBattle() || IsFirstLessonKept())
    // The game's emblem covers the screen until the garage fades in, so nobody would see a
    // fade-out.
    co_await GoToMenusInternal(false, MenusScreen::Garage, false);
  else
    GoToOnboardingBattle();
}

Routine FinishSync() {
  // Has to finish first: it compares the battle count with the fetched profile and sets balances,
  // to which the tutorial and ad rewards are then added.
  co_await ResendMatchEnd();
  PayTutorialRewards();
  PayOfflineAds();
  IntroducePlayer(UserProfile().PublicId());
  AnnounceSync();
  ShowMissedRewards();
  // The splash goes last, so it covers the profile while the steps above still change it.
  AppRoot::Get().Overlays().loading->RemoveSplash();
}

}  // namespace App
