// The four battle buttons. Each runs its checks in order; the first that fails tells the player
// why, and ends the attempt.
#include "app/menu_flags.h"
#include "app/requests/parties.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/orders/purchase.h"
#include "commerce/popups/alert_popup_window.h"
#include "commerce/popups/out_of_energy.h"
#include "commerce/subscription/subscription_offer_pop_up.h"
#include "data/catalogue.h"
#include "data/gear/power_up_card_data.h"
#include "data/modes/play_data.h"
#include "data/modes/playing_modes.h"
#include "data/tanks/tank_item.h"
#include "engine/base/scope_exit.h"
#include "engine/canvas/controls/button.h"
#include "events/integral_war/integral_war_manager.h"
#include "events/pve/commander_replica_manager.h"
#include "garage/advisors/improvements_advisor_manager.h"
#include "garage/home/debt.h"
#include "garage/level_select/level_select_controller.h"
#include "garage/toasts/game_events_controller.h"
#include "garage/top_bar/gas_bar.h"
#include "garage/top_bar/top_bar.h"
#include "match/search/download_map_handler.h"
#include "match/start_battle_controller.h"
#include "profile/local_profile.h"
#include "social/teams/lobby/leave_group.h"
#include "social/teams/lobby/team_lobby_controller.h"
#include "social/teams/team_utils.h"
#include "ui/garage_audio.h"
#include "ui/popups/popup.h"
#include "ui/screen_manager.h"

namespace {

constexpr size_t kSmallestParty = 2, kSmallestTeam = 4;

// Each of these returns true when it has refused the battle.
bool RefuseIf(bool refused, const LocalizationKey& toast) {
  if (refused) App::GameEventsController().PlainTextPrompt(toast.GetLocalized());
  return refused;
}

bool RefuseForDebt() {
  if (App::UserProfile().HasDebt()) LevelSelectController::ShowDebtPopup();
  return App::UserProfile().HasDebt();
}

bool RefuseForEnergy(const ModeData& mode) {
  const bool lacking = !App::UserProfile().HasEnoughEnergy(mode.EnergyCost());
  if (lacking) LevelSelectController::ShowOutOfEnergy();
  return lacking;
}

// A locked mode or map leads to the premium screen with an offer in place of a toast, and the
// offer is given the level of the lock.
bool RefuseForLevel(const ILevelUnlockable* lock) {
  if (App::UserProfile().IsPlayerLevelUnlocked(lock)) return false;
  App::ScreenManager()->ShowScreen(Screens::PremiumScreen);
  ui::Get<SubscriptionOfferPopUp>()->Init(SubscriptionOfferPopUp::PopUpType::Maps, "LevelSelect",
                                          lock->UnlockedLevel());
  return true;
}

const MapSceneData* FixedMapOf(const PlayingMode& mode) {
  return mode.PlayData ? mode.PlayData->MapSceneData().get() : nullptr;
}

// A search is running already, because the player has tapped twice or has hidden the waiting
// window. The entry must not be paid again.
bool ResumesSearch(const ModeData& mode) {
  // Opens the map handler again and returns true, so that the caller ends the attempt before any
  // further check or cost.
  if (!App::Get<StartBattleController>().IsSearching()) return false;
  IDownloadMapHandler::Open(mode.GameMode());
  return true;
}

void OpenWaitingWindow(const ModeData& mode) {
  if (App::OpenJoinMatchWindow()) IDownloadMapHandler::Open(mode.GameMode());
}

template <class Items>
int HighestTier(const Items& items) {
  // An empty slot counts as 0, so tiers 3, empty and 5 give 5, and no items at all give 0.
  int highest = 0;
  for (const auto& item : items) highest = std::max(highest, item ? item->Tier() : 0);
  return highest;
}

}  // namespace

void LevelSelectController::ShowDebtPopup() {
  App::ScreenManager()->AppendWindow(ui::Get<DebtPopUpWindow>());
}

void LevelSelectController::ShowOutOfEnergy() {
  ui::Get<OutOfEnergy>()->SetOneBar(false);
  App::ScreenManager()->AppendWindow(ui::Get<OutOfEnergy>());
}

// Leaves the entry with the server error window, whose action repeats it with all its checks. The
// controller may be gone by then, hence the test.
void LevelSelectController::RetryWith(void (LevelSelectController::*entry)()) {
  Windows::ServerErrorWindow->SetOnStartBattleAction([self = Ref(this), entry] {
    if (self) (self.Get()->*entry)();
  });
}

