#pragma once

#include "platform/localization/localization_key.h"
#include "social/accounts/local_sign_in.h"
#include "ui/screens/dismiss_guard.h"
#include "ui/widget.h"

// The sheet of `LocalSignIn`. It lies over the whole game and destroys itself at the player's
// choice. The back key cancels.
class SignInSheet final : public ui::Widget {
 public:
  void Setup(LocalSignIn::Network network);

  // With the name, or an empty text.
  Event<const std::string&> Chosen;

 private:
  void Wire(Wiring& w) override;
  void OnFrame() override;
  std::string TypedName() const;
  void ChooseTyped();
  void Choose(const std::string& name);
  void ShowButton();

  GameScreen::DismissGuard _guard;
  bool _chosen = false;

  Ref<Text> _network;
  Ref<InputField> _name;
  Ref<Button> _signInButton, _cancelButton;
  FIELDS(_network, _name, _signInButton, _cancelButton)
};
