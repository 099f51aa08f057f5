#pragma once

#include "engine/canvas/scrolling/list_view.h"
#include "social/mail/new_email_data.h"
#include "ui/widget.h"

// A mail in the list of the mailbox or of the notice board.
class EmailListItem final : public ui::Cell {
 public:
  static constexpr float kHeight = 76;

  void Setup(const App::NewEmailData& mail, UniqueId currentSelected);
  const App::NewEmailData& UserEmail() const { return _userEmail; }
  void SetSelected(bool selected);
  void OnClick();
  void RefreshCellView() override;

  // Tells the server, or the device's settings for a message of the inbox, that it has been read.
  static void MarkRead(const App::NewEmailData& mail);

  Event<EmailListItem&> SelectedAction;
  // The mail is no longer kept. Raised once for each mail.
  Event<> ExpireAction;

  // Whether the cell shows for how long the mail is kept.
  bool _isEmail = true;

 private:
  void Wire(ui::Wiring& w) override;
  void OnCreated() override;
  void OnEnabled() override;
  Routine CountDown();
  void ShowRemainingTime();

  App::NewEmailData _userEmail;
  bool _expired = false;

  Ref<Text> _title, _remainingTime;
  Ref<SceneObject> _emailOn, _emailOpenIcon, _emailClosedIcon, _alert;
  FIELDS_AND(ui::Cell, _isEmail, _title, _remainingTime, _emailOn, _emailOpenIcon, _emailClosedIcon,
             _alert)
};
