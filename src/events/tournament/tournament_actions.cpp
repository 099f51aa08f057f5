// What the button of the tournament's panel does.
#include "app/catalogue.h"
#include "app/menu_flags.h"
#include "app/menus/claim.h"
#include "app/overlays.h"
#include "app/requests/tournaments.h"
#include "app/requests/tutorial_records.h"
#include "app/services.h"
#include "commerce/orders/purchase.h"
#include "commerce/popups/alert_popup_window.h"
#include "commerce/store/store.h"
#include "core/analytics/events/commerce/payments.h"
#include "core/analytics/events/competition.h"
#include "data/catalogue.h"
#include "data/competitions/tournament_rules.h"
#include "data/gear/ammo_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/modes/mode_data.h"
#include "data/progress/medal_data.h"
#include "data/tanks/tank_item.h"
#include "events/tournament/tournament_button.h"
#include "events/tournament/tournament_panel.h"
#include "garage/level_select/level_select_controller.h"
#include "garage/quick_equip/quick_equip.h"
#include "garage/rewards/reveal/obtain_item_popup_view.h"
#include "garage/toasts/game_events_controller.h"
#include "match/search/download_map_handler.h"
#include "match/start_battle_controller.h"
#include "profile/local_profile.h"
#include "social/profiles/medal_views.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"

namespace {

using HandlerResponses::UserTournament;
using TournamentRewards = std::shared_ptr<HandlerResponses::TournamentChestRewards>;
using TournamentRecord = std::shared_ptr<UserTournament>;

// Only one claim runs at a time, even for different tournaments.
constexpr char kTournamentClaim[] = "tournament";
// An answer with this text in its error still ends the tournament for the player, but BookReward
// adds nothing and no reward window opens.
constexpr std::string_view kNoReward = "not_enough_wins";

// If the entry was free, the server has changed the date of the last free entry.
void BookEntry(const UserTournament& entered) {
  User::LocalProfile& player = App::UserProfile();
  const Def<TournamentData> tournament = App::Tournaments().Get(entered.tournamentId);
  // Has to be read before UpdateTournament stores the new record. Afterwards both dates would be
  // equal, and a free entry would count as paid.
  const UserTournament* before = Tournaments::RecordOf(entered.tournamentId);
  const bool isFree =
      !before || before->lastFreeTournamentPlayedDate != entered.lastFreeTournamentPlayedDate;
  // A missing record counts as free, so the old record is only read here when there is one. It
  // also holds the count of wins from before this entry, on which the price depends.
  const int price =
      isFree ? 0 : TournamentRules::EntryPrice(*tournament, before->timesWonBeforeFreeEntry);
  // With 100 in hard currency and a price of 20, the local balance becomes 80. A free entry
  // changes no balance and reports no spending.
  if (price > 0) {
    Analytics::ChangeCurrencyAnalytics(Currency::Hard, -price, "BuyEnterTorunamentChance");
    player.SetHardCurrency(player.HardCurrency() - price);
  }
  Analytics::EnteredTournament(tournament, isFree, price);
  player.UpdateTournament(entered);
}

// Returns the medal, if it is new.
Def<MedalData> BookReward(const Def<TournamentData>& tournament,
                          const HandlerResponses::TournamentChestRewards& rewards) {
  User::LocalProfile& player = App::UserProfile();
  UserTournament record;
  // Edits a copy, which is stored only at the end. A tournament without a record starts from a
  // default one.
  if (const UserTournament* held = Tournaments::RecordOf(IdOf(tournament))) record = *held;
  // Cleared whatever the server paid, so a loss is acknowledged in the same way as a win.
  record.pendingAcknowledgeEnd = false;
  Def<MedalData> medal;
  if (!rewards.error.contains(kNoReward)) {
    player.TournamentReward(rewards);
    // The order matters: AddMedal changes the profile, so it must not run before the wins are
    // checked. With 12 wins needed, a record of 11 never reaches it. Its result tells whether the
    // medal is new.
    if (record.currentWins >= tournament->WinsNeeded() &&
        player.AddMedal(IdOf(tournament->Medal())))
      medal = tournament->Medal();
  }
  player.UpdateTournament(record);
  Analytics::TournamentEnded(tournament, record, rewards);
  return medal;
}

// Empty slots count as tier 0: tiers 3, empty and 5 give 5, and an empty list gives 0.
template <class Items>
int TierOfBest(const Items& items) {
  int highest = 0;
  for (const auto& item : items) highest = std::max(highest, item ? item->Tier() : 0);
  return highest;
}

}  // namespace

