/*
 * Turns the two scores into one of three looks, each with its own text and effects, and hides
 * itself when its "Default" animation ends.
 */
#include "match/results/result_panel.h"

#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ResultPanel);

void ResultPanel::Wire(Wiring& w) {
  w.AnimationEnd("Default", [this] { SetActive(false); });
}

void ResultPanel::Show(int allies, int enemies, bool isTeams) {
  _loseText->SetText(_loseString.GetLocalized());
  _endOrDraw->SetText((isTeams ? _drawString : _overString).GetLocalized());
  // With teams, 5:3 is a victory, 3:5 a defeat and 3:3 a draw. Without teams the second flag is
  // always true, so the scores do not matter and the "over" text appears.
  SetVictoryOrDefeatAnimation(allies > enemies, !isTeams || allies == enemies);
  SetActive(true);
}

void ResultPanel::SetVictoryOrDefeatAnimation(bool isVictory, bool endOrDraw) {
  _winTextsObj->SetActive(isVictory && !endOrDraw);
  _winEffectsObj->SetActive(isVictory && !endOrDraw);
  _loseText->SetActive(!isVictory && !endOrDraw);
  _loseEffectsObj->SetActive(!isVictory && !endOrDraw);
  _endOrDraw->SetActive(endOrDraw);
  _drawEffectsObj->SetActive(endOrDraw);
}
