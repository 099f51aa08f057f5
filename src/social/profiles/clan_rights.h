#pragma once

#include "profile/fwd.h"

// What one player may do about another in his own clan.
struct ClanRights {
  static ClanRights Of(const User::Profile& viewer, const User::Profile& target);

  bool kick = false, promote = false, demote = false, invite = false, viewClan = false;
  bool operator==(const ClanRights&) const = default;
};
