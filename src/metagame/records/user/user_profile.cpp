/*
 * Turns JSON into a player's record and back. Input that is not an object fails before the record
 * is touched, while problems with single members are logged and returned as "path: message" texts
 * beside an otherwise successful read.
 */
#include "metagame/records/user/user_profile.h"

#include "engine/fields/mapping.h"
#include "metagame/records/mapping.h"

template const Type& engine::TypeOf<HandlerResponses::UserProfile>();

namespace HandlerResponses {

Expected<std::vector<std::string>> ReadUserProfile(UserProfile& user, const Json& json) {
  if (!json.IsObject()) return Failure("The user record is not an object");
  Reading reading;
  reading.Read(user, json);

  std::vector<std::string> skipped;
  for (const auto& [path, message] : reading.Problems()) {
    skipped.push_back(path + ": " + message);
    Log::Warning("Skipped in the user record: {}", skipped.back());
  }
  return skipped;
}

Json WriteUserProfile(const UserProfile& user) { return WriteJson(user); }

}  // namespace HandlerResponses
