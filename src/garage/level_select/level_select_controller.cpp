/*
 * Runs the page before a battle as a state machine around `_current`, which decides the visible
 * panels, the energy cost and the championship restrictions. Showing the page picks a mode if
 * there is none, then Refresh corrects it against the championship sign-up, Select sets up its
 * panels, and Refresh(true) fills the loadout. Profile and event callbacks mostly end in
 * RefreshIfShown, so they take the same path while the page is visible. The level list reports its
 * selection back through LevelSelect, which keeps it in `_playMode` for the energy cost and the
 * party. The two prepare flags mark that a competition's banner has been left for the battle
 * preparation, and they must be cleared when the page is really left.
 */
#include "garage/level_select/level_select_controller.h"

#include "app/menus/follow_profile.h"
#include "app/services.h"
#include "app/session.h"
#include "app/sync/profile_sync.h"
#include "commerce/store/store.h"
#include "data/catalogue.h"
#include "data/competitions/tournament_data.h"
#include "data/modes/mode_data.h"
#include "data/modes/playing_modes.h"
#include "data/tokens/commander_modifier.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "events/bounty_war/bounty_war_results.h"
#include "events/bounty_war/double_battle_switch.h"
#include "events/championship/championship_content.h"
#include "events/championship/championship_data.h"
#include "events/championship/rankings/championship_ranking_list.h"
#include "events/championship/screen/championship_banned_cards.h"
#include "events/championship/screen/championship_battles_bar.h"
#include "events/championship/screen/championship_progress_banner.h"
#include "events/championship/sign_up/championship_subscription_popup_window.h"
#include "events/integral_war/integral_war_manager.h"
#include "events/pve/commander_replica_manager.h"
#include "events/tournament/tournament_button.h"
#include "events/tournament/tournament_list.h"
#include "events/tournament/tournament_panel.h"
#include "garage/commanders/commander_manager.h"
#include "garage/inventory/loadout/loadout_slots.h"
#include "garage/level_select/level_list_window.h"
#include "garage/toasts/game_events_controller.h"
#include "garage/top_bar/top_bar.h"
#include "garage/troop/tank_status_info.h"
#include "metagame/records/parties/friendly_party.h"
#include "metagame/records/parties/team_party.h"
#include "profile/local_profile.h"
#include "social/chat/battle_invites_message_controller.h"
#include "social/teams/lobby/team_lobby_controller.h"
#include "social/teams/lobby/team_lobby_window.h"
#include "social/teams/team_content.h"
#include "ui/screen_manager.h"
#include "ui/screens/comes_back.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(LevelSelectController);

namespace {

constexpr int kDeckSlots = 4, kAmmoSlots = 3;

}  // namespace

// The list sizes fix how many slots exist. OnCreated later numbers them by position, so the four
// deck cards get slots 0 to 3 and the three ammo cards 0 to 2.
void LevelSelectController::Defaults() {
  tankInfos.resize(User::Profile::EquippedTanksCount);
  _equipCardItems.resize(kDeckSlots);
  _equipAmmoCardItems.resize(kAmmoSlots);
  _equipVipAmmoTips.resize(kAmmoSlots);
  _squadSlots.resize(BattleInvitesMessageController::kMembersOfParty);
  _squadItems.resize(2);
}

void LevelSelectController::Wire(Wiring& w) {
  using Self = LevelSelectController;
  w.Click(_singleBattleButton, &Self::StartBattle);
  w.Click(_squadBattleButton, &Self::StartPartyBattle);
  w.Click(_readySquadButton, &Self::StartMemberPartyBattle);
  w.Click(_tournamentButton, [this] { _tournamentPanel->ButtonPressed(); });
  WireSquads(w);
  w.Click(_championship.battleButton,
          [this] { _championshipContent->StartChampionshipBattle(true); });
  w.Click(_bountyWar.battleButton,
          [this] { _championshipContent->StartBountyWarChampionshipBattle(true); });
  w.Control("RetryRules", &Self::OpenChampionshipResetRecordRuleTipWindow);
  w.Control("AddAttempts", [this] {
    // One control serves both modes that have attempts. The second branch stands for PveBattle,
    // since ShowPanels shows the attempts only in these two modes.
    _current == Mode::IntegralWar ? IntegralWarCountAdd() : CommanderWarCountAdd();
  });
  for (const auto& [button, key] : {std::pair(_commanderTierTipButton, "levelSelect.tierTip"),
                                    std::pair(_commanderRankTipButton, "levelSelect.rankTip")}) {
    w.Click(button, [tip = LocalizationKey(key)] {
      App::GameEventsController().PlainTextPrompt(tip.GetLocalized());
    });
  }

  for (const auto& card : _equipCardItems) w.On(card->EventCardSelected, &Self::QuickEquipPressed);
  for (const auto& ammo : _equipAmmoCardItems)
    w.On(ammo->EventAmmoSelected, &Self::QuickEquipAmmoPressed);
  w.Click(_tankButton, &Self::ShowQuickTankPopup);
  w.Control("Store", &Self::OpenStore);
  w.Click(_decorateButton, &Self::OpenQuickDronePopup);
  w.Click(_commanderObj, &Self::OpenQuickCommanderPopup);
  w.Control("PowerUpsHelp", [this] { ShowExplanation("cards"); });
  w.Control("AmmoHelp", [this] { ShowExplanation("ammo"); });
  w.Control("DoubleBattleRules", [] { BountyWar::ExplainDoubleBattle(); });
  w.StartsHidden(_modePanel, _clickMask, _tutorialMask, _competitionPage, _lightEffects);
}

