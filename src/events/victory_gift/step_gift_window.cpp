/*
 * Draws the steps of a gift as tiles with moving bars and routes the taps on them. A window's
 * Refresh calls ShowSteps, which sets up one tile for each step and then chooses between the
 * collect and the battle button. Tiles don't claim anything themselves: they raise events that the
 * window turns into Claim or GotoTank. The collect button's visibility doubles as the record of
 * whether a reward waits.
 */
#include "events/victory_gift/step_gift_window.h"

#include "app/services.h"
#include "app/session.h"
#include "data/tanks/tank_item.h"
#include "events/event_state.h"
#include "events/passport/passport_util.h"
#include "garage/rewards/cells/reward_item_tips_popup.h"
#include "garage/rewards/items/reward_looks.h"
#include "garage/tank_list/tank_preview_list_window.h"
#include "garage/upgrades/customs_store_window.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/kit/animate.h"
#include "ui/kit/marks.h"
#include "ui/kit/progress_track.h"
#include "ui/screen_manager.h"

REGISTER_COMPONENT(VictoryGiftItem);

namespace {

constexpr float kBarSeconds = 0.5f;

}  // namespace

void VictoryGiftItem::Wire(Wiring& w) {
  w.Click(_tile->AsButton(), &VictoryGiftItem::OnTap);
  w.StartsHidden(_nextMark);
}

void VictoryGiftItem::ShowAsNext(bool isNext) { _nextMark->SetActive(isNext); }

void VictoryGiftItem::Setup(const Step& step, const LocalizationKey& goal, int shown, int done) {
  _step = step;
  const auto rewards = PassportUtil::GetList(step.reward, true);
  // Ready means reached but not yet collected. It decides what a tap does and whether the bar's
  // arrival is celebrated.
  _ready = !step.collected && done >= step.target;
  const ui::RewardState state = step.collected ? ui::RewardState::Claimed
                                : _ready       ? ui::RewardState::Ready
                                               : ui::RewardState::Plain;
  if (!rewards.empty()) {
    _item = Rewards::ItemOf(rewards.front());
    // Null for a reward that isn't a tank, which makes a tap show the reward's tips instead.
    _tank = _item.Data().As<TankData>();
    _tile->Show(Rewards::LookOf(rewards.front(), state));
  }
  _conditionText->SetText(goal.GetLocalized(step.target));
  _progres->SetActive(true);
  // Tiles are reused, and a refresh may come while the bar still moves. The old routine would go
  // on writing its own amounts over the new ones.
  _moving.Stop();
  ShowAmount(shown);
  // A tile that is not visible goes straight to the final amount.
  if (shown < done && ActiveInHierarchy())
    _moving = Start(UpdateProgress(shown, done));
  else
    ShowAmount(done);
}

void VictoryGiftItem::ShowAmount(int done) {
  _progres->ShowStretch(std::max(done, 0), _step.from, _step.target);
}

Routine VictoryGiftItem::UpdateProgress(int shown, int done) {
  for (float time = 0; time < kBarSeconds; time += Time::DeltaTime()) {
    // From 12 to 15, after 0.25 of the 0.5 seconds, this shows 12 + 1 = 13, as the fraction is cut
    // off. The exact end is set after the loop.
    ShowAmount(shown + static_cast<int>((done - shown) * time / kBarSeconds));
    co_await NextFrame{};
  }
  ShowAmount(done);
  // Celebrates only if the target was passed during this very movement, not again on later
  // refreshes.
  if (_ready && shown < _step.target) {
    ui::Animate(_tile->Object(), "bump");
    ui::Sounds().PlayRewardSound();
  }
}

void VictoryGiftItem::SetupPack(std::string title, Asset<Sprite> picture, bool open,
                                const Def<TankData>& tank) {
  // The tile may look ready, but _ready stays false and the id is negative. OnTap therefore raises
  // TankTapped for a pack with a tank and ClaimTapped with -1 for one without.
  _ready = false;
  _tank = tank;
  _step = {.id = -1};
  _tile->Show({.picture = std::move(picture),
               .rarity = ui::Rarity::Legendary,
               .state = open ? ui::RewardState::Ready : ui::RewardState::Locked});
  _conditionText->SetText(std::move(title));
  _progres->SetActive(false);
}

