/*
 * Decides which of the player's active offers pop up by themselves in the garage, and queues their
 * windows. `Refresh` runs at creation and after each `OffersRefreshed`; it drops the popups of
 * offers that have ended and queues those that pass the checks on test group, battles, time and
 * pack. The time at which an offer was last presented is kept by `DateTimeRecorder` and spaces out
 * the repeats. Military rank offers take a separate path with their own set of popups.
 */
#include "commerce/offers/user_offer_controller.h"

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/menus/follow_profile.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/offers/date_time_recorder.h"
#include "commerce/offers/offers_stats.h"
#include "commerce/offers/popups/military_rank_offer_pop_up_window.h"
#include "commerce/offers/popups/tier_offer_pop_up_window.h"
#include "commerce/offers/user_offers_manager.h"
#include "commerce/purchase_analytics.h"
#include "core/types/convert_all.h"
#include "data/packs/pack_item_data.h"
#include "data/progress/rank_data.h"
#include "data/store/iap_id.h"
#include "data/tanks/tank_data.h"
#include "engine/base/log.h"
#include "platform/ab_tests/ab_tests.h"
#include "profile/local_profile.h"
#include "tutorial/tutorial_steps.h"
#include "tutorial/tutorial_type.h"
#include "ui/screen_manager.h"

LIVES_WITH_GARAGE(UserOfferController);

namespace {

using UserOffer = UserOfferController::Offer;

constexpr float kTierPopupDelay = 0.8f, kRankPopupDelay = 1.8f;

struct UserOfferConfig : ZRV::Modules::BasicRemoteConfig {
  int MinBattlesToAutoShow = 10, MinutesIntervalToAutoShow = 360;
  FIELDS_AND(ZRV::Modules::BasicRemoteConfig, MinBattlesToAutoShow, MinutesIntervalToAutoShow)
};

// One variant of the test lets tier offers pop up for everybody, the other only after the player
// has left the rank that belongs to a score of 0. Any other value turns them off.
bool MayTierOffersPopUp() {
  using Config = ABTestManager::OffersConfig;
  const auto config = ABTestManager::GetConfig<Config>(ABTestManager::Test::Offers);
  const bool isFirstRank = App::UserProfile().Rank() == App::Ranks().GetByScore(0);
  return config.ActiveOffersType == Config::TierOffersTypeKey ||
         (config.ActiveOffersType == Config::TierOffersWithPrivatePackTypeKey && !isFirstRank);
}

// The null test has to stay first, since the conditions after it read the pack.
bool CanSellAsOffer(const Def<PackItemData>& pack) {
  return pack && pack->Category() == PackCategory::Offers && pack->BaseStoreInfo().IapId() &&
         App::UserProfile().IsPackUnlockedTournamentMedal(*pack->CreatePackItem()) &&
         OffersStatsController::PackCanBuy(*pack);
}

}  // namespace

void UserOfferController::OnCreated() {
  App::UserOffersManager().OffersRefreshed.Bind(this, &UserOfferController::Refresh);
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.TankUnlocked.Bind(this, &UserOfferController::OnTankUnlocked);
  });
  Refresh();
}

// Both limits must be met. With the defaults, 10 battles are enough but 9 are not, while exactly
// 360 minutes since the last showing is still too early, because that comparison is strict.
bool UserOfferController::CanAutoShowOffer(const Offer* offer) {
  if (!offer) return false;
  const auto config = ZRV::Modules::RemoteConfig::Get<UserOfferConfig>("SpecialOffers");
  const TimeSpan since = App::ServerTime() - DateTimeRecorder::LoadUserOffer(*offer, {});
  return App::UserProfile().Stats().Battles >= config.MinBattlesToAutoShow &&
         since.TotalMinutes() > config.MinutesIntervalToAutoShow;
}

void UserOfferController::Refresh() {
  if (!App::ScreenManager()) return;
  const std::vector<Offer> active = App::UserOffersManager().ActiveOffers();
  // Done before the test group is checked, so that popups of ended offers go away even where tier
  // offers may not pop up.
  _loadTierOffers.Keep(ConvertAll(active, [](const Offer& offer) { return offer.packId; }));
  if (!MayTierOffersPopUp()) return;
  for (const Offer& offer : active) {
    if (!CanAutoShowOffer(&offer) || !CanSellAsOffer(App::Packs().Get(offer.packId))) continue;
    // The time is saved when the window is presented, not when it is queued, so an offer that is
    // still waiting does not count as shown.
    EnqueueOffer(
        offer,
        [offer] {
          Analytics::TierOfferPopUpShow(Analytics::TierOfferOf(offer), true);
          DateTimeRecorder::SaveUserOffer(offer, App::ServerTime());
        },
        kTierPopupDelay);
  }
}

void UserOfferController::EnqueueOffer(const Offer& offer, std::function<void()> presented,
                                       float delay) {
  const Def<PackItemData> pack = App::Packs().Get(offer.packId);
  if (!pack) return;
  Analytics::SendOfferIdlEvent(offer.packId.ToString());
  auto& popup = _loadTierOffers.Of<TierOfferPopUpWindow>(offer.packId);
  // `Refresh` can come again while the popup is open; it is then neither set up anew nor queued
  // twice.
  if (popup.Active()) return;
  popup.Setup(*pack->CreatePackItem());
  App::ScreenManager()->EnqueueWindow(
      &popup, GameScreen::WindowPriority::TierOffer,
      [presented = std::move(presented)](auto&) { presented(); }, delay);
}

void UserOfferController::OnTankUnlocked(const Def<TankData>& tank) {
  if (!tank) return Log::Error("[UserOfferController] OnTankUnlocked tank is null.");
  for (const Offer& offer : App::UserOffersManager().ActiveOffers()) {
    if (UserOffersManager::GetOfferTier(&offer) != tank->Tier()) continue;
    // Clears the time of the first offer for the tank's tier, so that the interval does not hold
    // it back. This comes before the refresh below, which can lead to `Refresh` and its check of
    // that time.
    DateTimeRecorder::SaveUserOffer(offer, {});
    break;
  }
  App::UserOffersManager().RefreshOffers(nullptr, false, tank->Tier());
}

// Holds the rank offers back until the tutorial step is done, then queues those that may still be
// shown.
Routine UserOfferController::WaitTutorial() {
  co_await WaitUntil([] { return App::GetTutorialsDate(TutorialType::VictoryGift, 1); });
  for (const Offer& offer : App::UserOffersManager().MilitaryRankActiveOffers()) {
    if (App::UserOffersManager().GetTierOfferIsCanShow(offer.packId))
      LoadMilitaryRankOffer(*App::Packs().Get(offer.packId)->CreatePackItem());
  }
}

// The popup stays owned by `_loadOffers`, so the returned pointer is good only until
// `ClearMilitaryRankItem`. The callback captures the id by value because `pack` may be gone when
// the window appears.
MilitaryRankOfferPopUpWindow* UserOfferController::LoadMilitaryRankOffer(const PackItem& pack) {
  const UniqueId id = pack.UniqueId();
  Analytics::SendOfferIdlEvent(id.ToString());
  auto& popup = _loadOffers.Of<MilitaryRankOfferPopUpWindow>(id);
  popup.Setup(pack);
  popup.Queue([id] { App::UserOffersManager().SetTierOfferDiaplayed(id); }, kRankPopupDelay);
  return &popup;
}

// Keeping an empty set of ids drops all rank popups; the tier popups are in `_loadTierOffers` and
// stay.
void UserOfferController::ClearMilitaryRankItem() { _loadOffers.Keep({}); }
