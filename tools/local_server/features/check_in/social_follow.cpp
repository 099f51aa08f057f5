// The one-off reward for following the game's social page.
#include "data/activity/activity.h"
#include "engine/fields/mapping.h"
#include "local_server/economy/ledger.h"
#include "local_server/world/calendar.h"
#include "local_server/world/hooks.h"
#include "metagame/records/events/timed_events.h"

namespace LocalServer {
namespace {

// An offer that the player has let pass comes again after the pause.
constexpr TimeSpan kOfferLasts = Days(3), kOfferPause = Days(11);

// Once the end date is set, further calls leave it alone, so asking again does not prolong the
// offer. A player who has already been rewarded gets no new date either.
Json StartFollowOffer(Ledger& ledger, const Json&) {
  HandlerResponses::UserProfile& user = ledger.user;
  if (!user.concernFb && !user.concernFbRewardEndDate.IsSet())
    user.concernFbRewardEndDate = ledger.now + kOfferLasts;
  return WriteJson(
      HandlerResponses::Metagame::FackbookResult{user.concernFbRewardEndDate, user.concernFb});
}

Json GiveFollowReward(Ledger& ledger, const Json&) {
  const std::optional<LocalAnnex>& reward = User::Activity::Current().ConcernFbReward;
  if (!reward || ledger.user.concernFb || ledger.user.concernFbRewardEndDate < ledger.now)
    throw Refusal{"the offer is not open"};
  // The flag is what turns a second claim away in the check above, whatever the end date says.
  ledger.user.concernFb = true;
  ledger.Grant(*reward);
  return {};
}

const Routes kFollowRoutes("metagame.metagameHandler",
                           {{"updateConcernFbRewardEndDate", Booked(StartFollowOffer)},
                            {"giveConcernFbReward", Booked(GiveFollowReward)}});
const OnSignIn kRenewFollowOffer([](Ledger& ledger) {
  DateTime& end = ledger.user.concernFbRewardEndDate;
  // Clearing the date is what lets StartFollowOffer set a new one. The pause counts from the end
  // of the offer: one started on day 0 ends on day 3 and can start again after day 14.
  if (!ledger.user.concernFb && end.IsSet() && end + kOfferPause < ledger.now) end = {};
});

}  // namespace
}  // namespace LocalServer
