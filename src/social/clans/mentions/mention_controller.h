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
  // What a message carries; none for no mentions.
  static std::optional<std::vector<UniqueId>> GetMentionsList(std::span<const UniqueId> ids);
  // The owner comes first. The player is never among them, and outside a clan nobody is.
  static std::vector<std::shared_ptr<const Mentionable>> GetClanMemberMentionablesList();
  // From the public id's text to the name; none while there is nobody to mention.
  static std::optional<OrderedMap<std::string, std::string>>
  GetClanMemberMentionablesStringDictionary();
  static OrderedMap<std::string, std::string> GetClanMemberMentionablesDictionary();
};
