// Making a player, and fetching a player's record.
#include "app/requests/operations/required_answer.h"
#include "core/analytics/events/tutorial.h"
#include "core/device/build_info.h"
#include "core/device/region.h"
#include "core/server_clock.h"
#include "engine/device/device.h"
#include "metagame/records/mapping.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/records/gear_kinds.h"

namespace {

using HandlerResponses::UserProfile;

// Puts three facts after the keys it is given. CreateUser passes none and sends just these three;
// GetUserProfile sends userId and then the three.
Json::Object WithClientFacts(Json::Object keys = {}) {
  keys.push_back({"platform", Service<Device>().platform});
  keys.push_back({"country", ZRV::Region::Id()});
  keys.push_back({"clientVersion", ZRV::Core::BuildInfo::AppVersion()});
  return keys;
}

// Null stands both for a refusal and for a record that can't be read. The pointer alone does not
// tell them apart, nor from a lost answer, which is why SignedInUser goes on to RequireAnswer.
std::shared_ptr<UserProfile> UserOf(const MetagameResponse& response) {
  const auto user = std::make_shared<UserProfile>();
  return response.succeeded && ReadUserProfile(*user, response.body["user"]) ? user : nullptr;
}

// The war stands beside the record. Like an odd value inside it, one here stops no login.
void ReadClanWar(UserProfile& user, const Json& answer) {
  // Gathers the war's values into the shape ReadUserProfile takes, so the same reader serves for
  // them. Each member of the answer but the user goes under clanWarDate: from {user, clanWar, x}
  // it gets {clanWar, x}.
  Json beside = Json::Object{{"clanWarDate", Json::Object{}}};
  for (const auto& [key, value] : answer.Members()) {
    if (key != "user") beside.Member("clanWarDate").Set(key, value);
  }
  if (!answer["clanWar"].IsNull()) {
    // Dropped only when the answer brings a war of its own. Otherwise the one read with the user's
    // record stays.
    user.clanWar.reset();
    beside.Set("clanWar", answer["clanWar"]);
  }
  // Dropped in each case, so the dates are read afresh and nothing from the user's own record is
  // left among them.
  user.clanWarDate.reset();
  ReadUserProfile(user, beside).value();
}

std::shared_ptr<UserProfile> SignedInUser(const MetagameResponse& response) {
  // Sent before the answer is looked at, so the end is reported for success, refusal and lost
  // answer alike.
  Analytics::SendEndGetUser();
  const std::shared_ptr<UserProfile> user = UserOf(response);
  if (!user) {
    // This comes before RequireAnswer because that throws when no answer came, and the failure
    // would then go unreported. After a refusal it returns, and the caller gets null.
    Analytics::SendFailedGetUser();
    RequireAnswer(response);
    return nullptr;
  }
  Analytics::SendSucceededGetUser();
  Service<ServerClock>().Synchronise(user->serverTime);
  CompleteDates(*user);
  ReadClanWar(*user, response.body);
  Analytics::SendSucceededGetprofile();
  return user;
}

// The id it returns is never empty. A lost answer throws TimeoutError, while a refusal or an
// answer with an empty id throws InvalidOperationError, so callers can tell the two cases apart.
UniqueId NewUserId(const MetagameResponse& response) {
  RequireAnswer(response);
  const UniqueId id = response.succeeded ? response.Read<UniqueId>("userId") : UniqueId();
  if (id.IsEmpty()) throw InvalidOperationError("The server has made no user");
  return id;
}

}  // namespace

TaskPtr<UniqueId> MetagameHandlerClient::CreateUser() {
  return CallWith<UniqueId>({.route = "metagame.userHandler.createUser",
                             .keys = WithClientFacts(),
                             .user = UserKey::None},
                            NewUserId);
}

Reply<UserProfile> MetagameHandlerClient::GetUserProfile(UniqueId userId) {
  // Pairs with the end event in SignedInUser. As the request has no retries, one start stands for
  // one attempt.
  Analytics::SendStartGetUser();
  return CallWith<std::shared_ptr<UserProfile>>({.route = "metagame.userHandler.getUser",
                                                 .keys = WithClientFacts({{"userId", userId}}),
                                                 .user = UserKey::None,
                                                 .raises = true,
                                                 .retries = 0},
                                                SignedInUser);
}

// Reads the record with UserOf alone. Another player's record must not set the server clock or
// count as a login in analytics, both of which SignedInUser would do.
Reply<UserProfile> MetagameHandlerClient::GetPublicUserProfile(UniqueId publicId) {
  return CallWith<std::shared_ptr<UserProfile>>(
      {.route = "metagame.userHandler.getUserPublicProfile",
       .keys = {{"publicUid", publicId}},
       .user = UserKey::None},
      UserOf);
}
