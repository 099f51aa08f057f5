/*
 * Drives the conversion checks with a chosen install age, region and progress, then reads the
 * settings to see which marks were left. Connect writes the install date before Init, so that the
 * checks find it there. The keys contain the account's guid, which is why a new guid starts a
 * table row without the marks of the row before.
 */
#include "core/analytics/conversion_checks.h"

#include "core/device/region.h"
#include "engine/device/device.h"
#include "engine/storage/settings.h"
#include "support/core/analytics_test.h"

namespace AnalyticsEventX {
namespace {

class ConversionChecksTest : public AnalyticsTest {
 protected:
  std::string Key(std::string_view name) {
    return fmt::format("EventX_{}_{}", account->guid, name);
  }

  // "2/5 2/10": the days and tiers that are marked.
  std::string Marked() {
    std::string marks;
    for (const int day : {2, 4, 7}) {
      for (const int pop : {5, 10, 20}) {
        if (settings.HasKey(Key(fmt::format("LoggedEvents_dsi{}_pop{}", day, pop))))
          marks += fmt::format("{}{}/{}", marks.empty() ? "" : " ", day, pop);
      }
    }
    return marks;
  }

  void Connect(double daysSinceInstall) {
    settings.SetString(Key("InstallDate"),
                       Time::Device().Utc().AddDays(-daysSinceInstall).ToString());
    Init(kPublicId);
  }

  Settings& settings = Service<Settings>();
};

TEST_F(ConversionChecksTest, MarksTheTiersThatAreReachedInTime) {
  struct Case {
    double days;
    const char* region;
    int upgrades, score;
    std::function<void()> act;
    const char* marked;
  };
  const auto order = [] { AttemptBuyProduct(Currency::Iap); };
  const auto pay = [] { BoughtProduct(Currency::Iap); };
  // The first two rows differ in the act alone: a Hard purchase marks nothing, UpgradeBought marks
  // 2/20. Days count as whole ones: 4.9 still marks day 4 and 7.9 day 7, but 8 is past the last
  // day.
  const Case cases[] = {
      {0, "DE", 6, 0, [] { AttemptBuyProduct(Currency::Hard), BoughtProduct(Currency::Hard); }, ""},
      {0, "DE", 6, 0, UpgradeBought, "2/20"},
      {0, "us", 14, 0, UpgradeBought, "2/5 2/10 2/20"},
      {0, "us", 0, 0, order, "2/10 2/20 4/10 4/20 7/10 7/20"},
      {1, "DE", 0, 597, ScoreChanged, ""},
      {2, "DE", 0, 597, ScoreChanged, "2/20"},
      {3, "DE", 0, 590, order, "4/10 4/20 7/20"},
      {4.9, "DE", 19, 0, StartSession, "4/5 4/10 4/20 7/10 7/20"},
      {7.9, "DE", 0, 0, pay, "7/5 7/10 7/20"},
      {8, "DE", 99, 0, pay, ""},
  };
  for (const Case& row : cases) {
    account->guid = UniqueId::Generate().ToString();
    Service<Device>().region = row.region;
    ZRV::Region::UpdateInfo();
    Player().partUpgrades = row.upgrades;
    Player().score = row.score;
    Connect(row.days);
    row.act();
    // The subtraction binds tighter than <<, so this prints the row's index. It needs row to be a
    // reference into cases, not a copy.
    EXPECT_EQ(Marked(), row.marked) << "row " << &row - cases;
  }
  EXPECT_THAT(Take(), testing::IsEmpty());
}

TEST_F(ConversionChecksTest, CountsFromTheFirstConnectionOn) {
  // Comes before Init and is not counted: of the three respawns here NumRespawns shows 2.
  InstantRespawn();
  settings.SetString(Key("InstallDate"), "damaged");
  Init(kPublicId);
  const std::string installDate = settings.GetString(Key("InstallDate"));
  EXPECT_THAT(installDate, testing::StartsWith("2026-01-05T12:00:01."));
  InstantRespawn();

  // Lets a second pass, so that a date written anew by the second Init would differ from the
  // first.
  RunFor(1);
  Init(kPublicId);
  InstantRespawn();
  EXPECT_EQ(settings.GetString(Key("InstallDate")), installDate);
  EXPECT_EQ(settings.GetInt(Key("NumRespawns")), 2);
  EXPECT_EQ(settings.GetInt(Key("NumSessionsDay0")), 1);
}

}  // namespace
}  // namespace AnalyticsEventX
