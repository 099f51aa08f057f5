/*
 * Builds the list of notices that fit the player's present state. `Scheduler` makes a new
 * `NoticeSchedule` for each request; `Build` fixes the current time in `_now`, and the Add methods
 * for the single topics then append to `_notices`. Several of them leave past dates in the list
 * and rely on `Notifications::Pending` to drop them. Dates from the server mostly pass through
 * `App::FromServerTime` before they are compared with `_now`, while comparisons with
 * `App::ServerTime` use them as they are.
 */
#include "telemetry/notifications/schedule.h"

#include "app/clock.h"
#include "app/session.h"
#include "commerce/offers/offers_stats.h"
#include "commerce/offers/remote/remote_offers_manager.h"
#include "commerce/offers/remote/special_remote_offer_manager.h"
#include "commerce/offers/user_offers_manager.h"
#include "commerce/piggy_bank/piggy_bank_manager.h"
#include "commerce/store/store.h"
#include "core/device/app_date_time.h"
#include "data/catalogue.h"
#include "data/chests/user_chest_slots.h"
#include "data/missions/clan_mission_data.h"
#include "data/packs/coupon_data.h"
#include "data/packs/pack_item_data.h"
#include "data/packs/remote_offer_data.h"
#include "data/store/order_collection.h"
#include "data/tanks/tank_upgrades.h"
#include "engine/math/random.h"
#include "engine/storage/settings.h"
#include "events/championship/championship_data.h"
#include "events/missions/missions_manager.h"
#include "metagame/records/store/special_offer.h"
#include "platform/ab_tests/ab_tests.h"
#include "profile/local_profile.h"
#include "social/teams/team_hours.h"
#include "telemetry/notifications/notification_manager.h"
#include "tutorial/tutorial_steps.h"

using ZRV::Modules::GameNotification;

namespace {

// Today counts as the first day, so the loops reach 14 days past today. Over 15 days today's
// weekday comes three times, and the others twice.
constexpr int kDaysAhead = 15;

std::string TextOf(const char* key, const auto&... arguments) {
  return LocalizationKey(key).GetLocalized(arguments...);
}

// Used for tags: the name of the enumerator does not change with the game's language, as a
// localized day would.
std::string EnglishDay(DateTime date) { return EnumName(date.DayOfWeek()); }

}  // namespace

// A new object each time, because `Build` appends to `_notices` without emptying it first.
NotificationManager::Notices NotificationManager::Scheduler() { return NoticeSchedule().Build(); }

NoticeSchedule::Notices NoticeSchedule::Build() {
  // Without a valid session and a user id there is no profile to judge by, so no notice is made.
  if (!App::IsValid() || App::UserProfile().Id().IsEmpty()) return {};
  // Must be set before the Add methods run, as they measure from it. One reading for the whole run
  // keeps their dates consistent.
  _now = ZRV::AppDateTime::UtcNow();
  const User::LocalProfile& profile = App::UserProfile();
  if (profile.IsBanned()) {
    Add(TextOf("notice.banEnded"), App::FromServerTime(profile.BannedUntil().value_or(DateTime())),
        "BanEnded");
    // Leaves early, so a banned player gets no word of energy, offers or events.
    return _notices;
  }
  AddDeliveries();
  AddEnergy();
  AddLeague();
  AddDailyMissions();
  AddClanMission();
  AddPackOffers();
  AddRemoteOffer();
  AddChests();
  AddCoupon();
  AddPiggyBank();
  AddChampionship();
  AddTeamWar();
  AddSpecialOffers();
  return _notices;
}

void NoticeSchedule::Add(std::string message, DateTime at, std::string id) {
  _notices.push_back(
      {.Message = std::move(message), .AnalyticsId = std::move(id), .FireUtcDate = at});
}

void NoticeSchedule::AddAny(Keys keys, DateTime at, std::string id) {
  // Picks one of the wordings at random. `keys` must not be empty, since the draw is used as an
  // index.
  Add(TextOf(keys.begin()[Service<Random>().Range(0, static_cast<int>(keys.size()))]), at,
      std::move(id));
}