void VictoryGiftItem::OnTap() {
  // A waiting reward goes before the tank's page. A step already collected still leads to its
  // tank.
  if (_tank && !_ready) return TankTapped.Raise(_tank);
  if (_ready || _step.id < 0) return ClaimTapped.Raise(_step.id);
  RewardItemTipsPopup::Get()->ShowItem(_item, &RectOf(*_tile), 0, 10);
}

void VictoryGiftItem::Reveal(float delay) { _tile->Reveal(delay); }

void VictoryGiftItem::Stamp() { ui::Animate(_tile->Object(), "stamp"); }

void StepGiftWindow::Wire(Wiring& w) {
  // The button asks for all rewards, while a tapped tile passes false to Claim.
  w.Click(_collectButton, [this] { Claim(true); });
  w.Click(_goToBatlleButton, [this] { ShowModeSeletScreen(); });
}

void StepGiftWindow::OnCreated() {
  Window::OnCreated();
  const auto refresh = [this] {
    // A hidden window skips the update, because Show refreshes it anyway.
    if (ActiveInHierarchy() && !Dismissing()) Refresh();
  };
  App::NoviceRewardContentUpdated().Bind(this, refresh);
  App::EventContentUpdated().Bind(this, refresh);
}

void StepGiftWindow::Show() {
  Window::Show();
  Refresh();
}

// `shown` needs an entry for each step, in the same order.
void StepGiftWindow::ShowSteps(const Steps& steps, int done, const std::vector<int>& shown,
                               const LocalizationKey& goal, const LocalizationKey& count) {
  // Tiles are only ever added. When a later round has fewer steps, the surplus ones are hidden
  // below and used again when needed.
  while (_items.size() < steps.size()) {
    _items.emplace_back(&Instantiate(*_stepTemplate, _stepParent.Get()));
    _items.back()->ClaimTapped.Bind(this, [this](int) { Claim(false); });
    _items.back()->TankTapped.Bind(this, &StepGiftWindow::GotoTank);
  }
  bool ready = false;
  for (size_t i = 0; i < _items.size(); ++i) {
    // Activated before Setup, which moves the bar only on an active tile.
    _items[i]->SetActive(i < steps.size());
    if (i >= steps.size()) continue;
    // The cap keeps a bar from starting beyond the present count: 8 shown before with 6 done now
    // starts at 6.
    _items[i]->Setup(steps[i], goal, std::min(shown[i], done), done);
    ready |= !steps[i].collected && done >= steps[i].target;
  }
  // While a reward waits, no step is marked as next. Otherwise the first uncollected one is: with
  // the first of three collected, the mark goes to the second.
  bool hasNext = ready;
  for (size_t i = 0; i < steps.size(); ++i) {
    const bool isNext = !hasNext && !steps[i].collected;
    _items[i]->ShowAsNext(isNext);
    hasNext |= isNext;
  }
  _collectButton->SetActive(ready);
  _goToBatlleButton->SetActive(!ready);
  _countText->SetText(count.GetLocalized(std::max(done, 0)));
}

void StepGiftWindow::HideBattleButton() { _goToBatlleButton->SetActive(false); }

// Follows the button, so the answer is only as fresh as the last ShowSteps.
bool StepGiftWindow::HasReward() const { return _collectButton->ActiveSelf(); }

void StepGiftWindow::GotoTank(const Def<TankData>& tank) {
  // With a reward waiting, the window stays open so that it can be claimed first.
  if (HasReward()) return;
  App::ScreenManager()->Close(this);
  if (App::UserProfile().Inventory().Find<TankItem>(tank->UniqueId()))
    return ui::Get<CustomsStoreWindow>()->Inter(tank);
  ui::Get<TankPreviewListWindow>()->TakeAdvise(tank);
  App::ScreenManager()->ShowScreen(Screens::TankPreview);
}

void StepGiftWindow::CountTo(DateTime end) {
  _countdown->CountTo(end, {.ended = [this] { App::ScreenManager()->Close(this); }});
}

void StepGiftWindow::UpdateProgresCompelted(const std::vector<int>& stepIds) {
  if (!ActiveInHierarchy()) return;
  // Refreshing first lets the tiles take their collected look before the stamp lands on them.
  Refresh();
  for (const Ref<VictoryGiftItem>& item : _items)
    if (std::ranges::count(stepIds, item->Id()) > 0) item->Stamp();
}
