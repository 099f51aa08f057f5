/*
 * Draws the Christmas calendar from the manager's data and plays the arrival of today's reward.
 * Show and the manager's Changed event both lead to ShowCalendar, which fills the cells and starts
 * PresentReward while a reward is unseen. That routine drops a copy of the cell onto today's, then
 * takes the reward from the manager, which marks it as seen, and hands out its crates. A tap on a
 * big reward that is due goes to the manager, and a good answer returns through
 * CollectedBigReward.
 */
#include "events/xmas/xmas_event_window.h"

#include "app/managers.h"
#include "app/services.h"
#include "engine/animation/tween.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/layout/layout_element.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "events/check_in/check_in_rewards_window.h"
#include "events/xmas/xmas_event_manager.h"
#include "garage/rewards/items/reward_looks.h"
#include "metagame/records/events/check_in.h"
#include "ui/garage_audio.h"
#include "ui/kit/animate.h"
#include "ui/kit/marks.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(XmasEventCell);
REGISTER_COMPONENT(XmasBigCell);
REGISTER_COMPONENT(XmasEventWindow);

using HandlerResponses::XmasEvent;
using HandlerResponses::XmasEventReward;

namespace {

// The list mixes days such as "0" with big rewards such as "big_0", and just the days count: "0",
// "1" and "big_0" make 2.
int CheckinsOf(const XmasEvent& event) {
  return static_cast<int>(std::ranges::count_if(
      event.collectedRewards, [](const std::string& key) { return !key.starts_with("big_"); }));
}

// Makes the container hold exactly this many cells.
template <class Cell>
void Resize(std::vector<Ref<XmasEventCell>>& cells, size_t count, Cell& cell, SceneObject& parent) {
  while (cells.size() > count) {
    cells.back()->Object().Destroy();
    cells.pop_back();
  }
  while (cells.size() < count) {
    cells.emplace_back(&Instantiate(cell, &parent));
    cells.back()->SetActive(true);
  }
}

}  // namespace

void XmasEventCell::Wire(Wiring& w) {
  w.Click(_collectPanel, [this] { Collected.Raise(); });
}

// At most one of the four panels shows, and a reward that can be collected takes precedence. A
// reward still to come that needs no check-ins shows none of them.
void XmasEventCell::Setup(const XmasEventReward& reward, int index, bool active, bool collected,
                          bool isReward, int checkins) {
  const int needed = reward.nCheckins.value_or(0);
  // A missing count becomes 0 above, which any number of check-ins would reach, so without the
  // test for a value plain days would look collectable.
  const bool collectable = !collected && reward.nCheckins && checkins >= needed;
  const auto [headline, title] = CheckInHeadline(reward);
  _dayLabel->SetText(needed > 0 ? "" : _dayX.GetLocalized(index + 1));
  _bgImage->SetColor(ui::ColorOf(Rewards::RarityOf(headline)));
  _thumbnail->SetSprite(Rewards::PictureOf(headline));
  _titleLabel->SetText(title);
  _bgHighLightImage->SetActive(isReward || collectable);
  _collectPanel->SetActive(collectable);
  _basePanel->SetActive(!collectable && active && needed > 0);
  _collectedPanel->SetActive(!collectable && !active && collected);
  _notCollectedPanel->SetActive(!collectable && !active && !collected);
  // This also keeps the division below from a count of 0. With 7 needed, 5 check-ins fill the bar
  // to about 0.71, and 9 are shown as 7 with a full bar.
  if (needed <= 0) return;
  _checkinsNeededLabel->SetText(
      _checkinsNeededKey.GetLocalized(std::min(checkins, needed), needed));
  _progressBar->SetFillAmount(
      std::min(1.0f, static_cast<float>(checkins) / static_cast<float>(needed)));
}

void XmasEventCell::Stamp() {
  ui::Animate(Object(), "bump");
  ui::Animate(*_collectedPanel, "stamp");
}

void XmasEventWindow::OnCreated() {
  Window::OnCreated();
  if (auto* manager = App::Find<XmasEventManager>())
    manager->Changed.Bind(this, &XmasEventWindow::ShowCalendar);
}

void XmasEventWindow::Show() {
  Window::Show();
  ShowCalendar();
}

void XmasEventWindow::ShowCalendar() {
  const auto* manager = App::Find<XmasEventManager>();
  if (!manager || !manager->Data() || !ActiveInHierarchy() || Dismissing()) return;
  // The event has ended. The server sends by mail what was reached and not opened.
  if (!manager->IsValid() && !manager->HasReward()) return App::ScreenManager()->Close(this);
  Setup(*manager->Data());
  // The manager keeps the reward until ApplyReward takes it, so a change of the calendar during
  // the presentation would otherwise start a second one.
  if (manager->HasReward() && !_presentation.IsRunning()) _presentation = Start(PresentReward());
}