void LevelSelectController::OnCreated() {
  Window::OnCreated();
  for (int slot = 0; const auto& tank : tankInfos) tank->slot = slot++;
  for (int slot = 0; const auto& card : _equipCardItems) card->slot = slot++;
  for (int slot = 0; const auto& ammo : _equipAmmoCardItems) ammo->slot = slot++;
  HideVipAmmoTips();
  ClosePowerUpsTips();

  using Self = LevelSelectController;
  // These sources can fire while the page is hidden, so they are bound to the guarded
  // RefreshIfShown. Show makes up for what was skipped by calling Refresh itself.
  App::EquippedTankCallBack().Bind(this, &Self::RefreshIfShown);
  App::Store().OrderFinished.Bind(this, &Self::RefreshIfShown);
  App::ChampionshipManager().ChampionshipEntryRefreshed.Bind(this, &Self::RefreshIfShown);
  App::ChampionshipManager().ChampionshipsRefreshed.Bind(this, &Self::RefreshIfShown);
  App::ChampionshipManager().PlayerSignedUpInChampionship.Bind(this, &Self::RefreshIfShown);
  App::IntegralWarManager().BuyBattleCountScueess.Bind(this, &Self::RefreshIntegralWarData);
  App::IntegralWarManager().RefreshPlayerData.Bind(this, &Self::RefreshIntegralWarData);
  for (Event<>* changed : {&App::CommanderReplicaManager().CommanderReplicaBuyTimesEvent,
                           &App::CommanderReplicaManager().CommanderReplicaUpadePveInfo})
    changed->Bind(this, &Self::RefreshCommanderWarData);
  App::CommanderManager().TankCommanderStateRefreshed.Bind(this, &Self::RefreshIfShown);
  FollowInvitations();
  App::FollowProfile(this, [this](User::LocalProfile& profile) { RegisterEvents(profile); });
}

void LevelSelectController::RegisterEvents(User::LocalProfile& profile) {
  // A party change has two handlers. This one runs even while the page is hidden, whereas the
  // RefreshIfShown bound below does nothing then.
  profile.CurrentPartyChanged.Bind(this, &LevelSelectController::FollowParty);
  for (Event<>* changed : {&profile.CurrentPartyChanged, &profile.CurrentTeamChanged,
                           &profile.ClanChanged, &profile.ChestsTutorialDoneChanged,
                           &profile.EquippedTankChanged, &profile.EquippedPowerUpSlotChanged})
    changed->Bind(this, &LevelSelectController::RefreshIfShown);
  profile.AmmoChanged.Bind(this, [this] { RefreshIfShown(); });
  profile.CurrentPartyModeChanged.Bind(this, &LevelSelectController::CurrentPartyModeChanged);
  profile.BountyWarItemExpired.Bind(this, [this] {
    if (_current == Mode::BountyWar) RefreshBountyWarTankInfos();
  });
  profile.DisboardVipAmmoAction.Bind(this, [this](int slot) {
    if (ActiveInHierarchy()) CheckDisboardVipAmmoSlotTips(slot);
  });
  // The bindings only report later changes, so the page is brought up to date with this profile
  // once by hand.
  RefreshIfShown();
}

// The order matters: SelectTab must replace None before Refresh runs, because Refresh skips
// Select, and with it all panels, while there is no mode.
void LevelSelectController::Show() {
  Window::Show();
  ClickMaskActive(false);
  if (const auto& commanders = App::UserProfile().CommanderModifier())
    commanders->CheckUnlock4thSlot();
  SelectTab();
  FollowParty();
  SwitchActiceTank();
  Refresh();
  // The test asks whether a slot was noted, not for its value, so slot 0 counts as well.
  if (const auto slot = _needShowDisboardVipAmmoSlotTips) CheckDisboardVipAmmoSlotTips(*slot);
}

