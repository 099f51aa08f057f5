#pragma once

#include "metagame/records/record.h"
#include "metagame/records/user/extend_record.h"

namespace HandlerResponses {

struct StoreFreeItem {
  std::string type;
  UniqueId subtype;
  int amount = 0;
  bool claimed = false;
  DateTime refreshedAt;
  int claimCount = 0;
  FIELDS(type, subtype, amount, claimed, refreshedAt, claimCount)
};

struct WatchedFreeItem {
  std::string type;
  UniqueId subtype;
  int amount = 0;
  bool claimed = false;
  FIELDS(type, subtype, amount, claimed)
};

struct StoreAdsFreeItem {
  using FreeItem = WatchedFreeItem;
  using AdsFreeItem = AdsFreeItemClaims;

  WatchedFreeItem freeItem;
  AdsFreeItemClaims adsFreeItem;
  FIELDS(freeItem, adsFreeItem)
};

}  // namespace HandlerResponses
