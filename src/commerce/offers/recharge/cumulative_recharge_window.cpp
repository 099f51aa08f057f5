/*
 * Runs the page of the cumulative recharge: the list of steps, the rewards of the open step, and a
 * showcase of something to wear. Steps builds the rows from the active offer, the player's total
 * and the received targets. RefreshData passes them to the list, the reward panel and the
 * showcase, or closes the page when there are none. _oldTotalRecharge keeps the last total shown,
 * so that the bars rise only by what is new.
 */
#include "commerce/offers/recharge/cumulative_recharge_window.h"

#include "app/menu_flags.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/offers/date_time_recorder.h"
#include "commerce/offers/popups/model_preview.h"
#include "commerce/offers/remote/special_remote_offer_manager.h"
#include "core/text/format.h"
#include "data/customs/tank_customs_data.h"
#include "data/customs/tank_trail_data.h"
#include "data/gear/drone_data.h"
#include "data/tanks/tank_item.h"
#include "engine/storage/settings.h"
#include "engine/world/component_class.h"
#include "garage/attributes/attributes_info_window.h"
#include "garage/customs/decorate_window.h"
#include "garage/rewards/cells/tiles_with_tips.h"
#include "metagame/records/store/special_offer.h"
#include "metagame/records/user/user_state.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/kit/animate.h"
#include "ui/screen_manager.h"
#include "ui/texts/effect_texts.h"
#include "ui/windows/description_popup.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(CumulativeRechargeWindow);

namespace {

constexpr std::string_view kNewRechargeTip = "HAS_NEW_RECHARGE_TIP",
                           kPlayAnimator = "PLAT_ANIMATOR";

std::string LightEffectKey() {
  return App::UserProfile().PublicId().ToString() + "_ShowCumulativeRechargeLightEffect";
}

std::string NotNewKey() {
  return App::UserProfile().PublicId().ToString() + "CumulativeRechargeWindowNotNew";
}

// The order of the tests is a ranking: a step with both a drone and a decal counts as Drone.
BuyRegionVeding KindOf(const LocalAnnex& rewards) {
  using enum BuyRegionVeding;
  return !rewards.drones.empty()     ? Drone
         : !rewards.patterns.empty() ? Pattern
         : !rewards.decals.empty()   ? Decal
         : !rewards.trails.empty()   ? Trail
                                     : None;
}

}  // namespace

void CumulativeRechargeWindow::Wire(Wiring& w) {
  w.Click(_jumpButton, &CumulativeRechargeWindow::RewardJump);
  w.Control("ToStore", [] { CumulativeRechargeRewardSetItem::ShowStoreScreen(); });
}

void CumulativeRechargeWindow::OnAssembled() {
  Window::OnAssembled();
  _steps.Bind(_stepList, _stepCell,
              [this](CumulativeRechargeRewardSetItem& cell, const RechargeStep& step) {
                // A cell may be filled more than once. Without the removal, one tap would call
                // ToggleChange twice, which opens the step and closes it again.
                cell.Tapped.RemoveAll(this);
                cell.Tapped.Bind(this, &CumulativeRechargeWindow::ToggleChange);
                cell.Setup(step);
                cell.SetOpen(_openTarget);
              });
}

void CumulativeRechargeWindow::OnCreated() {
  Window::OnCreated();
  App::SpecialRemoteOfferManager().RechargeRefreshed.Bind(this, [this] {
    if (ActiveInHierarchy()) RefreshData();
  });
}

bool CumulativeRechargeWindow::IsNew() { return !Service<Settings>().HasKey(NotNewKey()); }

void CumulativeRechargeWindow::Entered() {
  if (IsNew()) Service<Settings>().SetString(NotNewKey(), "True");
}

bool CumulativeRechargeWindow::IsNewEvent() {
  return DateTimeRecorder::CanShowActivity(kNewRechargeTip);
}

bool CumulativeRechargeWindow::ShowLightEffect() {
  constexpr int kBattlesBeforeLight = 7;
  // The light needs at least eight battles and stays out once Show has written the key. Only the
  // key's presence counts, not its value.
  return App::UserProfile().Stats().Battles > kBattlesBeforeLight &&
         !Service<Settings>().HasKey(LightEffectKey());
}

