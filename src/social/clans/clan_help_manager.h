#pragma once

#include <optional>

#include "app/managers.h"
#include "core/types/unique_id.h"

class HeldChest;

// The requests for help among a clan's members.
class ClanHelpManager final : public Component {
 public:
  void ProcessPush(const Json& push);
  bool HasNewRequests() const;

  struct Progress {
    int HelpsReceived = 0, helpsMax = 0;
  };
  bool IsFeatureEnabled() const;
  // None unless the player has asked for help with this chest.
  std::optional<Progress> GetPlayerHelpByChest(const HeldChest& chest) const;
  // The same for an upgrade or a tech node.
  std::optional<Progress> GetPlayerHelpByItemId(UniqueId itemId) const;
  // Appends the popup that tells what a clan's help does.
  void ShowHelpPerks();
  void RequestHelp(UniqueId itemId, std::string_view itemType);

  Event<> ClanHelpsLoaded, ClanHelpChanged;
};

namespace App {

inline ::ClanHelpManager& ClanHelpManager() { return Get<::ClanHelpManager>(); }

}  // namespace App
