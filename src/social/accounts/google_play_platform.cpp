/*
 * Forwards the platform interface to the GooglePlayService and keeps no state of its own, so who
 * is signed in is read anew from the service on each call.
 */
#include "social/accounts/google_play_platform.h"

#include "engine/world/component_class.h"
#include "social/accounts/sign_in_services.h"

namespace Social {

namespace {

GooglePlayService& Google() { return Service<GooglePlayService>(); }

}  // namespace

bool GooglePlayPlatform::IsSupported() const { return Google().IsSupported(); }
bool GooglePlayPlatform::IsAuthenticated() const { return Google().CurrentPlayer() != nullptr; }

std::string GooglePlayPlatform::UserId() const {
  const auto* player = Google().CurrentPlayer();
  return player ? player->email : "";
}

void GooglePlayPlatform::Authenticate(Answer done) { Google().SignIn(false, std::move(done)); }

// Signing out first matters because a service that still has a player may answer at once without a
// dialog, as LocalGooglePlay does.
void GooglePlayPlatform::ShowNativeLogin(Answer done) {
  Google().SignOut();
  Google().SignIn(true, std::move(done));
}

void GooglePlayPlatform::Deauthenticate() { Google().SignOut(); }

// An empty answer means that there is no token, which LinkAccountBase treats like a refused
// sign-in.
void GooglePlayPlatform::RequestToken(TokenAnswer done) {
  const auto* player = Google().CurrentPlayer();
  Log::Debug("request email");
  // Without the address the player has refused to share it.
  done(player && !player->email.empty() ? player->idToken : "");
}

void GooglePlayPlatform::ShowAchievementsUI() { Google().ShowAchievements(); }

void GooglePlayPlatform::ReportAchievementProgress(const std::string& id, double percent) {
  Google().ReportAchievement(id, percent);
}

}  // namespace Social
