#pragma once

#include <deque>

#include "engine/animation/animator.h"
#include "engine/canvas/graphics/sprite.h"
#include "ui/screens/screen_in_use.h"
#include "ui/window.h"

// A small badge that pops up over a list when a reward is collected. Rewards that come while it
// shows wait for their turn. It is hidden until then, and forgets them when its window closes.
// `App::ShowCollected` shows a whole reward.
class DailyMissionReward final : public ui::Widget {
 public:
  struct Reward {
    Asset<Sprite> sprite;  // Gems without one.
    int amount = 0;
    std::string text;  // Replaces the amount, such as "24h".
  };

  // Raised each time that a shown reward has closed.
  Event<> ShowReward;

  // Shows one, two or three gems, by the amount. With a sprite, that takes the gems' place. What it
  // shows already makes way at once.
  void Activate(int amount) { Activate({}, amount); }
  void Activate(Asset<Sprite> sprite, int amount) { Activate({{std::move(sprite), amount}}); }
  // Shows them one after another.
  void Activate(const std::vector<Reward>& rewards);
  void SetUpSprite(const Asset<Sprite>& sprite);
  void CloseAnim();
  // Hides the badge, and shows the next reward that waits.
  void Deactivate();
  // Drops the rewards that wait, too.
  void EnforceDeactivate();
  int WaitingCount() const { return static_cast<int>(_rewardsQueue.size()); }
  bool IsShowing() const { return _animator->ActiveSelf(); }

 private:
  void Wire(Wiring& w) override;
  void OnDisabled() override;
  void ShowNext();

  // The icons for the amounts 1, 2, and more.
  Ref<SceneObject> _diamonds1, _diamonds2, _diamonds3;
  Optional<SceneObject> _effectGo;
  Ref<Animator> _animator;
  std::vector<Ref<Image>> _Image;
  Ref<Text> _NumText;
  bool _hasOneIcon = false;  // Shows `_diamonds3` for every amount.
  float _effectSeconds = 1.8f;
  std::deque<Reward> _rewardsQueue;
  FIELDS(_diamonds1, _diamonds2, _diamonds3, _effectGo, _animator, _Image, _NumText, _hasOneIcon,
         _effectSeconds)

  void Defaults() override { _Image.resize(6); }
};

// The same badge as a window, which closes itself when no reward is left.
class DailyMissionRewardWindow final : public GameScreen::Window,
                                       public GameScreen::IPassingWindow {
 public:
  Event<> ShowReward;

  // Show the window first.
  void Activate(int amount) { Activate({{{}, amount}}); }
  void Activate(const std::vector<DailyMissionReward::Reward>& rewards);
  void SetUpSprite(const Asset<Sprite>& sprite) { _rewardPanel->SetUpSprite(sprite); }
  void CloseAnim() { _rewardPanel->CloseAnim(); }
  void Deactivate() { _rewardPanel->Deactivate(); }
  void EnforceDeactivate() { _rewardPanel->EnforceDeactivate(); }
  const Ref<DailyMissionReward>& Badge() const { return _rewardPanel; }

 private:
  void Wire(Wiring& w) override;
  void OnRewardClosed();

  Ref<DailyMissionReward> _rewardPanel;
  FIELDS_AND(GameScreen::Window, _rewardPanel)
};
