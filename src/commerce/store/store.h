#pragma once

#include "app/managers.h"
#include "profile/fwd.h"

// Takes orders from their placing to their claim.
class Store final : public Component {
 public:
  void Init(User::LocalProfile& buyer, const Json& payload);

  // The orders are no longer those of the server.
  Event<> SyncError;
};

namespace App {

inline ::Store& Store() { return Get<::Store>(); }

}  // namespace App
