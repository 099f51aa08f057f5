/*
 * Draws one day of the first purchase offer and holds the rules for days that the window and the
 * right panel's button go by. StartOf turns a day into a time, and StateOf weighs payment, claimed
 * days and server time. Setup stores the day, fills in the rewards and ends with ShowState, which
 * can later run alone to redraw only the marks and the timer.
 */
#include "commerce/first_pay/first_pay_item.h"

#include "app/clock.h"
#include "app/session.h"
#include "commerce/first_pay/first_pay_window.h"
#include "commerce/offers/personal/first_purchase.h"
#include "data/customs/timed_gear.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "garage/rewards/items/reward_looks.h"
#include "profile/local_profile.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(FirstPaySmallItem);
REGISTER_COMPONENT(FirstPayItem);

void FirstPaySmallItem::Setup(const PassportUtil::RewardEntry& reward) {
  CommonRewardItem::Setup(reward);
  const bool isHard = reward.kind == Kind::HardCurrency;
  if (!isHard && reward.kind != Kind::SoftCurrency) return;
  const RewardItemData item = Rewards::ItemOf(reward);
  // Coins and gems are set up a second time, over the general look. An amount of 500 reads x500,
  // in colour for hard currency and plain for soft.
  CommonRewardItem::Setup(
      Rewards::TitleOf(item),
      Format(isHard ? "<color=#F5BF41>x{0:N0}</color>" : "x{0:N0}", reward.amount),
      Rewards::PictureOf(item));
}

void FirstPayItem::Wire(Wiring& w) {
  w.Click(_seeTank, &FirstPayWindow::JumpToTank);
  w.Click(_seePattern, &FirstPayWindow::JumpToPatternGarage);
  w.Click(_seeDecal, &FirstPayWindow::JumpToDecalGarage);
}

DateTime FirstPayItem::StartOf(int day) {
  // Date drops the time of day. After a purchase at 15:30 on the 4th, day 0 starts at midnight on
  // the 4th, already past, and day 1 at midnight on the 5th.
  return App::UserProfile().FirstPackRechargeTime().Date().AddDays(day);
}

FirstPayItem::State FirstPayItem::StateOf(int day) {
  if (!App::isPaying()) return State::Offered;
  // Asked before the time, because a claimed day has also started and would otherwise count as
  // Ready.
  if (std::ranges::count(App::UserProfile().ClaimDays(), day) > 0) return State::Claimed;
  return App::ServerTime() >= StartOf(day) ? State::Ready : State::Waiting;
}

// The order of kinds decides, not the order of the list: for coins, a chest and a tank the result
// is 2, the tank. A pattern comes after a chest. An empty list also gives 0, so the caller must
// check for that first.
size_t FirstPayItem::MainRewardOf(const std::vector<PassportUtil::RewardEntry>& rewards) {
  using enum PassportUtil::PassportRewardItemType;
  for (const auto kind : {Tanks, Chests, Patterns}) {
    const auto found = std::ranges::find(rewards, kind, &PassportUtil::RewardEntry::kind);
    if (found != rewards.end()) return found - rewards.begin();
  }
  return 0;
}

void FirstPayItem::Setup(int day, const LocalAnnex& rewards) {
  _day = day;
  _dayText->SetText(LocalizationKey("firstPay.day").GetLocalized(day + 1));
  _seeTank->SetActive(!rewards.tanks.empty());
  _seePattern->SetActive(!rewards.patterns.empty());
  _seeDecal->SetActive(!rewards.decals.empty());
  auto entries = PassportUtil::GetList(rewards, true);
  if (!entries.empty()) {
    const auto headline = entries.begin() + MainRewardOf(entries);
    const RewardItemData item = Rewards::ItemOf(*headline);
    _picture->SetSprite(Rewards::PictureOf(item));
    std::string title = Rewards::TitleOf(item);
    if (const auto gear = item.Data().As<TimedGearData>())
      title += fmt::format(" ({})", Rewards::HoursText(Rewards::WholeHoursOf(*gear)));
    if (headline->amount > 1) title += fmt::format(" x{}", headline->amount);
    _tankTitleText->SetText(std::move(title));
    // The headline leaves the list so that the small cells do not repeat it. The iterator is
    // invalid from here on.
    entries.erase(headline);
  }
  while (_cells.size() < entries.size()) _cells.emplace_back(&Instantiate(_cell, _content.Get()));
  // Cells are reused between calls, and those beyond the current rewards are hidden.
  for (size_t i = 0; i < _cells.size(); ++i) {
    _cells[i]->SetActive(i < entries.size());
    if (i < entries.size()) _cells[i]->Setup(entries[i]);
  }
  ShowState();
}

void FirstPayItem::ShowState() {
  const State state = StateOf(_day);
  _claimedMark->SetActive(state == State::Claimed);
  _ready->SetActive(state == State::Ready);
  // Before the purchase the first day is lit too, as the one that opens at once.
  _currentDayEffect->SetActive(state == State::Ready || (state == State::Offered && _day == 0));
  _timeLeft->SetActive(state == State::Waiting);
  if (state == State::Waiting)
    _timeLeft->CountTo(StartOf(_day), {.ended = [this] { ShowState(); }});
}