// Runs the checks that hold for every state, then the one step that fits _state. The server error
// window can call it again as its start-battle action, so everything here must bear repeating.
void TournamentPanel::ButtonPressed() {
  ui::Sounds().PlayBackWithoutAnimation();
  for (const char* step : {"TournamentTutorialSetpSeventh", "TournamentTutorialSetpEighth",
                           "TournamentTutorialSetpNinth"})
    App::RecordTutorialDate(step);
  // The tutorial steps above are recorded even when the panel has no tournament yet.
  if (!_tournamentData) return;
  const User::LocalProfile& player = App::UserProfile();
  // Debt stops every step, collecting rewards included.
  if (player.HasDebt()) return LevelSelectController::ShowDebtPopup();
  for (const auto& tank : player.EquippedTanks()) {
    // A tank of another tier is only logged; the press goes on.
    if (tank && tank->Tier() != _tournamentData->Tier())
      Log::Info("<color=#ff0000>装备了不符合当前资源战场的坦克请更换</color>");
  }
  switch (_state) {
    case TournamentState::Locked:
    // Both states need a tank of the tournament's tier, so both lead to the list of those tanks.
    case TournamentState::RequiredTankNeeded:
      return QuickEquip::ShowTanksOfTier(_tournamentData->Tier());
    case TournamentState::CanEnter:
      return Enter();
    case TournamentState::InTournament:
      return CheckAndFindMatch();
    case TournamentState::RewardCollect:
      return CollectRewards();
  }
}

// Passes the level, the price and the balance in turn before SendEntry. A check that fails ends in
// its own prompt, and nothing is sent.
void TournamentPanel::Enter() {
  // Tanks that require a challenge's medal open this panel, even for players whose level is too low
  // for challenges.
  if (!App::UserProfile().IsPlayerLevelUnlocked(Tournaments::ModeOf(_currentTournament).get()))
    return App::GameEventsController().MissionPrompt(GameEventsController::GameEvents::Challenge);
  const int price = Tournaments::EntryPriceOf(*_tournamentData);
  // A free entry skips the confirmation, as there is nothing to pay.
  if (price == 0) return SendEntry();
  if (App::UserProfile().HardCurrency() < price)
    return App::ShowShortage(Currency::Hard, price, "TournamentPanel");
  // The player may confirm after the panel is gone, so the callback tests its reference before
  // using it.
  const auto enter = [self = Ref(this)] {
    if (self) self->SendEntry();
  };
  App::Store().ConfirmPurchase(
      LocalizationKey("purchase.enter").GetLocalized(_tournamentData->Title()), price,
      Currency::Hard, enter);
}

void TournamentPanel::SendEntry() {
  // Copied so that the request and the event name the same tournament, even if the panel has moved
  // on to another before the answer arrives.
  const UniqueId id = _currentTournament;
  App::Claim<TournamentRecord>(
      this, {.id = kTournamentClaim,
             .button = _challengeButton.Get(),
             .request = [id] { return App::EnterTournament(App::UserProfile().PublicId(), id); },
             .pay = [](const TournamentRecord& entered) { BookEntry(*entered); },
             .reveal =
                 [this, id](const TournamentRecord&) {
                   // Relies on the payment step having stored the new record, from which the panel
                   // leaves its entry state.
                   Refresh();
                   if (_challengeButton) _challengeButton->Highlight();
                   EventTournamentAction.Raise(id);
                 },
             .failed = App::UpdateTournaments});
}

void TournamentPanel::CheckAndFindMatch() {
  const User::LocalProfile& player = App::UserProfile();
  // Compares the best equipped tank with the best of the battle deck: 4 against 5 stops here with
  // a tip, while 5 against 5 goes on.
  if (TierOfBest(player.EquippedTanks()) < TierOfBest(player.BattleDeck()))
    return App::GameEventsController().UnlockTankSlot(_unavailableTip.GetLocalized());
  if (player.CurrentParty()) return App::ShowErrorMessage(_leavePartyKey.GetLocalized());
  // Set before the search starts, so that it is in place if the search fails. It goes back through
  // ButtonPressed, which reads the state and repeats the checks instead of searching blindly.
  Windows::ServerErrorWindow->SetOnStartBattleAction([self = Ref(this)] {
    if (self) self->ButtonPressed();
  });
  FindMatch();
}