void NoticeSchedule::AddWithLook(std::string message, DateTime at, std::string id,
                                 const char* icon) {
  // Setting a background image and colours is what makes `ScheduleLocalNotification` choose the
  // custom look. The resource names stand without their prefix, which is added there.
  _notices.push_back({.Message = std::move(message),
                      .Title = "Brakmor",
                      .AnalyticsId = std::move(id),
                      .BackgroundImage = "bg_blue",
                      .BackgroundIcon = icon,
                      .NotificationIcon = "icon_tank",
                      .TitleColor = "#FFFFFF",
                      .DescriptionColor = "#FFFFFF",
                      .FireUtcDate = at});
}

void NoticeSchedule::AddDeliveries() {
  struct Reminder {
    int hours;
    const char* id;
  };
  // Hours after completion and the end of the tag. An upgrade done at 09:00 is announced at 09:00,
  // 15:00 and 21:00, the second time as "PendingDeliveryUpgradeSixHoursAfterDone" for a part.
  constexpr Reminder kReminders[] = {
      {0, "AtDoneTime"}, {6, "SixHoursAfterDone"}, {12, "TwelveHoursAfterDone"}};
  for (const OrderPtr& order : App::UserProfile().Orders()) {
    if (order->State() != OrderState::PendingDelivery || !order->DeliverTime()) continue;
    const ClaimableList claimables =
        order->Buyable() ? order->Buyable()->Claimables() : ClaimableList();
    // The texts name a single upgrade, so orders with no claimable or with several are passed
    // over.
    if (claimables.size() != 1) continue;
    // At most one kind is expected to match. An order for anything else gives two null pointers
    // and is skipped below.
    const auto* part = dynamic_cast<const BuyablePartUpgrade*>(claimables.front().get());
    const auto* tech = dynamic_cast<const BuyableTechTreeUpgrade*>(claimables.front().get());
    if (!part && !tech) continue;
    const DateTime done = App::FromServerTime(*order->DeliverTime());
    for (const auto& [hours, id] : kReminders) {
      // Drawn anew for each of the three reminders, so their wording may differ for the same
      // order.
      const bool other = Service<Random>().Range(0, 2) == 1;
      if (part) {
        // The text shows a level one higher than the stored one: `Level()` 2 is read as 3.
        Add(TextOf(other ? "notice.part2" : "notice.part1", part->Tank()->Data()->Title(),
                   part->Part().Title(), part->Level() + 1),
            done.AddHours(hours), fmt::format("PendingDeliveryUpgrade{}", id));
      } else {
        Add(TextOf(other ? "notice.tech2" : "notice.tech1", tech->Tank()->Data()->Title(),
                   tech->Node().Type()->Title()),
            done.AddHours(hours), fmt::format("PendingDeliveryTechUpgrade{}", id));
      }
    }
  }
}

void NoticeSchedule::AddEnergy() {
  const User::LocalProfile& profile = App::UserProfile();
  if (profile.IsEnergyFull()) return;
  const DateTime full = App::FromServerTime(profile.FullRechargeEnergyTime());
  // Energy that is full at 14:00 gives notices at 14:00, 20:00 and 02:00 with the same text.
  // Separate tags tell them apart.
  Add(TextOf("notice.fullEnergy"), full, "FullEnergyAtFull");
  Add(TextOf("notice.fullEnergy"), full.AddHours(6), "FullEnergySixHoursAfter");
  Add(TextOf("notice.fullEnergy"), full.AddHours(12), "FullEnergyTwelveHoursAfter");
}

void NoticeSchedule::AddLeague() {
  const Keys fourHours{"notice.league4h1", "notice.league4h2"};
  const DateTime early = App::FromServerTime(App::UserProfile().NextLeagueReset()).AddHours(-4);
  // In the last four hours before a reset the notice for this week is left out, and the one seven
  // days later is still added.
  if (early > _now) AddAny(fourHours, early, "LeagueFourHoursForResetThisWeek");
  AddAny(fourHours, early.AddDays(7), "LeagueFourHoursForResetNextWeek");

  // These number the repeats of a weekday, so that tags differ: the first Friday in the span gives
  // "LeagueFriday20h0", the next "LeagueFriday20h1".
  int fridays = 0, saturdays = 0, mondays = 0;
  for (int i = 0; i < kDaysAhead; ++i) {
    // Midnight of a UTC day, so the hours added below are UTC too. Friday 20:00 and Saturday 16:00
    // lie 52 and 32 hours before Monday 00:00, which matches the numbers in the text keys.
    const DateTime day = _now.Date().AddDays(i);
    using enum DayOfWeek;
    if (day.DayOfWeek() == Friday)
      AddAny({"notice.league52h"}, day.AddHours(20), fmt::format("LeagueFriday20h{}", fridays++));
    if (day.DayOfWeek() == Saturday)
      AddAny({"notice.league32h"}, day.AddHours(16),
             fmt::format("LeagueSaturday16h{}", saturdays++));
    if (day.DayOfWeek() == Monday)
      AddAny({"notice.newLeague"}, day.AddHours(20), fmt::format("LeagueMonday20h{}", mondays++));
  }
}

