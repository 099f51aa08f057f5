// The ways into the level selection, and what the top bar asks of it.
#include "app/services.h"
#include "app/session.h"
#include "data/modes/playing_modes.h"
#include "events/bounty_war/bounty_war_registration_window.h"
#include "events/championship/championship_manager.h"
#include "events/championship/popups/championship_tip_popup.h"
#include "garage/level_select/level_list_window.h"
#include "garage/level_select/level_select_controller.h"
#include "garage/modes/mode_rule_popup.h"
#include "garage/modes/mode_select_window.h"
#include "garage/top_bar/top_bar.h"
#include "match/start_battle_controller.h"
#include "metagame/records/events/pve.h"
#include "profile/local_profile.h"
#include "social/teams/lobby/leave_group.h"
#include "social/teams/team_content.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"

// Returns true when the player has been asked to leave, and the caller must then stop. Agreeing
// runs the same entry again from its start. The party is asked about first, and the question about
// the team is skipped in that case.
bool LevelSelectController::LeavesPartyFirst(void (LevelSelectController::*entry)()) {
  const auto enter = [self = Ref(this), entry] {
    if (self) (self.Get()->*entry)();
  };
  return App::AskToLeaveParty(enter) || App::AskToLeaveTeam(enter);
}

// The two prepare flags are cleared first, because one left over from an earlier visit would make
// HandleBack reopen the screen in place of leaving it.
void LevelSelectController::Enter(Mode mode) {
  ChampionshipBattlePrepare = BountyWarChampionshipBattlePrepare = false;
  ui::Sounds().PlayTabsAndJoinButtons();
  // The mode is set before the refresh and the title, which depend on it.
  Select(mode);
  // The screen may still show the equipment that a bounty war lends.
  if (ActiveInHierarchy()) Refresh(true);
  if (const Ref<TopBar> bar = ui::Find<TopBar>()) bar->SetNameOrTitleContent();
}

void LevelSelectController::OpenSingle(PlayingModePtr mode) {
  // The list takes the mode before the screen is shown; with null it keeps its own selection.
  if (mode) _levelListWindow->OpenSetSelected(std::move(mode));
  App::ScreenManager()->ShowScreen(Screens::LevelSelection);
  BattleSelected();
}

void LevelSelectController::OpenSquads() {
  // Only a team stands in the way, because a squad plays as a party.
  if (App::AskToLeaveTeam(&LevelSelectController::OpenSquads)) return;
  App::ScreenManager()->ShowScreen(Screens::LevelSelection);
  ui::Get<LevelSelectController>()->PartySelected();
}

void LevelSelectController::BattleSelected() {
  if (LeavesPartyFirst(&LevelSelectController::BattleSelected)) return;
  // Changed only after the party question, so a player who stays in the party keeps the old value.
  _canAutomaticallyJoin = true;
  Enter(Mode::Single);
  TryOpenClaimSlotPopup();
}

void LevelSelectController::PartySelected() {
  _canAutomaticallyJoin = false;
  TakeSquadMode();
  Enter(Mode::Squad);
}

void LevelSelectController::TournamentSelected() {
  if (LeavesPartyFirst(&LevelSelectController::TournamentSelected)) return;
  _canAutomaticallyJoin = true;
  Enter(Mode::Tournament);
}

void LevelSelectController::ChampionshipSelected() {
  if (LeavesPartyFirst(&LevelSelectController::ChampionshipSelected)) return;
  // A player who has not signed up gets the page for signing up.
  Enter(App::ChampionshipManager().IsPlayerSigned() ? Mode::Championship
                                                    : Mode::SignUpChampionship);
}

void LevelSelectController::GoToChampionship() {
  App::Get<StartBattleController>().Battle();
  ChampionshipSelected();
}

void LevelSelectController::BountyWarChampionshipSelected() {
  if (LeavesPartyFirst(&LevelSelectController::BountyWarChampionshipSelected)) return;
  // Nothing opens for a player who has not signed up; GoToBountyWar is the way that leads to the
  // registration.
  if (App::ChampionshipManager().IsBountyWarPlayerSigned()) Enter(Mode::BountyWar);
}

