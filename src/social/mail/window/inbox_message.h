#pragma once

#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/scrolling/list_view.h"
#include "engine/canvas/text/text.h"
#include "social/mail/inbox_message_data.h"
#include "ui/widget.h"

// A message of the inbox, with its reward or its link.
class InboxMessage final : public ui::Cell {
 public:
  void Setup(const std::shared_ptr<InboxMessageServerData>& message);
  // Fills this cell, to see how much room the whole text takes.
  float HeightFor(const std::shared_ptr<InboxMessageServerData>& message);
  const std::shared_ptr<InboxMessageServerData>& Message() const { return _message; }
  bool IsLinkMessage() const { return _message && !_message->LinkUrl.empty(); }
  Button* ConfirmButton() const { return _confirmButton.Get(); }

  Event<InboxMessage&> Confirmed;

 private:
  void Wire(ui::Wiring& w) override;

  std::shared_ptr<InboxMessageServerData> _message;

  Ref<Text> _titleTextBox, _messageTextBox, _rewardAmount, _confirmButtonText;
  Ref<SceneObject> _rewardBox;
  Ref<Image> _rewardIcon;
  Ref<Button> _confirmButton;
  FIELDS_AND(ui::Cell, _titleTextBox, _messageTextBox, _rewardAmount, _rewardBox, _rewardIcon,
             _confirmButton, _confirmButtonText)
};