void NoticeSchedule::AddDailyMissions() {
  if (!App::MissionsManager().DailyMissionEnabled()) return;
  for (int i = 0; i < kDaysAhead; ++i) {
    const DateTime day = _now.Date().AddDays(i);
    using enum DayOfWeek;
    const DayOfWeek weekday = day.DayOfWeek();
    const bool morning = weekday == Sunday || weekday == Tuesday || weekday == Thursday;
    // Sunday, Tuesday and Thursday have their notice at 10:00 UTC, and Wednesday at 18:00. The
    // next line drops the other weekdays and times already past.
    const DateTime at = day.AddHours(morning ? 10 : 18);
    if ((!morning && weekday != Wednesday) || at <= _now) continue;
    // The distance from today keeps equal weekdays apart: seen from a Monday, the next two
    // Tuesdays get "DailyMissionsTuesday1" and "DailyMissionsTuesday8".
    const std::string id = fmt::format("DailyMissions{}{}", EnglishDay(day), i);
    if (morning) {
      AddAny({"notice.missionMorning1", "notice.missionMorning2"}, at, id);
    } else {
      AddAny({"notice.missionAfternoon"}, at, id);
    }
  }
}

void NoticeSchedule::AddClanMission() {
  const ClanMissionUIData* shown = App::MissionsManager().ClanMission();
  // The null tests have to stand before `shown->mission` is used further down.
  if (!App::UserProfile().HasClan() || !shown || !shown->mission) return;
  const DateTime today = _now.Date();
  const int weekday = std::to_underlying(today.DayOfWeek());
  constexpr int kSunday = std::to_underlying(DayOfWeek::Sunday),
                kSaturday = std::to_underlying(DayOfWeek::Saturday),
                kFriday = std::to_underlying(DayOfWeek::Friday);
  const auto add = [&](const char* key, const char* id, double days) {
    Add(TextOf(key), today.AddDays(days).AddHours(10), id);
  };
  if (weekday == kSaturday || weekday == kSunday) {
    // 1 on a Saturday and 0 on a Sunday. Both cases thus lead to the same dates: the last day to
    // collect is Sunday at 10:00, and contributing starts on Monday at 10:00.
    const int toSunday = weekday == kSaturday;
    add("notice.clanContribute", "ContributionClanMissionStarted", toSunday + 1);
    add("notice.clanCollectLast", "CollectClanMission1DayLeft", toSunday);
    return;
  }
  // Relies on Monday to Friday being numbered 1 to 5, as in ISO. If claiming begins on weekday 5
  // and today is Wednesday, 5 - 3 = 2 puts the notice on Friday, and the warning for contributors
  // one day earlier, on Thursday.
  const int toClaim = shown->mission->Data()->BeginClaimIsoWeekday() - weekday;
  add("notice.clanCollect", "CollectionClanMissionStarted", toClaim);
  if (weekday != kFriday)
    add("notice.clanContributeLast", "ContributionClanMission1DayLeft", toClaim - 1);
}

void NoticeSchedule::AddPackOffers() {
  for (const Def<PackItemData>& pack : OffersStatsController::GetAllAvaiableOffer()) {
    const std::string key = OffersStatsController::GetExpirationKey(*pack);
    // The expiry is read from the device's settings under the pack's key. A missing or unreadable
    // date means no notice for that pack.
    const auto expires = DateTime::Parse(Service<Settings>().GetString(key));
    if (!expires) continue;
    const DateTime at = App::FromServerTime(*expires).AddHours(-1);
    // A pack that ends at 18:00 is announced for 17:00; from 17:00 on it is skipped.
    if (at <= _now) continue;
    const std::string title = UserOffersManager::OfferTitle(*pack->CreatePackItem());
    AddWithLook(TextOf("notice.offerEnds", title), at, key + "OneHourWarning", "icon_clock");
  }
}

