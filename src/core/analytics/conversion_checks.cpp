/*
 * Keeps one record of the current account's early activity and mirrors its counters in the
 * settings. Most reports pass through one function that alters the record and then tests it
 * against nine thresholds, so a mark is set as soon as a change reaches it. Thresholds expire by
 * the time since the install, which is itself stored at first use.
 */
#include "core/analytics/conversion_checks.h"

#include "core/analytics/marks.h"
#include "core/analytics/module.h"
#include "core/analytics/player.h"
#include "core/analytics/sinks.h"
#include "core/server_clock.h"
#include "engine/base/strings.h"
#include "engine/storage/settings.h"
#include "engine/world/world.h"

namespace AnalyticsEventX {
namespace {

struct User {
  DateTime installDate;
  bool converted = false, isUnitedStates = false;
  int upgrades = 0, respawns = 0, orders = 0, sessionsDay0 = 0, pointsDay2 = 0;
};

std::optional<User>& CurrentUser() { return Service<std::optional<User>>(); }

// The account is part of the key, so accounts on one device keep separate counters: for account G,
// respawns are kept under EventX_G_NumRespawns.
std::string MakePrefsKey(std::string_view name) {
  return fmt::format("EventX_{}_{}", Analytics::AccountGuid(), name);
}

int Stored(std::string_view name) { return Service<Settings>().GetInt(MakePrefsKey(name)); }

void Store(std::string_view name, int value) {
  Service<Settings>().SetInt(MakePrefsKey(name), value);
  Service<Settings>().Save();
}

// The first call for an account stores the server's time and later calls read it back. A stored
// text that does not parse is replaced by the present time, which starts the day count again.
DateTime InstallDate() {
  Settings& settings = Service<Settings>();
  const std::string key = MakePrefsKey("InstallDate");
  if (const auto stored = DateTime::Parse(settings.GetString(key))) return *stored;
  const DateTime now = ServerClock::Now();
  settings.SetString(key, now.Format("yyyy-MM-ddTHH:mm:ss.fffffffZ"));
  settings.Save();
  return now;
}

// Compares dates, not hours: an install at 23:50 is one day old at 00:10. The thresholds use
// elapsed time instead, by which the same player is still at day 0.
int CalendarDaysSinceInstall(const User& user) {
  return (ServerClock::Now().Date() - user.installDate.Date()).Days();
}

void UpdateSession(User& user) {
  // After the install date the count stays as it was last stored.
  if (CalendarDaysSinceInstall(user) != 0) return;
  user.sessionsDay0 = ZRV::Modules::Analytics::SessionCount();
  Store("NumSessionsDay0", user.sessionsDay0);
}

void UpdateScore(User& user) {
  const int days = CalendarDaysSinceInstall(user);
  // Dates 0 and 1 are skipped. On date 2 each call overwrites the score; later a call fills it
  // only while it is still 0, so a player who was away on date 2 gets the first score seen
  // afterwards.
  if (days < 2 || (days > 2 && user.pointsDay2 != 0)) return;
  user.pointsDay2 = Analytics::PlayerOrBlank().score;
  Store("NumPointsDay2", user.pointsDay2);
}

struct Tier {
  int lastDay, pop;
  bool reached;
};

// Within one last day the conditions loosen as pop grows, so reaching pop 5 implies 10 and 20. For
// example, 20 upgrades with 30 respawns and no orders reach all but the two pop 5 entries of days
// 2 and 7.
std::array<Tier, 9> Tiers(const User& user, int score) {
  const int upgrades = user.upgrades;
  const bool us = user.isUnitedStates, ordered = user.orders >= 1;
  return {{
      {2, 5, upgrades > 27 || (upgrades >= 15 && user.respawns < 24)},
      {2, 10, upgrades > 14 || (us && ordered)},
      {2, 20, upgrades > 14 || (us ? ordered : user.pointsDay2 > 596 || upgrades > 6)},
      {4, 5, upgrades > 18},
      {4, 10, upgrades > 18 || (ordered && (us || score > 589))},
      {4, 20, upgrades > 18 || (ordered && (us || score > 589 || upgrades >= 6))},
      {7, 5, upgrades > 28},
      {7, 10, upgrades > 18 || (us && ordered)},
      {7, 20, upgrades > 18 || (ordered && (us || score > 809 || user.sessionsDay0 <= 1))},
  }};
}

void CheckAll(const User& user) {
  const int days = (ServerClock::Now() - user.installDate).Days();
  for (const Tier& tier : Tiers(user, Analytics::PlayerOrBlank().score)) {
    // A converted player passes whatever the counters say, but not after the time limit. A last
    // day of 2 still counts until three full days have gone by.
    if (days > tier.lastDay || !(tier.reached || user.converted)) continue;
    Analytics::Once(MakePrefsKey(fmt::format("LoggedEvents_dsi{}_pop{}", tier.lastDay, tier.pop)));
  }
}

// The check follows the change so that it sees the new value.
void Change(std::invocable<User&> auto change) {
  if (!CurrentUser()) return;
  change(*CurrentUser());
  CheckAll(*CurrentUser());
}

void Count(std::string_view name, int User::*counter) {
  Change([&](User& user) { Store(name, ++(user.*counter)); });
}

}  // namespace

void Init(UniqueId userId) {
  CurrentUser() = User{
      .installDate = InstallDate(),
      .converted = Stored("Converted") != 0,
      .isUnitedStates = EqualsIgnoringCase(Analytics::CountryCode(), "us"),
      .upgrades = Analytics::PlayerOrBlank().partUpgrades,
      .respawns = Stored("NumRespawns"),
      .orders = Stored("NumBuyProduct"),
      .sessionsDay0 = Stored("NumSessionsDay0"),
      .pointsDay2 = Stored("NumPointsDay2"),
  };
  // The record must exist before both updates. The session update is called directly, so the
  // thresholds are tested once, after the score is also up to date.
  UpdateSession(*CurrentUser());
  Change(UpdateScore);
}

void StartSession() { Change(UpdateSession); }
void ScoreChanged() { Change(UpdateScore); }
void InstantRespawn() { Count("NumRespawns", &User::respawns); }
void UpgradeBought() { Count("NumUpgrades", &User::upgrades); }

void AttemptBuyProduct(Currency currency) {
  if (currency == Currency::Iap) Count("NumBuyProduct", &User::orders);
}

void BoughtProduct(Currency currency) {
  if (currency != Currency::Iap) return;
  // The stored flag is read back at the next start, so the player stays converted in later runs.
  Change([](User& user) {
    user.converted = true;
    Store("Converted", 1);
  });
}

}  // namespace AnalyticsEventX
