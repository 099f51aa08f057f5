#pragma once

#include "platform/localization/localization_key.h"
#include "social/accounts/link_account.h"
#include "ui/widget.h"

// One platform on the accounts' page of the settings: its state, and what the player can do.
class LinkAccountUIBlock final : public ui::Widget {
 public:
  // Hides the block for good if this device does not have the platform.
  void Setup(LinkAccountBase& link);
  bool IsSupported() const { return _linkPlatform && _linkPlatform->Platform().IsSupported(); }

  void Login();
  void Logout();
  void Link();
  void CompareAccounts();
  void AskToRemove();

 private:
  void Wire(Wiring& w) override;
  void OnEnabled() override;
  void ShowState(LinkState state);
  void ShowLinkedUser();
  void ShowFailure(LinkFail failure);
  void AskToLoad();
  void Load();

  Ref<LinkAccountBase> _linkPlatform;

  LocalizationKey _platformName;
  Ref<SceneObject> _login, _linked, _empty, _processing, _isSafe;
  Ref<Text> _title, _userName, _userLevel, _rankName;
  Ref<Image> _rankBadge;
  Ref<Button> _loginButton, _linkButton, _logoutButton, _loadAccountButton, _removeAccountButton;
  FIELDS(_platformName, _login, _linked, _empty, _processing, _isSafe, _title, _userName,
         _userLevel, _rankName, _rankBadge, _loginButton, _linkButton, _logoutButton,
         _loadAccountButton, _removeAccountButton)
};