void NoticeSchedule::AddRemoteOffer() {
  using namespace ABTestManager;
  if (!GetConfig<RemoteOfferNotificationConfig>(Test::RemoteOfferNotification).ShowNotification)
    return;
  std::vector<Def<RemoteOfferData>> offers;
  for (const auto& [id, offer] : App::RemoteOffersManager().Offers()) offers.push_back(offer);
  // Lowest priority value first. Offers of equal value keep the order in which the manager holds
  // them.
  std::ranges::stable_sort(offers, {}, &RemoteOfferData::Priority);
  const OffersConfig allowed = GetConfig<OffersConfig>(Test::Offers);
  for (const Def<RemoteOfferData>& offer : offers) {
    const auto item = offer->CreateItem();
    if (!allowed.CanShowRemoteOffer(IdOf(offer)) || !App::Store().CanBuy(*item)) continue;
    // Both dates are on the server's clock, so they are compared without conversion. The notice is
    // set for one hour before the end, and needs more than that to be left.
    if (offer->End() - App::ServerTime() > TimeSpan::FromHours(1)) {
      AddWithLook(TextOf("notice.remoteOfferEnds", offer->Title()),
                  App::FromServerTime(offer->End()).AddHours(-1),
                  fmt::format("{}{}OneHourWarning", IdOf(offer).ToString(),
                              App::UserProfile().PublicId().ToString()),
                  "icon_clock");
    }
    // Ends at the first offer that may be shown and bought, so one run adds at most one notice of
    // this kind.
    return;
  }
}

void NoticeSchedule::AddChests() {
  if (!App::GetTutorialsDate(TutorialType::TutorialChestRewars, 4)) return;
  const UserChestSlots& slots = App::UserProfile().ChestSlots();
  // Empty slots are handled first, since the search below would find no chest and lead to the
  // reminder about opening one.
  if (slots.AllSlotsEmpty())
    return Add(TextOf("notice.slotsEmpty"), _now.AddHours(1), "SlotsEmpty");
  UserChestSlots::Slot chest;  // The chest that is being unlocked.
  for (int i = 0; i < slots.Count() && !chest; ++i) {
    // A chest with an opening time that cannot be claimed yet is being unlocked. The loop stops at
    // the first such chest.
    if (slots[i] && slots[i]->OpenTime() && !slots[i]->Claimable()) chest = slots[i];
  }
  // Some slot is filled, but nothing is being unlocked: the chests are either ready to claim or
  // not started.
  if (!chest) return Add(TextOf("notice.openChest"), _now.AddMinutes(1), "ForgotToOpenChest");
  const Def<ChestData> data = Catalogue::Current().chests.Get(chest->ItemId());
  if (!data) return;
  const DateTime ready = App::FromServerTime(chest->DeliverTime());
  Add(TextOf("notice.chestReady", data->Title()), ready,
      fmt::format("ChestReady{}First", data->AssetName()));
  // A second reminder for the same chest: ready at 12:00 means another at 16:00, under its own
  // tag.
  Add(TextOf("notice.chestReady", data->Title()), ready.AddHours(4),
      fmt::format("ChestReady{}4HoursLater", data->AssetName()));
}

void NoticeSchedule::AddCoupon() {
  const User::LocalProfile& profile = App::UserProfile();
  const IExpirableCoupon* coupon = profile.DiscountCoupon().get();
  // The reward coupon is looked at only when there is no discount coupon, so one coupon at most
  // leads to notices.
  if (!coupon) coupon = profile.HcRewardCoupon().get();
  if (!coupon) return;
  const DateTime end = App::FromServerTime(coupon->ExpireTime());
  // The tags carry the weekday of the end, not of the notice. A coupon ending on Friday at 12:00
  // gives "Coupon3dFriday" on Tuesday at 12:00 and "Coupon1hFriday" on Friday at 11:00.
  if (end.AddHours(-1) > _now)
    Add(TextOf("notice.coupon1h"), end.AddHours(-1), "Coupon1h" + EnglishDay(end));
  if (end.AddDays(-3) > _now)
    Add(TextOf("notice.coupon3d"), end.AddDays(-3), "Coupon3d" + EnglishDay(end));
}

