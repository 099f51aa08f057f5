#pragma once

#include "social/accounts/social_platform.h"

namespace Social {

// The server knows the player by the e-mail address of the account.
class GooglePlayPlatform final : public SocialPlatform {
 public:
  bool IsSupported() const override;
  bool IsAuthenticated() const override;
  std::string UserId() const override;
  void Authenticate(Answer done) override;
  void ShowNativeLogin(Answer done) override;
  void Deauthenticate() override;
  void RequestToken(TokenAnswer done) override;
  void ShowAchievementsUI() override;
  void ReportAchievementProgress(const std::string& id, double percent) override;
};

}  // namespace Social
