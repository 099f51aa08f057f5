#include "garage/troop/tank_slot_build_factory_manager.h"

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/session.h"
#include "data/activity/activity.h"
#include "data/progress/rank_data.h"
#include "profile/local_profile.h"
#include "ui/theme.h"

LIVES_WITH_APPLICATION(TankSlotBuildFactoryManager);

namespace {

// In the game's or the player's factory, if there is one.
template <class Factory>
const typename decltype(Factory::equipTanks)::value_type* Find(
    const std::optional<Factory>& factory, int slot) {
  if (!factory) return nullptr;
  for (const auto& entry : factory->equipTanks) {
    if (entry.soltIndex == slot) return &entry;
  }
  return nullptr;
}

const User::BuildFactoryData::BuildSolt* Definition(int slot) {
  return Find(App::Activity().BuildFactoryData, slot);
}

}  // namespace

const HandlerResponses::BuildSolt* TankSlotBuildFactoryManager::GetRecord(int slot) {
  return Find(App::UserProfile().BuildFactory(), slot);
}

TankSlotStatus TankSlotBuildFactoryManager::GetTankSlotStatus(int slot) {
  const auto& tanks = App::UserProfile().EquippedTanks();
  const HandlerResponses::BuildSolt* record = GetRecord(slot);
  if ((record && record->isClaim) || slot >= std::ssize(tanks) || tanks[slot] || !Definition(slot))
    return TankSlotStatus::Unlocked;
  if (record) {
    const bool over = record->buildOverTime && App::ServerTime() >= *record->buildOverTime;
    return over ? TankSlotStatus::CanClaim : TankSlotStatus::Unlocking;
  }
  const auto lacks = GetUnlockData(slot);
  return lacks.rank || lacks.battleTotal > 0 ? TankSlotStatus::Locked : TankSlotStatus::CanUnlock;
}

User::BuildFactoryData::UnlockData TankSlotBuildFactoryManager::GetUnlockData(int slot) {
  User::BuildFactoryData::UnlockData lacks;
  const User::LocalProfile& player = App::UserProfile();
  if (const auto* needs = Definition(slot)) {
    if (needs->rank && player.Stats().Score < needs->rank->ScoreNeeded()) lacks.rank = needs->rank;
    if (player.Stats().Battles < needs->battleTotal) lacks.battleTotal = needs->battleTotal;
  }
  return lacks;
}

double TankSlotBuildFactoryManager::GetBuildTotalSeconds(
    const HandlerResponses::BuildSolt& record) {
  const auto* definition = Definition(record.soltIndex);
  return 60.0 * (record.buildTime >= 1 ? record.buildTime : definition ? definition->minute : 0);
}

Color TankSlotBuildFactoryManager::GetCountDownColor(float progress) {
  return progress >= 0.975f ? ui::Theme::kGreen : ui::Theme::kText;
}
