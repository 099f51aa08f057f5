#pragma once

#include "data/fwd.h"
#include "platform/localization/localization_key.h"
#include "profile/fwd.h"
#include "ui/wiring.h"

class UserName;

// The left half of the top bar on the home screen: the player's name, level, clan, rank and league.
// After a battle that has raised the rank, it shows the old rank until `StartRankSliderAnim`.
class PlayerCard final : public ui::Widget {
 public:
  // The bar calls this once: the card also follows the player while it is hidden.
  void Follow();
  void UpdateUser();
  void StartRankSliderAnim();

  // Each is true shortly before the next rank, level or league.
  static bool IsSoonUp();
  static bool IsLevelUp();
  bool IsRankUp() const;

 private:
  void Wire(Wiring& w) override;
  void OnDisabled() override;
  void UpdateUserRank();
  void UpdateUserClan();
  void RankGradeWillUpAnim(bool active);
  void OnNameplateButtonClick();
  void OnRankButtonClick();
  void OnLeagueButtonClick();

  void RankUpPrve(bool startAnim);
  void PrveRankInfo(const Def<RankData>& prev);
  Routine RankPrveSliderAnim(float startVale, float endVale);
  Routine Slide(float from, float to);
  void LocalLeaguePlayerDataUpdate();
  void ShowLeagueProgress();

  float _prveSliderVale = 0;
  int _LeagueScore = 0, _LeagueNextScore = 0;
  bool _askedLeague = false;
  RoutineHandle _rankUp;

  Ref<Button> _nameplateButton, _rankButton, _leagueButton;
  Ref<UserName> _userName;
  Ref<Image> _flag, _clanBadge, _badge, _rankSlider, _leagueIcon;
  Ref<Text> _playLevel, _clanName, _noClan, _rankTitle, _scoreLabel;
  Ref<SceneObject> _rankEffect, _rankUpGradeImage, _rankUpGradeCheckPass, _LevelUpGradeImage,
      _leagueIconCheckPass;
  Ref<SceneObject> _rankObj, _rankUpObj, _rankUpEffects;
  Ref<Image> _prevRankSprite, _currentRankSprite, _prveSlider;
  Ref<Text> _prevRankText, _currentRankText;
  LocalizationKey _levelKey = "topBar.level", _maxLocalizationKey = "topBar.max";
  FIELDS(_nameplateButton, _rankButton, _leagueButton, _userName, _flag, _clanBadge, _badge,
         _rankSlider, _leagueIcon, _playLevel, _clanName, _noClan, _rankTitle, _scoreLabel,
         _rankEffect, _rankUpGradeImage, _rankUpGradeCheckPass, _LevelUpGradeImage,
         _leagueIconCheckPass, _rankObj, _rankUpObj, _rankUpEffects, _prevRankSprite,
         _currentRankSprite, _prveSlider, _prevRankText, _currentRankText, _levelKey,
         _maxLocalizationKey)
};
