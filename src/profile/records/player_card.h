// Makes any player's card out of his user record. Ids are looked up in the current world's
// catalogue. One odd entry must not stop a login, so whatever names no definition is logged and
// left out.
#pragma once

#include <memory>

#include "data/definition_list.h"
#include "data/fwd.h"
#include "metagame/records/fwd.h"
#include "profile/fwd.h"

namespace HandlerResponses {

std::shared_ptr<User::Profile> Create(const UserProfile& record);
void Deserialize(const UserProfile& record, User::Profile& profile);

// Creates the tank with the progress that `owned` names, if that is given.
std::shared_ptr<TankItem> CreateTank(const Def<TankData>& data, const UserTank* owned,
                                     const User::Profile& owner);

// Silent for the empty id, which stands for an empty place.
void LogUnknown(std::string_view what, UniqueId id);

template <class T>
Def<T> Known(const DefinitionList<T>& list, UniqueId id, std::string_view what) {
  Def<T> found = list.Get(id);
  if (!found) LogUnknown(what, id);
  return found;
}

}  // namespace HandlerResponses