bool CumulativeRechargeWindow::HasFreeReward() {
  // The old points only drive the bars, so 0 will do when looking for a reward.
  return std::ranges::any_of(Steps(0), &RechargeStep::HasReward);
}

void CumulativeRechargeWindow::Show() {
  Window::Show();
  Entered();
  Service<Settings>().SetInt(LightEffectKey(), 0);
  // This is asked before the finish date is saved under the same key below, so that it still tells
  // of the state before this visit.
  const bool isFirstTime = DateTimeRecorder::CanShowActivity(kPlayAnimator);
  if (const auto offer = App::SpecialRemoteOfferManager().ActiveRecharge()) {
    DateTimeRecorder::SaveActivityTime(kNewRechargeTip, offer->finishDate);
    DateTimeRecorder::SaveActivityTime(kPlayAnimator, offer->finishDate);
  }
  RefreshData();
  if (isFirstTime) Start(PlayOpening());
}

Routine CumulativeRechargeWindow::PlayOpening() {
  constexpr float kPause = 0.15f, kLastPart = 1;
  co_await EndOfFrame{};  // The list makes its cells at the end of the frame.
  // The parts are kept in a member so that Dismiss can stop the animation halfway.
  _opening = {_showcaseContent};
  for (auto* step : _stepList->Object().GetComponentsInChildren<CumulativeRechargeRewardSetItem>())
    _opening.push_back(&step->Object());
  float delay = 0;
  // Each part starts 0.15 seconds after the one before: a showcase and four steps start at 0.15 to
  // 0.75, and the wait that follows lasts 1.75 seconds.
  for (const auto& part : _opening) ui::Animate(*part, "pop", delay += kPause);
  co_await Seconds{delay + kLastPart};
  EndOpening();
}

void CumulativeRechargeWindow::EndOpening() {
  // The exchange empties the list, so a second call finds nothing to stop. A part may have been
  // destroyed since the start, hence the null test.
  for (const auto& part : std::exchange(_opening, {}))
    if (part) ui::StopAnimating(*part);
}

void CumulativeRechargeWindow::Dismiss() {
  Window::Dismiss();
  EndOpening();
  _preview->Hide();
  // ShowPreview may have set this flag, which is shared by the whole application, so it is taken
  // back when the page goes.
  App::IsAddAttribute() = false;
  if (const auto data = App::SpecialRemoteOfferManager().RechargeData())
    _oldTotalRecharge = data->totalRecharge;
}

// The lowest target first.
std::vector<RechargeStep> CumulativeRechargeWindow::Steps(int oldPoints) {
  SpecialRemoteOfferManager& offers = App::SpecialRemoteOfferManager();
  const auto offer = offers.ActiveRecharge();
  const auto data = offers.RechargeData();
  const User::AccRechargeActivity* activity = offers.GetRechargeActivity();
  // If one of the three is missing there are no steps at all; RefreshData then closes the page,
  // and HasFreeReward returns false.
  if (!offer || !data || !activity) return {};
  User::AccRechargeActivity::Contents contents = activity->content1;
  std::ranges::stable_sort(contents, {}, &User::AccRechargeActivityContent::target);

  std::vector<float> received;
  if (offer->dyData && offer->dyData->recharge) received = offer->dyData->recharge->receivedRewards;
  std::vector<RechargeStep> steps;
  float delay = 0;
  for (const User::AccRechargeActivityContent& content : contents) {
    // The shown target is rounded up, so 99.5 needs 100 points, while claimed compares the
    // unrounded value recorded at the claim. The old points are capped at the total, so that a bar
    // cannot start above its end.
    RechargeStep step{.content = content,
                      .previousTarget = steps.empty() ? 0 : steps.back().target,
                      .target = CeilToInt(content.target),
                      .points = data->totalRecharge,
                      .oldPoints = std::min(oldPoints, data->totalRecharge),
                      .claimed = std::ranges::count(received, content.target) > 0};
    // Only steps that the old points had not reached wait, each a second longer than the last.
    // With 200 old and 700 current points, the targets 100, 500 and 1000 get delays of 0, 1 and 2.
    if (step.oldPoints < step.points && step.oldPoints < step.target) step.delay = delay += 1;
    steps.push_back(std::move(step));
  }
  return steps;
}

