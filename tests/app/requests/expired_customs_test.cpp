/*
 * Builds a user record with one worn item between two empty slots, runs the pattern check and the
 * decal check on it, and compares the slots that are left. A table of cases varies ownership, the
 * two end dates and the end of VIP.
 */
#include "app/requests/records/expired_customs.h"

#include "metagame/records/user/user_profile.h"
#include "support/profile/profile_test.h"

namespace {

using ExpiredCustomsTest = ProfileTest;

TEST_F(ExpiredCustomsTest, ASlotKeepsWhatThePlayerStillOwns) {
  const DateTime now = Now(), past = now - TimeSpan::FromHours(1), future = now.AddDays(1);
  const UniqueId worn = TestId("worn");
  struct Case {
    const char* what;
    bool owned;
    DateTime end;
    std::optional<DateTime> endWithoutVip;
    std::optional<DateTime> vipEnd;
    bool kept;
  };
  // While VIP runs, `end` decides; otherwise `endWithoutVip` does, and having none there means
  // that the item doesn't run out. An end equal to now still counts as running.
  const Case cases[] = {
      {"not owned", false, future, future, {}, false},
      {"runs on", true, future, future, {}, true},
      {"has run out", true, future, past, {}, false},
      {"ends right now", true, now, now, {}, true},
      {"runs on for VIP only", true, future, past, future, true},
      {"has run out for VIP", true, past, future, future, false},
      {"VIP is over, and no end without it", true, past, {}, past, true},
  };
  for (const Case& each : cases) {
    HandlerResponses::UserProfile record;
    record.vipEndingDate = each.vipEnd;
    record.equippedPatterns = record.equippedDecals = {{}, worn, {}};
    if (each.owned) {
      record.patterns = {{{worn, each.end, each.endWithoutVip}}};
      record.decals = {{{worn, each.end, each.endWithoutVip}}};
    }
    const std::vector<UniqueId> expected{{}, each.kept ? worn : UniqueId(), {}};
    EXPECT_EQ(App::CheckExpirePatterns(record), !each.kept) << each.what;
    EXPECT_EQ(record.equippedPatterns, expected) << each.what;
    EXPECT_EQ(App::CheckExpireDecals(record), !each.kept) << each.what;
    EXPECT_EQ(record.equippedDecals, expected) << each.what;
    // The first pass has already emptied an expired slot, so a second one has nothing to report.
    EXPECT_FALSE(App::CheckExpirePatterns(record)) << each.what;
  }
}

}  // namespace
