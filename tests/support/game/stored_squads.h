// The squads, as the server stores them.
#pragma once

#include "local_server/features/groups/group.h"

struct StoredSquads {
  static constexpr char kKey[] = "clanParties";
  struct Squad {
    UniqueId id, clanId, modeId;
    LocalServer::Mates mates;
    FIELDS(id, clanId, modeId, mates)
  };
  std::vector<Squad> all;
  FIELDS(all)
};
