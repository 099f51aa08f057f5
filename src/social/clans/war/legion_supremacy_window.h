/*
 * Declares the timetable window and the two ways to reach it, a key for the clan's page and a
 * screen key. UpdateWarStatus is the centre: it draws on StatusText for the status line and
 * TimesText for the six stage labels, and colours them with the fields below.
 */
#pragma once

#include <array>

#include "data/clans/clan_war_week.h"
#include "engine/math/color.h"
#include "platform/localization/localization_key.h"
#include "ui/screens/keys.h"
#include "ui/window.h"

// The plan of the week: both wars with the times of their stages, and how the player's clan takes
// part. It is a page of the clan's page, and a screen of its own.
class LegionSupremacyWindow final : public GameScreen::Window {
 public:
  using Stage = ClanWarStage;

  // True when the clan has no war. StatusText relies on it once sign-up is over, to tell an absent
  // clan from a fighting one.
  static bool ClanWarPanelDisabled();

  void Show() override;
  void UpdateWarStatus();
  // What the tiers of the war bring.
  void ShowRewardpanel();
  void OpenChestRewardInfo() { ShowRewardpanel(); }

 private:
  void Wire(Wiring& w) override;
  void OnEnabled() override;
  void OnDisabled() override;
  std::string StatusText(const ClanWarWeek& week) const;
  // The end is exclusive: the text shows one second less than the moment passed in.
  std::string TimesText(DateTime from, DateTime to) const;

  Ref<Text> _firstRoundText, _secondRoundText, _statusText;
  // Three labels for each war, in the order sign-up, battle, settlement; UpdateWarStatus groups
  // them into arrays by that order.
  Ref<Text> _stageOneParticipationTimeTipsText, _stageOneWarTimeTipsText,
      _stageOneInSettlementTimeTipsText, _stageTwoParticipationTimeTipsText,
      _stageTwoWarTimeTipsText, _stageTwoinSettlementTimeTipsText;
  Ref<Button> _signUpButton;
  // Colours for the headings of the two rounds; the round now running gets the selected one.
  Color _roundNormalColor = Color::Rgb(0x93A3B3), _roundSelectedColor = Color::Rgb(0xFFC53D);
  // Colours for single stages, chosen by comparing each with the running stage.
  Color _notStartedColor = Color::Rgb(0xF1F4F7), _inProgressColor = Color::Rgb(0xA9E27A),
        _timeOverColor = Color::Rgb(0x93A3B3);
  // One key for each status StatusText can return; the first two are for the sign-up stage,
  // without and with the clan's participation.
  LocalizationKey _registeringKey = "clanWar.status.open", _signedUpKey = "clanWar.status.signedUp",
                  _notRegisteredKey = "clanWar.status.absent",
                  _inBattleKey = "clanWar.status.battle",
                  _inSettlementKey = "clanWar.status.results";
  FIELDS_AND(GameScreen::Window, _firstRoundText, _secondRoundText, _statusText,
             _stageOneParticipationTimeTipsText, _stageOneWarTimeTipsText,
             _stageOneInSettlementTimeTipsText, _stageTwoParticipationTimeTipsText,
             _stageTwoWarTimeTipsText, _stageTwoinSettlementTimeTipsText, _signUpButton,
             _roundNormalColor, _roundSelectedColor, _notStartedColor, _inProgressColor,
             _timeOverColor, _registeringKey, _signedUpKey, _notRegisteredKey, _inBattleKey,
             _inSettlementKey)
};

// Names the instance that is a page of the clan's page, which sets it apart from the one the
// screen below opens.
inline const ui::Key<LegionSupremacyWindow> ClanPageSupremacy{"ClanPageSupremacy"};

namespace Screens {
inline const ui::ScreenKey ClanWar{"ClanWar",
                                   ui::Windows<LegionSupremacyWindow>(),
                                   {.title = "clanWar.schedule", .fullScreen = true}};
}
