/*
 * Declares the Apple sign-in, whose state lives in the settings and not in the object: the
 * accessors read it anew at each call, and only the pending answer is a field.
 */
#pragma once

#include "social/accounts/sign_in_services.h"
#include "social/accounts/social_platform.h"

namespace Social {

// Remembers the player's id, name and tokens among the settings, whose file only its owner can
// read. A silent sign-in asks whether they still hold.
class ApplePlatform final : public SocialPlatform {
 public:
  bool IsSupported() const override;
  bool IsAuthenticated() const override;
  // Read from the settings each time, so a revocation or log-out shows at once.
  std::string UserId() const override { return Remembered("AppleUserId"); }
  std::string UserName() const { return Remembered("AppleUserName"); }
  std::string IdentityToken() const { return Remembered("AppleIdentityToken"); }
  std::string AuthorizationCode() const { return Remembered("AppleAuthorizationCode"); }

  // The silent way: it checks the remembered credential and fails where `ShowNativeLogin` would go
  // on to a login.
  void Authenticate(Answer done) override { Init(false, std::move(done)); }
  void ShowNativeLogin(Answer done) override { Init(true, std::move(done)); }
  void Deauthenticate() override { LogOut(); }
  // Answers before it returns, with the remembered token and without asking Apple.
  void RequestToken(TokenAnswer done) override { done(IdentityToken()); }
  void LogOut();

 private:
  void OnStart() override;
  void OnFrame() override;

  static std::string Remembered(std::string_view key);
  static void Remember(std::string_view key, const std::string& value);

  void Init(bool login, Answer done);
  void OnCredentialState(const AppleService::StateResult& result, bool login);
  void AttemptQuickLogin();
  void FullSignIn();
  void Accept(const AppleService::Credential* credential, bool keepsName);
  void Finish(bool success, std::string_view error = {});

  // The answer of the sign-in under way: `Init` sets it and `Finish` empties it.
  Answer _callback;
};

}  // namespace Social