// The order of the checks matters: a running search is handled before energy, so a player whose
// energy no longer suffices can still reopen the waiting window.
void TournamentPanel::FindMatch() {
  const Def<ModeData> mode = Tournaments::ModeOf(_currentTournament);
  if (!mode) return Log::Error("The tournament {} has no mode", _currentTournament);
  // A search is running already, because the player has tapped twice or has hidden the waiting
  // window.
  if (App::Get<StartBattleController>().IsSearching())
    return IDownloadMapHandler::Open(mode->GameMode());
  if (!App::UserProfile().HasEnoughEnergy(mode->EnergyCost()))
    return LevelSelectController::ShowOutOfEnergy();
  // Only the download window depends on the waiting window having opened; the search below starts
  // either way.
  if (App::OpenJoinMatchWindow()) IDownloadMapHandler::Open(mode->GameMode());
  App::Get<StartBattleController>().FindTournamentMatchNow(_currentTournament);
}

void TournamentPanel::CollectRewards() {
  // The callbacks keep this copy, so a change of the panel's tournament during the request can't
  // book the reward on another one.
  const Def<TournamentData> tournament = _tournamentData;
  // The payment and the reveal are separate callbacks with their own captures. This shared holder
  // carries the medal from the first to the second, and stays empty if there is no new one.
  const auto medal = std::make_shared<Def<MedalData>>();
  App::Claim<TournamentRewards>(
      this, {.id = kTournamentClaim,
             .button = _challengeButton.Get(),
             .request =
                 [id = IdOf(tournament)] {
                   return App::CollectTournamentRewards(App::UserProfile().PublicId(), id);
                 },
             .pay = [=](const TournamentRewards& won) { *medal = BookReward(tournament, *won); },
             .reveal =
                 [=, this](const TournamentRewards& won) {
                   // Comes before the check for an empty reward, because acknowledging a loss
                   // changes the record too.
                   Refresh();
                   if (won->error.contains(kNoReward)) return;
                   EventTournamentAction.Raise(IdOf(tournament));
                   // Without a new medal the rewards are shown at once. With one, the medal's
                   // window is added first and the rewards follow two frames later.
                   if (!*medal) return ShowRewards(*won);
                   const auto window = ui::Get<MedalRewardWindow>();
                   window->Setup(**medal);
                   App::ScreenManager()->AppendWindow(window);
                   Start(LateShowRewards(won));
                 },
             .failed = App::UpdateTournaments});
}

// The rewards popup covers the medal, which the player sees after closing the popup.
Routine TournamentPanel::LateShowRewards(TournamentRewards rewards) {
  // The rewards come in as a shared pointer by value, which keeps them alive across these waits
  // after the claim's callbacks are gone.
  co_await NextFrame{};
  co_await NextFrame{};
  ShowRewards(*rewards);
}

void TournamentPanel::ShowRewards(const HandlerResponses::TournamentChestRewards& rewards) {
  const auto popup = ui::Get<ObtainItemPopupView>();
  // A reference, so the entries below go straight into the popup's own data.
  ObtainItemData& data = popup->ObtainData;
  data.AddPositive(ItemType::HardCurrency, rewards.hardCurrency);
  data.AddPositive(ItemType::SoftCurrency, rewards.softCurrency);
  data.AddPositive(ItemType::Integral, rewards.score);
  data.AddPositive(ItemType::Technology_Public, rewards.techTreePoints);
  for (const auto& [id, amount] : rewards.cards)
    data.Add(ObtainPowerUpCardData(Catalogue::Current().powerUpCards.Get(id), amount));
  for (const auto& [id, amount] : rewards.ammos)
    data.Add(ObtainAmmoData(Catalogue::Current().ammo.Get(id), amount));
  // Called once, after the last entry, since the popup is filled piece by piece.
  popup->FinishAdd();
}
