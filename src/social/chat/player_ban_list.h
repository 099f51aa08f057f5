#pragma once

#include <map>
#include <vector>

#include "core/types/unique_id.h"
#include "engine/time/date_time.h"
#include "engine/world/event.h"

// The people whom the player has muted on this device, by their public ids.
class PlayerBanList {
 public:
  static constexpr std::string_view BannedSaveKey = "BannedSaveKey";

  // By the server's clock. An end in the past lifts a mute. The caller saves afterwards.
  void Ban(UniqueId player, DateTime end);
  bool IsBanned(UniqueId player) const;
  // An empty list is not saved, so the stored one stays.
  void Save() const;
  void Load();
  // Also those whose mute has ended since the list was loaded.
  std::vector<UniqueId> BannedIds() const;

  Event<> BanSpeak;

 private:
  std::map<UniqueId, DateTime> _bannedPlayers;
};
