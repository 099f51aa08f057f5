/*
 * Answers questions about membership from the stored clan, treating the owner apart from the
 * member list.
 */
#include "data/clans/player_clan_data.h"

#include <algorithm>

bool PlayerClanData::IsMember(UniqueId publicId) const {
  return Clan && (Clan->ownerPublicID == publicId ||
                  std::ranges::count(Clan->members, publicId, &PlayerClanMember::publicId) > 0);
}

int PlayerClanData::GetPlayerLevel(UniqueId publicId) const {
  if (!Clan) return kMemberLevel;
  // Checked before the list, so the owner gets kOwnerLevel whatever level an entry there holds.
  if (Clan->ownerPublicID == publicId) return kOwnerLevel;
  const auto member = std::ranges::find(Clan->members, publicId, &PlayerClanMember::publicId);
  return member == Clan->members.end() ? kMemberLevel : member->level;
}
