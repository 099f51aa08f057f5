// What the results of the first battles promise next, and the end of the onboarding.
#pragma once

#include "match/results/window/battle_results_window.h"
#include "ui/widget.h"

namespace ui {
class RewardTile;
}

// A small card that closes itself.
class TutorialWindow final : public ui::Widget {
 public:
  struct TutorialWindowMessage {
    TutroialWindowPhase phase{};
    LocalizationKey TitleKey, ContentKey, ButtonKey = "promise.battle";
    Asset<Sprite> RewardSprite;
    float Progress = 0;
    FIELDS(phase, TitleKey, ContentKey, ButtonKey, RewardSprite, Progress)
  };

  void SetUpPhase(TutroialWindowPhase phase);
  // Leaves the results for the next battle. A lesson that is due in the garage comes first.
  void ShowModeSeletScreen();
  void LogEventNewTutorial();

  Ref<BattleResultsWindow> _battleResultsWindow;

 private:
  void Wire(Wiring& w) override;
  void OnEnabled() override;
  Routine CloseLater();

  TutroialWindowPhase currentPhase{};

  Ref<Text> _title, _content, _battleButtonText;
  Ref<Button> _battleButton;
  Ref<Image> _rewardImage, _progressFill;
  std::vector<TutorialWindowMessage> TutorialWindowMessages;
  LocalizationKey _tankOpenKey = "promise.tankOpen", _tankOpenHowKey = "promise.tankOpen.how";
  FIELDS(_title, _content, _battleButtonText, _battleButton, _rewardImage, _progressFill,
         TutorialWindowMessages, _tankOpenKey, _tankOpenHowKey)
};

// The end of the onboarding: what the first fight pays, the game's pages, and the way to the
// garage.
class TutorialRewardWindow final : public ui::Widget {
 public:
  void Show();
  void Continue();
  void PlaySound();
  void OpenFacebookPlatform();
  void OpenDiscordPlatform();

 private:
  void Wire(Wiring& w) override;

  // What the first connect pays.
  Ref<ui::RewardTile> _softReward, _hardReward;
  FIELDS(_softReward, _hardReward)
};