void LevelSelectController::GoToBountyWar() {
  if (LeavesPartyFirst(&LevelSelectController::GoToBountyWar)) return;
  const ChampionshipManager& championships = App::ChampionshipManager();
  // A result that is still to be displayed also leads to the registration window, even for a
  // player who has signed up.
  if (!championships.IsBountyWarPlayerSigned() || championships.BountyWarResultDisplay())
    return BountyWarRegistrationWindow::Open();
  App::Get<StartBattleController>().Battle();
  Enter(Mode::BountyWar);
}

void LevelSelectController::IntegralWarSelected() {
  Enter(Mode::IntegralWar);
  TryOpenClaimSlotPopup();
}

void LevelSelectController::CommanderWarSelected(const HandlerResponses::Pve::Stage& stage) {
  // Keeps a copy, so the caller's stage may go away. It must be set before CommanderInfo, which
  // returns early without a stage or outside the commanders' mode.
  stageData = std::make_shared<HandlerResponses::Pve::Stage>(stage);
  Enter(Mode::PveBattle);
  TryOpenClaimSlotPopup();
  CommanderInfo();
}

void LevelSelectController::TeamSelected() { Enter(Mode::Team); }

// If the screen was opened without the mode selection, the mode chosen there is out of date.
ModeEntryPtr LevelSelectController::ShownEntry() const {
  // TopBarTitle, HasRules and ShowRules share this answer, so that title and rules belong to the
  // same entry.
  const Ref<ModeSelectWindow> modes = ui::Get<ModeSelectWindow>();
  const ModeEntryPtr chosen = modes->CurrentSelectedData();
  switch (_current) {
    case Mode::Tournament:
      return modes->GetModeItemData(ModeCardType::Challenge);
    case Mode::SignUpChampionship:
    case Mode::Championship:
      // A chosen entry is kept only if it is a championship; otherwise the battle royale card
      // stands in.
      return chosen && chosen->IsChampionship()
                 ? chosen
                 : modes->GetModeItemData(ModeCardType::ChampionshipBattleRoyale);
    case Mode::Team:
      return modes->GetModeItemData(ModeCardType::TeamMacth);
    case Mode::BountyWar:
      return modes->GetModeItemData(ModeCardType::BountyWar);
    case Mode::Squad:
      return modes->GetModeItemData(ModeCardType::TeamDeathmacth_Squad);
    default:
      // The mode to be played wins over the card last chosen, which serves only while _playMode is
      // empty.
      return _playMode ? modes->GetModeItemData(_playMode->ModeData) : chosen;
  }
}

std::optional<std::string> LevelSelectController::TopBarTitle() {
  const ModeEntryPtr entry = ShownEntry();
  if (!entry) return std::nullopt;
  // The page itself shows the name of the championship.
  return (entry->IsChampionship() ? "championship.title" : entry->ModeNameKey).GetLocalized();
}

std::optional<bool> LevelSelectController::HasRules() {
  // A team has an entry, and so a title, yet offers no rules.
  return ShownEntry() && _current != Mode::Team;
}

void LevelSelectController::ShowRules() {
  // A championship has more rules than its mode.
  if (_current == Mode::SignUpChampionship || _current == Mode::Championship)
    return ui::Get<ChampionshipRulesWindow>()->OpenWindow();
  if (const ModeEntryPtr entry = ShownEntry())
    ModeRulePopup::Open(entry->Rules(false), entry->ModeNameKey.GetLocalized(), entry->ModeData);
}

void LevelSelectController::OnBackKey() {
  if (!HandleBack()) Back();
}

bool LevelSelectController::HandleBack() {
  // The team comes first: one press starts leaving it and does not touch the prepare flags.
  if (App::UserProfile().HasTeam() && TeamPanelActive()) {
    _teamPanel->LeaveTeam();
    return true;
  }
  if (!BountyWarChampionshipBattlePrepare && !ChampionshipBattlePrepare) return false;
  // Cleared before Open, so that the next press does not find the same flag and can leave the
  // screen.
  BountyWarChampionshipBattlePrepare = ChampionshipBattlePrepare = false;
  Open();
  return true;
}