bool LevelSelectController::DeckIsRefused() const {
  const User::LocalProfile& player = App::UserProfile();
  // With no tank equipped the tier is 0 and the comparison is skipped, or any card with a tier
  // would be refused. With a best tank of tier 4, a card of tier 4 passes and one of tier 5 does
  // not.
  const int tankTier = HighestTier(player.EquippedTanks());
  const auto isForbidden = [](const Def<PowerUpCardData>& card) {
    return card && App::CommanderReplicaManager().IsLimit(IdOf(card));
  };
  return RefuseIf(tankTier > 0 && HighestTier(player.BattleDeck()) > tankTier,
                  "levelSelect.cardTooHigh") ||
         RefuseIf(
             _current == Mode::PveBattle && std::ranges::any_of(player.BattleDeck(), isForbidden),
             "levelSelect.cardForbidden");
}

void LevelSelectController::StartBattle() {
  ui::Sounds().PlayBattleButtonSound();
  // The attempt works on this copy, even if _playMode is changed on the way.
  const PlayingModePtr mode = _playMode;
  if (!mode || ResumesSearch(*mode->ModeData) || RefuseForDebt()) return;
  // A squad keeps its party and skips the deck checks. In the other modes the player is asked to
  // leave, and StartBattle is handed over to run again afterwards.
  if (_current != Mode::Squad &&
      (DeckIsRefused() || LeavesPartyFirst(&LevelSelectController::StartBattle)))
    return;
  // Advice ends the attempt before the retry action is set or the power-ups are recorded.
  if (App::Get<ImprovementsAdvisorManager>().AdviseBeforeBattle()) return;
  // The mode's own lock comes before that of its map, and a refusal by the first skips the second,
  // so only one offer opens. RecordPowerUpsNum runs in either case.
  if (!RefuseForLevel(mode->ModeData.get()) && !RefuseForLevel(FixedMapOf(*mode))) {
    RetryWith(&LevelSelectController::StartBattle);
    FindMatch(mode);
  }
  RecordPowerUpsNum();
}

// Does the checks that depend on the mode, then opens the waiting window before the request goes
// out. The order matters: the chosen stage, the window and the last play change only when all
// refusals are past.
void LevelSelectController::FindMatch(const PlayingModePtr& data) {
  const TankNetwork::GameMode mode = data->ModeData->GameMode();
  // On a slow connection, the number of battles may not have arrived yet. The server then checks
  // it.
  const IntegralWarManager& war = App::IntegralWarManager();
  if (mode == TankNetwork::GameMode::IntegralWar && war.IntegralWarUserData() &&
      war.BattleNum() < 1)
    return OfferIntegralWarBattles("levelSelect.noBattlesLeft");
  if (mode == TankNetwork::GameMode::PVEBattle && App::CommanderReplicaManager().pveInfo.times < 1)
    return OfferCommanderWarAttempts("levelSelect.noBattlesLeft");
  if (RefuseForEnergy(*data->ModeData)) return;
  // The player may have looked at other stages after choosing the one that is shown here.
  if (mode == TankNetwork::GameMode::PVEBattle && stageData)
    App::CommanderReplicaManager().ChooseStage(stageData->stageId);
  OpenWaitingWindow(*data->ModeData);
  if (const Ref<TopBar> bar = ui::Find<TopBar>()) bar->GasBar().FakeEnergyChanged(data->ModeData);
  App::UserProfile().SetLastPlay(data.get());
  App::Get<StartBattleController>().OnFindMatch(data);
}

void LevelSelectController::StartPartyBattle() {
  ui::Sounds().PlayBattleButtonSound();
  const User::LocalProfile& player = App::UserProfile();
  const auto party = player.CurrentParty();
  if (!party || !_playMode || ResumesSearch(*_playMode->ModeData)) return;
  if (RefuseIf(party->members.size() < kSmallestParty, "party.tooSmall") || RefuseForDebt()) return;
  const LocalizationKey title = "party.title";
  // The mode is tested for the party, the fixed map for this player only.
  if (!player.IsPartyLevelUnlocked(_playMode->ModeData.get()) ||
      !player.IsPlayerLevelUnlocked(FixedMapOf(*_playMode)))
    return PopUp::Build().WithOk(title, LocalizationKey("party.levelTooLow")).Show();
  if (std::ranges::all_of(party->members, &FriendlyBattleParty::PartyMember::ready))
    return FindPartyMatchNow();
  // Members who are not ready do not block the leader: confirming takes the same step as a party
  // that is ready.
  const PopUpAction startAnyway = [self = Ref(this)] {
    if (self) self->FindPartyMatchNow();
  };
  PopUp::Build().WithConfirmation(title, LocalizationKey("party.notAllReady"), startAnyway).Show();
}

