#pragma once

#include <string_view>

#include "core/types/unique_id.h"

enum class TowerOfFortuneState { Playing, InContinue, PlayingAfterContinue, Finished, None };

// The client's copy of one run in the tower of fortune.
struct TowerOfFortuneData {
  using TowerOfFortuneState = ::TowerOfFortuneState;

  // The state as the server spells it.
  std::string_view StateAsString() const;

  UniqueId Id;
  TowerOfFortuneState State = TowerOfFortuneState::None;
  int Floor = 0;
};