void CumulativeRechargeWindow::RefreshData() {
  const auto offer = App::SpecialRemoteOfferManager().ActiveRecharge();
  const std::vector<RechargeStep> steps = Steps(_oldTotalRecharge);
  if (!offer || steps.empty()) return App::ScreenManager()->Close(this);
  _totalRechargeText->SetText(Format("{0:N0}", steps.front().points));
  _tipsText->SetText(_tipsKey.GetLocalized("1", 10));
  _timeRemainingText->CountTo(offer->finishDate,
                              {.ended = [this] { App::ScreenManager()->Close(this); }});
  const auto next = std::ranges::find_if_not(steps, &RechargeStep::IsReached);
  // Opens the first step that is not reached: 1000 for 700 points and targets 100, 500 and 1000.
  // It must come before SetRows, because the cells take their mark from _openTarget as they are
  // filled.
  ShowRewards(next == steps.end() ? nullptr : &*next);
  _steps.SetRows(steps);
  // Saved only after the steps were built from the old value. A later refresh without new points
  // then draws the bars at rest.
  _oldTotalRecharge = steps.front().points;
  _showcase = PickShowcase(steps);
  ShowPreview();
}

void CumulativeRechargeWindow::ToggleChange(const RechargeStep& step) {
  ui::Sounds().PlayTabsAndJoinButtons();
  ShowRewards(step.target == _openTarget ? nullptr : &step);
}

void CumulativeRechargeWindow::ShowRewards(const RechargeStep* step) {
  // -1 stands for no open step. The pointer is used only within this call, so it may point into
  // the caller's local vector.
  _openTarget = step ? step->target : -1;
  for (auto* cell : _stepList->Object().GetComponentsInChildren<CumulativeRechargeRewardSetItem>())
    cell->SetOpen(_openTarget);
  _rewardPopUp->SetActive(step != nullptr);
  _tapHint->SetActive(!step);
  if (!step) return;
  _rewardPopUpTitle->SetText(
      LocalizationKey("recharge.rewards").GetLocalized(Format("{0:N0}", step->target)));
  Rewards::ShowWithTips(_rewards, step->content.rewards,
                        step->claimed       ? ui::RewardState::Claimed
                        : step->IsReached() ? ui::RewardState::Ready
                                            : ui::RewardState::Plain);
}

// The reward of the highest step that has something to wear, with the best of the other kinds.
CumulativeRechargeWindow::Showcase CumulativeRechargeWindow::PickShowcase(
    const std::vector<RechargeStep>& steps) {
  // There must be at least one step; RefreshData returns earlier when there are none.
  Showcase best{.target = steps.back().target};
  const auto take = [](auto& chosen, const auto& offered) {
    if (!chosen && !offered.empty()) chosen = offered.front();
  };
  for (auto step = steps.rbegin(); step != steps.rend(); ++step) {
    const LocalAnnex& rewards = step->content.rewards;
    // The first match from the top fixes the kind and the target, while the other kinds may come
    // from lower steps. With a decal at 1000 and a pattern at 500, the tank wears both and the
    // text names 1000.
    if (best.kind == BuyRegionVeding::None && KindOf(rewards) != BuyRegionVeding::None) {
      best.kind = KindOf(rewards);
      best.target = step->target;
    }
    take(best.drone, rewards.drones);
    take(best.pattern, rewards.patterns);
    take(best.decal, rewards.decals);
    take(best.trail, rewards.trails);
  }
  return best;
}

