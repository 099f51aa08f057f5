// The battle pack and the check-in event name their chests by a metal, not by an id.
#pragma once

#include <array>
#include <optional>

#include "data/catalogue.h"
#include "data/chests/chest_data.h"

// The chest of a record with the counts `bronzeCrate` to `diamondCrate`: the cheapest one that it
// has. Empty if it has none.
template <class Prizes>
Def<ChestData> CrateOf(const Prizes& prizes) {
  const std::array<std::pair<std::optional<int>, UniqueId>, 5> crates{{
      {prizes.bronzeCrate, "a93ac7e4-ff61-7449-0b5e-696cdc121b83"_id},
      {prizes.silverCrate, "e5bfef69-79c1-c434-fa01-d0b08f63a113"_id},
      {prizes.goldCrate, "7e858997-f68e-0425-6861-f65ecdc4e589"_id},
      {prizes.platinumCrate, "6e11ba87-e1ff-e4b0-4a05-602e555a4226"_id},
      {prizes.diamondCrate, "c3c31946-53fc-e4bc-4b22-31ebd0532e52"_id},
  }};
  for (const auto& [count, id] : crates) {
    if (count > 0) return Catalogue::Current().chests.Get(id);
  }
  return {};
}
