/*
 * Works out which decals and patterns the garage offers and keeps both lists in one shared
 * service. UpdateTankPatternsSlot() gathers the activities' customs, the player's score and the
 * pieces now worn, and lets the showcase pick from them. The two getters return what the last
 * update stored, so an update has to come first.
 */
#include "garage/customs/customs_lists.h"

#include "app/menu_flags.h"
#include "app/session.h"
#include "data/customs/customs_showcase.h"
#include "engine/world/world.h"
#include "events/gashapon/gashapon_manager.h"
#include "profile/local_profile.h"

namespace App {
namespace {

struct CustomsLists {
  std::vector<Def<TankDecalData>> decals;
  std::vector<Def<TankPatternData>> patterns;
};

void AddPieces(const auto& slots, std::vector<UniqueId>& pieces) {
  for (const auto& item : slots) {
    // An empty slot holds a null item and adds nothing.
    if (item) pieces.push_back(item->Id());
  }
}

}  // namespace

void UpdateTankPatternsSlot() {
  const User::LocalProfile& profile = UserProfile();
  CustomsShowcase showcase{.activityDecals = ActivityDecalsList(),
                           .activityPatterns = ActivityPatternsList(),
                           .activities = ActityCustomsSaveDate(),
                           .score = profile.Stats().Score};
  AddPieces(profile.EquippedDecals(), showcase.equippedPieces);
  AddPieces(profile.EquippedPatterns(), showcase.equippedPieces);
  if (App::GashaponManager().IsEnable())
    showcase.inLuckyWheel = [](UniqueId id) { return App::GashaponManager().HasCustomsById(id); };
  // Both lists are replaced here, so iterators taken from a getter must not be kept across an
  // update.
  Service<CustomsLists>() = {showcase.TankDecalsSlot(), showcase.TankPatternsSlot()};
}

const std::vector<Def<TankDecalData>>& TankDecalsSlot() { return Service<CustomsLists>().decals; }
const std::vector<Def<TankPatternData>>& TankPatternsSlot() {
  return Service<CustomsLists>().patterns;
}

}  // namespace App
