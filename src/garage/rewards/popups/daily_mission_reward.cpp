/*
 * Shows queued rewards one at a time on a badge driven by two animations. The end of "Open" starts
 * "Close", and the end of "Close" runs `Deactivate`, which shows the next reward or leaves the
 * badge hidden. The window around it listens to `ShowReward` and closes itself a moment after the
 * last one.
 */
#include "garage/rewards/popups/daily_mission_reward.h"

#include "app/services.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "ui/screen_manager.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(DailyMissionReward);
REGISTER_COMPONENT(DailyMissionRewardWindow);

void DailyMissionReward::Wire(Wiring& w) {
  w.AnimationEnd(_animator, "Open", &DailyMissionReward::CloseAnim);
  w.AnimationEnd(_animator, "Close", &DailyMissionReward::Deactivate);
  w.StartsHidden(_animator, _diamonds1, _diamonds2, _diamonds3, _effectGo);
}

void DailyMissionReward::Activate(const std::vector<Reward>& rewards) {
  if (rewards.empty()) return;
  _rewardsQueue.insert(_rewardsQueue.end(), rewards.begin(), rewards.end());
  // A badge that is showing is only told to close; `Deactivate` then takes the next reward from
  // the queue.
  IsShowing() ? CloseAnim() : ShowNext();
}

void DailyMissionReward::SetUpSprite(const Asset<Sprite>& sprite) {
  for (const Ref<Image>& image : _Image) image->SetSprite(sprite);
}

void DailyMissionReward::ShowNext() {
  // This copies the front element, which must happen before `pop_front` destroys it.
  const auto [sprite, amount, text] = _rewardsQueue.front();
  _rewardsQueue.pop_front();
  SetUpSprite(sprite ? sprite : ui::Theme::Icon(Currency::Hard));
  _NumText->SetText(text.empty() ? std::to_string(amount) : text);
  _diamonds1->SetActive(!_hasOneIcon && amount == 1);
  _diamonds2->SetActive(!_hasOneIcon && amount == 2);
  // Without `_hasOneIcon`, an amount of 5 is above 2 and shows this icon alone. With it, any
  // amount above 0 does.
  _diamonds3->SetActive(amount > (_hasOneIcon ? 0 : 2));
  SetActive(true);
  _animator->SetActive(true);
  _animator->Play("Open");
  if (!_effectGo || !ActiveInHierarchy()) return;
  _effectGo->SetActive(true);
  // Stops the timer of the previous reward, which would otherwise hide this reward's effect too
  // early.
  CancelInvoke("Effect");
  Invoke("Effect", _effectSeconds, [this] { _effectGo->SetActive(false); });
}

void DailyMissionReward::CloseAnim() {
  if (!_animator->IsIn("Close")) _animator->Play("Close");
}

void DailyMissionReward::Deactivate() {
  for (const Ref<SceneObject>& icon : {_diamonds1, _diamonds2, _diamonds3}) icon->SetActive(false);
  _animator->SetActive(false);
  if (!_rewardsQueue.empty()) ShowNext();
  // Raised after the next reward is up, so that a listener can tell from `IsShowing` whether more
  // follow. `OnRewardClosed` relies on this.
  ShowReward.Raise();
}

void DailyMissionReward::EnforceDeactivate() {
  // Must come first, or `Deactivate` would show the next reward.
  _rewardsQueue.clear();
  Deactivate();
}

void DailyMissionReward::OnDisabled() {
  if (IsShowing()) EnforceDeactivate();
}

void DailyMissionRewardWindow::Wire(Wiring& w) {
  w.On(_rewardPanel->ShowReward, &DailyMissionRewardWindow::OnRewardClosed);
}

void DailyMissionRewardWindow::Activate(const std::vector<DailyMissionReward::Reward>& rewards) {
  // A close may still be pending from the previous reward and would cut off the new ones.
  CancelInvoke("Close");
  _rewardPanel->Activate(rewards);
}

void DailyMissionRewardWindow::OnRewardClosed() {
  ShowReward.Raise();
  CancelInvoke("Close");
  if (_rewardPanel->IsShowing() || !ActiveInHierarchy()) return;
  Invoke("Close", 0.8f,
         [this] { App::ScreenManager() ? App::ScreenManager()->Close(this) : Dismiss(); });
}
