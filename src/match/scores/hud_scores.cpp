// The two scoreboards, the kill feed and the banners.
#include "battle/audio/battle_audio.h"
#include "battle/records/battle_profile.h"
#include "battle/tank/tank_controller.h"
#include "battle/teams_color.h"
#include "core/app/screen_overlay.h"
#include "core/text/player_texts.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/text/unicode.h"
#include "match/chat/chat_panel_window.h"
#include "match/feeds/accolades_manager.h"
#include "match/feeds/text_feed.h"
#include "match/hud/game_hud.h"
#include "match/respawn/revenge_hud.h"
#include "match/scores/battle_player_info_panel.h"
#include "match/scores/score_window_bottom_panel_controller.h"
#include "match/scores/scores_window.h"
#include "platform/localization/localization_key.h"
#include "ui/texts/player_text.h"

namespace {

// A line of the kill feed has room for two names of any length, or for three of this one.
constexpr size_t kLongestOfThree = 11;

// The name is cut as code points, so no character is split, and escaped afterwards, so no escape
// is split either. `longest` includes the ellipsis and must be at least 1: with 11, a name of 14
// characters keeps 10 and gains the ellipsis.
std::string NameOf(const TankController& tank, size_t longest = std::u32string::npos) {
  std::u32string name = DecodeUtf8(tank.UserProfile()->Nickname());
  if (name.size() > longest) name = name.substr(0, longest - 1) + U'…';
  return Utils::KeepDirection(Utils::EscapeTags(EncodeUtf8(name)));
}

std::string Colored(std::string_view hex, std::string_view text) {
  return fmt::format("<color=\"#{}\">{}</color>", hex, text);
}

void OpenOrClose(StatusBoard& board, BattleAudio& audio) {
  // The sound has to be chosen before the next line changes whether the board is open.
  board.IsOpen() ? audio.PlayPopUpClose() : audio.PlayPopUpOpen();
  board.IsOpen() ? board.Close() : board.Open();
}

// The routine runs on after its caller has returned, so it owns its message instead of holding a
// view of it.
Routine ShowWhenOpen(Ref<GameHud> hud, KillAccolades accolade, int score, std::string message,
                     float delay) {
  co_await Seconds{delay};
  // Holds the accolade back while an overlay exists but its screen isn't open. Without an overlay
  // there is nothing to wait for.
  co_await WaitWhile([] {
    const auto* overlay = Framework::ScreenOverlay::Current();
    return overlay && !overlay->IsScreenOpen();
  });
  hud->ShowAccolade(accolade, score, message, 0);
}

}  // namespace

ScoresWindow& GameHud::ScoresWindow() const { return *_scoresWindow; }

void GameHud::PrepareStatusPanel() {
  _scoresButton->Clicked.Bind(this, &GameHud::ToggleNewBattleStatus);
  _battlePlayerInfoPanel->WatchWanted.Bind(this, &GameHud::HideWatchTheWarUi);
  _accoladesManager->KillStart.Bind(this, [this] { Audio().KillStart(); });
}

void GameHud::InitScoreboards() {
  const bool isWar = IsMode(GameMode::BountyWarMatch) || IsMode(GameMode::IntegralWar);
  _battlePlayerInfoPanel->init();
  // The own place is left out in a team match, and the trophy in both kinds of war.
  _battlePlayerInfoPanel->SetRankShow(!IsMode(GameMode::TeamMatch), !isWar);
  _scoresWindow->Init();
}

void GameHud::SetupScoreboard(TankController& tank) { _scoresWindow->BottomPanel().Setup(tank); }

void GameHud::UpdateScores(std::span<const TankNetwork::PlayerScore> ranking) {
  _scoresWindow->UpdateScores(ranking);
}

void GameHud::ShowTeamsOnScoreboard() {
  _scoresWindow->UpdateTeamsScore(_alliesScore, _enemiesScore);
}

void GameHud::ToggleBattleStatus() {
  // Only one of the two boards should show, so the compact one is closed first, without a sound of
  // its own.
  if (_battlePlayerInfoPanel->IsOpen()) _battlePlayerInfoPanel->FinishedClosing();
  _chatPanelWindow->Close();  // Covered, it would still take the back key.
  OpenOrClose(*_scoresWindow, Audio());
  if (const TankController* tank = LocalPlayerTank(); tank && tank->Spectating)
    _scoresWindow->SetSpectateWindowConfig();
  // Runs after closing as well as after opening.
  _scoresWindow->Refresh();
}

void GameHud::ShowBattleStatus() {
  // The check matters because toggling an open scoreboard would close it.
  if (!_scoresWindow->IsOpen()) ToggleBattleStatus();
}

