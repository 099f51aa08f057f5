/*
 * Signs the player in with Apple and keeps the outcome in the settings. `Init` first checks the
 * state of a remembered credential; without a valid one it either fails or, if a login is wanted,
 * tries the quick login and then the full one. Whichever path is taken, it ends in `Finish`, which
 * answers the caller stored in `_callback`.
 */
#include "social/accounts/apple_platform.h"

#include "engine/storage/settings.h"
#include "engine/world/component_class.h"

namespace Social {

namespace {

AppleService& Apple() { return Service<AppleService>(); }

}  // namespace

bool ApplePlatform::IsSupported() const { return Apple().IsSupported(); }

bool ApplePlatform::IsAuthenticated() const {
  return !UserId().empty() && !IdentityToken().empty();
}

std::string ApplePlatform::Remembered(std::string_view key) {
  return Service<Settings>().GetString(key);
}

// An empty value removes the key, which is how log-out and revocation forget things. Each change
// is saved at once.
void ApplePlatform::Remember(std::string_view key, const std::string& value) {
  Settings& settings = Service<Settings>();
  value.empty() ? settings.DeleteKey(key) : settings.SetString(key, value);
  settings.Save();
}

void ApplePlatform::OnStart() {
  if (!IsSupported()) return;
  // Dropping the id alone is enough to end the sign-in, since `IsAuthenticated` needs both id and
  // token.
  Apple().OnRevoked([](std::string_view reason) {
    Log::Info("Received revoked callback {}", reason);
    Remember("AppleUserId", "");
  });
}

void ApplePlatform::OnFrame() { Apple().Update(); }

void ApplePlatform::LogOut() {
  for (const char* key :
       {"AppleUserId", "AppleUserName", "AppleIdentityToken", "AppleAuthorizationCode"})
    Remember(key, "");
}

// `login` tells whether the player may be asked to sign in. If it is false, only a remembered
// credential can succeed.
void ApplePlatform::Init(bool login, Answer done) {
  _callback = std::move(done);
  if (!IsSupported()) return Finish(false, "Apple auth current platform is not supported!");
  if (IsAuthenticated()) {
    return Apple().GetCredentialState(
        UserId(), [this, login](const auto& result) { OnCredentialState(result, login); });
  }
  login ? AttemptQuickLogin() : Finish(false, "Init error");
}

// An error or a transferred credential fails but keeps what is remembered, so a later attempt can
// ask again. In any other state but authorized the id is forgotten, and a new login starts if one
// is wanted.
void ApplePlatform::OnCredentialState(const AppleService::StateResult& result, bool login) {
  using enum AppleService::CredentialState;
  if (!result.error.empty())
    return Finish(false, "Error while trying to get credential state " + result.error);
  if (result.state == Authorized) return Finish(true);
  if (result.state == Transferred) return Finish(false, "CredentialState Transferred");
  Remember("AppleUserId", "");
  login ? AttemptQuickLogin() : Finish(false, "CredentialState Revoked or NotFound");
}

void ApplePlatform::AttemptQuickLogin() {
  Apple().QuickLogin([this](const AppleService::SignInResult& result) {
    if (result.error.empty()) return Accept(result.credential, true);
    Log::Warning("Quick Login Failed {}", result.error);
    // A failed quick login is not answered yet; the full one decides.
    FullSignIn();
  });
}

void ApplePlatform::FullSignIn() {
  Apple().FullLogin([this](const AppleService::SignInResult& result) {
    if (result.error.empty()) return Accept(result.credential, false);
    Log::Warning("Sign in with Apple failed {}", result.error);
    Finish(false, "Sign in with Apple failed " + result.error);
  });
}

// Both logins end here when they report no error. The credential is still tested, as it may be
// null even then.
void ApplePlatform::Accept(const AppleService::Credential* credential, bool keepsName) {
  if (!credential) return Finish(false, "appleIdCredential is null");
  Remember("AppleUserId", credential->userId);
  // The remembered name is replaced only by a full login that brings one, so an empty nickname
  // does not wipe it.
  if (!keepsName && !credential->nickname.empty()) Remember("AppleUserName", credential->nickname);
  Remember("AppleIdentityToken", credential->identityToken);
  Remember("AppleAuthorizationCode", credential->authorizationCode);
  Finish(true);
}

// The callback is taken out before it is called, so it runs once and may itself start a new
// sign-in.
void ApplePlatform::Finish(bool success, std::string_view error) {
  if (!error.empty()) Log::Info("ApplePlatformError: {}", error);
  if (const Answer done = std::exchange(_callback, nullptr)) done(success);
}

}  // namespace Social
