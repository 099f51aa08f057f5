// What the game needs of the outside services through which a player signs in. Each is a service of
// the world, and by itself answers that it is not there. All answers come on the main thread.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/json/json.h"

namespace Social {

class FacebookService {
 public:
  struct Token {
    std::string userId, text;
  };
  struct LoginResult {
    std::string error, raw;
    bool cancelled = false;
  };
  // `body` holds the answer if `error` is empty.
  struct GraphResult {
    std::string error;
    Json body;
  };

  virtual ~FacebookService() = default;
  virtual bool IsSupported() const { return false; }
  virtual bool IsInitialized() const { return false; }
  virtual void Init(std::function<void()> done) { done(); }
  virtual bool IsLoggedIn() const { return false; }
  // Null while nobody is signed in.
  virtual const Token* CurrentToken() const { return nullptr; }
  virtual void LogIn(const std::vector<std::string>& permissions,
                     std::function<void(const LoginResult&)> done) {
    done({.error = "not supported"});
  }
  virtual void LogOut() {}
  virtual void Get(const std::string& path, std::function<void(const GraphResult&)> done) {
    done({.error = "not supported"});
  }
  virtual void ShareLink(const std::string& url, std::function<void(const GraphResult&)> done) {
    done({.error = "not supported"});
  }
};

class GooglePlayService {
 public:
  struct Player {
    std::string email, name, idToken;
  };

  virtual ~GooglePlayService() = default;
  virtual bool IsSupported() const { return false; }
  // Null while nobody is signed in.
  virtual const Player* CurrentPlayer() const { return nullptr; }
  // Shows its dialog only if `interactive`.
  virtual void SignIn(bool interactive, std::function<void(bool)> done) { done(false); }
  virtual void SignOut() {}
  virtual void ShowAchievements() {}
  virtual void ReportAchievement(const std::string& id, double percent) {}
};

class AppleService {
 public:
  enum class CredentialState { Authorized, Revoked, NotFound, Transferred };
  struct Credential {
    std::string userId, nickname, identityToken, authorizationCode;
  };
  struct StateResult {
    CredentialState state{};
    std::string error;
  };
  // Without an error and a credential, the player has chosen a password of another kind.
  struct SignInResult {
    const Credential* credential = nullptr;
    std::string error;
  };

  virtual ~AppleService() = default;
  virtual bool IsSupported() const { return false; }
  virtual void GetCredentialState(const std::string& userId,
                                  std::function<void(const StateResult&)> done) {
    done({.error = "not supported"});
  }
  virtual void QuickLogin(std::function<void(const SignInResult&)> done) {
    done({.error = "not supported"});
  }
  // Asks for the player's full name and e-mail address.
  virtual void FullLogin(std::function<void(const SignInResult&)> done) {
    done({.error = "not supported"});
  }
  virtual void OnRevoked(std::function<void(std::string_view)> revoked) {}
  // Lets waiting answers arrive.
  virtual void Update() {}
};

}  // namespace Social
