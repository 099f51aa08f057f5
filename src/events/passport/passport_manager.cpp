/*
 * Follows the server's records of the battle passes and books what is claimed and bought in them.
 * Each category has a feed, and each change of a feed is passed on as `Changed` with the category
 * only, so listeners read the new state from the profile. A purchase runs through `BuyExtraTrack`:
 * `_isBuying` is set when the order is placed and cleared when the order fails or the record has
 * been fetched again. `ExtraTrackBought` comes last, once the reveal popup has left the screen.
 */
#include "events/passport/passport_manager.h"

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/menus/follow_profile.h"
#include "app/session.h"
#include "commerce/orders/purchase.h"
#include "commerce/store/store.h"
#include "core/analytics/events/commerce/milestones.h"
#include "core/analytics/events/commerce/rewards.h"
#include "data/activity/activity.h"
#include "data/customs/tank_customs_data.h"
#include "data/packs/pack_item_data.h"
#include "data/rewards/annexes.h"
#include "data/store/iap_id.h"
#include "events/missions/missions_manager.h"
#include "events/passport/passport_util.h"
#include "garage/rewards/reveal/obtain_item_popup_view.h"
#include "garage/toasts/game_events_controller.h"
#include "metagame/records/events/military_merit.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/texts/localized_texts_common.h"

LIVES_WITH_GARAGE(PassportManager);

namespace {

constexpr int kBattlesForPass = 8;

// What analytics calls the gains of each category.
constexpr std::string_view kReasons[] = {"Passport", "GloryWarMake", "IntergralPassport"};

// Category 0 has an event of its own for each side of the track. The other categories share one
// event, which is told the side by its first argument.
void ReportClaimedLevel(int category, bool extra, int target) {
  if (category != User::Activity::MilitaryMeritCategory_0)
    Analytics::SendHonorPassThinkingLogEvent(extra ? "advancedhpass" : "normalhpass", target);
  else if (extra)
    Analytics::GetPassportExtraRewards(target);
  else
    Analytics::GetPassportRewards(target);
}

}  // namespace

bool PassportManager::IsUnlocked() { return App::UserProfile().Stats().Battles >= kBattlesForPass; }

// The start counts as running and the end does not, so a pass is gone at the very moment of its
// `endDate`. The server's time is used, so a wrong clock on the device neither opens nor ends a
// season.
const HandlerResponses::MilitaryMerit* PassportManager::RunningPass(int category) {
  const auto* pass = App::UserProfile().GetMilitaryMeritData(category);
  const DateTime now = App::ServerTime();
  return pass && pass->startDate <= now && now < pass->endDate ? pass : nullptr;
}

// The dates are not checked here, so a record whose season is over can still yield a pack;
// `BuyExtraTrack` refuses that sale. `pass` is read without a test of its own, which relies on
// `SeasonOf` giving null when there is no record.
Def<PackItemData> PassportManager::TrackPack(int category) {
  const auto* pass = App::UserProfile().GetMilitaryMeritData(category);
  const User::MilitaryMeritData* season = PassportUtil::SeasonOf(pass);
  if (!season) return nullptr;
  const bool senior = pass->discount > 0 || category == User::Activity::MilitaryMeritCategory_2;
  return senior ? season->config.seniorPack : season->config.luxuryPack;
}

// Factories that make no tank customs are passed over. Whatever custom is not a decal is counted
// as a pattern.
LocalAnnex PassportManager::ExtrasOf(const Def<PackItemData>& pack) {
  LocalAnnex extras;
  for (const Def<ClaimableFactoryData>& factory : pack->ClaimablesFactories()) {
    const auto custom = factory.As<TankCustomsFactoryData>();
    if (!custom) continue;
    (custom->TankCustomsData().As<TankDecalData>() ? extras.decals : extras.patterns)
        .push_back(custom->TankCustomsData());
  }
  // The shreds are not among the factories that were walked above; they are read from an item made
  // from the pack.
  extras.tankShredCurrency = pack->CreatePackItem()->TankShredCurrencyReward();
  return extras;
}

// A record is good until the daily reset or the end of the season, whichever is earlier. With a
// reset in 3 hours and an end in 2 days, it expires in 3 hours.
App::Feed<PassportManager::PassPtr>::Options PassportManager::OptionsOf(int category) {
  return {
      .request = [category]() -> TaskPtr<PassPtr> {
        // A null task stands for no request at all, which is the case up to the seventh battle.
        if (!IsUnlocked()) return nullptr;
        return App::GetMetagameHandlerClient().GetMilitaryMerit(category);
      },
      .expires = [](const PassPtr& pass) { return std::min(pass->endDate, pass->dailyResetTime); }};
}

void PassportManager::OnCreated() {
  for (int category = 0; category < kCategories; ++category)
    _passes[category].Changed.Bind(this, [this, category] { Changed.Raise(category); });
  App::MissionsManager().NewMissionsClaimed.Bind(
      this, [this](const auto&, bool) { Refresh(User::Activity::MilitaryMeritCategory_0); });
  // A new profile has no records, and after a battle they are out of date.
  App::FollowProfile(this, [this](User::LocalProfile&) {
    // If no pass could be fetched, windows that wait for one must be told.
    Refresh(User::Activity::MilitaryMeritCategory_0)
        ->OnFinished(this, [this](const Framework::Task<bool>& ended) {
          // A task that failed and one that ended with false are treated alike. The event carries
          // no new data then; it only lets listeners look again.
          if (!ended.ResultOr(false)) Changed.Raise(User::Activity::MilitaryMeritCategory_0);
        });
    Refresh(User::Activity::MilitaryMeritCategory_1);
    // Only the points war's shop needs this one. It may be open while the connection is renewed.
    if (_passes[User::Activity::MilitaryMeritCategory_2].HasData())
      Refresh(User::Activity::MilitaryMeritCategory_2);
  });
}

