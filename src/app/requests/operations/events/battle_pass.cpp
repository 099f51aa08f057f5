// The battle pass, which the server calls "military merit".
#include "app/session.h"
#include "metagame/records/events/military_merit.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/local_profile.h"

using HandlerResponses::MilitaryMerit;
using HandlerResponses::MilitaryMeritResult;

namespace {

// The record's own category counts, even when another one was asked for.
void KeepPass(const MilitaryMerit& pass) {
  // The whole record is assigned over the one held for its category; nothing is merged field by
  // field.
  App::UserProfile().AllMilitaryMeritData()[pass.category] = pass;
}

// The reader for the four requests whose answer holds the pass under `militaryMerit`. If the
// member is missing, the caller gets null and the profile keeps the pass it had, so a null reply
// doesn't mean that the stored pass was cleared.
std::shared_ptr<MilitaryMerit> ReadAndKeepPass(const MetagameResponse& response) {
  const auto pass = response.ReadIfThere<MilitaryMerit>("militaryMerit");
  if (pass) KeepPass(*pass);
  return pass;
}

}  // namespace

// Fetching a pass also refreshes the profile, so callers needn't store the reply themselves.
Reply<MilitaryMerit> MetagameHandlerClient::GetMilitaryMerit(int category) {
  return CallAndRead<MilitaryMerit>({.route = "metagame.metagameHandler.getMilitaryMerit",
                                     .keys = {{"category", category}},
                                     .turn = Turn::Queued},
                                    ReadAndKeepPass);
}

// The answer here is a result that contains the pass, so ReadAndKeepPass doesn't fit. Call reads
// the result first and the handler then keeps the pass inside it.
Reply<MilitaryMeritResult> MetagameHandlerClient::ClaimMilitaryMerit(int category, int target,
                                                                     std::string_view rewardType) {
  return Call<MilitaryMeritResult>(
      {.route = "metagame.metagameHandler.claimMilitaryMerit",
       .keys = {{"category", category}, {"target", target}, {"rewardType", rewardType}},
       .turn = Turn::Queued},
      [](MilitaryMeritResult& result) {
        // A result may come without a pass, and then the stored one stays as it was.
        if (result.militaryMerit) KeepPass(*result.militaryMerit);
      });
}

// The converted pass comes back whole and replaces the stored one through ReadAndKeepPass.
Reply<MilitaryMerit> MetagameHandlerClient::ConvertMilitaryMerit(int category, int target) {
  return CallAndRead<MilitaryMerit>({.route = "metagame.metagameHandler.convertMilitaryMerit",
                                     .keys = {{"category", category}, {"target", target}},
                                     .turn = Turn::Queued},
                                    ReadAndKeepPass);
}

// The number of days is sent unchecked, a negative one included. The profile moves when the answer
// arrives, not when the request is made.
Reply<MilitaryMerit> MetagameHandlerClient::OffsetMilitaryMerit(int category, int days) {
  return CallAndRead<MilitaryMerit>({.route = "metagame.metagameHandler.offsetMilitaryMerit",
                                     .keys = {{"category", category}, {"days", days}},
                                     .turn = Turn::Queued},
                                    ReadAndKeepPass);
}

// The route is spelled "upadte" too. The method could be renamed freely along with its callers,
// but the route string has to stay what the server answers to.
Reply<MilitaryMerit> MetagameHandlerClient::UpadteMilitaryMerit(int category, int score) {
  return CallAndRead<MilitaryMerit>({.route = "metagame.metagameHandler.upadteMilitaryMerit",
                                     .keys = {{"category", category}, {"score", score}},
                                     .turn = Turn::Queued},
                                    ReadAndKeepPass);
}
