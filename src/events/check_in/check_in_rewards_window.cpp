/*
 * Draws the calendar of the check-in event and plays the collecting of a new reward. Both `Show`
 * and the manager's `Changed` lead to `ShowCalendar`, which fills the cells and starts
 * `AnimateReward` if a reward is unseen. That routine takes the reward out of the record it shares
 * with the manager, so later redraws show the day as collected. A chest is opened last.
 */
#include "events/check_in/check_in_rewards_window.h"

#include "app/managers.h"
#include "app/services.h"
#include "data/chests/crates.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "events/check_in/check_in_rewards_manager.h"
#include "garage/chests/opening/chest_opening_view.h"
#include "garage/rewards/items/reward_looks.h"
#include "metagame/records/events/check_in.h"
#include "ui/garage_audio.h"
#include "ui/kit/animate.h"
#include "ui/kit/marks.h"
#include "ui/screen_manager.h"

REGISTER_COMPONENT(CheckInRewardCell);
REGISTER_COMPONENT(CheckInRewardsWindow);

std::pair<RewardItemData, std::string> CheckInHeadline(
    const HandlerResponses::CheckInReward& reward) {
  using Reward = HandlerResponses::CheckInReward;
  // The order is the ranking: a reward with both a gold and a silver crate is headed by the gold
  // one.
  const std::pair<std::optional<int> Reward::*, const char*> crates[] = {
      {&Reward::diamondCrate, "checkInEvent.diamond"},
      {&Reward::platinumCrate, "checkInEvent.platinum"},
      {&Reward::goldCrate, "checkInEvent.gold"},
      {&Reward::silverCrate, "checkInEvent.silver"},
      {&Reward::bronzeCrate, "checkInEvent.bronze"}};
  for (const auto& [count, key] : crates) {
    // An empty count compares as less than zero, so missing crates are skipped like zero ones.
    if (!(reward.*count > 0)) continue;
    // A reward with just this one crate, so that `CrateOf` cannot pick another kind.
    Reward only;
    only.*count = 1;
    return {{CrateOf(only), ItemType::SoftCurrency, 1}, LocalizationKey(key).GetLocalized()};
  }
  // Gems win over soft currency: 5 gems and 100 soft currency give "x5". With neither, the amount
  // is 0 and the caption empty.
  const bool gems = reward.hardCurrency > 0;
  const int amount = (gems ? reward.hardCurrency : reward.softCurrency).value_or(0);
  return {{nullptr, gems ? ItemType::HardCurrency : ItemType::SoftCurrency, amount},
          amount > 0 ? Format("x{0:N0}", amount) : ""};
}

void CheckInRewardCell::Setup(const HandlerResponses::CheckInReward& reward, int index,
                              bool collected, bool highlighted, bool hasNewReward) {
  // A day that waits for its stamp shows neither the highlight nor the collected panel. The dark
  // panel is for collected days before the current one.
  const bool waits = highlighted && hasNewReward;
  const auto [headline, caption] = CheckInHeadline(reward);
  _bgDefault->SetColor(ui::ColorOf(Rewards::RarityOf(headline)));
  _thumbnail->SetSprite(Rewards::PictureOf(headline));
  _titleLabel->SetText(caption);
  _indexLabel->SetText(std::to_string(index + 1));
  _bgHighlighted->SetActive(highlighted && !waits);
  _collectedPanel->SetActive(collected && !waits);
  _darkPanel->SetActive(collected && !highlighted);
}

void CheckInRewardCell::Stamp() {
  ui::Animate(Object(), "bump");
  ui::Animate(*_collectedPanel, "stamp");
}

void CheckInRewardsWindow::OnCreated() {
  Window::OnCreated();
  if (auto* manager = App::Find<CheckInRewardsManager>())
    manager->Changed.Bind(this, &CheckInRewardsWindow::ShowCalendar);
}

void CheckInRewardsWindow::Show() {
  // Has to come first, because `ShowCalendar` does nothing while the window is inactive.
  Window::Show();
  ShowCalendar();
}

void CheckInRewardsWindow::ShowCalendar() {
  const auto* manager = App::Find<CheckInRewardsManager>();
  if (!manager || !manager->Data() || !ActiveInHierarchy() || Dismissing()) return;
  Setup(*manager->Data());
  // The reward stays in the record during the routine's first pause, so a `Changed` in that time
  // would start a second routine without the check for a running one.
  if (manager->Data()->reward && !_animation.IsRunning()) _animation = Start(AnimateReward());
}

void CheckInRewardsWindow::Setup(const HandlerResponses::CheckInEvent& data) {
  // With 3 rewards collected, `today` is 2: days 0 and 1 are dark, day 2 is highlighted. With none
  // collected it is -1 and matches no cell.
  const int days = static_cast<int>(data.rewards.size()), today = data.rewardsCollected - 1;
  while (std::ssize(_cells) < days)
    _cells.emplace_back(&Instantiate(*_baseCheckinCell, _checkinParent.Get()));
  // Cells are never removed. Those beyond a shorter calendar are switched off and used again
  // later.
  for (int day = 0; day < std::ssize(_cells); ++day) {
    _cells[day]->SetActive(day < days);
    if (day < days)
      _cells[day]->Setup(data.rewards[day], day, day <= today, day == today,
                         data.reward.has_value());
  }
  _hint->SetText(
      LocalizationKey(today + 1 < days ? "checkInEvent.hint" : "checkInEvent.all").GetLocalized());
  _endsInPanel->CountTo(data.endDate, {.ended = [this] { _endsInPanel->SetActive(false); }});
}

Routine CheckInRewardsWindow::AnimateReward() {
  constexpr float kPause = 0.5f, kStampSeconds = 0.8f;
  GameScreen::ScreenManager& screens = *App::ScreenManager();
  // The calendar is already open, so a request still in the queue would show it a second time.
  screens.DequeueScreen(Screens::CheckInRewards);
  // Lives until the routine ends, so it covers both pauses and the call that opens the chest.
  const GameScreen::DismissGuard guard = screens.ForbidDismiss(*this);
  co_await Seconds{kPause};

  // Looked up after the pause, because a fetch may have replaced the record meanwhile.
  HandlerResponses::CheckInEvent& data = *App::Get<CheckInRewardsManager>().Data();
  // Cleared before `Setup`, which then draws the day as collected and so activates the panel that
  // `Stamp` animates. The local copies outlast the next pause.
  const auto reward = std::exchange(data.reward, std::nullopt);
  const auto chest = std::exchange(data.chestRewards, std::nullopt);
  Setup(data);
  if (data.rewardsCollected >= 1 && data.rewardsCollected <= std::ssize(data.rewards))
    _cells[data.rewardsCollected - 1]->Stamp();
  ui::Sounds().PlayRewardSound();
  co_await Seconds{kStampSeconds};
  // Mirrors the booking in the manager, where a chest is paid only if the reward has no currency.
  if (chest && reward && !(reward->softCurrency > 0) && !(reward->hardCurrency > 0))
    ui::Get<ChestOpeningView>()->ShowMultipleChestsView({*chest});
}
