/*
 * Groups the smaller parts of a player's record, which `UserProfile` embeds as its `extendRecord`.
 * The small structs describe single entries, and the record collects them in lists beside a few
 * flags.
 */
#pragma once

#include "metagame/records/record.h"

namespace HandlerResponses {

struct AdsFreeItemClaims {
  int claimAdsFreeItemCount = 0;
  DateTime claimTime;
  FIELDS(claimAdsFreeItemCount, claimTime)
};

// Used for two lists, `offerPacks` and `conjoinedOffer`, so a new member here shows up in both.
struct UserConjoinedOffer {
  UniqueId itemId;
  std::string classify;
  FIELDS(itemId, classify)
};

struct UserTriggerOffer {
  std::string classify;
  UniqueId itemId;
  DateTime startsAt;
  FIELDS(classify, itemId, startsAt)
};

struct UserQuellarnRequest {
  // Plain text here, unlike the `UniqueId` of the offers above, so comparing the two needs a
  // conversion.
  std::string itemId;
  FIELDS(itemId)
};

// The odds and ends of a user record.
struct UserExtendRecord {
  using AdsFreeItem = AdsFreeItemClaims;
  using ConjoinedOffer = UserConjoinedOffer;
  using TriggerOffer = UserTriggerOffer;
  using QuellarnRequestData = UserQuellarnRequest;

  // Bare ids, with no time or state beside them.
  std::vector<UniqueId> smallRankOffers;
  std::vector<UserConjoinedOffer> offerPacks;
  bool isRenewSubscription = false;
  AdsFreeItemClaims adsFreeItem;
  std::vector<UserConjoinedOffer> conjoinedOffer;
  std::vector<UserTriggerOffer> triggerOffer;
  std::vector<UniqueId> tankShredPackIds;
  int missionOld = 0;
  bool isClaimClanRecruit = false, isUnLockCommander = false;
  std::vector<UserQuellarnRequest> quellarn;
  FIELDS(smallRankOffers, offerPacks, isRenewSubscription, adsFreeItem, conjoinedOffer,
         triggerOffer, tankShredPackIds, missionOld, isClaimClanRecruit, isUnLockCommander,
         quellarn)
};

}  // namespace HandlerResponses
