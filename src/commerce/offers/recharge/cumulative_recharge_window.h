#pragma once

#include "commerce/offers/recharge/cumulative_recharge_reward_set_item.h"
#include "garage/action_panel/buy_region.h"
#include "garage/top_bar/top_bar_page.h"
#include "ui/kit/marks.h"
#include "ui/kit/reward_tile.h"
#include "ui/screens/keys.h"
#include "ui/widgets/scrolling/bound_list.h"
#include "ui/window.h"

class AttributesInfoWindow;
class ModelPreview;

// The page of the event that rewards the sum of the player's purchases.
class CumulativeRechargeWindow final : public GameScreen::Window, public ITopBarPage {
 public:
  void Show() override;
  void Dismiss() override;
  void RefreshData();
  void ShowRules() override;
  // Shows the rewards of a step, or hides them if they are on show.
  void ToggleChange(const RechargeStep& step);

  // Until the player has opened the page once.
  static bool IsNew();
  static void Entered();
  // Until he has opened it during the event that runs.
  static bool IsNewEvent();
  // While a step waits to be claimed.
  static bool HasFreeReward();
  // Whether its button shines: until the player has opened the page for the first time.
  static bool ShowLightEffect();
  // Opens the customs page at the reward that is on show.
  void RewardJump();

 private:
  // The most attractive reward, and what the tank wears with it.
  struct Showcase {
    BuyRegionVeding kind = BuyRegionVeding::None;
    int target = 0;
    Def<DronePowerUpData> drone;
    Def<TankCustomsData> decal, pattern;
    Def<TankTrailData> trail;
  };

  void Wire(Wiring& w) override;
  void OnAssembled() override;
  void OnCreated() override;
  static std::vector<RechargeStep> Steps(int oldPoints);
  // Null closes the rewards.
  void ShowRewards(const RechargeStep* step);
  static Showcase PickShowcase(const std::vector<RechargeStep>& steps);
  void ShowPreview();
  // The first time in each event, the showcase and the steps come in one after another.
  Routine PlayOpening();
  void EndOpening();
  void SetDroneTime(const IExpirable& reward);

  void Defaults() override { _rewards.resize(6); }

  ui::BoundList<RechargeStep> _steps;
  int _openTarget = -1;  // Of the step whose rewards are shown.
  Showcase _showcase;
  int _oldTotalRecharge = 0;
  std::vector<Ref<SceneObject>> _opening;  // What moves in now.

  Ref<ListView> _stepList;
  Template<CumulativeRechargeRewardSetItem> _stepCell;
  Ref<Text> _totalRechargeText, _tipsText, _rewardName, lastRewardText, _normalTimeText,
      _vipTimeText;
  Ref<ui::TimerChip> _timeRemainingText;
  Ref<SceneObject> _showcaseContent, _rewardPopUp, _tapHint;
  Ref<Text> _rewardPopUpTitle;
  std::vector<Ref<ui::RewardTile>> _rewards;
  Ref<ModelPreview> _preview;
  Ref<AttributesInfoWindow> _customsAttributesWindow;
  Ref<Button> _jumpButton;
  LocalizationKey _tipsKey = "recharge.rate", _lastRewardKey = "recharge.reach",
                  _remainingTimeKey = "recharge.lasts", _vipTimeKey = "recharge.lastsVip";
  FIELDS_AND(GameScreen::Window, _stepList, _stepCell, _totalRechargeText, _tipsText, _rewardName,
             lastRewardText, _normalTimeText, _vipTimeText, _timeRemainingText, _showcaseContent,
             _rewardPopUp, _tapHint, _rewardPopUpTitle, _rewards, _preview,
             _customsAttributesWindow, _jumpButton, _tipsKey, _lastRewardKey, _remainingTimeKey,
             _vipTimeKey)
};

namespace Screens {
inline const ui::ScreenKey CumulativeRecharge{"CumulativeRechargeScreen",
                                              ui::Windows<CumulativeRechargeWindow>(),
                                              {.title = "recharge.title", .hasRuleIcon = true}};
}