void LevelSelectController::Dismiss() {
  // The clean-up comes before the base class dismisses the window, and is skipped if the window is
  // inactive or already on its way out, so a second call doesn't repeat it.
  if (ActiveInHierarchy() && !Dismissing()) OnHidden();
  Window::Dismiss();
}

void LevelSelectController::OnHidden() {
  ClickMaskActive(false);
  // Passing false lets go of the troop's and the deck's slots; the Refresh in Show fills them
  // again.
  Refresh(false);
  HideVipAmmoTips();
  ClosePowerUpsTips();
  // The player comes back from the pages above this one to go on preparing his battle.
  const auto* screens = GameScreen::ScreenManager::Instance();
  const bool isCovered = screens && !screens->IsActiveScreen(Screens::LevelSelection) &&
                         ui::ComesBack(Screens::LevelSelection);
  // A competition that is merely covered keeps its mode and prepare flag, so the player returns to
  // the same step. Without a screen manager the page counts as left, and the full reset below
  // runs.
  if (isCovered && (_current == Mode::Championship || _current == Mode::BountyWar)) return;
  ChampionshipBattlePrepare = BountyWarChampionshipBattlePrepare = false;
  // Other modes survive until the next opening, but a team page needs a team, and a bounty war
  // goes back to None so that SelectTab chooses afresh. A championship stays selected, yet starts
  // at its banner again because its flag is now false.
  if (_current == Mode::Team && !App::UserProfile().HasTeam()) SetCurrent(Mode::Single);
  if (_current == Mode::BountyWar) SetCurrent(Mode::None);
}

void LevelSelectController::SelectTab() {
  // A mode that was set before the page opened wins. Only None is replaced, by the mode of the
  // awake menu screen, or by Single if that is no competition or there is no screen manager.
  if (_current != Mode::None) return;
  using enum GameScreen::MenusScreen;
  const auto* screens = GameScreen::ScreenManager::Instance();
  const GameScreen::MenusScreen awake = screens ? screens->AwakeScreen() : Garage;
  SetCurrent(awake == ChampionshipScreen ? Mode::Championship
             : awake == BountyWarScreen  ? Mode::BountyWar
             : awake == TournamentScreen ? Mode::Tournament
                                         : Mode::Single);
  if (const Ref<TopBar> bar = ui::Find<TopBar>()) bar->SetNameOrTitleContent();
}

// Changes of mode should go through here: the restrictions are switched on for Championship and
// off for every other mode, so writing `_current` directly would leave them out of step.
void LevelSelectController::SetCurrent(Mode mode) {
  _current = mode;
  ApplyChampionshipRestrictions(mode == Mode::Championship);
}

bool LevelSelectController::IsPreparing() const {
  return (_current == Mode::BountyWar && BountyWarChampionshipBattlePrepare) ||
         (_current == Mode::Championship && ChampionshipBattlePrepare);
}

// A hidden screen is refreshed when it is shown.
void LevelSelectController::RefreshIfShown() {
  // During dismissal a refresh would fill the slots again that OnHidden has just let go of.
  if (ActiveInHierarchy() && !Dismissing() && _current != Mode::None) Refresh();
}

// The sign-up state can change while the page is open. Losing it turns Championship into Single,
// and gaining it turns SignUpChampionship into Championship, before any panel is chosen.
void LevelSelectController::Refresh() {
  const bool isSigned = App::ChampionshipManager().IsPlayerSigned();
  if (_current == Mode::Championship && !isSigned) {
    SetCurrent(Mode::Single);
    // If the flag stayed set, a later sign-up would count as preparing at once and skip the
    // banner.
    ChampionshipBattlePrepare = false;
    if (const Ref<TopBar> bar = ui::Find<TopBar>()) bar->SetNameOrTitleContent();
  }
  if (_current == Mode::SignUpChampionship && isSigned) SetCurrent(Mode::Championship);
  // While the player prepares a competition battle, the panels stay as they are and just the
  // loadout below is refreshed.
  if (_current != Mode::None && !IsPreparing()) Select(_current);
  Refresh(true);
  OpenPowerUpsTips();
}

