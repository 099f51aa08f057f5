#pragma once

#include "app/managers.h"

// The requests for help among a clan's members.
class ClanHelpManager final : public Component {
 public:
  void ProcessPush(const Json& push);
  bool HasNewRequests() const;
  Event<> ClanHelpsLoaded, ClanHelpChanged;
};

namespace App {

inline ::ClanHelpManager& ClanHelpManager() { return Get<::ClanHelpManager>(); }

}  // namespace App
