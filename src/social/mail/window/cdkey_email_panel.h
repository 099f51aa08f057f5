#pragma once

#include "engine/canvas/controls/button.h"
#include "engine/canvas/controls/input_field.h"
#include "social/mail/new_email_data.h"
#include "ui/widget.h"

// Takes gift codes. The server sends each code that the player may use as a mail, which shows
// nowhere else; this claims the mail whose code has been typed.
class CDkeyEmailPanel final : public ui::Widget {
 public:
  void UserInputCDkey(const std::string& text);
  void UseCDkey();
  void OpenFacebookPlatform();
  void OpenDiscordPlatform();

 private:
  void Wire(ui::Wiring& w) override;
  void OnEnabled() override;
  Routine Redeem(std::string code);
  void TryCode(const std::string& code);
  void Claim(std::shared_ptr<HandlerResponses::Email::UserEmail> mail);
  // The last in the list of those with this code.
  static std::shared_ptr<HandlerResponses::Email::UserEmail> MailWith(const std::string& code);
  static bool CDKeyTime(const HandlerResponses::Email::UserEmail& mail);

  bool _busy = false;

  Ref<InputField> _codeField;
  Ref<Button> _receiveButton, _facebookButton, _discordButton;
  LocalizationKey noExchangedKey = "giftCode.unknown", alreadyUseKey = "giftCode.used";
  FIELDS(_codeField, _receiveButton, _facebookButton, _discordButton, noExchangedKey, alreadyUseKey)
};
