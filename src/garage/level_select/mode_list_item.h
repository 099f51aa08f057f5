#pragma once

#include <memory>

#include "ui/widget.h"

struct PlayingMode;

// The level selection's card of the chosen mode: its picture and goal, what a battle pays, and the
// bonus for the size of the troop.
class ModeListItem final : public ui::Widget {
 public:
  Event<ModeListItem&> EventItemSelected;

  // Null hides the card.
  void Setup(std::shared_ptr<::PlayingMode> playingMode);
  const std::shared_ptr<::PlayingMode>& PlayingMode() const { return _playingMode; }

  void SetSelected(bool selected);

  void ModeSelected();
  // Opens the mode's rules, or with `ownList` the rules of the rewards.
  void OnClick(bool ownList);
  void ShowTankRewardMultiplier();

 private:
  void Wire(Wiring& w) override;
  void ShowBonus();
  void ClickShowTipsIntegralToken();

  std::shared_ptr<::PlayingMode> _playingMode;

  Ref<Image> _scenery, _emblem, _selected;
  Ref<Text> _title, _facts, _modelIntroductionText, _lvlToUnlock;
  Ref<SceneObject> _item, _locked, _conquestModeTipsText, integralWarTipContent;
  Ref<SceneObject> _battleBounsObj, _battle2BounsObj;
  Ref<Text> _freeCountText, _getIntegralText, _battleBouns, _battle2Bouns, _battleRewardMultiplier;
  Ref<Image> _battleRewardMultiplierBg;
  Ref<Button> _targetSoft, _targetScore, _targetTechPublic, _targetTechLocal, _targetIntegralToken;
  FIELDS(_scenery, _emblem, _selected, _title, _facts, _modelIntroductionText, _lvlToUnlock, _item,
         _locked, _conquestModeTipsText, integralWarTipContent, _freeCountText, _getIntegralText,
         _battleBounsObj, _battle2BounsObj, _battleBouns, _battle2Bouns, _battleRewardMultiplier,
         _battleRewardMultiplierBg, _targetSoft, _targetScore, _targetTechPublic, _targetTechLocal,
         _targetIntegralToken)
};
