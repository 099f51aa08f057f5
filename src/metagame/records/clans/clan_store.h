// What has been bought in a clan's store, and by whom.
#pragma once

#include "metagame/records/record.h"

namespace HandlerResponses {

namespace Clans {

// One entry holds a card with a list of `uids`, whereas an item or pack entry holds a single `uid`
// and a count.
struct StoreCardInfo {
  UniqueId id;
  std::vector<UniqueId> uids;
  FIELDS(id, uids)
};

struct StoreItemInfo {
  UniqueId uid, itemId;
  int buyNum = 0;
  FIELDS(uid, itemId, buyNum)
};

struct StoreMemberScore {
  UniqueId publicId;
  int score = 0;
  std::vector<int> chestIndexs;
  FIELDS(publicId, score, chestIndexs)
};

struct StorePackInfo {
  UniqueId uid, packId;
  int buyNum = 0;
  FIELDS(uid, packId, buyNum)
};

struct ClanStore {
  using CardInfo = StoreCardInfo;
  using ItemInfo = StoreItemInfo;
  using ScoreUID = StoreMemberScore;
  using PackInfo = StorePackInfo;

  UniqueId id, clanId;
  int score = 0;
  std::vector<StoreCardInfo> cardInfos;
  std::vector<StoreItemInfo> itemInfos;
  std::vector<StoreMemberScore> playerInfos;
  std::vector<StorePackInfo> packInfos;
  DateTime expire;
  FIELDS(id, clanId, score, cardInfos, itemInfos, playerInfos, packInfos, expire)
};

}  // namespace Clans

// Declared before `ClanUserCard`, which uses it, and outside `Clans`, so code elsewhere names it
// without that namespace.
enum class ClanItemType { Flag, Decorate };

namespace Clans {

struct ClanUserCard {
  UniqueId id, buyerId, clanId, cardId;
  std::string buyerName;
  DateTime expire;
  // None differs from slot 0, so test for a value before comparing.
  std::optional<int> slot;
  // Text, so a type that the enum lacks can still be held; `CardType` turns it into the enum or
  // none.
  std::string cardType;

  bool Active() const;
  std::optional<ClanItemType> CardType() const;

  FIELDS(id, buyerId, clanId, cardId, buyerName, expire, slot, cardType)
};

}  // namespace Clans

// Sent by the client.
struct ClanUserCardSetInfo {
  UniqueId id;
  // Not optional here, so a request always names a slot, and one left unset means slot 0.
  int slot = 0;
  std::string type;
  FIELDS(id, slot, type)
};

namespace Clans {

// A gift pack that its buyer shares with the clan.
struct ClanPackBox {
  UniqueId id, clanId, buyerId, packBoxId;
  std::string buyerName;
  DateTime expire, createdAt;
  // Nothing here compares it with the size of `claimUids`; a caller has to.
  int claimLimit = 0;
  std::vector<UniqueId> claimUids;
  FIELDS(id, clanId, buyerId, packBoxId, buyerName, expire, createdAt, claimLimit, claimUids)
};

}  // namespace Clans

}  // namespace HandlerResponses
