#pragma once

namespace engine {

// How many dialogs wait for the player's answer; a service. Games leave the keys alone meanwhile.
struct OpenDialogs {
  int count = 0;
};

}  // namespace engine
