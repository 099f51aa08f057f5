/*
 * Keeps a list of tank ids in the device's settings, as one text. Remember writes it, Listed reads
 * it back, and the other functions compare it with the player's present standing.
 */
#include "garage/tank_list/new_tanks.h"

#include "app/session.h"
#include "data/catalogue.h"
#include "data/tanks/tank_data.h"
#include "engine/storage/settings.h"
#include "engine/world/world.h"
#include "garage/tank_list/tank_facts.h"
#include "profile/local_profile.h"

namespace NewTanks {
namespace {

// The player's public id leads the key, so accounts on one device keep separate lists.
std::string KeyOf(std::string_view name) {
  return fmt::format("{}{}", App::UserProfile().PublicId(), name);
}
std::string ListKey() { return KeyOf("UnlockNewTanksId"); }

// Each id is followed by a "|".
void Store(const std::vector<UniqueId>& ids) {
  std::string text;
  for (const UniqueId id : ids) text += fmt::format("{}|", id);
  Service<Settings>().SetString(ListKey(), text);
  Service<Settings>().SetInt(KeyOf("UnlockNewTanksCount"), static_cast<int>(ids.size()));
}

}  // namespace

void Remember(std::span<const Def<TankData>> tanks) {
  std::vector<UniqueId> ids;
  for (const Def<TankData>& tank : tanks) ids.push_back(tank->UniqueId());
  Store(ids);
}

std::vector<UniqueId> Listed() {
  std::vector<UniqueId> ids;
  const std::string text = Service<Settings>().GetString(ListKey());
  for (const auto part : std::views::split(text, '|')) {
    // The closing "|" makes the split yield an empty last piece; pieces that don't parse are
    // skipped.
    if (const auto id = UniqueId::TryParse(std::string_view(part))) ids.push_back(*id);
  }
  return ids;
}

std::vector<Def<TankData>> Unlocked() {
  std::vector<Def<TankData>> tanks;
  for (const UniqueId id : Listed()) {
    const Def<TankData> tank = Catalogue::Current().tanks.Get(id);
    // An id that the catalogue no longer knows yields null and is passed over.
    if (tank && Standing(tank) == TankStanding::Buyable) tanks.push_back(tank);
  }
  return tanks;
}

bool IsNew(const TankData& tank) {
  return IsObtainable(tank) && std::ranges::count(Listed(), tank.UniqueId()) > 0;
}

void MarkSeen(const TankData& tank) {
  // A tank that is still locked stays listed, so that it can count as new later.
  if (!IsObtainable(tank)) return;
  std::vector<UniqueId> ids = Listed();
  const auto last = std::ranges::find(ids.rbegin(), ids.rend(), tank.UniqueId());
  // Removes the last match only. A reverse iterator's base lies one past its element, hence the
  // step: taking 5 from 5, 9, 5 leaves 5, 9.
  if (last != ids.rend()) ids.erase(std::next(last).base());
  Store(ids);
}

}  // namespace NewTanks
