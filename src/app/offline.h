// What happens without a connection is settled with the server at the next connect.
#pragma once

#include <functional>

#include "core/definitions/def.h"
#include "metagame/records/user/user_state.h"
#include "profile/battle_stats.h"
#include "profile/fwd.h"

namespace App {

// Set before the first frame, it takes a new player straight to the garage. The command line does
// that when it asks for a particular battle.
bool& SkipsFirstBattle();

// The player has been shown what the first lesson pays. Even if he closes the game now, its next
// start leads to the garage, and the first connect pays.
void KeepFirstLesson();
bool IsFirstLessonKept();

// Reports a rewarded video that the player has watched. If the server does not answer, the request
// hands the video to `AddOfflineWatchedAd`.
void OnWatchedAds(const Def<Ads::PlacementData>& placement);
struct WatchedVideo {
  Def<Ads::PlacementData> placement;
  UniqueId ammoId;  // The ammunition that the video offered.
  // The server's record before the video.
  HandlerResponses::UserAdState recorded;
};
// At the next connect the video is paid for and reported again, unless the server's record shows
// that only its answer was lost.
void AddOfflineWatchedAd(WatchedVideo video);

// What a battle changes in the profile.
struct Balances {
  static Balances Of(const User::LocalProfile& profile);
  // The currencies of the result are the differences. The statistics stay totals.
  Balances Since(const Balances& earlier) const;

  int hardCurrency = 0, softCurrency = 0;
  User::BattleStats stats;
  // Every tank of the troop gains as many points as the equipped one.
  int techPoints = 0, tankTechPoints = 0;
};

// `send` reports the end of an offline battle, at each connect until it answers true. The profile,
// which was fetched before that, then gets the battle's `gains`.
void ResendMatchEndAtConnect(std::function<TaskPtr<bool>()> send, Balances gains);
// Forgets the offline battles and videos, since they must not be credited to the next player.
void ForgetOfflinePlay();

}  // namespace App