// Can be called again for the mode that is already current; that is how Refresh redraws the page.
// The mode is set first, because ShowPanels and ShowEnergyCost read `_current`.
void LevelSelectController::Select(Mode mode) {
  SetCurrent(mode);
  SetLegionModePanelActive(mode == Mode::Squad);
  ShowPanels();
  _levelListWindow->RefreshItems(mode == Mode::Squad);
  // Needed even after RefreshItems, which calls back into LevelSelect only if the selection
  // changes. Going from Single to Tournament, for example, can keep the selection but changes the
  // cost.
  ShowEnergyCost();
  if (TeamContent* team = _teamPanel.Find()) team->Reset();
  // Stopping first keeps repeated selections from running the routine twice, and ends it when
  // another mode is chosen.
  Stop("Squads");
  if (mode == Mode::Squad && ActiveInHierarchy()) Start("Squads", UpdateSquads());
  Stop("LeaveTeam");
  if (mode == Mode::Team) {
    if (!App::UserProfile().HasTeam() && ActiveInHierarchy())
      Start("LeaveTeam", LeaveTeamScreenTask());
    _teamPanel->Refresh();
  }
  // The redraw below uses the data at hand. RefreshPlayerData is bound to the same redraw for data
  // that comes in later.
  if (mode == Mode::IntegralWar) App::IntegralWarManager().GetGetIntegralWarData();
  RefreshIntegralWarData();
  RefreshCommanderWarData();
}

// Sets every panel on each call, so nothing of the previous mode has to be undone elsewhere. Later
// lines override earlier ones: a locked tournament's button, for instance, is switched on with its
// panel and hidden again near the end.
void LevelSelectController::ShowPanels() {
  using enum Mode;
  const auto show = [this](const auto& part, std::initializer_list<Mode> modes) {
    const bool shown = std::ranges::count(modes, _current) > 0;
    // Some parts have a SetActive of their own, others only point to an object that has one; the
    // choice is made at compile time for each type.
    if constexpr (requires { part.SetActive(shown); })
      part.SetActive(shown);
    else
      part->SetActive(shown);
  };
  // Called for its side effect: the panel gets its button before the list is switched on.
  if (_current == Tournament) tournamentList();
  show(_levelListWindow, {Single, IntegralWar, PveBattle});
  show(_tournamentList, {Tournament});
  show(_tournamentPanel, {Tournament});
  show(_tournamentButton, {Tournament});
  show(_squadPanel, {Squad});
  show(_teamPanel, {Team});
  show(_teamButtonRoom, {Team});
  show(_singleBattleButton, {Single, IntegralWar, PveBattle});
  show(_attemptsContent, {IntegralWar, PveBattle});
  show(_commanderrigthPanel, {PveBattle});
  show(_signUpChampionshipPanel, {SignUpChampionship});
  show(_championshipBanner, {Championship});
  show(_championshipContent, {Championship});
  show(_bountyWarBanner, {BountyWar});
  show(_bountyWarRanking, {BountyWar});
  show(_championship.panel, {Championship});
  show(_championship.battleButton, {Championship});
  show(_bountyWar.panel, {BountyWar});
  show(_bountyWarBoubleTipPanel, {BountyWar});
  show(_bountyWar.battleButton, {BountyWar});
  // These are hidden in every mode, Squad included, so none is left over from an earlier state of
  // the squad.
  for (const auto& button :
       {_squadBattleButton, _readySquadButton, _createSquadButton, _leaveSquadBattleButton})
    button->SetActive(false);
  _waitsForLeader->SetActive(false);
  // A bounty war lends its tanks, so there is nothing to change.
  _tankButton->SetActive(_current != BountyWar);
  _bountywardStoreButtonIcon->SetActive(_current == BountyWar);
  _storeButtonIcon->SetActive(_current != BountyWar);
  _shopText->SetActive(_current != BountyWar);
  const auto war = App::ChampionshipManager().BountyWarChampionship();
  _bountyWarBoubleButtonPanel->SetActive(war && war->modeDouble);
  _singleBattleButton->SetInteractable(true);
  const bool isCompetition =
      _current == SignUpChampionship || _current == Championship || _current == BountyWar;
  // IsPreparing is never true for SignUpChampionship, so that mode hides the preparation in any
  // case.
  ShowPreparation(!isCompetition || IsPreparing());
  // If the tournament is locked, this hides its button.
  if (_current == Tournament) _tournamentPanel->Refresh();
  ShowLocks();
}

void LevelSelectController::ShowPreparation(bool shown) {
  _preparation->SetActive(shown);
  // Sign-up has a panel of its own, so there both the preparation and the competition page are
  // hidden.
  _competitionPage->SetActive(!shown && _current != Mode::SignUpChampionship);
}