TaskPtr<bool> PassportManager::Refresh(int category) { return _passes[category].Refresh(); }

// The answer names only the levels, so their rewards come from the season's definition.
LocalAnnex PassportManager::RewardsOf(const HandlerResponses::MilitaryMeritResult& result) {
  // Levels are matched by their target, and the two sides are tested apart. If the normal list
  // holds 100 and the extra list holds 100 and 200, the sum has both sides of level 100 and only
  // the extra side of level 200. Without a season the sum stays empty.
  LocalAnnex rewards;
  const User::MilitaryMeritData* season =
      result.militaryMerit ? PassportUtil::SeasonOf(&*result.militaryMerit) : nullptr;
  if (!season) return rewards;
  for (const User::MilitaryMeritContent& level : season->contents) {
    if (std::ranges::count(result.currentReceivedRewards, level.target) > 0)
      Utils::EmailAnnexMerge(rewards, level.rewards);
    if (std::ranges::count(result.currentreceivedExtraRewards, level.target) > 0)
      Utils::EmailAnnexMerge(rewards, level.extraRewards);
  }
  return rewards;
}

// The profile is changed before `Changed` is raised, so listeners already find the new amounts. An
// answer without a record is booked as category 0: its levels then yield nothing, but its chest
// rewards are still applied.
void PassportManager::Book(const HandlerResponses::MilitaryMeritResult& result) {
  const int category = result.militaryMerit ? result.militaryMerit->category : 0;
  // The clamp keeps the index inside `kReasons`: a category of 5 would be booked under the last
  // name, index 2.
  App::UserProfile().ApplyEmailAnnex(RewardsOf(result), result.chestRewards.chestRewards, false,
                                     false, kReasons[std::clamp(category, 0, kCategories - 1)]);
  for (const int target : result.currentReceivedRewards)
    ReportClaimedLevel(category, false, target);
  for (const int target : result.currentreceivedExtraRewards)
    ReportClaimedLevel(category, true, target);
  // This method is static and can run while no manager exists. The rewards are booked all the
  // same, and only the event is dropped.
  if (auto* manager = App::Find<PassportManager>()) manager->Changed.Raise(category);
}

void PassportManager::BuyExtraTrack(int category, const Def<PackItemData>& pack) {
  const auto* pass = RunningPass(category);
  // A popup that sells it may have outlasted the season.
  if (!pass)
    return App::GameEventsController().PlainTextPrompt(
        LocalizationKey("pointsStore.closed").GetLocalized());
  // Unlike the end of a season, these cases end without a message: no pack, a track that is
  // already owned, or an order that is still under way.
  if (!pack || pass->hasExtraRewards || _isBuying) return;
  ui::Sounds().PlayDiamondsBuySpendButton();
  // The flag must be cleared before the event, because listeners ask `IsBuyingTrack` while they
  // redraw their buttons.
  const auto end = [this, category] {
    _isBuying = false;
    Changed.Raise(category);
  };
  App::Purchase(this, {.item = pack->CreatePackItem(),
                       .ask = Ask::Points,
                       .source = "BattlePass",
                       .placed =
                           [this, category, pack](const OrderPtr&) {
                             const Def<IapId> product = pack->BaseStoreInfo().IapId();
                             Log::Info("purchase extra pass port id:{} price:{}",
                                       pack->UniqueId().ToString(),
                                       product ? App::Store().GetPrice(*product) : "");
                             // Set before the event for the same reason: the redraw that follows
                             // turns the buy buttons off.
                             _isBuying = true;
                             Changed.Raise(category);
                           },
                       .paid =
                           [this, category, pack, end](const OrderPtr&) {
                             Analytics::BuyPassCheckKochava();
                             if (category == User::Activity::MilitaryMeritCategory_2)
                               App::GameEventsController().PlainTextPrompt(
                                   App::CommonLocalizedTexts().BuySuccessTipKey.GetLocalized());
                             const auto popup = ui::Get<ObtainItemPopupView>();
                             popup->ObtainData = popup->ChangeToObtainItemData(ExtrasOf(pack));
                             popup->FinishAdd();
                             // The flag outlives the payment until this fetch has ended, whether
                             // well or badly. Otherwise the buttons would come back while the old
                             // record still says that the track is missing.
                             Refresh(category)->OnFinished(this, [=, this](const auto&) {
                               end();
                               const auto* now = App::UserProfile().GetMilitaryMeritData(category);
                               // The record is read again, as the one from the start of the
                               // purchase predates the payment. If it still lacks the track, for
                               // instance after a failed fetch, nothing is announced.
                               if (!now || !now->hasExtraRewards) return;
                               Analytics::UnLockHighLevelPassPort();
                               Start(Announce(category));
                             });
                           },
                       .failed = [end](const OrderPtr&) { end(); }});
}

// The popup about the extra track is shown after the other contents of the pack.
Routine PassportManager::Announce(int category) {
  co_await WaitWhile(ObtainItemPopupView::IsOnScreen);
  ExtraTrackBought.Raise(category);
}
