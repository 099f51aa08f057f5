#pragma once

#include <memory>
#include <vector>

#include "engine/canvas/graphics/sprite.h"
#include "engine/storage/asset.h"
#include "social/accounts/facebook_boards.h"
#include "social/accounts/sign_in_services.h"
#include "social/accounts/social_platform.h"

namespace Social {

// A person's card. The picture is blank until it has been fetched.
struct FBUserProfile {
  std::string id, userName;
  bool isFriend = false;
  Asset<Sprite> image;
};

class FacebookPlatform final : public SocialPlatform {
 public:
  using People = std::vector<FBUserProfile>;

  bool IsSupported() const override;
  bool IsAuthenticated() const override;
  std::string UserId() const override { return _localUser.id; }
  const FBUserProfile& LocalUser() const { return _localUser; }
  const People& Friends() const { return _friends; }

  void Authenticate(Answer done) override;
  void ShowNativeLogin(Answer done) override { LogIn(std::move(done)); }
  void LogIn(Answer done);
  void Deauthenticate() override { LogOut(); }
  void LogOut();
  void RequestToken(TokenAnswer done) override;

  // The answer leaves out ids that are not numbers, and people who were not found.
  void LoadUsers(const std::vector<std::string>& ids, std::function<void(const People&)> done);
  void LoadFriends(Answer done);
  void ShareLinkFaceBook(const std::string& url);

  // Facebook keeps neither achievements nor scores, so these raise a `NotImplementedError`.
  FBLeaderBoard CreateLeaderboard() { return FBLeaderBoard(*this); }
  bool GetLoading(const FBLeaderBoard& board) const { return board.Loading(); }
  void ReportProgress(const std::string& achievement, double percent);
  void LoadAchievementDescriptions();
  void LoadAchievements();
  void CreateAchievement();
  void ReportScore(const FBScore& score);
  void LoadScores(const FBLeaderBoard& board);
  void ShowLeaderboardUI();
  void ShowAchievementsUI() override;

 private:
  void Init(bool logInAfterwards);
  void RequestLogin();
  void LoadUserInfo();
  void Finish(bool success, std::string_view error = {});

  FBUserProfile _localUser;
  People _friends;
  Answer _callback;
};

}  // namespace Social
