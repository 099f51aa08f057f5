/*
 * Counts up the points of a battle and the player's sum side by side, first without the booster's
 * bonus and then with it. Setup must come first: it stores the battle's numbers and marks them as
 * ready. Show uses that mark up, works out the sums from the inventory and starts Present, which
 * times the two runs of PlayIntegralAnim.
 */
#include "events/integral_war/integral_war_match_result_window.h"

#include "app/session.h"
#include "battle/modes/integral_loot_spawner.h"
#include "battle/records/messages.h"
#include "data/tokens/token_kinds.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/text/text.h"
#include "engine/canvas/tweens.h"
#include "engine/world/component_class.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/kit/animate.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(IntegralWarMatchResultWindow);

void IntegralWarMatchResultWindow::Wire(Wiring& w) {
  w.Click(_continueButton, [this] { SetActive(false); });
}

void IntegralWarMatchResultWindow::Setup(const TankNetwork::PlayerScore& localScore,
                                         std::string_view title) {
  // The bonus is part of the score's points and is split off here. With 50 points and a bonus of
  // 20, the first run ends at 30 and the second at 50.
  _bonus = localScore.holdIntegralBuff ? IntegralLootSpawner::BoosterBonus().value_or(0) : 0;
  _currentIntegral = 0;
  _totalIntegral = localScore.integral;
  _firstIntegral = _totalIntegral - _bonus;
  _titleText->SetText(std::string(title));
  _integralText->SetText("x0");
  _addIntegralText->SetText(_bonus > 0 ? LocalizationKey("pointsWar.booster").GetLocalized(_bonus)
                                       : "");
  _isSet = true;
}

// The inventory already holds the battle's points, so the start is found by going back. With 500
// tokens, 50 points and a bonus of 20, the sum starts at 450, stops at 480 and ends at 500.
void IntegralWarMatchResultWindow::TakeSum() {
  const User::Inventory& inventory = App::UserProfile().Inventory();
  const auto tokens = inventory.Items<IntegralTokenData::Item>();
  _playerTotalIntegral = tokens.empty() ? 0 : inventory.GetAmount(*tokens.front());
  _playerFirstIntegral = _playerTotalIntegral - _bonus;
  _playerCurrentIntegral = _playerTotalIntegral - _totalIntegral;
  _totalIntegralText->SetText(std::to_string(_playerCurrentIntegral));
}

bool IntegralWarMatchResultWindow::Show() {
  // Clears the mark while reading it, so the same battle is not shown twice without another Setup.
  if (!std::exchange(_isSet, false)) return false;
  TakeSum();
  SetActive(true);
  Start("Count", Present());
  return true;
}

Routine IntegralWarMatchResultWindow::Present() {
  constexpr float kPause = 0.6f;
  _addIntegralText->SetActive(false);
  co_await Seconds{kPause};
  PlayIntegralAnim(true);
  // PlayIntegralAnim returns at once, so its running time must be waited for here along with the
  // pause.
  co_await Seconds{_firstDuration + kPause};
  // Setup leaves this text empty when there is no bonus. The first run has then reached the full
  // numbers, and no second one is needed.
  if (_addIntegralText->GetText().empty()) co_return;
  _addIntegralText->SetActive(true);
  ui::Animate(_addIntegralText->Object(), "stamp");
  co_await Seconds{kPause};
  PlayIntegralAnim(false);
}

void IntegralWarMatchResultWindow::PlayIntegralAnim(bool first) {
  const int target = first ? _firstIntegral : _totalIntegral;
  const int sum = first ? _playerFirstIntegral : _playerTotalIntegral;
  const float seconds = first ? _firstDuration : _duration;
  // No sound if there is nothing to count, as after a battle without points.
  if (_currentIntegral < target) ui::Sounds().PlayPiggyReward();
  // Each step writes its value back to the member, so the second run starts from where the first
  // has got to.
  TweenInt(*_integralText, _currentIntegral, target, seconds, [this](int points) {
    _integralText->SetText(fmt::format("x{}", _currentIntegral = points));
  });
  TweenInt(*_totalIntegralText, _playerCurrentIntegral, sum, seconds, [this](int points) {
    _totalIntegralText->SetText(std::to_string(_playerCurrentIntegral = points));
  });
}
