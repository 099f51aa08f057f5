#pragma once

#include "app/menus/first_visit.h"
#include "events/passport/passport_list_item.h"
#include "garage/top_bar/top_bar_page.h"
#include "metagame/records/events/military_merit.h"
#include "ui/screens/keys.h"
#include "ui/widgets/scrolling/bound_list.h"
#include "ui/window.h"

class BuyModeUiController;
class PassportRewardsArea;
namespace ui {
class ListStatus;
class Meter;
class RedDot;
class TimerChip;
}  // namespace ui

// One of the battle passes: the season, the player's level, and the track of rewards. The layout
// names its category. See docs/battle_pass.md.
class PassportWindow : public GameScreen::Window,
                       public ITopBarPage,
                       public App::FirstVisit<PassportWindow> {
 public:
  static constexpr char kSeenKey[] = "PassportWindowNotNew";

  void Show() override;
  void Dismiss() override;

  int Category() const { return _militaryMeritCategory; }
  // Null while the player has no record of this pass.
  const HandlerResponses::MilitaryMerit* RemoteMilitary() const;

  // The buttons.
  void CollectAllReward();
  void OpenPurchaseLevelPopup();
  // Sells the extra track, in the popup if there is a choice of packs.
  void PurchaseExtra();
  // Sells it at once, without the choice.
  void Buy();
  // At the last level there is nothing more to buy.
  void CantBuyLevelTip();
  // Shows beside the track what the extra rewards are worth, in place of a selected reward.
  void SetLeftPassportInfo();
  void OpenDescriptionPopup();
  void OpenAccessToPointsPopup();
  void JumpCurrentLevel();
  // A VIP gets more points for each battle.
  void PurchaseVIP();

  // The first level with a reward that can be claimed now, counted from 0, or -1.
  int GetFirstActivateIndex() const;

  // If true, all rewards are claimed when the popup about the new extra track closes.
  bool NeedCollectAllReward = false;

 protected:
  void Wire(Wiring& w) override;
  void OnAssembled() override;
  void OnCreated() override;

  // Shows the player's record. A subclass adds its own parts.
  virtual void Refresh();
  // Closes the window.
  virtual void OnSeasonEnded();
  void Load();

 private:
  using Pass = HandlerResponses::MilitaryMerit;

  std::optional<bool> HasRules() override { return true; }
  void ShowRules() override { OpenDescriptionPopup(); }
  TopButton TopBarCurrency() override;

  void ShowSeason(const Pass& pass);
  // Shows a VIP his advantages here, and offers VIP to other players.
  void UpdateVIPContent(bool state);
  void ShowLevel(int totalScores);
  void ShowTrack(const Pass& pass);
  void ShowTheme(const Pass& pass);
  void ShowPrice();
  void FillRow(PassportListItem& cell, int level);
  PassportListItem::Row RowOf(int level) const;
  void OnSelectRewards(const PassportListItem& cell, PassportListItem::SelectData selected);
  void ShowSelection();
  void Updatestatus();
  // The last level whose target has been reached, or -1.
  int LevelAt(int totalScores) const;
  // The score between the level before and this one.
  int GetNeedScores(int level) const;
  Routine FillBar(int from, int to);
  Routine PassporProgressBarChange(int lastScores, int totalScores);
  void OnExtraTrackBought(int category);

  // A copy, because a connect replaces the definitions.
  std::optional<User::MilitaryMeritData> _militaryMerit;
  ui::BoundList<int> _levels;
  int _shownScores = 0, _milestone = -1;
  RoutineHandle _scoreAnimation;

  int _militaryMeritCategory = 0;
  Ref<Text> _titleText, _passportLevelText, _maxLevelText, _hintText, _vipText;
  Ref<ui::Meter> _needScoresSlider;
  Ref<ui::TimerChip> _timeText;
  Ref<Image> _backgroundImage;
  Ref<Button> _purchaseLevelButton, _cantBuyLevelButton, _collectAllButton, _accessToPointsButton,
      _leftArrow, _rightArrow, _premiumSide, _vipButton;
  Ref<ui::RedDot> _cllectAllAlert;
  Ref<PassportRewardsArea> _rewardArea;
  Ref<ListView> _scroller;
  Template<PassportListItem> _rowTemplate;
  Ref<PassportListItem> _tips;
  Ref<SceneObject> _lockExtraObj;
  Ref<BuyModeUiController> _buyModeUiController;
  Ref<ui::ListStatus> _loadingPanel;
  LocalizationKey _cantBuyLevelKey = "pass.cantBuyLevels";
  FIELDS_AND(GameScreen::Window, _militaryMeritCategory, _titleText, _passportLevelText,
             _maxLevelText, _hintText, _needScoresSlider, _timeText, _backgroundImage,
             _purchaseLevelButton, _cantBuyLevelButton, _collectAllButton, _accessToPointsButton,
             _leftArrow, _rightArrow, _premiumSide, _cllectAllAlert, _rewardArea, _scroller,
             _rowTemplate, _tips, _lockExtraObj, _buyModeUiController, _loadingPanel, _vipButton,
             _vipText, _cantBuyLevelKey)
};

// The pass whose points come from daily missions. Its layout is based on that of the class.
inline const ui::Key<PassportWindow> MilitaryMeritWindow{"MilitaryMeritWindow"};

namespace Screens {
inline const ui::ScreenKey Passport{
    "Passport", ui::Windows<PassportWindow>(), {.title = "pass.title", .fullScreen = true}};
inline const ui::ScreenKey MilitaryMerit{"MilitaryMerit",
                                         ui::Windows<>(MilitaryMeritWindow),
                                         {.title = "pass.honour", .fullScreen = true}};
}  // namespace Screens
