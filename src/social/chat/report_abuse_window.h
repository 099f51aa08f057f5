#pragma once

#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/math/color.h"
#include "metagame/session/metagame_handler_client.h"
#include "ui/window.h"

class PlayerBanList;

// One reason for a report.
class AbuseReasonItem final : public ui::Widget {
 public:
  void Setup(AbuseReason reason);
  AbuseReason ItemReason() const { return _reason; }
  void Selected(bool selected);

  Event<AbuseReason> EventItemSelected;

 private:
  void Wire(ui::Wiring& w) override;

  AbuseReason _reason{};

  Ref<Image> _bg;
  Ref<SceneObject> check;
  Ref<Text> checkText;
  Color _bgColor{0.5f, 0.5f, 0.5f}, _bgSelect{0.35f, 0.8f, 0.35f};
  FIELDS(_bg, check, checkText, _bgColor, _bgSelect)
};

// Reports a message, a player or a clan for one of nine reasons, and can mute the player.
class ReportAbuseWindow final : public GameScreen::Window {
 public:
  // In place of a message's text, when a clan or a player is reported.
  static constexpr std::string_view ClanReportMessage = "report_clan_window",
                                    PlayerReportMessage = "report_profile_window";

  // Call it before showing the window. The id is a public one. Without the chat's list of muted
  // people, nobody can be muted here. `name` is that of a reported clan or player.
  void Setup(UniqueId publicId, std::string message, PlayerBanList* muted,
             std::string_view name = {});
  void Show() override;
  void ItemSelected(AbuseReason reason);
  void ReportAbuse();
  void MuteUser(int hours);

 private:
  void Defaults() override;
  void Wire(Wiring& w) override;
  void OnCreated() override;

  std::optional<AbuseReason> _selected;
  UniqueId _selectedPlayer;
  std::string _message;
  bool _canMute = false, _isClanReport = false;

  std::vector<Ref<AbuseReasonItem>> _items;
  Ref<Text> _quote;  // The message, or the name.
  Ref<SceneObject> _muteUserArea;
  std::vector<Ref<Button>> _muteButtons;
  Ref<Button> _reportButton;
  LocalizationKey _reportKey = "report.sent", _noReportKey = "report.chooseReason";
  FIELDS_AND(GameScreen::Window, _items, _quote, _muteUserArea, _muteButtons, _reportButton,
             _reportKey, _noReportKey)
};
