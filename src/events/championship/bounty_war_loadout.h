// What a bounty war's loadout is made of.
#pragma once

#include <array>

#include "core/types/unique_id.h"

class ChampionshipData;

namespace BountyWar {

// The ammunition that each slot is for.
inline constexpr std::array kAmmoSort{"b61a30fd-c653-54cc-8bb9-862b0f9b3aa0"_id,
                                      "92d7a0db-a272-c495-a9a9-68a669a36509"_id,
                                      "7f31d56c-1d11-1442-1a24-81f7e95223c0"_id};

// Whether the war's store sells this power-up card in a bundle with a look of its own.
bool IsSpecialCard(const ChampionshipData& war, UniqueId cardId);

}  // namespace BountyWar
