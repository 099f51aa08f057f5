#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "engine/time/date_time.h"
#include "metagame/records/fwd.h"

// A mode that the server offers the player, perhaps on one map only, and for a time only.
struct PlayingMode {
  static PlayingMode Of(const HandlerResponses::UserPlayingMode& record);

  bool AllowSquad() const;
  // By the player's level.
  bool Unlocked() const;

  Def<::ModeData> ModeData;
  Def<::PlayData> PlayData;  // None for any map.
  bool IsRotative = false;
  std::optional<DateTime> StartDate, EndDate;
};

// The modes that can be played now; a service, refilled from the user record at every connect.
class CurrentPlayingModes {
 public:
  using PlayingMode = ::PlayingMode;

  const std::vector<std::shared_ptr<PlayingMode>>& PlayingModes() const { return _modes; }
  void AddPlayingMode(PlayingMode mode) {
    _modes.push_back(std::make_shared<PlayingMode>(std::move(mode)));
  }
  void Reset() { _modes.clear(); }

 private:
  std::vector<std::shared_ptr<PlayingMode>> _modes;
};
