// The analytics of purchases that the server has confirmed.
#pragma once

#include <string_view>

#include "core/types/unique_id.h"

class AmmoFactoryData;
class BuyablePartUpgrade;
class BuyableTechTreeUpgrade;
class ChestData;
class StoreOrder;

// For a tank, a pattern or a decal; `type` is that word.
void ReportGoodsBought(const StoreOrder& order, std::string_view type, UniqueId id,
                       std::string_view title);
void ReportPartUpgradeBought(const StoreOrder& order, const BuyablePartUpgrade& upgrade);
void ReportResearchBought(const StoreOrder& order, const BuyableTechTreeUpgrade& upgrade);
void ReportChestsBought(const StoreOrder& order, const ChestData& chest, int chests);
void ReportAmmoBought(const StoreOrder& order, const AmmoFactoryData& shells);
