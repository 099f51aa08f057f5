#pragma once

#include "core/types/unique_id.h"
#include "profile/fwd.h"
#include "ui/window.h"

// One of two accounts.
class LinkAccountProfile final : public ui::Widget {
 public:
  void Setup(const User::Profile& userProfile);

 private:
  Ref<Text> _userName, _userLevel, _rankName;
  Ref<Image> _rankBadge;
  FIELDS(_userName, _userLevel, _rankName, _rankBadge)
};

// Compares the account that the server has found for a sign-in with the one in use.
class LinkAccountFoundWindow final : public GameScreen::Window {
 public:
  // With the public id of the account that was found. Both cards stay hidden until it is known.
  void Setup(UniqueId serverId);

 private:
  Ref<LinkAccountProfile> _server, _local;
  FIELDS_AND(GameScreen::Window, _server, _local)
};
