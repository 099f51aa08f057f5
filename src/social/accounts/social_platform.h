#pragma once

#include <functional>
#include <string>

#include "engine/world/component.h"

namespace Social {

// One way to prove who the player is. A `LinkAccount` ties the game account to it.
class SocialPlatform : public Component {
 public:
  using Answer = std::function<void(bool)>;
  // Empty without a token.
  using TokenAnswer = std::function<void(const std::string&)>;

  virtual bool IsSupported() const = 0;
  virtual bool IsAuthenticated() const = 0;
  // The identity that the server links to the game account.
  virtual std::string UserId() const = 0;

  // Signs in without a dialog.
  virtual void Authenticate(Answer done) = 0;
  // Signs in, with the platform's dialog if it needs one.
  virtual void ShowNativeLogin(Answer done) = 0;
  virtual void Deauthenticate() = 0;
  virtual void RequestToken(TokenAnswer done) = 0;

  virtual void ShowAchievementsUI() {}
  virtual void ReportAchievementProgress(const std::string& id, double percent) {}
};

}  // namespace Social
