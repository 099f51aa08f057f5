// Who can be mentioned by name in a chat message: the members of the player's clan.
#pragma once

#include <optional>
#include <span>
#include <string>
#include <vector>

#include "core/types/unique_id.h"
#include "data/clans/mentionable.h"
#include "engine/base/ordered_map.h"

class MentionController {
 public:
  // The ids as they are stored in a message; empty if nobody is mentioned.
  static std::optional<std::vector<UniqueId>> GetMentionsList(std::span<const UniqueId> ids);
  // The members of the clan without the player himself, beginning with the clan's owner. Empty if
  // he has no clan.
  static std::vector<std::shared_ptr<const Mentionable>> GetClanMemberMentionablesList();
  // The names by public id, as texts; empty if nobody can be mentioned.
  static std::optional<OrderedMap<std::string, std::string>>
  GetClanMemberMentionablesStringDictionary();
  static OrderedMap<std::string, std::string> GetClanMemberMentionablesDictionary();
};
