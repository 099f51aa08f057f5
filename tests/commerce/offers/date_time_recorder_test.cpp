/*
 * Checks that the recorder's times are judged by the server's clock, for a named snooze, a ban's
 * start and the date of a user offer. Each part asks before anything is saved, then saves and asks
 * again.
 */
#include "commerce/offers/date_time_recorder.h"

#include "core/server_clock.h"
#include "engine/storage/settings.h"
#include "metagame/records/store/user_offers.h"
#include "support/game/game_test.h"

namespace {

using DateTimeRecorderTest = GarageTest;

TEST_F(DateTimeRecorderTest, AnswersByTheServersClock) {
  using namespace DateTimeRecorder;
  const DateTime start = ServerClock::Now();
  EXPECT_TRUE(CanShowTime("Snooze") && ShowActivity("Snooze"));
  EXPECT_FALSE(IsVipActivityExpired("Snooze"));
  SaveTime("Snooze", 30);
  // A running snooze is not expired, but neither is one that was never saved. Only the step from
  // minute 30 to 31 makes it so.
  EXPECT_FALSE(CanShowTime("Snooze") || ShowActivity("Snooze") || IsVipActivityExpired("Snooze"));
  Service<ServerClock>().Synchronise(start.AddMinutes(31));
  EXPECT_TRUE(CanShowTime("Snooze") && IsVipActivityExpired("Snooze"));

  const UniqueId other = UniqueId::Generate();
  // Without a saved start nothing can expire, not even at the latest date.
  EXPECT_FALSE(IsStartBanTimeExpired(other, DateTime::Max()));
  SaveStartBanTime(other);
  EXPECT_FALSE(IsStartBanTimeExpired(other, start));
  EXPECT_TRUE(IsStartBanTimeExpired(other, start.AddHours(1)));

  const HandlerResponses::UserOfferMetadata offer{.packId = other};
  EXPECT_EQ(LoadUserOffer(offer, DateTime::Max()), DateTime::Max());
  SaveUserOffer(offer, start);
  EXPECT_EQ(LoadUserOffer(offer, DateTime::Max()), start);
  // As earlier versions stored it.
  const std::string key =
      Profile().PublicId().ToString() + offer.packId.ToString() + "_userOfferDate";
  Service<Settings>().SetString(key, start.AddHours(1).ToString());
  // The text form must win over the start saved just before.
  EXPECT_EQ(LoadUserOffer(offer, DateTime::Max()), start.AddHours(1));
}

}  // namespace
