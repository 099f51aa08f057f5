// The answers about a player's commanders.
#pragma once

#include "metagame/records/record.h"

namespace HandlerResponses::Metagame {

struct CommanderRoleResult {
  UniqueId roleId;
  int star = 0, level = 0;
  std::optional<DateTime> expiresAt;
  FIELDS(roleId, star, level, expiresAt)
};

struct CommanderFragmentExchangeResult {
  IdMap<int> tokenCollection;
  FIELDS(tokenCollection)
};

struct TankCommanders {
  IdMap<std::vector<UniqueId>> tankCommanders;
  FIELDS(tankCommanders)
};

struct ExperienceCardResult {
  UniqueId tokenId;
  int tokenNum = 0;
  UniqueId roleId;
  int star = 0, level = 0;
  DateTime expiresAt;
  FIELDS(tokenId, tokenNum, roleId, star, level, expiresAt)
};

struct ExperienceCardDataResult {
  using ExperienceCardResult = Metagame::ExperienceCardResult;

  ExperienceCardResult response;
  FIELDS(response)
};

}  // namespace HandlerResponses::Metagame
