/*
 * Puts granted gear into the current player's inventory. The AddXToInventory functions look for an
 * item to replace themselves, while AddDecal and its like are given it; both ways end in Replace.
 * A current LocalProfile is needed, as its inventory is used directly.
 */
#include "app/requests/records/gear_additions.h"

#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "profile/profile_host.h"
#include "profile/records/gear_kinds.h"

using namespace HandlerResponses;

namespace {

template <class Data>
void Replace(const std::shared_ptr<typename Data::Item>& old, UserCustom piece) {
  if (!old) return;
  constexpr bool kIsCustom = std::derived_from<Data, TankCustomsData>;
  User::Inventory& inventory = User::LocalProfile::Current()->Inventory();
  inventory.Remove(old);

  // The duration and, for decals and patterns, the id are set below, so the definition must be
  // this piece's own.
  const Def<Data> copy = PrivateCopyOf(old->Definition().template As<Data>());
  // Has to run before the next line, which reads both dates without a check. The piece is a copy,
  // so the caller's stays unchanged. Bought on March 1 and ending on March 8 without VIP, it gets
  // a duration of seven days.
  CompleteDates(piece, copy.get());
  copy->SetDuration(*piece.expiresAtNoVip - *piece.boughtTime);
  if constexpr (kIsCustom) copy->SetId(piece.id);
  const auto item = copy->CreateItem();
  Describe(*item, piece);
  inventory.Add(item);
  // Comes after Add, so the refresh finds the new item in the inventory. Drones and trails do not
  // need it.
  if (kIsCustom) ProfileHost::Current().RefreshDecorateLists();
}

template <class Data, class Piece>
void AddToInventory(const GearKind<Data, Piece>& kind, const Piece& piece) {
  using Item = Data::Item;
  const auto held = User::LocalProfile::Current()->Inventory().Items<Item>();
  for (const auto& item : held) {
    // An item without an id stands in for the definition and is used up first. Only when there is
    // none does the check for a piece already held follow.
    if (item->Id().IsEmpty() && item->UniqueId() == piece.*kind.definitionId)
      return Replace<Data>(item, piece);
  }
  if (std::ranges::any_of(held, [&](const auto& item) { return item->Id() == piece.id; })) return;
  const Def<Data> data = kind.DataOf(piece);
  if (!data) return Log::Warning("There is no {} {}", kind.name, piece.*kind.definitionId);
  // The item made here was not in the inventory; it only brings the definition that Replace
  // copies.
  Replace<Data>(std::static_pointer_cast<Item>(data->CreateItem()), piece);
}

}  // namespace

void AddDecalToInventory(const UserDecal& piece) { AddToInventory(kDecals, piece); }
void AddPatternToInventory(const UserPattern& piece) { AddToInventory(kPatterns, piece); }
void AddDroneToInventory(const UserDrone& piece) { AddToInventory(kDrones, piece); }
void AddTrailToInventory(const UserTrail& piece) { AddToInventory(kTrails, piece); }

void AddDecal(const std::shared_ptr<TankDecalItem>& decal, const UserDecal& piece) {
  Replace<TankDecalData>(decal, piece);
}
void AddPattern(const std::shared_ptr<TankPatternItem>& pattern, const UserPattern& piece) {
  Replace<TankPatternData>(pattern, piece);
}
void AddDrone(const std::shared_ptr<DroneItem>& drone, const UserDrone& piece) {
  Replace<DronePowerUpData>(drone, piece);
}
void AddTrail(const std::shared_ptr<TankTrailItem>& trail, const UserTrail& piece) {
  Replace<TankTrailData>(trail, piece);
}

std::shared_ptr<DroneItem> GetTankDroneData(TankDroneType type) {
  // The order must follow TankDroneType, whose value is the index: Falcon_T is 2 and takes the
  // third id.
  constexpr std::array kIds{
      "75e3476e-116c-f9e4-3997-59accb155974"_id, "24385699-acf8-d0b4-083c-bc99724f39fa"_id,
      "455fec83-95c6-9b24-5ac9-501796eee09b"_id, "18fd57b7-8ca0-97f4-e9fa-842304cc85ec"_id,
      "8d79e004-7117-3b54-a80b-00ba2cc991da"_id};
  const auto index = static_cast<size_t>(type);
  // A value past the end of the table gives null, just as an id that the catalogue lacks.
  const auto drone = index < kIds.size() ? kDrones.Definitions().Get(kIds[index]) : nullptr;
  return drone ? drone->CreateItem() : nullptr;
}
