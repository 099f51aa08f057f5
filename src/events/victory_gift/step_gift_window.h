#pragma once

#include "app/menus/first_visit.h"
#include "data/fwd.h"
#include "garage/rewards/items/reward_item_data.h"
#include "metagame/records/common/local_annex.h"
#include "ui/kit/reward_tile.h"
#include "ui/screens/back_key.h"
#include "ui/screens/keys.h"
#include "ui/window.h"

namespace ui {
class Meter;
class TimerChip;
}  // namespace ui

// One step of the victory gift or of the kill task: its reward, what to do for it, and the bar that
// fills from the step before.
class VictoryGiftItem final : public ui::Widget {
 public:
  struct Step {
    int id = 0, from = 0, target = 0;
    LocalAnnex reward;
    bool collected = false;
  };

  // With the step's id, if its reward waits.
  Event<int> ClaimTapped;
  // Raised with the tank of this step, if the player has not won it yet.
  Event<const Def<TankData>&> TankTapped;

  // The bar moves from what was `shown` last time to what is `done` now.
  void Setup(const Step& step, const LocalizationKey& goal, int shown, int done);
  // Shows the pack at the end of a round. If it contains a tank, tapping it opens the tank's page.
  void SetupPack(std::string title, Asset<Sprite> picture, bool open, const Def<TankData>& tank);
  int Id() const { return _step.id; }
  // Marks the step that the player is working on.
  void ShowAsNext(bool isNext);
  void Stamp();
  // Has the reward appear after this many seconds.
  void Reveal(float delay);

 private:
  void Wire(Wiring& w) override;
  void OnTap();
  Routine UpdateProgress(int shown, int done);
  void ShowAmount(int done);

  Step _step;
  bool _ready = false;
  RewardItemData _item;
  Def<TankData> _tank;
  RoutineHandle _moving;

  Ref<ui::RewardTile> _tile;
  Ref<Text> _conditionText;
  Ref<ui::Meter> _progres;
  Ref<SceneObject> _nextMark;
  FIELDS(_tile, _conditionText, _progres, _nextMark)
};

// The base of the windows of both gifts. The claims run in `GarageHomeClaimRewardController`.
class StepGiftWindow : public GameScreen::Window {
 public:
  void Show() override;
  // Shows steps that have just been claimed.
  void UpdateProgresCompelted(const std::vector<int>& stepIds);
  // Opens a battle mode that advances the steps.
  virtual void ShowModeSeletScreen() = 0;

 protected:
  using Steps = std::vector<VictoryGiftItem::Step>;

  void Wire(Wiring& w) override;
  void OnCreated() override;

  virtual void Refresh() = 0;
  virtual void Claim(bool all) = 0;
  // The bar of each step moves from what was `shown` last time.
  void ShowSteps(const Steps& steps, int done, const std::vector<int>& shown,
                 const LocalizationKey& goal, const LocalizationKey& count);
  // Called when all steps have been completed.
  void HideBattleButton();
  void CountTo(DateTime end);
  bool HasReward() const;
  // Opens the upgrades of a tank that the player owns, otherwise the tank's preview.
  void GotoTank(const Def<TankData>& tank);

  Ref<SceneObject> _stepParent;
  std::vector<Ref<VictoryGiftItem>> _items;

 private:
  Template<VictoryGiftItem> _stepTemplate;
  Ref<ui::TimerChip> _countdown;
  Ref<Text> _countText;
  Ref<Button> _collectButton, _goToBatlleButton;
  FIELDS_AND(GameScreen::Window, _stepTemplate, _stepParent, _countdown, _countText, _collectButton,
             _goToBatlleButton)
};

// The new player's gift: a reward for each of several numbers of destroyed tanks.
class VictoryGiftWindow final : public StepGiftWindow,
                                public GameScreen::IBackKeyHandler,
                                public App::FirstVisit<VictoryGiftWindow> {
 public:
  static constexpr char kSeenKey[] = "VictoryWindowNotNew";

  void Show() override;
  // While rewards wait, the first tap on "back" claims them and keeps the window open.
  void Back() override;
  // Claims what still waits.
  void Dismiss() override;
  void ShowModeSeletScreen() override;

 private:
  void OnCreated() override;
  void OnBackKey() override { Back(); }
  void Refresh() override;
  void Claim(bool all) override;
  void Shock();
  // Marks wins that the player has not seen here yet.
  void ShowWins(int wins);

  bool _claimedOnBack = false;
  int _shownKills = 0;

  Ref<Text> _winsText;
  FIELDS_AND(StepGiftWindow, _winsText)
};

// The event that repeats: rounds of steps that count wins or kills, each with a pack at its end.
class KillTaskWindow final : public StepGiftWindow, public App::FirstVisit<KillTaskWindow> {
 public:
  static constexpr char kSeenKey[] = "KillTaskWindowNotNew";

  void Show() override;
  void Dismiss() override;
  // Offers the pack of a round whose rewards have all been collected. False for any other.
  static bool TryShowPopup();
  // Whether the full-level tank of the first round has yet to be offered.
  static bool HasNewTip(UniqueId round);
  // The title of a round, counted from 0.
  static LocalizationKey TitleOf(int round);
  void ShowModeSeletScreen() override;

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void Refresh() override;
  void Claim(bool all) override;
  void ShowPack();
  void ShowTankGarageScreen();

  Ref<Text> _titleText, _descriptionText;
  Ref<VictoryGiftItem> _packItem;
  Ref<Button> _gotoTankGarageButton;
  FIELDS_AND(StepGiftWindow, _titleText, _descriptionText, _packItem, _gotoTankGarageButton)
};

namespace Screens {
inline const ui::ScreenKey VictoryGift{
    "VictoryGift", ui::Windows<VictoryGiftWindow>(), {.appended = true}};
inline const ui::ScreenKey KillTask{"KillTask", ui::Windows<KillTaskWindow>(), {.appended = true}};
}  // namespace Screens
