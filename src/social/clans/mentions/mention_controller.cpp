/*
 * Builds the list of people who can be mentioned from the clan in the local profile, and derives
 * the map of names by id from that list. Each call computes its result anew. The variants that
 * return an optional turn an empty result into no value.
 */
#include "social/clans/mentions/mention_controller.h"

#include "app/services.h"
#include "app/session.h"
#include "data/clans/player_clan_data.h"
#include "profile/local_profile.h"

std::optional<std::vector<UniqueId>> MentionController::GetMentionsList(
    std::span<const UniqueId> ids) {
  if (ids.empty()) return {};
  return std::vector(ids.begin(), ids.end());
}

std::vector<std::shared_ptr<const Mentionable>> MentionController::GetClanMemberMentionablesList() {
  std::vector<std::shared_ptr<const Mentionable>> people;
  if (!App::IsValid() || !App::UserProfile().HasClan()) return people;
  const User::LocalProfile& player = App::UserProfile();
  const PlayerClan& clan = *player.PlayerClan()->Clan;
  const auto add = [&](const PlayerClanMember& member) {
    // The list holds copies, so it does not depend on the clan's data staying in place.
    if (member.publicId != player.PublicId())
      people.push_back(std::make_shared<PlayerClanMember>(member));
  };
  // The clan names its owner only by id and name, so the other fields keep their defaults. He
  // passes the same filter, and is left out if he is the player.
  PlayerClanMember owner;
  owner.publicId = clan.ownerPublicID;
  owner.name = clan.ownerName;
  add(owner);
  for (const PlayerClanMember& member : clan.members) add(member);
  return people;
}

std::optional<OrderedMap<std::string, std::string>>
MentionController::GetClanMemberMentionablesStringDictionary() {
  auto names = GetClanMemberMentionablesDictionary();
  if (names.empty()) return {};
  return names;
}

OrderedMap<std::string, std::string> MentionController::GetClanMemberMentionablesDictionary() {
  OrderedMap<std::string, std::string> names;
  for (const auto& person : GetClanMemberMentionablesList())
    names[person->PublicId().ToString()] = person->Name();
  return names;
}
