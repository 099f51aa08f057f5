/*
 * Shows the match clock with its alert and buttons, and the state of the network. The clock panel
 * keeps no time itself: its owner passes in the seconds and the chat's waiting share, and presses
 * go out as events. The network panel remembers the last ping, so that a repeated value costs
 * nothing.
 */
#include "match/hud/status/game_time_panel.h"

#include "engine/canvas/graphics/image.h"
#include "engine/canvas/rect_transform.h"
#include "engine/canvas/text/text.h"
#include "engine/device/device.h"
#include "engine/world/component_class.h"
#include "engine/world/world.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(GameTimePanel);
REGISTER_COMPONENT(NetworkStatusPanel);

void GameTimePanel::Wire(Wiring& w) {
  w.Click(_gameTimeScoreButton, [this] { ScorePressed.Raise(); });
  w.Click(_gameTimeChatButton, [this] { ChatPressed.Raise(); });
}

void GameTimePanel::Show(bool withButtons) {
  SetActive(true);
  _gameTimeScoreButton->SetActive(withButtons);
  _gameTimeChatButton->SetActive(withButtons);
  // The alert stays hidden until ShowAlert turns it on.
  _gameTimeAlertLabel->SetActive(false);
}

void GameTimePanel::ShowTime(int seconds) {
  // A negative time shows as 00:00.
  seconds = std::max(seconds, 0);
  // Minutes wrap at sixty: 125 seconds give 02:05, and so do 3725.
  _gameTime->SetText(fmt::format("{:02}:{:02}", seconds / 60 % 60, seconds % 60));
}

void GameTimePanel::ShowAlert(int seconds) {
  _gameTime->SetColor(ui::Theme::kRed);
  _gameTimeAlertLabel->SetActive(true);
  _gameTimeAlert->SetText(fmt::to_string(seconds));
  _gameTimeAnimator->Play("Alert");
}

void GameTimePanel::ShowChatCoolDown(float share) {
  // With a quarter of the wait left, the cover is a quarter full and the chat button is dead; at 0
  // the cover goes and the button works.
  _blockChatButton->SetActive(share > 0);
  _blockChatButton->SetFillAmount(share);
  _gameTimeChatButton->SetInteractable(share <= 0);
}

Button& GameTimePanel::ScoreButton() const { return *_gameTimeScoreButton; }
Button& GameTimePanel::ChatButton() const { return *_gameTimeChatButton; }

void NetworkStatusPanel::OnCreated() {
  // Elsewhere the ping shows only as a colour, and SetPing skips the text.
  _pingText->SetActive(Service<Device>().platform == Platform::Linux);
}

void NetworkStatusPanel::SetPing(int milliseconds) {
  constexpr Color kGood{0, 1, 0, 1}, kSlow{1, 0.92156863f, 0.015686275f, 1}, kBad{1, 0, 0, 1};
  // The new value is stored while the old one is compared. The start value of -1 lets a first ping
  // of 0 through.
  if (std::exchange(_shown, milliseconds) == milliseconds) return;
  if (_pingText->ActiveSelf())
    _pingText->SetText(fmt::format("{} {}", milliseconds, _msString.GetLocalized()));
  // Up to 200 is green, 201 to 400 yellow, and from 401 on red.
  _networkStatus->SetColor(milliseconds <= 200 ? kGood : milliseconds <= 400 ? kSlow : kBad);
}
