#pragma once

#include <memory>
#include <string>

#include "app/managers.h"
#include "core/tasks/task.h"
#include "core/types/unique_id.h"
#include "metagame/records/fwd.h"
#include "metagame/records/user/account.h"
#include "platform/localization/localization_key.h"
#include "profile/fwd.h"
#include "social/accounts/account_links.h"
#include "social/accounts/social_platform.h"

enum class UrResponseCode;

enum class LinkState {
  LoginNeeded,
  Linked,
  Empty,  // Signed in, and no game account is linked to the identity.
  Authenticating,
  Linking
};

enum class LinkFail {
  InvalidInfos,
  GameAlreadyLinked,   // This game account belongs to another identity.
  SocialAlreadyLinked  // This identity belongs to another game account.
};

// Ties the game account to an identity on one social platform, so that the player can take the
// account up on another device. See docs/accounts.md.
class LinkAccountBase : public Component {
 public:
  Event<LinkState> OnStateChangeEvent;
  Event<LinkFail> OnLinkFailEvent;

  LinkState State() const { return _linkState; }
  // The card of the account that belongs to the identity; null without one.
  const std::shared_ptr<User::Profile>& LinkedUser() const { return _linkedUser; }
  Social::SocialPlatform& Platform() const { return *_platform; }

  void AuthenticateSocial();
  void ShowNativeLogin();
  void LinkUser();
  void Logout();
  // Unlinks the account, and deletes it from the device's settings.
  void Remove();
  // Signs in to the linked account on this device.
  void LoadLinkedUser();
  void ShowAchievementsUI();
  void ReportAchievementProgress(const std::string& id, double percent);

 protected:
  // The routes of the server for one platform. Each takes the identity and its token.
  struct Network {
    std::string_view platform;
    bool autoLink;                  // Whether a new identity is linked automatically.
    bool AccountLinks::* isLinked;  // Null if the server sends no such information.
    TaskPtr<std::shared_ptr<HandlerResponses::AccountLinkData>> (*find)(std::string_view,
                                                                        std::string_view);
    TaskPtr<UrResponseCode> (*link)(std::string_view, std::string_view);
    TaskPtr<UrResponseCode> (*remove)(std::string_view, std::string_view);
  };

  explicit LinkAccountBase(const Network& network) : _network(network) {}
  void OnCreated() override;
  virtual Social::SocialPlatform& CreatePlatform() = 0;
  // Called once for an installation that has not yet had an answer.
  virtual void ResetFirstLogin() {}

 private:
  struct ValidSocialUser {
    UniqueId publicId;
    std::string socialId;
    bool isCut = false;  // Unlinked on another device, and not to be linked again.
    FIELDS(publicId, socialId, isCut)
  };

  void SetState(LinkState state);
  std::string AuthKey() const;
  std::string ValidUserKey() const;

  void OnAuthenticated(bool success);
  void GetTokenAndUser();
  void RefuseSilentLogin();
  void NeedLogin(std::string_view reason);

  Routine FindAccount();
  Routine LoadProfile(UniqueId id, UniqueId publicId);
  Routine LinkAccountTask();
  Routine RemoveAccountTask();

  // As the server said at the last connect.
  bool IsLinked() const;
  void ShowOwnAccount();
  void ChangePlayer(UniqueId id);
  void SaveValidatedAccount(const ValidSocialUser& user);
  void ResetValidAccount();
  std::optional<ValidSocialUser> GetCachedValidatedAccount(const std::string& socialId) const;

  const Network _network;
  Ref<Social::SocialPlatform> _platform;
  UniqueId _linkedAccountId;
  std::shared_ptr<User::Profile> _linkedUser;
  LinkState _linkState = LinkState::LoginNeeded;
  std::string _accessToken;  // In memory only, and never logged.
  // The player has asked for the linked account, whose id is still being fetched.
  bool _loadsWhenLinked = false;
  // The platform's dialog is open. A reconnect behind it must not end the sign-in.
  bool _asksPlayer = false;
  // The next connect signs in another player, for whom the garage is loaded again.
  bool _changesPlayer = false;
  RoutineHandle _work;
};

class FacebookLinkAccount final : public LinkAccountBase {
 public:
  FacebookLinkAccount();

 private:
  Social::SocialPlatform& CreatePlatform() override;
  void ResetFirstLogin() override { Logout(); }
};

class GooglePlayLinkAccount final : public LinkAccountBase {
 public:
  GooglePlayLinkAccount();

 private:
  Social::SocialPlatform& CreatePlatform() override;
};

class AppleLinkAccount final : public LinkAccountBase {
 public:
  AppleLinkAccount();

 private:
  Social::SocialPlatform& CreatePlatform() override;
};
