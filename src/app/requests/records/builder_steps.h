// What the files behind profile_builder.h share.
#pragma once

#include "data/definition_list.h"
#include "data/fwd.h"
#include "metagame/records/user/user_profile.h"
#include "profile/fwd.h"

namespace HandlerResponses {

// Silent for the empty id, which stands for an empty place.
void LogUnknown(std::string_view what, UniqueId id);

template <class T>
Def<T> Known(const DefinitionList<T>& list, UniqueId id, std::string_view what) {
  Def<T> found = list.Get(id);
  if (!found) LogUnknown(what, id);
  return found;
}

// With the progress that `owned` tells, if any.
std::shared_ptr<TankItem> CreateTank(const Def<TankData>& data, const UserTank* owned,
                                     const User::Profile& owner);

// Both expect the card to be filled, and the orders expect the tanks in the inventory.
void RestoreBelongings(const UserProfile& record, User::LocalProfile& profile);
void RestoreOrders(const UserProfile& record, User::LocalProfile& profile);

}  // namespace HandlerResponses
