#pragma once

#include "platform/localization/localization_key.h"
#include "ui/widget.h"

// A label that tells what leaving the battle costs, as of the moment when it is shown.
class HandleLeaveGameMessage final : public ui::Widget {
 public:
  // The rewards are safe only for who is out of a match without respawns.
  static LocalizationKey Cost();

 private:
  void OnEnabled() override;

  Ref<Text> _message;
  FIELDS(_message)
};
