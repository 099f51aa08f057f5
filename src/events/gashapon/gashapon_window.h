#pragma once

#include "app/menus/first_visit.h"
#include "engine/animation/tween.h"
#include "events/gashapon/gashapon_manager.h"
#include "garage/top_bar/top_bar_page.h"
#include "ui/screens/back_key.h"
#include "ui/screens/dismiss_guard.h"
#include "ui/screens/keys.h"
#include "ui/widgets/scrolling/bound_list.h"
#include "ui/window.h"

class BuyModeUiController;
class GashaponChestNode;
class GashaponRewardItem;
class GashaponTurntableItem;
namespace ui {
class Meter;
class PriceButton;
class TimerChip;
}  // namespace ui

// A line of the feed of others' prizes.
class GashaponMessageCell final : public ui::Cell {
 public:
  void SetMessage(std::string message);
  float HeightFor(std::string message);

 private:
  Ref<Text> _message;
  FIELDS_AND(ListCell, _message)
};

// The page of the lucky wheel. The manager has booked the result of a spin before its animation
// begins. When the lucky hours have begun, the page keeps their look until it is closed, or until
// the player requests a lucky spin after they have ended.
class GashaponWindow final : public GameScreen::Window,
                             public ITopBarPage,
                             public GameScreen::IBackKeyHandler,
                             public App::FirstVisit<GashaponWindow> {
 public:
  static constexpr char kSeenKey[] = "GashaponWindowNotNew";

  enum class GashaponType { Normal, Lucky };

  void Show() override;
  void Dismiss() override;
  // Closes what lies over the wheel first.
  void OnBackKey() override;

  void PlayGashaponOnce();
  void PlayGashaponMultiple();
  // Sells a lucky spin, or uses one that has been paid for.
  void BuyAndPlayGashaponOnce();
  void SkipAnimChange();
  // The odds of the wheel, or what the lucky hours are.
  void ShowRule();
  // Opens the workshop with the most valuable prize, or the tip of a prize that is no gear.
  void RewardJump();
  // Shows what a chest holds, beside it.
  void PreviewChest(const HandlerResponses::GashaponChestReward& chest,
                    const RectTransform& beside);

  // False, with a toast, during a spin.
  bool PlayCheck() const;
  UniqueId GetCurTheme() const;
  // Whether the page has the look of the lucky hours.
  bool EnableLucky() const { return _gashaponType == GashaponType::Lucky; }

 private:
  using Reward = HandlerResponses::GashaponReward;
  using Result = HandlerResponses::GashaponResult;

  void Defaults() override;
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnAssembled() override;
  void OnFrame() override;
  std::optional<std::string> TopBarTitle() override;
  std::optional<bool> HasRules() override { return true; }
  void ShowRules() override;
  TopButton TopBarCurrency() override { return TopButton::Turntable; }

  // gashapon_window.cpp
  void Refresh();
  void TakeRecord();
  void OnMetadata();
  void SetButtonInfo();
  void SetTurntableInfo();
  void SetupUI();
  // The event whose theme is on, or null.
  const HandlerResponses::GashaponEvent* RunningEvent() const;
  // Closes the page, with a toast, when its theme has ended.
  bool CheckEventTime();
  void Spin(bool ten);
  void StartSpin(bool ten);
  void StartRun();
  void StopRun();

  // gashapon_spin.cpp
  // The prizes of the wheel that a spin would turn, in the order of its cells.
  std::vector<Reward> CurrentRewardPool() const;
  void SetTurntableRewardsInfo();
  void TakePool();
  void ShowPrize(size_t cell, int multiple);
  void OnPlayed(const Result& result);
  Routine Play(Result result);
  Routine ShowRewards(Result result);
  Routine CountLuckyPrize(Reward reward);
  void ClearRewardItems();
  void RewardsDisplay(const Result& result);
  bool IsLuckyIntroDue() const;
  void TryChangeLuckyPopup();
  Routine ChangeToLucky();

  // gashapon_panels.cpp
  void SetChestInfos(bool anim);
  void ShowChestProgress(float spins);
  void ShowLuckyPoints(float points);
  // The player's lucky points; the full number during the lucky round.
  int LuckyPoints() const;
  void OnChestClaimed(const HandlerResponses::Email::Annex& annex,
                      const GashaponManager::ChestContents& contents);
  void FillFeed();
  void RollFeed(float seconds);
  std::string GetMessageStr(const GashaponManager::Prize& prize) const;

  std::shared_ptr<GashaponManager::GashaponMetadata> _metadata;
  GashaponType _gashaponType = GashaponType::Normal;
  std::vector<Reward> _pool;
  std::vector<Ref<GashaponChestNode>> _chestNodes;
  ui::BoundList<GashaponManager::Prize> _feed;
  GameScreen::DismissGuard _guard;
  std::function<void()> _paidInPoints;  // Runs when the server has a lucky spin's payment.
  Tween _progress;
  bool _running = false, _luckyIntroDue = false;
  int _startIndex = 0;
  float _shownSpins = 0, _shownPoints = 0, _feedRested = 0;

  Ref<Image> _bg, _normalTurntable;
  std::vector<Ref<GashaponTurntableItem>> _turntableRewards;
  Ref<SceneObject> _noRewardsParent, _rewardsPanel, _rewardsContent, _mask;
  Ref<Button> _hasPrize;
  Ref<Image> _topPrize, _luckyFlash;
  Ref<GashaponRewardItem> _normalRewardItem, _luckyRewardItem;
  Template<GashaponRewardItem> _rewardTemplate;
  std::vector<Ref<SceneObject>> _normalObjs, _luckyObjs;

  Ref<Text> _currentTargetText;
  Ref<Image> _chestSlider;
  Ref<SceneObject> _chestNodeContent;
  Template<GashaponChestNode> _chestNodeTemplate;
  Ref<ui::Meter> _luckyPoints;

  Ref<ui::PriceButton> _playGashaponOnceButton, _playGashaponMultipleButton, _buyButton;
  Ref<ui::TimerChip> _playGashaponOnceTimeText, _luckyRemainingTimeText, _eventRemainingTimeText;
  Ref<Text> _luckyRewardMultipleText, _luckyTipText, _buyTipText;
  Ref<BuyModeUiController> _buyModeUiController;
  Ref<Button> _skipButton;
  Ref<Image> _skipAnimToggle;

  Ref<ListView> _messageScroller;
  Template<GashaponMessageCell> _messageCellView;

  Ref<SceneObject> _rulePanel, _normalRulePanel, _luckyRulePanel, _normalRuleContent;
  Template<Text> _normalRuleMessageItem;
  Ref<SceneObject> _rewardPreviewPanel, _rewardPreviewBox, _rewardPreviewContent;
  Template<GashaponRewardItem> _rewardPreviewItem;

  // The frames are those of 60 per second.
  int _totalRound = 3, _playNextFrame = 3, _playRewardsDelayFrame = 36;
  std::vector<int> _decelerateFrames{6, 10, 15, 21, 28};
  float _rollSpeed = 18, _rollDelayFrame = 120;
  FIELDS_AND(GameScreen::Window, _bg, _normalTurntable, _turntableRewards, _noRewardsParent,
             _rewardsPanel, _rewardsContent, _luckyFlash, _mask, _hasPrize, _topPrize,
             _normalRewardItem, _luckyRewardItem, _rewardTemplate, _normalObjs, _luckyObjs,
             _currentTargetText, _chestSlider, _chestNodeContent, _chestNodeTemplate, _luckyPoints,
             _playGashaponOnceButton, _playGashaponMultipleButton, _buyButton,
             _playGashaponOnceTimeText, _luckyRemainingTimeText, _eventRemainingTimeText,
             _luckyRewardMultipleText, _luckyTipText, _buyTipText, _buyModeUiController,
             _skipButton, _skipAnimToggle, _messageScroller, _messageCellView, _rulePanel,
             _normalRulePanel, _luckyRulePanel, _normalRuleContent, _normalRuleMessageItem,
             _rewardPreviewPanel, _rewardPreviewBox, _rewardPreviewContent, _rewardPreviewItem,
             _totalRound, _playNextFrame, _playRewardsDelayFrame, _decelerateFrames, _rollSpeed,
             _rollDelayFrame)
};

// Announces the lucky hours.
class GashaponTipsPopup final : public GameScreen::Window {
 public:
  // Raised when the popup closes, in whatever way.
  Event<> Closed;

  void Setup(float multiple, int hours);
  void Dismiss() override;

 private:
  void Wire(Wiring& w) override;

  Ref<Text> _multiple, _about;
  FIELDS_AND(GameScreen::Window, _multiple, _about)
};

namespace Screens {
inline const ui::ScreenKey Gashapon{"GashaponScreen",
                                    ui::Windows<GashaponWindow>(),
                                    {.title = "luckyWheel.title", .fullScreen = true}};
}  // namespace Screens
