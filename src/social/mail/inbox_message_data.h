#pragma once

#include <string>

#include "core/types/unique_id.h"

enum class InboxRewardType {
  Hard,
  Soft,
  TankShred,
  GlobalPoints,
  Subscription,
  LinkMessage,
  None,
  PointCurrency
};

// A message of the inbox as the mailbox keeps it: a text with one reward, a link, or neither.
struct InboxMessageServerData {
  using RewardType = InboxRewardType;

  UniqueId InboxId;
  std::string Title, Message, LinkUrl;
  int CurrencyAmount = 0;  // Days for `Subscription`.
  RewardType RewardCurrency = RewardType::None;
};
