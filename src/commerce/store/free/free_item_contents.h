#pragma once

#include "metagame/records/common/chest_rewards.h"

// What one of the store's free items holds, for the view that opens it like a chest.
template <class Item>
HandlerResponses::ChestRewards ContentsOfFreeItem(const Item& item) {
  HandlerResponses::ChestRewards contents;
  if (item.type == "soft") contents.softCurrency = item.amount;
  if (item.type == "hard") contents.hardCurrency = item.amount;
  if (item.type == "ammo") contents.specialPrizes.ammo = {{item.subtype, item.amount}};
  if (item.type == "powerUp") contents.cards[item.subtype] = item.amount;
  return contents;
}