void GameHud::HideBattleStatus() {
  if (!_scoresWindow->IsOpen()) return;
  // Ends the closing at once instead of going through Close, so the sound is played here.
  _scoresWindow->FinishedClosing();
  Audio().PlayPopUpClose();
}

void GameHud::ScoresRefresh(bool open) {
  if (open) _scoresWindow->RefreshPlayerInfo();
  _scoresWindow->Refresh();
}

void GameHud::ToggleNewBattleStatus() {
  // Closes the full scoreboard before the compact one is toggled; it does nothing if that is
  // already closed.
  HideBattleStatus();
  OpenOrClose(*_battlePlayerInfoPanel, Audio());
}

void GameHud::SetScorePanelSize(bool isShowBigger) {
  // Other modes keep their size. SetScoreBig itself would treat them like a bounty war.
  if (!IsMode(GameMode::BountyWarMatch) && !IsMode(GameMode::IntegralWar)) return;
  _battlePlayerInfoPanel->SetScoreBig(isShowBigger);
  // The scores, which show while the player is dead, would cover the kill feed in its lower place.
  _revengeHUD->SetKillFeedRoot(!isShowBigger);
}

void GameHud::SetOpenBountyWarWinningDisplay(bool open) {
  _scoresWindow->SetOpenBountyWarWinningDisplay(open);
}

void GameHud::BattleLogKilled(TankController& killer, TankController& victim,
                              TankController* assistant) {
  // Without teams just the own tank gets the ally colour. A missing assistant gets it too, but its
  // text is empty, so nothing of it shows.
  const auto colorOf = [this](const TankController* tank) {
    const bool isAlly =
        !tank || tank->IsOwnTank() || (HaveTeam() && tank->Team() == _localPlayerTeam);
    return isAlly ? TeamsColor::AlliesHex : TeamsColor::EnemysHex;
  };
  const bool selfKill = killer.UserId() == victim.UserId();
  // Names are shortened only when an assistant makes it three in one line.
  const size_t longest = assistant ? kLongestOfThree : std::u32string::npos;
  // A self-kill is tested first, so it keeps its own wording even if an assistant is passed.
  const LocalizationKey what = selfKill    ? "feed.selfKill"
                               : assistant ? "feed.destroyedTogether"
                                           : "feed.destroyed";
  // The line reads killer, assistant after a plus sign if there is one, what happened in smaller
  // type, then the victim. A self-kill ends before the victim, who is already named as the killer.
  AddKillFeedLine(
      fmt::format("{}{} <size=30>{}</size>{}", Colored(colorOf(&killer), NameOf(killer, longest)),
                  Colored(colorOf(assistant), assistant ? " + " + NameOf(*assistant, longest) : ""),
                  what.GetLocalized(),
                  selfKill ? "" : " " + Colored(colorOf(&victim), NameOf(victim, longest))));
}

void GameHud::BattleLogJoinedLeft(TankController& tank, bool joined) {
  const LocalizationKey what = joined ? "feed.joined" : "feed.left";
  // The name stays white in both cases; the wording carries the colour, that of allies for joining
  // and that of enemies for leaving.
  AddKillFeedLine(fmt::format(
      "{} <size=30>{}</size>", Colored("ffffff", NameOf(tank)),
      Colored(joined ? TeamsColor::AlliesHex : TeamsColor::EnemysHex, what.GetLocalized())));
}

void GameHud::AddKillFeedLine(std::string line) {
  // Set again for each line, because _isRespwan can change between two of them.
  _killFeed->SetShortened(_isRespwan);
  _killFeed->AddLine(std::move(line));
}

void GameHud::ShowKillFeed() { _killFeed->SetActive(true); }
void GameHud::HideKillFeed() { _killFeed->SetActive(false); }

void GameHud::ShowAccolade(KillAccolades accolade, int score, std::string_view message, int kills) {
  _accoladesManager->ShowAccolade(accolade, score, message, kills);
}

void GameHud::ShowAccoladeRoutine(KillAccolades accolade, int score, std::string_view message,
                                  int delayTime) {
  // Copies the message before the routine starts, since the caller's text may be gone when the
  // delay ends. The delay is in seconds, and the accolade is later shown with a kill count of 0.
  Start(ShowWhenOpen(this, accolade, score, std::string(message), delayTime));
}

void GameHud::DisableAccolade() { _accoladesManager->SetEnabled(false); }
void GameHud::EnableAccolade() { _accoladesManager->SetEnabled(true); }
void GameHud::PlayPickUpItemSound() { Audio().PlayPickUpItem(); }
