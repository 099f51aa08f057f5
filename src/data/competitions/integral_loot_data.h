#pragma once

#include "core/definitions/def.h"

// How the points of the integral war spawn and drop. Times are in seconds.
class IntegralLootData final : public DefinitionAsset {
 public:
  // A destroyed tank drops that share of its points, if it carries more than the limit.
  int TotalIntegralMinLimit() const { return _totalIntegralMinLimit; }
  float KillDropPercentage() const { return _killDropPercentage; }

  // The points of one item.
  int SingleNormalLootIntegral() const { return _singleNormalLootIntegral; }
  int SingleSpawnNormalLootCount() const { return _singleSpawnNormalLootCount; }
  int NormalLootCountLimit() const { return _normalLootCountLimit; }
  float SpawnNormalLootBattleStartDelay() const { return _spawnNormalLootBattleStartDelay; }
  float SpawnNormalLootInterval() const { return _spawnNormalLootInterval; }
  float SpawnNormalLootRadius() const { return _spawnNormalLootRadius; }
  // How much the area grows while no free point is found.
  float SpawnNormalLootExpansionRadius() const { return _spawnNormalLootExpansionRadius; }
  // Also the least distance between two items.
  float NormalLootDiameter() const { return _normalLootDiameter; }

  // The special loot is a booster that gives its holder points at an interval, and more at the end.
  float SpecialLootBattleStartDelay() const { return _specialLootBattleStartDelay; }
  float SpecialLootInterval() const { return _specialLootInterval; }
  int SpecialLootCount() const { return _specialLootCount; }
  int OverSpecialLootCount() const { return _overSpecialLootCount; }

  void Check(ContentCheck& check) const override;

 private:
  int _totalIntegralMinLimit = 0;
  float _killDropPercentage = 0;
  int _singleNormalLootIntegral = 1, _singleSpawnNormalLootCount = 0, _normalLootCountLimit = 0;
  float _spawnNormalLootBattleStartDelay = 0, _spawnNormalLootInterval = 0;
  float _spawnNormalLootRadius = 0, _spawnNormalLootExpansionRadius = 0, _normalLootDiameter = 0;
  float _specialLootBattleStartDelay = 0, _specialLootInterval = 0;
  int _specialLootCount = 0, _overSpecialLootCount = 0;
  FIELDS(_totalIntegralMinLimit, _killDropPercentage, _singleNormalLootIntegral,
         _singleSpawnNormalLootCount, _normalLootCountLimit, _spawnNormalLootBattleStartDelay,
         _spawnNormalLootInterval, _spawnNormalLootRadius, _spawnNormalLootExpansionRadius,
         _normalLootDiameter, _specialLootBattleStartDelay, _specialLootInterval, _specialLootCount,
         _overSpecialLootCount)
};