void XmasEventWindow::Setup(const XmasEvent& data) {
  const int days = static_cast<int>(data.rewards.size());
  Resize(_cells, days, *_baseCheckinCell, *_checkinParent);
  // A day outside the calendar leaves no cell for today. PresentReward then shows no arrival and
  // no stamp, but still hands out the crates.
  _todaysCell = data.dayIndex >= 0 && data.dayIndex < days ? _cells[data.dayIndex] : nullptr;
  for (int day = 0; day < days; ++day) {
    const bool collected = std::ranges::count(data.collectedRewards, std::to_string(day)) > 0;
    _cells[day]->Setup(data.rewards[day], day, day > data.dayIndex, collected, day == data.dayIndex,
                       CheckinsOf(data));
  }
  _hint->SetText(
      LocalizationKey(data.dayIndex + 1 < days ? "xmas.hint" : "checkIn.lastDay").GetLocalized());
  _endsIn->CountTo(data.startDate.AddDays(days), {});
  UpdateBigCells();
}

void XmasEventWindow::UpdateBigCells() {
  const auto* manager = App::Find<XmasEventManager>();
  if (!manager || !manager->Data()) return;
  const XmasEvent& data = *manager->Data();
  Resize(_bigCells, data.bigRewards.size(), *_bigBaseCheckinCell, *_bigCheckinParent);
  for (int index = 0; index < std::ssize(_bigCells); ++index) {
    const std::string key = "big_" + std::to_string(index);
    const bool collected = std::ranges::count(data.collectedRewards, key) > 0;
    XmasEventCell& cell = *_bigCells[index];
    // An uncollected big reward counts as still to come, so it does not show the panel for a
    // missed day.
    cell.Setup(data.bigRewards[index], index, !collected, collected, false, CheckinsOf(data));
    cell.Collected.Bind(this, &XmasEventWindow::CollectBigReward);
  }
}

void XmasEventWindow::CollectBigReward() { App::Get<XmasEventManager>().CollectBigReward(); }

void XmasEventWindow::CollectedBigReward(int index) {
  constexpr float kStampDelay = 0.25f;
  // The manager has already added the key to the collected ones, so the update switches on the
  // panel that Stamp then animates. The index comes from the server's key and is checked after the
  // update, which can change the number of cells.
  Invoke("UpdateBigCells", kStampDelay, [this, index] {
    UpdateBigCells();
    if (index < std::ssize(_bigCells)) _bigCells[index]->Stamp();
    ui::Sounds().PlayRewardSound();
  });
}

void XmasEventWindow::HandOut(std::vector<HandlerResponses::ChestRewards> crates) {
  // Empty for money, and for a crate whose contents are still on their way. Those the manager
  // hands out itself when they arrive.
  if (crates.empty() || !App::ScreenManager()) return;
  const auto popup = Windows::ClaimXmasRewardsPopup.Get();
  popup->Setup(std::move(crates), -1);
  App::ScreenManager()->AppendWindow(popup);
}

Routine XmasEventWindow::PresentReward() {
  constexpr float kPause = 1, kFallSeconds = 0.25f, kStampSeconds = 0.8f;
  // A local of the routine, so it lasts through the waits until the crates are handed out.
  const GameScreen::DismissGuard guard = App::ScreenManager()->ForbidDismiss(*this);
  PlaceArrival();
  const auto show = [this](float height) { ShowArrival(height); };
  co_await Tween(*this, {.ease = Ease::InQuad})
      .AppendValue(1.0f, 1.0f, kPause, show)
      .AppendValue(1.0f, 0.0f, kFallSeconds, show);
  if (_arrival) _arrival->SetActive(false);
  if (_todaysCell) _todaysCell->Stamp();
  ui::Sounds().PlayRewardSound();
  co_await Seconds{kStampSeconds};
  ApplyReward();
}

void XmasEventWindow::PlaceArrival() {
  const auto* manager = App::Find<XmasEventManager>();
  if (!_todaysCell || !manager || !manager->Data()) return;
  const XmasEvent& data = *manager->Data();
  if (!_arrival) {
    _arrival = &Instantiate(*_baseCheckinCell, _arrivalParent.Get());
    _arrival->Object().GetOrAddComponent<LayoutElement>().SetIgnoreLayout(true);
  }
  // Passed as still to come although it is today's, because the uncollected cell would otherwise
  // show the panel for a missed day.
  _arrival->Setup(data.reward, data.dayIndex, true, false, true, CheckinsOf(data));
  _arrival->SetActive(true);
  ShowArrival(1);
  ui::Animate(_arrival->Object(), "fadeIn");
}

// At the height 1 it floats above today's cell, and at 0 it lies on it.
void XmasEventWindow::ShowArrival(float height) {
  if (!_arrival || !_todaysCell) return;
  constexpr float kRise = 30, kGrowth = 0.25f;
  const RectTransform& today = RectOf(*_todaysCell);
  const auto corners = today.WorldCorners();
  // Two opposite corners give the centre of today's cell in world space, which is then converted
  // for the arrival's own parent.
  const Vector2 place(_arrivalParent->InverseTransformPoint(0.5f * (corners[0] + corners[2])));
  RectOf(*_arrival).Place(Alignment::MiddleCenter, place + Vector2(0, kRise * height),
                          today.Size());
  _arrival->Object().SetLocalScale(Vector3(1 + kGrowth * height));
}

// The manager has already booked the reward. Only a crate must still be opened here.
void XmasEventWindow::ApplyReward() { HandOut(App::Get<XmasEventManager>().TakeReward()); }
