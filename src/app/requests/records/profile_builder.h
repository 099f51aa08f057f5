// Makes the signed-in player out of his user record, in the manner of player_card.h.
#pragma once

#include <memory>

#include "metagame/records/fwd.h"
#include "profile/records/player_card.h"

namespace HandlerResponses {

// `DeserializeLocal` adds to what `Deserialize` has filled.
std::shared_ptr<User::LocalProfile> CreateLocal(const UserProfile& record);
void DeserializeLocal(const UserProfile& record, User::LocalProfile& profile);

bool IsNewFrecharge(const UserProfile& record, const User::LocalProfile& profile);
// It sets nothing, in spite of its name.
inline bool SetIsnew(const UserProfile& record, const User::LocalProfile& profile) {
  return IsNewFrecharge(record, profile);
}

}  // namespace HandlerResponses
