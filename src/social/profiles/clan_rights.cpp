/*
 * Compares two profiles and switches on single rights, starting from none. The clan's owner skips
 * the viewer's level checks, while other members are measured against the thresholds in the clan
 * rules.
 */
#include "social/profiles/clan_rights.h"

#include "app/catalogue.h"
#include "data/clans/clan_data.h"
#include "data/clans/player_clan_data.h"
#include "profile/profile.h"

ClanRights ClanRights::Of(const User::Profile& viewer, const User::Profile& target) {
  const ClanData& rules = App::Clan();
  const UniqueId player = target.PublicId();
  const PlayerClan* theirs = target.HasClan() ? target.PlayerClan()->Clan.get() : nullptr;
  const PlayerClan* clan = viewer.HasClan() ? viewer.PlayerClan()->Clan.get() : nullptr;
  // Without a clan of his own the viewer can at most look at the target's.
  if (!clan) return {.viewClan = theirs != nullptr};

  const bool isOwner = clan->ownerPublicID == viewer.PublicId();
  const int level = viewer.PlayerClan()->GetPlayerLevel(viewer.PublicId());
  ClanRights rights{.viewClan = theirs && theirs->publicId != clan->publicId};
  if (!theirs) {
    const bool isInvited = std::ranges::count(clan->pendingInvites, player,
                                              &PlayerClan::MembershipsMember::publicId) > 0;
    // Being the owner replaces only the level needed to invite; the target's minimum level and the
    // check for a pending invitation still apply.
    rights.invite = target.Level() >= rules.MinLevelToJoinClan() && !isInvited &&
                    (isOwner || level >= rules.MinLevelToCreateInvitation());
    return rights;
  }

  const bool isMember = std::ranges::count(clan->members, player, &PlayerClanMember::publicId) > 0;
  if (!isMember || clan->ownerPublicID == player) return rights;
  // A positive gap means the viewer stands higher: level 3 against level 1 gives 2.
  const int targetLevel = viewer.PlayerClan()->GetPlayerLevel(player), gap = level - targetLevel;
  if (gap == -1 && !isOwner) return rights;
  rights.kick = isOwner || (level >= rules.MinLevelToRemoveMember() &&
                            gap >= rules.MinLevelOffsetToRemoveMember());
  // Level 1 cannot be demoted and level 4 cannot be promoted, not even by the owner.
  rights.demote = targetLevel >= 2 && (isOwner || gap >= rules.MinLevelOffsetToDemoteMember());
  rights.promote = targetLevel <= 3 && (isOwner || gap >= rules.MinLevelOffsetToPromoteMember());
  return rights;
}
