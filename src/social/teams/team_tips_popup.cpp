/*
 * Fills three windows about team battles: the time left on a lobby ban, the explanation with the
 * opening times, and the notice that leads to the mode. The first is set up by its caller before
 * it is shown; the other two fill their texts each time Show runs, after the base window has done
 * its part.
 */
#include "social/teams/team_tips_popup.h"

#include "app/services.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/home/shortcuts.h"
#include "garage/modes/mode_entry.h"
#include "social/teams/lobby/team_lobby_controller.h"
#include "social/teams/team_hours.h"
#include "social/teams/team_utils.h"
#include "ui/screen_manager.h"
#include "ui/widgets/counters/countdown.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(TeamTipsPopup);
REGISTER_COMPONENT(TeamBattleExplainTipPopup);
REGISTER_COMPONENT(TeamBattleTipPopup);

namespace {

// Without periods the text keeps what the layout has given it.
void ShowOpenTimes(Text& label, const LocalizationKey& one, const LocalizationKey& two) {
  if (const std::string text = TeamUtils::OpenTimesText(one, two); !text.empty())
    label.SetText(text);
}

}  // namespace

void TeamTipsPopup::SetupLobbyLobbyBlackList() {
  // The end is the moment of the ban plus the expiry in seconds: a ban at 12:00:00 with an expiry
  // of 600 ends at 12:10:00. When the countdown ends, the window closes itself.
  const auto barredAt = App::Get<TeamLobbyController>().LobbyBlackList();
  ui::StartCountdown(_timeText,
                     barredAt ? barredAt->AddSeconds(App::LobbyBlackListExpire()) : DateTime(),
                     {.ended = [this] { App::ScreenManager()->Close(this); }});
}

void TeamBattleExplainTipPopup::Show() {
  Window::Show();
  ShowOpenTimes(*_inProgressTimeText, _inProgressTimeKey1, _inProgressTimeKey2);
}

void TeamBattleTipPopup::Wire(Wiring& w) { w.Control("GoTo", &TeamBattleTipPopup::GoToButton); }

void TeamBattleTipPopup::Show() {
  Window::Show();
  // The second text is inserted into the first, so the title names the mode in the player's
  // language.
  _titleText->SetText(_titleKey1.GetLocalized(_titleKey2.GetLocalized()));
  ShowOpenTimes(*_inProgressTimeText, _inProgressTimeKey1, _inProgressTimeKey2);
}

void TeamBattleTipPopup::GoToButton() {
  // Closes this window before the way to the mode begins.
  App::ScreenManager()->Close(this);
  Utils::GoToBattleForModeCommon(ModeCardType::TeamMacth);
}
