#pragma once

#include "ui/widget.h"

// What the player has picked up in this battle.
class LootLine final : public ui::Widget {
 public:
  void SetLootValues(int soft, int hard, int score, int gas);

 private:
  void OnAssembled() override;

  Ref<Text> _playerLootSoftCurrency, _playerLootHardCurrency, _playerLootScore, _playerLootGas;
  FIELDS(_playerLootSoftCurrency, _playerLootHardCurrency, _playerLootScore, _playerLootGas)
};
