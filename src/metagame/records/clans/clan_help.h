// Members shorten each other's upgrades.
#pragma once

#include "metagame/records/clans/clan_rankings.h"
#include "metagame/records/record.h"

namespace HandlerResponses {

struct ClanHelpRequest {
  using RequesterData = ClanMemberCard;

  UniqueId id, clanId, itemId;
  std::string type;
  DateTime expiresAt, createdAt;
  // Help is open while `helpsReceived` is below `helpsMax`: 4 of 5 takes one more, 5 of 5 none,
  // and the default 0 of 0 none either.
  int helpsMax = 0, helpsReceived = 0, secondsToReducePerHelp = 0, softReward = 0;
  bool active = false;
  ClanMemberCard requester;

  // Compares public ids, the only player id that the requester's card holds.
  bool IsRequestFromLocalUser(UniqueId ownPublicId) const {
    return requester.publicId == ownPublicId;
  }
  // Reads the clock on each call, so an answer kept from earlier may be out of date.
  bool IsExpired() const;
  bool CanGiveHelp(UniqueId ownPublicId) const;

  FIELDS(id, clanId, itemId, type, expiresAt, createdAt, helpsMax, helpsReceived,
         secondsToReducePerHelp, softReward, active, requester)
};

struct ClanHelper {
  UniqueId publicId, countryFlagId;
  std::string name;
  FIELDS(publicId, countryFlagId, name)
};

// Names its request by id only; to show what was helped, look the id up among the requests.
struct ClanHelp {
  using HelperData = ClanHelper;

  UniqueId helpRequestId;
  ClanHelper helper;
  DateTime createdAt;
  int softReward = 0;
  FIELDS(helpRequestId, helper, createdAt, softReward)
};

struct GetAllHelpsResponse {
  std::vector<ClanHelpRequest> requestsAvailable;
  std::vector<ClanHelp> clanHelps;
  FIELDS(requestsAvailable, clanHelps)
};

struct HelpAllResponse {
  std::vector<ClanHelp> clanHelps;
  FIELDS(clanHelps)
};

}  // namespace HandlerResponses
