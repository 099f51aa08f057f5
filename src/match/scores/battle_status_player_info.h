#pragma once

#include "match/scores/player_row.h"

struct ScorePlayerData;

// A row of the scoreboard. The results show copies of the rows.
class BattleStatusPlayerInfo : public PlayerRow {
 public:
  // How the player stands on the board.
  struct Standing {
    int rank = 0;
    bool isAlly = false, isRevenge = false, isDimmed = false;
    bool isTeams = false, isBountyWar = false, isIntegralWar = false;
  };

  bool IsPlayer() const { return isPlayer; }
  int Rank() const { return rank; }
  bool HoldIntegralBuff() const { return _holdIntegralBuff; }
  void SetHoldIntegralBuff(bool holds);

  void Show(const ScorePlayerData& data, const Standing& standing);
  void SetEmpty() override;
  // What a championship pays for this row's place.
  void ShowRankScore(int score);
  void PointArrow(bool up);
  void ShowArrow(bool show);
  void SetSideBarSprite(bool isAlly);
  void HightlightOn(bool isAlly);
  void HightlightOff();

  // Used in the results.
  void ShowAwards(bool chest, bool mvp);
  // Shows the points of the booster being added to its holder's own.
  void SetMachResultInfo();
  void PlayIntegralIconAnim();
  void PlayIntegralAnim();
  void SetRankBounsActive(int rankTemp);

 protected:
  void Wire(Wiring& w) override;
  void ShowSkill(const Def<SkillData>& skill);

 private:
  void ShowName(const ScorePlayerData& data, float alpha);

  bool isPlayer = false, _holdIntegralBuff = false;
  int rank = 0, _currentIntegral = 0, _totalIntegral = 0;

  Ref<Text> _rankScore, _rankBounsText;
  Ref<Image> _background, _skillImage, _arrow, _boxIcon, _iconMvp;
  Ref<SceneObject> _rankBounsGo;
  float _integralDelay = 3.4f, _integralDuration = 1;
  FIELDS_AND(PlayerRow, _rankScore, _rankBounsText, _background, _skillImage, _arrow, _boxIcon,
             _iconMvp, _rankBounsGo, _integralDelay, _integralDuration, isPlayer, rank,
             _holdIntegralBuff)
};
