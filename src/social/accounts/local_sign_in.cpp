/*
 * Provides the three sign-in services on the device itself, where a chosen name is the whole
 * identity. AskForName stores the name in the settings under the network's key, and the services
 * read it back from there on each question, so a sign-in outlasts the session. An empty name means
 * signed out. Install registers the services with the current world.
 */
#include "social/accounts/local_sign_in.h"

#include "app/overlays.h"
#include "engine/storage/settings.h"
#include "engine/world/world.h"
#include "social/accounts/sign_in_services.h"
#include "social/accounts/sign_in_sheet.h"
#include "ui/build.h"

namespace LocalSignIn {
namespace {

using NameChosen = std::function<void(const std::string&)>;  // Empty when cancelled.

// The key holds the number of the enum value, for example "LocalSignIn.1" for the value 1.
// Renumbering Network would therefore hand saved names to other networks.
std::string NameKey(Network network) {
  return fmt::format("LocalSignIn.{}", std::to_underlying(network));
}
std::string NameOn(Network network) { return Service<Settings>().GetString(NameKey(network)); }

void SetName(Network network, const std::string& name) {
  Service<Settings>().SetString(NameKey(network), name);
  Service<Settings>().Save();
}

void AskForName(Network network, NameChosen chosen) {
  SignInSheet& sheet = ui::Build<SignInSheet>(&App::OverlayCanvas());
  sheet.Setup(network);
  sheet.Chosen.Bind(&sheet, [network, chosen = std::move(chosen)](const std::string& name) {
    // The name is stored before the callback runs, so the service already reports the player by
    // then. A cancelled sheet leaves the stored name alone but still answers.
    if (!name.empty()) SetName(network, name);
    chosen(name);
  });
}

class LocalFacebook final : public Social::FacebookService {
  bool IsSupported() const override { return true; }
  bool IsInitialized() const override { return true; }
  bool IsLoggedIn() const override { return CurrentToken() != nullptr; }
  const Token* CurrentToken() const override {
    const std::string name = NameOn(Network::Facebook);
    // Refreshed on each call and mutable because the method is const. The returned pointer leads
    // to this one member, so the next call overwrites what it shows.
    _token = {name, "local"};
    return name.empty() ? nullptr : &_token;
  }
  void LogIn(const std::vector<std::string>&,
             std::function<void(const LoginResult&)> done) override {
    AskForName(Network::Facebook,
               [done](const std::string& name) { done({.raw = name, .cancelled = name.empty()}); });
  }
  void LogOut() override { SetName(Network::Facebook, ""); }
  void Get(const std::string& path, std::function<void(const GraphResult&)> done) override {
    // Only queries about the signed-in user are answered with a body; other paths get an error.
    if (!path.starts_with("me?")) return done({.error = "The stand-in knows nobody else"});
    done({.body = Json::Object{{"name", NameOn(Network::Facebook)}}});
  }

  mutable Token _token;
};

class LocalGooglePlay final : public Social::GooglePlayService {
  bool IsSupported() const override { return true; }
  const Player* CurrentPlayer() const override {
    const std::string name = NameOn(Network::GooglePlay);
    _player = {name, name, "local"};
    return name.empty() ? nullptr : &_player;
  }
  void SignIn(bool interactive, std::function<void(bool)> done) override {
    // A silent attempt never opens the sheet and just reports whether a name is stored. An
    // interactive one also answers at once if a player is present, so a caller who wants the sheet
    // has to sign out first.
    if (CurrentPlayer() || !interactive) return done(CurrentPlayer() != nullptr);
    AskForName(Network::GooglePlay, [done](const std::string& name) { done(!name.empty()); });
  }
  void SignOut() override { SetName(Network::GooglePlay, ""); }

  mutable Player _player;
};

class LocalApple final : public Social::AppleService {
  bool IsSupported() const override { return true; }
  void GetCredentialState(const std::string& userId,
                          std::function<void(const StateResult&)> done) override {
    // Only the name stored last is authorized: once "b" has replaced "a", asking for "a" gives
    // NotFound.
    done(
        {userId == NameOn(Network::Apple) ? CredentialState::Authorized : CredentialState::NotFound,
         ""});
  }
  void FullLogin(std::function<void(const SignInResult&)> done) override {
    AskForName(Network::Apple, [done](const std::string& name) {
      // The credential lives only until the callback returns, so a receiver must copy what it
      // wants to keep.
      const Credential credential{name, name, "local", "local"};
      done(name.empty() ? SignInResult{nullptr, "cancelled"} : SignInResult{&credential, ""});
    });
  }
};

}  // namespace

void Install() {
  World& world = World::Current();
  world.Provide<Social::FacebookService>(std::make_shared<LocalFacebook>());
  world.Provide<Social::GooglePlayService>(std::make_shared<LocalGooglePlay>());
  world.Provide<Social::AppleService>(std::make_shared<LocalApple>());
}

}  // namespace LocalSignIn