void CumulativeRechargeWindow::ShowPreview() {
  const bool shows = _showcase.kind != BuyRegionVeding::None;
  _showcaseContent->SetActive(shows);
  if (!shows) return _preview->Hide();

  const auto decal = _showcase.decal.As<TankDecalData>()
                         ? _showcase.decal.As<TankDecalData>()->CreateDecalItem()
                         : nullptr;
  const auto pattern = _showcase.pattern.As<TankPatternData>()
                           ? _showcase.pattern.As<TankPatternData>()->CreatePatternItem()
                           : nullptr;
  const auto trail = _showcase.trail ? _showcase.trail->CreateItem() : nullptr;
  // The last statement moves the title away, so the sentence that contains it has to be made
  // first.
  const auto name = [&](std::string title) {
    lastRewardText->SetText(_lastRewardKey.GetLocalized(Format("{0:N0}", _showcase.target), title));
    _rewardName->SetText(std::move(title));
  };

  if (_showcase.kind == BuyRegionVeding::Drone) {
    const auto drone = _showcase.drone->CreateItem();
    _customsAttributesWindow->SetupDrone(drone, BuyRegionVeding::Drone, false, true);
    name(drone->Data()->Title());
    SetDroneTime(*drone);
    return _preview->ShowDrone(drone);
  }
  // For a trail this refers to the pattern, which may be null; it is dereferenced below only when
  // the kind is not Trail.
  const Def<TankCustomsData>& custom =
      _showcase.kind == BuyRegionVeding::Decal ? _showcase.decal : _showcase.pattern;
  App::IsAddAttribute() = _showcase.kind != BuyRegionVeding::Trail;
  if (_showcase.kind == BuyRegionVeding::Trail) {
    name(_showcase.trail->Title());
    SetDroneTime(*trail);
  } else {
    App::AddAttributeStr() = Utils::CustomsEffectNum(*custom);
    name(custom->Title());
    _showcase.kind == BuyRegionVeding::Decal ? SetDroneTime(*decal) : SetDroneTime(*pattern);
  }
  _customsAttributesWindow->SetupDecorateAddition(decal.get(), pattern.get(), trail.get());
  const auto& troop = App::UserProfile().EquippedTanks();
  // The preview takes the first filled slot of the troop, and EquippedTank when there is none.
  const auto first = std::ranges::find_if(troop, [](const auto& tank) { return tank != nullptr; });
  const auto tank = first == troop.end() ? App::UserProfile().EquippedTank() : *first;
  _preview->ShowTank(tank, IdOf(_showcase.decal), IdOf(_showcase.pattern), IdOf(_showcase.trail));
}

// Serves every kind of showcase, not just drones. Part days are cut off: 7.9 days are shown as 7.
void CumulativeRechargeWindow::SetDroneTime(const IExpirable& reward) {
  const User::LocalProfile& profile = App::UserProfile();
  const auto days = [](TimeSpan time) { return TruncateToInt(time.TotalDays()); };
  const int plain = days(profile.GetExpirableDurationNoVip(reward));
  const int withVip = days(profile.GetExpirableDurationWithVip(reward));
  _normalTimeText->SetText(_remainingTimeKey.GetLocalized(plain));
  _vipTimeText->SetText(_vipTimeKey.GetLocalized(withVip));
}

void CumulativeRechargeWindow::RewardJump() {
  if (_showcase.kind == BuyRegionVeding::None) return;
  // The copy keeps the choice even if the change of screen makes this page pick a new showcase.
  const Showcase chosen = _showcase;
  App::ScreenManager()->ShowScreen(Screens::DecorateScreen);
  DecorateWindow& page = *ui::Get<DecorateWindow>();
  // Each case opens the tab first and then selects the item in it. None was ruled out above, so
  // the default is left with Pattern.
  switch (chosen.kind) {
    case BuyRegionVeding::Drone:
      page.SelectDronesTab();
      return page.SetCurSelect(IdOf(chosen.drone));
    case BuyRegionVeding::Trail:
      page.SelectTrailTab();
      return page.SetCurSelect(IdOf(chosen.trail));
    case BuyRegionVeding::Decal:
      page.SelectDecalsTab();
      return page.SetCurSelect(IdOf(chosen.decal));
    default:
      page.SelectPatternsTab();
      return page.SetCurSelect(IdOf(chosen.pattern));
  }
}

void CumulativeRechargeWindow::ShowRules() {
  const auto popup = ui::Get<DescriptionPopup>();
  popup->SetDescriptionKeys({"recharge.title", "recharge.rules"});
  App::ScreenManager()->AppendNewWindow(popup);
}
