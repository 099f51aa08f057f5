/*
 * Fills the panel of the synchronised battles from the running war and takes the player into the
 * lobby of the next one. HasBattles is the gate: a caller must find it true before it calls
 * Refresh, which reads the war and its end date without checking them. MembersInLobby tests the
 * gate itself and joins the lobby's players with the clan's contributions. OpenLobby is static and
 * passes itself on as the action to repeat after a question or an error, so it checks everything
 * again on each run.
 */
#include "social/clans/war/sync_battle_invitation.h"

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/popups/alert_popup_window.h"
#include "data/catalogue.h"
#include "data/clans/clan_war_data.h"
#include "data/modes/mode_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/level_select/level_select_controller.h"
#include "match/search/download_map_handler.h"
#include "match/start_battle_controller.h"
#include "metagame/records/clans/clan_war.h"
#include "profile/local_profile.h"
#include "social/clans/clan_state.h"
#include "social/clans/war/strips/clan_war_sync_battle_bar.h"
#include "social/clans/war/war_facts.h"
#include "social/teams/lobby/leave_group.h"
#include "social/teams/lobby/sync_battle_lobby.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(SyncBattleInvitation);

using HandlerResponses::Clans::ClanWarContribution;

namespace {

using ResultType = ClanWarSyncBattleCell::ResultType;

// The server writes a letter for each battle. Those to come are empty.
std::vector<ResultType> ResultsOf(const HandlerResponses::Clans::ClanWarResult& war) {
  // Each 'W' is a victory and each other letter a defeat. The resize then fixes the length: with
  // "WL" and a maximum of 3 the bar gets WIN, LOSS, EMPTY. Letters beyond the maximum would be cut
  // off.
  std::vector<ResultType> results;
  if (war.syncBattle) {
    for (const char letter : war.syncBattle->results)
      results.push_back(letter == 'W' ? ResultType::WIN : ResultType::LOSS);
  }
  results.resize(App::ClanWarData().SyncBattleMaxBattles(), ResultType::EMPTY);
  return results;
}

}  // namespace

// The role is Fights only when a war with an end date is running and the clan's contributions list
// the player, so whoever has passed this test can dereference both.
bool SyncBattleInvitation::HasBattles() { return App::RoleInClanWar() == App::ClanWarRole::Fights; }

std::vector<ClanWarContribution> SyncBattleInvitation::MembersInLobby() {
  std::vector<ClanWarContribution> waiting;
  if (!HasBattles()) return waiting;
  const auto& battle = App::ClanWar()->syncBattle;
  if (!battle || !battle->lobby) return waiting;
  const auto& members = App::ClanWarContributionsDict().Find(App::ClanWar()->clanId)->contributions;
  // Going through the lobby and not through the members keeps the order of joining. A player whom
  // the contributions don't list is left out, so the result can be shorter than the count that
  // Refresh shows.
  for (const auto& player : battle->lobby->players) {
    const auto member = std::ranges::find(members, player.publicId, &ClanWarContribution::publicId);
    if (member != members.end()) waiting.push_back(*member);
  }
  return waiting;
}

void SyncBattleInvitation::Wire(Wiring& w) {
  w.Click(_lobbyButton, &SyncBattleInvitation::OpenLobby);
}

bool SyncBattleInvitation::Refresh() {
  const auto& war = *App::ClanWar();
  const ClanWarData& rules = App::ClanWarData();
  const bool isOpen =
      rules.AllowsSyncBattle(war.ClanBattleCount(), *war.endDate - App::ServerTime());
  const size_t waiting =
      war.syncBattle && war.syncBattle->lobby ? war.syncBattle->lobby->players.size() : 0;
  _bonus->SetText(_bonusKey.GetLocalized(rules.SyncBattleWinBonusPercentage()));
  _results->Setup(ResultsOf(war));
  _waiting->SetActive(isOpen && waiting > 0);
  _waitingCount->SetText(fmt::to_string(waiting));
  _lobbyButton->SetActive(isOpen);
  _over->SetActive(!isOpen);
  return isOpen;
}

void SyncBattleInvitation::OpenLobby() {
  ui::Sounds().PlayBattleButtonSound();
  const User::LocalProfile& player = App::UserProfile();
  const Def<ModeData> mode = Catalogue::Current().Find<ModeData>("ClanBattle");
  // A true answer from either question ends this attempt, and the second is not asked after a true
  // first. Both get OpenLobby, so that a later run starts again with all checks.
  if (!mode || App::AskToLeaveParty(OpenLobby) || App::AskToLeaveTeam(OpenLobby)) return;
  if (App::Get<StartBattleController>().IsSearching())
    return IDownloadMapHandler::Open(mode->GameMode());
  if (player.HasDebt()) return LevelSelectController::ShowDebtPopup();
  if (!player.HasEnoughEnergy(mode->EnergyCost())) return LevelSelectController::ShowOutOfEnergy();
  // The error window needs its action before the lobby opens, so that it belongs to this mode if
  // starting fails.
  Windows::ServerErrorWindow->SetOnStartBattleAction(OpenLobby);
  App::ScreenManager()->ShowScreen(Screens::SyncBattleLobby);
}
