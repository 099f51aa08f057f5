// What the cards, lists and popups of the garage show of a tank.
#pragma once

#include <memory>
#include <string>

#include "data/fwd.h"
#include "engine/canvas/graphics/sprite.h"
#include "engine/math/color.h"
#include "engine/storage/asset.h"

// How a tank stands in the player's garage.
enum class TankStanding {
  Owned,
  Buyable,      // Rank and medals are reached.
  NotObtained,  // Something is missing, or the tank is not for sale.
};

// Whether the player's rank and medals allow the tank.
bool IsObtainable(const TankData& tank);
TankStanding Standing(const Def<TankData>& tank);

struct TankFacts {
  std::string title, tier, type;
  int power = 0;
  Asset<Sprite> picture, typeIcon;
  Color tierColor, topColor, bgColor;
  bool isPremium = false;
  // A tank of the highest tiers that is not premium has a background of its own.
  bool isHighTier = false;
};

// Describes the player's tank with its upgrades, or a tank that he does not own.
TankFacts DescribeTank(const std::shared_ptr<TankItem>& tank);

// The player's item of this tank, or a fresh one.
std::shared_ptr<TankItem> FirstOrCreate(const Def<TankData>& tank);
int CurrentTankPower(const TankItem& tank);
// The icon of the tank's role; none for an unknown one.
Asset<Sprite> TankTypeIcon(const TankData& tank);
