#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "platform/localization/localization_key.h"
#include "ui/widget.h"

// The screen of a connect. Its bar creeps on by itself, and jumps ahead at each step.
class Connecting : public ui::Widget {
 public:
  // A silent call does all but bring the screen into view.
  virtual void Show(int step, bool showBg, bool silent);
  void Hide();
  int Step() const { return _step; }

 protected:
  Ref<Text> _messageLabel;

 private:
  void OnFrame() override;
  int StepIndex() const;
  void ShowPercent();

  Ref<Image> _background;
  // The last one is also the tip for a long wait.
  std::vector<LocalizationKey> _stepMessages{"connecting.server", "connecting.profile",
                                             "connecting.almost"};
  LocalizationKey _versionNumberKey = "connecting.version";
  Ref<Text> _progressText, _versionText, _idText;
  Ref<Slider> _slider;
  int _step = 0;
  bool _waitingTips = false;
  FIELDS(_background, _stepMessages, _versionNumberKey, _messageLabel, _progressText, _versionText,
         _idText, _slider)
};

// For the connect after a battle that the server has ended. Its first step names that battle.
class ConnectingAfterBattle final : public Connecting {
 public:
  void Show(int step, bool showBg, bool silent) override;

  const Def<PlayData>& LastBattlePlayData() const { return _lastBattlePlayData; }
  void SetLastBattlePlayData(Def<PlayData> play) { _lastBattlePlayData = std::move(play); }

 private:
  Def<PlayData> _lastBattlePlayData;
  LocalizationKey _battleKey = "connecting.afterBattle";
  FIELDS_AND(Connecting, _battleKey)
};
