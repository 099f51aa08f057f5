// What a bounty war lends and sells, and the parts of its loadout. The functions of the loadout
// itself are members of `ChampionshipData`.
#pragma once

#include <array>
#include <memory>
#include <vector>

#include "core/definitions/def.h"
#include "data/competitions/bounty_war_suit_data.h"
#include "metagame/records/competition/bounty_war.h"

class ChampionshipData;
class TankItem;

// One round: the tanks that it allows, the skills for them, and its store.
struct BountyWarExtendData {
  explicit BountyWarExtendData(const HandlerResponses::ChampionshipExtend& extend);

  // Full-strength copies, the strongest first. The loadout is put on them.
  std::vector<std::shared_ptr<TankItem>> ActivateTanks;
  std::vector<Def<TechTreeNodeTypeData>> ActivateTechDatas;
  std::vector<Def<BountyWarAmmoSuitData>> StoreAmmoDatas;
  std::vector<Def<BountyWarDroneSuitData>> StoreDroneDatas;
  std::vector<Def<BountyWarDecorateSuitData>> StoreDecorateDatas;
  std::vector<Def<BountyWarPowerUpCardSuitData>> StorePowerUpCardDatas;
};

namespace BountyWar {

using StockItem = HandlerResponses::BountyStockItem;

// The ammunition that each slot is for.
inline constexpr std::array kAmmoSort{"b61a30fd-c653-54cc-8bb9-862b0f9b3aa0"_id,
                                      "92d7a0db-a272-c495-a9a9-68a669a36509"_id,
                                      "7f31d56c-1d11-1442-1a24-81f7e95223c0"_id};
inline constexpr int kSlots = 3;

// Whether the war's store sells this power-up card in a bundle with a look of its own.
bool IsSpecialCard(const ChampionshipData& war, UniqueId cardId);

}  // namespace BountyWar
