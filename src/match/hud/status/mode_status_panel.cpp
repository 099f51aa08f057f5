/*
 * Switches the score, flag and survivor displays to suit the rules of a match, and fills them in.
 * `ShowRules` picks the panels that are active; the frame update reads that state back and counts
 * tanks just while the survivor panel is on. The tip about recovering a flag runs on a short timer
 * that a further call renews.
 */
#include "match/hud/status/mode_status_panel.h"

#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(ModeStatusPanel);

void ModeStatusPanel::ShowRules(const TankNetwork::GameRulesInfo& rules) {
  const GameMode mode = rules.Mode();
  _teamScorePanel->SetActive(rules.IsTeams() && mode != GameMode::TeamMatch);
  _teamMatchScorePanel->SetActive(mode == GameMode::TeamMatch);
  _flagsPanel->SetActive(mode == GameMode::CaptureTheFlag);
  _alivePanel->SetActive(mode == GameMode::LastManStanding);
  for (const Ref<Text>& caption : _teamAliveText)
    caption->SetActive(mode == GameMode::HardcoreDeathMatch);
  // Both flags start at home, whatever was shown before.
  ShowFlag(true, FlagPlace::Home);
  ShowFlag(false, FlagPlace::Home);
}

void ModeStatusPanel::ShowScores(int allies, int enemies) {
  _teamAScore->SetText(fmt::to_string(allies));
  _teamMatchAScore->SetText(_teamAScore->GetText());
  _teamBScore->SetText(fmt::to_string(enemies));
  _teamMatchBScore->SetText(_teamBScore->GetText());
}

// A dropped flag matches neither place, so both of its pictures are hidden.
void ModeStatusPanel::ShowFlag(bool own, FlagPlace place) {
  (own ? _localTeamFlag : _enemyTeamFlag)->SetActive(place == FlagPlace::Home);
  (own ? _enemyTeamLocalFlag : _localTeamEnemyFlag)->SetActive(place == FlagPlace::Carried);
}

void ModeStatusPanel::RecoverFlagTipState(bool show) {
  _recoverFlagTip->SetActive(show);
  _recoverTipTimer = 0.25f;
}

void ModeStatusPanel::OnFrame() {
  if (_recoverFlagTip->ActiveSelf() && (_recoverTipTimer -= Time::DeltaTime()) <= 0)
    _recoverFlagTip->SetActive(false);
  if (_alivePanel->ActiveSelf()) CountAlive();
}

void ModeStatusPanel::CountAlive() {
  const auto isIn = [](const Ref<TankController>& tank) {
    // A dead tank still counts if it can respawn; an empty reference does not.
    return tank && !(tank->DontRespawn() && tank->IsDead());
  };
  _aliveText->SetText(fmt::to_string(std::ranges::count_if(Session().SpawnedOnClient(), isIn)));
}
