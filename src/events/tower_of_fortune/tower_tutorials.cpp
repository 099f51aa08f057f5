/*
 * Picks the explanation for the floor a run stands on, using the highest floor stored for this
 * player. WhichTutorialToShow has to be asked before NoteFloor records the same floor, because a
 * floor already recorded gives None.
 */
#include "events/tower_of_fortune/tower_tutorials.h"

#include "app/session.h"
#include "engine/storage/settings.h"
#include "events/tower_of_fortune/tower_of_fortune_manager.h"
#include "profile/local_profile.h"

namespace TowerOfFortuneTutorialController {
namespace {

// The multiplier is also the first floor of its kind: with a multiplier of 5, lucky floors start
// at 5. Without metadata the answer is 1, so higher floors explain nothing.
int FloorTypeStartingFloor(FloorType type) {
  const auto& metadata = App::TowerOfFortuneManager().Metadata();
  if (type == FloorType::Normal || !metadata) return 1;
  return type == FloorType::Lucky ? metadata->luckyFloorsMultiplier
                                  : metadata->superLuckyFloorsMultiplier;
}

int HighestFloor() { return Service<Settings>().GetInt(GetMaxFloorReachedKey()); }

}  // namespace

std::string GetMaxFloorReachedKey() {
  const UniqueId player = App::UserProfile().PublicId();
  return "TowerOfFortuneMaxFloorReached" + (player.IsEmpty() ? "void" : player.ToString());
}

TowerOfFortuneTutorialType WhichTutorialToShow(const TowerOfFortuneData& run) {
  using enum TowerOfFortuneTutorialType;
  const FloorType type = run.CurrentFloorType();
  if (HighestFloor() >= run.Floor || run.Floor != FloorTypeStartingFloor(type)) return None;
  return type == FloorType::SuperLucky ? SuperLuckyFloorTutorial
         : type == FloorType::Lucky    ? LuckyFloorTutorial
                                       : NormalFloorTutorial;
}

void NoteFloor(int floor) {
  // Taking the maximum keeps a later, lower run from bringing old explanations back.
  Service<Settings>().SetInt(GetMaxFloorReachedKey(), std::max(HighestFloor(), floor));
}

}  // namespace TowerOfFortuneTutorialController
