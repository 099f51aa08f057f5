#pragma once

#include "platform/localization/localization_key.h"
#include "ui/widget.h"

// The verdict: a moment of victory, defeat, draw or "over", before the table comes.
class ResultPanel final : public ui::Widget {
 public:
  void Show(int allies, int enemies, bool isTeams);

 private:
  void Wire(Wiring& w) override;
  void SetVictoryOrDefeatAnimation(bool isVictory, bool endOrDraw);

  Ref<SceneObject> _winTextsObj, _winEffectsObj, _drawEffectsObj, _loseEffectsObj;
  Ref<Text> _endOrDraw, _loseText;
  LocalizationKey _loseString = "result.defeat", _drawString = "result.draw",
                  _overString = "result.over";
  FIELDS(_winTextsObj, _winEffectsObj, _drawEffectsObj, _loseEffectsObj, _endOrDraw, _loseText,
         _loseString, _drawString, _overString)
};