// Runs at once or only after the confirmation, so it tests for a busy party and for energy itself.
// A retry starts from StartPartyBattle and repeats the earlier checks too.
void LevelSelectController::FindPartyMatchNow() {
  RetryWith(&LevelSelectController::StartPartyBattle);
  if (PartyIsBusy() || RefuseForEnergy(*_playMode->ModeData)) return;
  OpenWaitingWindow(*_playMode->ModeData);
  App::Get<StartBattleController>().FindPartyMatchNow();
}

// A member only reports readiness here and does not start a search. Energy is tested before the
// report, so a member who lacks it is not counted as ready.
void LevelSelectController::StartMemberPartyBattle() {
  ui::Sounds().PlayBattleButtonSound();
  if (!_playMode || RefuseForDebt() || RefuseForEnergy(*_playMode->ModeData)) return;
  RetryWith(&LevelSelectController::StartMemberPartyBattle);
  if (!PartyIsBusy() && ActiveInHierarchy()) Start(ReadyOnFriendlyBattleParty());
}

Routine LevelSelectController::ReadyOnFriendlyBattleParty() {
  const auto party = App::UserProfile().CurrentParty();
  // Without a party there is nothing to report, so the parties are fetched again and no request is
  // sent.
  if (!party) co_return App::ReloadParties();
  _readying = true;
  _readySquadButton->SetInteractable(false);
  // Runs however the routine ends from here on, so a failed request does not leave the button
  // locked. The screen may be gone by then, hence the tests.
  const ScopeExit release([self = Ref(this)] {
    if (!self || !self->_readySquadButton) return;
    self->_readying = false;
    self->_readySquadButton->SetInteractable(true);
  });
  const auto ready = co_await App::ReadyOnFriendlyBattleParty(party->party);
  // A reply without a result counts as success, so only a clear refusal fetches the parties again.
  if (!ready->ResultOr(true)) App::ReloadParties();
}

void LevelSelectController::StartTeamBattle() {
  ui::Sounds().PlayBattleButtonSound();
  const auto team = App::UserProfile().CurrentTeam();
  // The mode comes from the team's record, not from _playMode as with the other buttons.
  const Def<ModeData> mode = team ? Catalogue::Current().modes.Get(team->modeId) : nullptr;
  if (!mode || ResumesSearch(*mode) || RefuseForDebt() ||
      RefuseIf(TeamUtils::TierLimit(*team), "team.tankTooHigh") ||
      RefuseIf(TeamUtils::TierDiscontent(*team), "team.noTankOfTier"))
    return;
  // The server has kept a place for a friend. The leader does not want to wait any longer.
  if (team->members.size() < kSmallestTeam)
    App::Get<TeamLobbyController>().Notify(
        TeamUtils::CreatePrepareTipMessage(TeamBattleParty::PrepareType::CLOSE, {}));
  // With three members, the tap sends the CLOSE message and is still refused as too small. A later
  // tap gets past this point once there are four members and all are ready.
  if (RefuseIf(team->members.size() < kSmallestTeam, "team.tooSmall") ||
      RefuseIf(!std::ranges::all_of(team->members, &TeamBattleParty::PartyMember::ready),
               "team.notAllReady"))
    return;
  // Nothing is deducted here: the balance is compared with the price, and a shortage ends the
  // attempt.
  if (App::UserProfile().HardCurrency() < mode->HardCurrency())
    return App::ShowShortage(Currency::Hard, mode->HardCurrency(), "StartTeamBattle");
  RetryWith(&LevelSelectController::StartTeamBattle);
  FindTeamMatchNow(mode);
}

void LevelSelectController::FindTeamMatchNow(const Def<ModeData>& mode) {
  const TeamLobbyController& lobby = App::Get<TeamLobbyController>();
  // While the lobby is still joining or leaving, the tap is dropped without a message.
  if (lobby.Joining() || lobby.Leaving() || RefuseForEnergy(*mode)) return;
  App::UserProfile().TeamBattleTrySwitchToAvailableTank();
  OpenWaitingWindow(*mode);
  App::Get<StartBattleController>().FindTeamMatchNow();
}
