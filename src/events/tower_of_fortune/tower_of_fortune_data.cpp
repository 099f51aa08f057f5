#include "events/tower_of_fortune/tower_of_fortune_data.h"

std::string_view TowerOfFortuneData::StateAsString() const {
  switch (State) {
    case TowerOfFortuneState::Playing:
      return "playing";
    case TowerOfFortuneState::InContinue:
      return "in_continue";
    case TowerOfFortuneState::PlayingAfterContinue:
      return "playing_after_continue";
    case TowerOfFortuneState::Finished:
      return "finished";
    default:
      return "none";
  }
}