void LevelSelectController::FlashStoreButton() {
  constexpr float kSeconds = 3;
  _lightEffects->SetActive(true);
  Log::Info("<color=#ff0000>赏金赛首次战备提示激活</color>");
  Invoke("StoreLights", kSeconds, [this] {
    _lightEffects->SetActive(false);
    Log::Info("<color=#ff0000>赏金赛首次战备提示关闭</color>");
  });
}

// Shows the team lobby when the player is no longer in a team. It waits while a search or its error
// window is open, because these also clear the team and must stay.
Routine LevelSelectController::LeaveTeamScreenTask() {
  GameScreen::ScreenManager& screens = *App::ScreenManager();
  // Keeps the window from being closed while Select, which starts this routine, is still setting
  // it up.
  co_await NextFrame{};
  // The team isn't checked again here. If the player joins one while the page is active,
  // CurrentTeamChanged leads through RefreshIfShown to Select, which stops this routine.
  co_await WaitUntil([&] {
    return App::Get<TeamLobbyController>().KnowsOwnTeam() && screens.CanDismiss() &&
           screens.IsOnTop(this);
  });
  screens.Close(this);
  screens.ShowScreen(Screens::TeamLobbyScreen);
}

void LevelSelectController::LevelSelect(PlayingModePtr playMode) {
  // Stored first, since ShowEnergyCost reads it. Null is allowed and means that no mode is
  // selected.
  _playMode = std::move(playMode);
  ShowEnergyCost();
  SendPartyMap();
}

// Starts from the selected mode and lets the current page override it. A mode that costs 5 shows
// "-5"; a cost of 0, free energy or no mode at all hides the display.
void LevelSelectController::ShowEnergyCost() {
  using enum Mode;
  const User::LocalProfile& player = App::UserProfile();
  Def<ModeData> mode = _playMode ? _playMode->ModeData : nullptr;
  if (_current == Tournament) mode = TournamentMode();
  // Without a team there is no CurrentTeam to read, so the selected mode stays in place.
  if (_current == Team && player.HasTeam())
    mode = Catalogue::Current().modes.Get(player.CurrentTeam()->modeId);
  // Competitions cost no energy.
  if (_current == SignUpChampionship || _current == Championship || _current == BountyWar)
    mode = {};
  _energyCostContent->SetActive(mode && mode->EnergyCost() > 0 && !player.HasFreeEnergy());
  if (mode) _energyCost->SetText(fmt::format("-{}", mode->EnergyCost()));
}

void LevelSelectController::SetLegionModePanelActive(bool active) {
  _modePanel->SetActive(active);
  _personalcombatFreeCombatPanel->SetActive(!active);
}

void LevelSelectController::OnFrame() {
  ShowEnergyCost();  // VIP and unlimited energy begin and end while the page is open.
  // The battle buttons and the timer depend on the running clock, so they are set up anew in each
  // frame, but only for the two competitions that have them.
  if (_current == Mode::BountyWar) SetupBountyWarChampionshipBattleButton();
  if (_current == Mode::Championship) SetupChampionshipBattleButton();
  if (_current == Mode::BountyWar || _current == Mode::Championship) UpdateTimer();
}

LevelListWindow& LevelSelectController::LevelListWindow() const { return *_levelListWindow; }
TeamContent& LevelSelectController::TeamPanel() const { return *_teamPanel; }
ChampionshipContent& LevelSelectController::ChampionshipContent() const {
  return *_championshipContent;
}
// The list needs the panel's button as soon as it is built.
TournamentList& LevelSelectController::tournamentList() const {
  _tournamentPanel->SetButton(_tournamentButton);
  return *_tournamentList;
}
bool LevelSelectController::TeamPanelActive() const {
  // Asks the place that holds the panel, not the panel itself.
  return _teamPanel.place->ActiveInHierarchy();
}
// Covers Single, IntegralWar and PveBattle through the level list, and Squad through its own
// panel.
bool LevelSelectController::IsGameModesActive() const {
  return _levelListWindow->ActiveInHierarchy() || _squadPanel->ActiveInHierarchy();
}
bool LevelSelectController::IsTournamentsActive() const {
  return _tournamentPanel.place->ActiveInHierarchy();
}
UniqueId LevelSelectController::GetCurrentTournament() const {
  return _tournamentPanel->GetCurrentTournament();
}
LevelSelectController::PlayingModePtr LevelSelectController::SelectedPlayingMode() const {
  return _levelListWindow->Selected();
}

Def<ModeData> LevelSelectController::TournamentMode() const {
  // The panel is asked for its tournament only while it is visible; otherwise the empty mode makes
  // ShowEnergyCost hide the cost.
  return IsTournamentsActive() ? Tournaments::ModeOf(GetCurrentTournament()) : nullptr;
}
