/*
 * Writes four loot totals as plain decimal numbers into their labels.
 */
#include "match/scores/loot_line.h"

#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(LootLine);

void LootLine::OnAssembled() {
  ui::Widget::OnAssembled();
  // The zeros replace whatever text the labels were built with, until the first real totals
  // arrive.
  SetLootValues(0, 0, 0, 0);
}

void LootLine::SetLootValues(int soft, int hard, int score, int gas) {
  _playerLootSoftCurrency->SetText(std::to_string(soft));
  _playerLootHardCurrency->SetText(std::to_string(hard));
  _playerLootScore->SetText(std::to_string(score));
  _playerLootGas->SetText(std::to_string(gas));
}