void NoticeSchedule::AddPiggyBank() {
  const std::optional<TimeSpan> left = App::PiggyBankManager().TimeLeftToExpire();
  if (!left) return;
  // The manager gives a remaining span, not a date, so the end is counted from `_now` and needs no
  // conversion. With 20 hours left the one-day notice is skipped, and the two-hour notice is due
  // in 18 hours.
  const DateTime end = _now + *left;
  if (end.AddDays(-1) > _now)
    Add(TextOf("notice.piggy1d"), end.AddDays(-1), "Piggy1d" + EnglishDay(end));
  if (end.AddHours(-2) > _now)
    AddWithLook(TextOf("notice.piggy2h"), end.AddHours(-2), "Piggy2h" + EnglishDay(end),
                "icon_piggy_bank");
}

// A championship's dates come from the server, and are used unchanged.
void NoticeSchedule::AddChampionship() {
  const ChampionshipManager& championships = App::ChampionshipManager();
  const auto championship = championships.BaseChampionship();
  // Must precede the use of `championship->round1`, as there may be no championship to read.
  if (!championships.HasActiveChampionship() || !championship) return;
  const DateTime now = App::ServerTime();
  const ChampionshipRoundData& first = championship->round1;
  if (now < first.startDate.AddMinutes(30))
    Add(TextOf("notice.championshipStarts"), first.startDate.AddMinutes(-10),
        "ChampionshipTenMinutesQualificationBegining");
  if (now < first.endDate.AddHours(-1))
    Add(TextOf("notice.championshipRoundEnds"), first.endDate.AddHours(-1),
        "ChampionshipOneHourForQualificationEnding");
  const auto entry = championships.ChampionshipEntry();
  // What follows concerns the second round, and is meant for a player who has signed up and whose
  // entry is in that round.
  if (!championships.IsPlayerSigned() || !entry ||
      entry->round.type != ChampionshipRoundType::Round2)
    return;
  if (now < entry->round.endDate.AddHours(-1))
    Add(TextOf("notice.championshipFinalEnds"), entry->round.endDate.AddHours(-1),
        "ChampionshipOneHourToFinish");
  Add(TextOf("notice.championshipEnded"), entry->round.limitDate, "ChampionshipChampionshipEnded");
}

void NoticeSchedule::AddTeamWar() {
  if (!App::TeamEnabled() || !App::TeamPeriods() || !App::UserProfile().IsTeamTipLevelUnlocked())
    return;
  // Covers today's periods by the server's date. A period at 20:30 is announced at 20:29:55 with
  // the tag "TeamWar20TeamWarStart"; one that has begun, or starts within five seconds, is left
  // out.
  for (const TeamPeriods& period : *App::TeamPeriods()) {
    const DateTime start =
        App::ServerTime().Date().AddHours(period.startHours).AddMinutes(period.startMinutes);
    if (App::ServerTime() < start.AddSeconds(-5))
      Add(TextOf("notice.teamStarts"), App::FromServerTime(start.AddSeconds(-5)),
          fmt::format("TeamWar{}TeamWarStart", period.startHours));
  }
}

void NoticeSchedule::AddSpecialOffers() {
  for (const auto& offer : App::SpecialRemoteOfferManager().FutureOffers()) {
    const std::string text = NotificationManager::GetSpecialRemoteOfferMessage(*offer);
    // An offer of a type without a text gives an empty message, and is not announced.
    if (!text.empty() && NotificationManager::CheckSpecialRemoteOfferCondition(*offer))
      Add(text, offer->startDate,
          fmt::format("SpecialRemoteOffer{}{}", offer->startDate.ToString(), offer->type));
  }
}

bool NotificationManager::CheckSpecialRemoteOfferCondition(
    const HandlerResponses::SpecialRemoteOffer& offer) {
  return offer.startDate > App::ServerTime();
}

std::string NotificationManager::GetSpecialRemoteOfferMessage(
    const HandlerResponses::SpecialRemoteOffer& data) {
  static constexpr std::pair<std::string_view, const char*> kTexts[] = {
      {"tank", "notice.sale.tank"},        {"xspeed", "notice.sale.speed"},
      {"upgrade", "notice.sale.upgrade"},  {"storeHard", "notice.sale.gems"},
      {"storeSoft", "notice.sale.coins"},  {"storeAmmo", "notice.sale.ammo"},
      {"storeChest", "notice.sale.chests"}};
  // Types must match exactly, including capitals. The table holds keys, not texts, so the wording
  // is looked up in the language in use at the time of the call.
  for (const auto& [type, key] : kTexts) {
    if (data.type == type) return TextOf(key);
  }
  return "";
}
