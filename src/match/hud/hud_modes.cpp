// What the modes tell the player: scores, flags and points.
#include "battle/audio/battle_audio.h"
#include "battle/teams_color.h"
#include "engine/canvas/rect_transform.h"
#include "match/deck/power_up_panel.h"
#include "match/feeds/accolades_manager.h"
#include "match/hud/bars/energy_bar.h"
#include "match/hud/game_hud.h"
#include "match/hud/status/integral_hud.h"
#include "match/hud/status/integral_panel.h"
#include "match/hud/status/mode_status_panel.h"
#include "platform/localization/localization_key.h"

namespace {

using FlagPlace = ModeStatusPanel::FlagPlace;

constexpr float kPowerUpsX = 204, kPowerUpsBelowLeaders = -204;

// Names a flag in its colour. `event` is the end of a text's key.
std::string FlagNews(bool own, std::string_view event) {
  // The key is put together from the side and the event: an enemy flag with "dropped" reads
  // "flag.theirs.dropped" and takes the enemies' colour.
  return fmt::format(
      "<color=#{}>{}</color>", own ? TeamsColor::AlliesHex : TeamsColor::EnemysHex,
      LocalizationKey(fmt::format("flag.{}.{}", own ? "own" : "theirs", event)).GetLocalized());
}

}  // namespace

void GameHud::ShowModePanels() {
  // The rules must be set before this call, since they are used without a test.
  _modeStatus->ShowRules(*_gameRules);
  _integralPanel->SetActive(IsMode(GameMode::IntegralWar));
  // A bounty war lists its leaders at the usual place of the active power-ups, so these move down.
  if (IsMode(GameMode::BountyWarMatch))
    RectOf(*_powerUpPanel).SetAnchoredPosition({kPowerUpsX, kPowerUpsBelowLeaders});
}

void GameHud::UpdateTeamsScore(int teamA, int teamB) {
  // The scores come in the fixed order of the teams and are kept as own and enemy. With 3 for A
  // and 5 for B, a player of B gets 5 for the allies and 3 for the enemies. Any other team leaves
  // the order as it came.
  const bool swapped = _localPlayerTeam == GameTeam::B;
  _alliesScore = swapped ? teamB : teamA;
  _enemiesScore = swapped ? teamA : teamB;
  _modeStatus->ShowScores(_alliesScore, _enemiesScore);
  // Comes after both scores are stored, since it is given no numbers of its own.
  ShowTeamsOnScoreboard();
}

void GameHud::FlagStolen(GameTeam team) {
  // Here `team` is the one that took the flag, so the flag is the player's own when the teams
  // differ. In FlagDropped and FlagReturned `team` is the flag's owner, and the test is the other
  // way round.
  const bool ownFlag = team != _localPlayerTeam;
  _modeStatus->ShowFlag(ownFlag, FlagPlace::Carried);
  _accoladesManager->ShowFlagNews(KillAccolades::FlagStolen, FlagNews(ownFlag, "taken"), ownFlag);
  // The sound gets true when the event helps the player's side, here when an enemy flag was taken.
  Audio().PlayFlagSound(!ownFlag);
}

void GameHud::FlagDropped(GameTeam team) {
  const bool ownFlag = team == _localPlayerTeam;
  _modeStatus->ShowFlag(ownFlag, FlagPlace::Dropped);
  _accoladesManager->ShowFlagNews(KillAccolades::FlagDropped, FlagNews(ownFlag, "dropped"),
                                  ownFlag);
  // An own flag that the enemy has dropped is good news, so the value is not negated as it is for
  // a theft.
  Audio().PlayFlagSound(ownFlag);
}

// The flag goes home in both cases; `captured` tells a score from a plain return.
void GameHud::FlagReturned(GameTeam team, bool captured) {
  const bool ownFlag = team == _localPlayerTeam;
  _modeStatus->ShowFlag(ownFlag, FlagPlace::Home);
  _accoladesManager->ShowFlagNews(
      captured ? KillAccolades::FlagCaptured : KillAccolades::FlagRecovered,
      FlagNews(ownFlag, captured ? "captured" : "returned"), ownFlag);
  // True when the own flag came back or the enemy's was captured; false when the own flag was
  // captured or the enemy's came back.
  Audio().PlayFlagSound(ownFlag != captured);
}

void GameHud::RecoverFlagTipState(bool show) { _modeStatus->RecoverFlagTipState(show); }

void GameHud::ShowIntegralState(PlayerId player, bool carrying, bool isLocal) {
  // The local player's booster is shown on the panel, that of others on their energy bars.
  if (isLocal) return _integralPanel->ShowBooster(carrying);
  if (EnergyBar* bar = EnergyBarOf(player)) bar->SetIntegralIcon(carrying);
}

void GameHud::SetIntegralState(Vector3 position, bool active) {
  // The minimap is told of the position in either case; only an appearance gets the sound and the
  // accolade.
  MarkIntegralOnMinimap(position);
  if (!active) return;
  Audio().PlayRegeneration();
  ShowAccolade(KillAccolades::AppearSpecialIntegral, 0, {}, 0);
}

void GameHud::AddIntegral(int points) { _integralPanel->Counter().Add(points); }
void GameHud::ReduceIntegral(int points) { _integralPanel->Counter().Reduce(points); }

void GameHud::ShowIntegralCountDown(float seconds, bool isNormal) {
  _integralPanel->Counter().ShowCountDown(seconds, isNormal);
}

void GameHud::SetIntegralPanel(bool show) {
  // Other modes ignore the call, so callers such as OnAmmoDrawerMoved need not ask for the mode.
  if (IsMode(GameMode::IntegralWar)) _integralPanel->ShowCounter(show);
}
