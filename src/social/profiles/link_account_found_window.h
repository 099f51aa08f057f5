#pragma once

#include <functional>

#include "core/types/unique_id.h"
#include "profile/fwd.h"
#include "ui/window.h"

namespace ui {
class ListStatus;
}

// One of two accounts.
class LinkAccountProfile final : public ui::Widget {
 public:
  void Setup(const User::Profile& userProfile);

 private:
  Ref<Text> _userName, _userLevel, _rankName;
  Ref<Image> _rankBadge;
  FIELDS(_userName, _userLevel, _rankName, _rankBadge)
};

// Compares the account that the server has found for a sign-in with the one in use, and lets the
// player choose one of them.
class LinkAccountFoundWindow final : public GameScreen::Window {
 public:
  // With the public id of the account that was found. Both cards stay hidden until it is known.
  // `load` is called if the player wants to go on with it.
  void Setup(UniqueId serverId, std::function<void()> load);

  void LoadServerAccount();
  void KeepLocalAccount();

 private:
  void Wire(Wiring& w) override;
  void Request();

  UniqueId _serverId;
  std::function<void()> _load;

  Ref<LinkAccountProfile> _server, _local;
  Ref<SceneObject> _cards;
  Ref<Button> _loadButton, _keepButton;
  Ref<ui::ListStatus> _status;
  FIELDS_AND(GameScreen::Window, _server, _local, _cards, _loadButton, _keepButton, _status)
};
