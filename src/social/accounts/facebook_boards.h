// Scores and leaderboards on Facebook. The platform has none, so whatever needs them raises an
// error, and nothing in the game asks for them.
#pragma once

#include <string>
#include <vector>

#include "engine/base/error.h"
#include "engine/time/date_time.h"

namespace Social {

// A forward declaration is enough for the references below. The methods that call the platform are
// therefore defined in facebook_platform.cpp.
class FacebookPlatform;

// For what the platform class offers but does not carry out, while `NotSupportedError` is for what
// a score or leaderboard does not have.
struct NotImplementedError : Error {
  using Error::Error;
};
struct NotSupportedError : Error {
  using Error::Error;
};

// One result as plain values. The reference member means that a score can be copied but not
// assigned, and that it must not outlive its platform.
class FBScore {
 public:
  FBScore(FacebookPlatform& platform, std::string leaderboardId, std::string userId, int64_t value,
          int rank)
      : _platform(platform),
        _leaderboardId(std::move(leaderboardId)),
        _userId(std::move(userId)),
        _value(value),
        _rank(rank) {}

  const std::string& LeaderboardId() const { return _leaderboardId; }
  const std::string& UserId() const { return _userId; }
  int64_t Value() const { return _value; }
  int Rank() const { return _rank; }
  [[noreturn]] DateTime Date() const { throw NotSupportedError("A score has no date"); }
  [[noreturn]] std::string FormattedValue() const { throw NotImplementedError("FormattedValue"); }
  void ReportScore() const;

 private:
  FacebookPlatform& _platform;
  std::string _leaderboardId, _userId;
  int64_t _value;
  int _rank;
};

// `LoadScores` passes on to the platform, which throws, so `Scores` stays empty and `MaxRange` is
// 0.
class FBLeaderBoard {
 public:
  enum class UserScope { Global, FriendsOnly };
  enum class TimeScope { Today, Week, AllTime };

  explicit FBLeaderBoard(FacebookPlatform& platform) : _platform(platform) {}

  std::string id;
  std::vector<std::string> filterUserIds;

  bool Loading() const { return false; }
  const std::vector<FBScore>& Scores() const { return _scores; }
  int MaxRange() const { return static_cast<int>(_scores.size()); }
  UserScope GetUserScope() const { return UserScope::FriendsOnly; }
  // Only friends are compared.
  void SetUserScope(UserScope scope) {
    // Setting the scope that already holds is accepted, so only `Global` raises the error.
    if (scope != UserScope::FriendsOnly) throw NotSupportedError("A leaderboard is of friends");
  }
  // Throws for each scope, `AllTime` included, unlike `SetUserScope`, which lets one value pass.
  [[noreturn]] void SetTimeScope(TimeScope scope) {
    throw NotSupportedError("A leaderboard is of all times");
  }
  [[noreturn]] std::string Title() const { throw NotSupportedError("A leaderboard has no title"); }
  void LoadScores();

 private:
  FacebookPlatform& _platform;
  std::vector<FBScore> _scores;
};

}  // namespace Social
