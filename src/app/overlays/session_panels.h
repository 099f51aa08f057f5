// The panels that cover the screen when the server will not have the player.
#pragma once

#include "engine/time/time_span.h"
#include "platform/localization/localization_key.h"
#include "ui/widget.h"

namespace App {
enum class KickReason { Kick, MultipleConnection, ServerFull };
}

// Each of them shows the id by which support knows the player.
class SessionPanel : public ui::Widget {
 protected:
  void OnEnabled() override;

  Ref<Text> _idText;
  FIELDS(_idText)
};

class GameKick final : public SessionPanel {
 public:
  void SetReason(App::KickReason reason);

 private:
  void Wire(Wiring& w) override;

  Ref<Text> _text;
  LocalizationKey _defaultKey = "kick.plain", _multipleAccountKey = "kick.otherDevice",
                  _serverFullKey = "kick.serverFull";
  FIELDS_AND(SessionPanel, _text, _defaultKey, _multipleAccountKey, _serverFullKey)
};

class GameUpdate final : public SessionPanel {
 public:
  void QuitGame();

 private:
  void Wire(Wiring& w) override;
  void OnEnabled() override;

  Ref<Button> _update, _facebook, _discord;
  FIELDS_AND(SessionPanel, _update, _facebook, _discord)
};

class MaintenancePanel final : public SessionPanel {
  void Wire(Wiring& w) override;
};

// The server's key is not the pinned one. The client goes on trying behind it.
class UntrustedServerPanel final : public SessionPanel {
  void Wire(Wiring& w) override;
};

class BannedPanel final : public SessionPanel {
 public:
  void SetTimeLeft(TimeSpan left);

 private:
  void Wire(Wiring& w) override;

  Ref<Text> _bannedEndTimeText;
  LocalizationKey _permanentKey = "ban.permanent", _deadlineBanKey = "ban.until";
  FIELDS_AND(SessionPanel, _bannedEndTimeText, _permanentKey, _deadlineBanKey)
};
