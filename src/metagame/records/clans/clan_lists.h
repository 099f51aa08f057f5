// Clans that were searched, suggested or applied to.
#pragma once

#include "metagame/records/clans/clan.h"
#include "metagame/records/record.h"

namespace HandlerResponses::Clans {

struct SearchedClan {
  std::string name;
  Metadata metadata;
  int membershipCount = 0;
  // A search result names the clan `clanId`, a suggestion `publicId`; the mapping goes by member
  // names, so the two types cannot be merged as they stand.
  UniqueId clanId;
  int clanType = 0;
  FIELDS(name, metadata, membershipCount, clanId, clanType)
};

struct SearchedClans {
  using SearchedClan = Clans::SearchedClan;

  std::vector<SearchedClan> clans;
  FIELDS(clans)
};

struct SuggestedClan {
  UniqueId publicId;
  std::string name;
  int membershipCount = 0;
  Metadata metadata;
  int clanType = 0;
  FIELDS(publicId, name, membershipCount, metadata, clanType)
};

struct SuggestedClans {
  using SuggestedClan = Clans::SuggestedClan;

  std::vector<SuggestedClan> clans;
  FIELDS(clans)
};

// `level` is the player's membership level there.
struct UserClanInfo {
  UniqueId clanId;
  std::string name;
  std::optional<Metadata> metadata;
  int membershipCount = 0, level = 0;
  FIELDS(clanId, name, metadata, membershipCount, level)
};

// Plain lists: an empty one cannot tell whether the player has no such clans or nothing was said,
// which `UserClan` can.
struct UserClansList {
  std::vector<UserClanInfo> approved, denied, banned, pendingApplications, pendingInvites;
  FIELDS(approved, denied, banned, pendingApplications, pendingInvites)
};

struct UserClan {
  // The server says nothing about a list that it leaves out.
  struct Lists {
    // Test each one by itself: none leaves the question open, while an empty list says that there
    // are no such clans.
    std::optional<std::vector<UserClanInfo>> approved, denied, banned, pendingApplications,
        pendingInvites;
    FIELDS(approved, denied, banned, pendingApplications, pendingInvites)
  };

  Lists clans;
  FIELDS(clans)
};

}  // namespace HandlerResponses::Clans
