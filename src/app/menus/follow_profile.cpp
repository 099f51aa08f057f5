/*
 * Calls `bind` for the current profile, and after a sync only if the profile was replaced.
 */
#include "app/menus/follow_profile.h"

#include "app/session.h"
#include "profile/local_profile.h"

void App::FollowProfile(Tracked* owner, std::function<void(User::LocalProfile&)> bind) {
  User::LocalProfile& first = UserProfile();
  std::weak_ptr<User::LocalProfile> bound = User::LocalProfile::Current();
  ServerSyncDone().Bind(owner, [bind, bound]() mutable {
    const std::shared_ptr<User::LocalProfile> current = User::LocalProfile::Current();
    // An old profile that is already gone yields null, which counts as replaced.
    if (std::exchange(bound, current).lock() != current) bind(*current);
  });
  bind(first);
}
