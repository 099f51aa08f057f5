#pragma once

#include <string>

#include "core/fwd.h"
#include "engine/world/event.h"

namespace ZRV {

// The player id that the platform's modules use.
class PlayerProfile {
 public:
  // A stored text that tells when it changes.
  class PlayerInfo {
   public:
    explicit PlayerInfo(std::string key) : _key(std::move(key)) {}

    const std::string& Key() const { return _key; }
    const std::string& Info();
    // An empty value is ignored.
    void SetInfo(std::string value);
    bool InfoAsBool() { return Info() == "True"; }
    void SetInfoAsBool(bool value) { SetInfo(value ? "True" : "False"); }

    Event<> Changed;

   private:
    std::string _key, _currentInfo;
  };

  static std::string PlayerId() { return Id().Info(); }
  static void SetPlayerId(std::string id) { Id().SetInfo(std::move(id)); }
  static Event<>& PlayerIdChanged() { return Id().Changed; }

 private:
  static PlayerInfo& Id();

  PlayerInfo _playerId{"ZRV.Core.PlayerProfile.PlayerId"};
};

}  // namespace ZRV
