/*
 * Presents one player's matches of the running round and leads the local player through buying a
 * retry of his worst one. Open fills the instance for the wanted kind and puts it on screen; Setup
 * then draws everything from the entry that the manager holds at that moment, and runs again on
 * each refresh while the window is active. A retry passes from the price check through one or two
 * confirmations to a routine that hands the battle to the level select screen and closes the
 * window. The kind, the profile and the retry flag stored by Setup steer all these steps.
 */
#include "events/championship/rankings/championship_battle_ranking_window.h"

#include <numeric>

#include "app/services.h"
#include "app/session.h"
#include "commerce/orders/purchase.h"
#include "commerce/store/store.h"
#include "core/analytics/events/competition.h"
#include "core/text/amount_texts.h"
#include "data/catalogue.h"
#include "data/modes/mode_data.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "events/bounty_war/double_battle_switch.h"
#include "events/championship/championship_content.h"
#include "events/championship/rankings/championship_player_view.h"
#include "events/championship/rankings/championship_scorecard_cell.h"
#include "garage/level_select/level_select_controller.h"
#include "profile/local_profile.h"
#include "social/profiles/profile_entries.h"
#include "ui/kit/marks.h"
#include "ui/kit/price_button.h"
#include "ui/popups/popup.h"
#include "ui/screen_manager.h"
#include "ui/texts/localized_texts_common.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ChampionshipBattleRankingWindow);

namespace {

constexpr char kAlertSource[] = "ChampionshipBattleRankingWindow";

UniqueId LocalPlayer() { return App::UserProfile().PublicId(); }

// Lets callers sum and measure a missing list as an empty one. The empty list is static because a
// reference to it is returned.
const std::vector<int>& ListOr(const std::vector<int>* list) {
  static const std::vector<int> kNone;
  return list ? *list : kNone;
}

// Used for analytics only; an empty id results if no mode in the catalogue is a bounty war.
UniqueId BountyWarModeId() {
  for (const Def<ModeData>& mode : Catalogue::Current().modes) {
    if (mode->GameMode() == TankNetwork::GameMode::BountyWarMatch) return IdOf(mode);
  }
  return {};
}

}  // namespace

void ChampionshipBattleRankingWindow::Open(UniqueId publicId, bool tryAgainActive,
                                           bool isBountyWar) {
  const Ref<ChampionshipBattleRankingWindow> window =
      isBountyWar ? Ref(BountyWarBattleRankingPopup.Get())
                  : ui::Get<ChampionshipBattleRankingWindow>();
  window->Setup(publicId, tryAgainActive, isBountyWar);
  App::ScreenManager()->AppendWindow(window);
}

// The index counts from 0. A missing entry gives -1 as well, so callers can't tell it from a round
// with matches left.
int ChampionshipBattleRankingWindow::GetResetIndex(bool isBountyWar) {
  const auto entry =
      App::ChampionshipManager().Entry(isBountyWar ? Kind::BountyWar : Kind::Championship);
  return entry ? entry->WorstMatch(LocalPlayer()) : -1;
}

void ChampionshipBattleRankingWindow::Wire(Wiring& w) {
  w.Click(_hcCost,
          [this] { _isBountyWar ? TryAgainBountyWarWorstBattle() : TryAgainWorstBattle(); });
  w.Control("Profile", &ChampionshipBattleRankingWindow::OpenProfileWindow);
  w.StartsHidden(_loadingImage, _qualifiedBg);
}

void ChampionshipBattleRankingWindow::OnCreated() {
  Window::OnCreated();
  ChampionshipManager& championships = App::ChampionshipManager();
  // Both outcomes of switching the double battle redraw the price, since PriceOfRetry includes the
  // double cost of a bounty war.
  for (Event<>* changed :
       {&championships.SetIsDoubleSuccess, &championships.SetIsDoubleSuccessFailed})
    changed->Bind(this, [this] { ShowPrice(PriceOfRetry()); });
  // Each refresh makes new records.
  championships.ChampionshipEntryRefreshed.Bind(this, [this] {
    // Repeats Setup with its own stored arguments. An inactive window needs no update, as Open
    // calls Setup before showing it.
    if (ActiveInHierarchy()) Setup(_profile, _retryActive, _isBountyWar);
  });
}

std::shared_ptr<ChampionshipEntryData> ChampionshipBattleRankingWindow::ShownEntry() const {
  return App::ChampionshipManager().Entry(ShownKind());
}

bool ChampionshipBattleRankingWindow::IsOwn() const { return _profile == LocalPlayer(); }

// The entry is used without a test unless this is the local player in a bounty war, so check that
// it exists first, as Setup does.
int ChampionshipBattleRankingWindow::Place() const {
  const int place = _isBountyWar && IsOwn()
                        ? App::ChampionshipManager().BountyWarLocalPlayerRanking()
                        : ShownEntry()->GetPlayerPosition(_profile);
  return place == ChampionshipManager::kUnranked ? 0 : place;
}

void ChampionshipBattleRankingWindow::Setup(UniqueId publicId, bool tryAgainActive,
                                            bool isBountyWar) {
  _profile = publicId;
  _isBountyWar = isBountyWar;
  _retryActive = tryAgainActive;
  const auto entry = ShownEntry();
  // The arguments are stored before this return, so a later refresh can fill the window once an
  // entry has arrived.
  if (!entry) return;
  const ChampionshipData& championship = *entry->championship;
  const int place = Place();
  const bool highlight = entry->HasHighlight(place);
  // Last man standing is scored by place, which swaps the kills caption for the score caption. A
  // bounty war keeps the kills caption.
  const bool byPlace = !isBountyWar && championship.IsLastManStanding();
  _player->Setup(App::ChampionshipManager().RankingInfo(ShownKind(), publicId), place);
  _qualifiedBg->SetActive(highlight);
  _scorecardKillsText->SetActive(!byPlace);
  _scorecardScoreText->SetActive(byPlace);

  // A bounty war lends its own cards, so the player's deck does not matter there.
  const bool restricted =
      !isBountyWar && LevelSelectController::ChampionshipRestrictedItemEquipped();
  _tryAgainBar->SetActive(tryAgainActive && !restricted);
  // Exactly one of the two bars shows; UpdateTryAgainButton keeps to the same rule.
  _scorecardBar->SetActive(!_tryAgainBar->ActiveSelf());
  // Run at once so that a round that is already over doesn't show the retry bar until the next
  // frame.
  UpdateTryAgainButton();

  _roundEndsTime->CountTo(entry->round.endDate);
  _roundEndsTime->SetActive(entry->round.Active());
  _tierText->SetText(LocalizationKey("championship.tier").GetLocalized(championship.tier));
  _dayText->SetText(LocalizationKey("championship.day")
                        .GetLocalized(championship.CurrentDay(), championship.TotalDays()));
  const bool isFirst = entry->round.type == ChampionshipRoundType::Round1;
  _roundText->SetText(
      LocalizationKey(isFirst ? "competition.qualifier" : "competition.finals").GetLocalized());
  ShowCells(*entry, highlight);

  const std::vector<int>& scores = ListOr(entry->GetPlayerMatches(publicId));
  const int total = std::accumulate(scores.begin(), scores.end(), 0);
  // True when the player already has the best total possible: with a top rank score of 10 and 5
  // matches, that is 50. The test for an empty list must come first, because taking the maximum of
  // an empty range is undefined.
  _fullMark = byPlace && !championship.rankScore.empty() &&
              total >= std::ranges::max(championship.rankScore) * entry->round.numberOfMatches;
  _doubleBattle->SetActive(isBountyWar);
  ShowPrice(PriceOfRetry());
}

void ChampionshipBattleRankingWindow::ShowCells(const ChampionshipEntryData& entry,
                                                bool highlight) {
  // Kills count in a bounty war and scores in a championship; the total and the worst match's
  // value below come from the same list.
  const std::vector<int>& values = ListOr(_isBountyWar ? entry.GetPlayerMatchesKills(_profile)
                                                       : entry.GetPlayerMatches(_profile));
  const std::vector<bool> doubles = entry.playerMatchesDoubles.ValueOr(_profile);
  // The list of doubles may be shorter than the list of matches; a match beyond its end counts as
  // a single one.
  const auto isDouble = [&](int match) { return match < std::ssize(doubles) && doubles[match]; };
  // Empties the member before destroying the cells, so it never refers to destroyed ones. They go
  // at once, before the new cells join the same container.
  for (const auto& cell : std::exchange(_scorecardCells, {})) cell->Object().DestroyNow();
  int total = 0;
  // One cell for each match of the round: with 5 matches and 3 played, cells 1 to 3 get values and
  // cells 4 and 5 are deactivated.
  for (int match = 0; match < entry.round.numberOfMatches; ++match) {
    ChampionshipScorecardCell& cell = Instantiate(_battlesCellTemplate, _battlesContainer.Get());
    cell.SetActive(true);
    _scorecardCells.emplace_back(&cell);
    cell.ChangeMatch(false, highlight);
    if (match < std::ssize(values)) {
      cell.Setup(match + 1, values[match], false, highlight, -1, isDouble(match));
      total += values[match];
    } else {
      cell.Deactivate(match + 1, false);
    }
  }
  _killsText->SetText(std::to_string(total));

  const int worst = entry.WorstMatch(_profile);
  // Marks the match that a retry would replace, only where the local player can really retry. The
  // index is also the cell's index, because cells were added in match order.
  if (worst >= 0 && entry.round.Active() && _retryActive && IsOwn())
    _scorecardCells[worst]->ChangeMatch(true, highlight);
  // Cells number matches from 1, so a worst index of 2 shows as match 3. With no worst match the
  // index is -1, and the cell gets number 0 and value 0 instead of reading outside the list.
  _tryAgainBattleCell->Setup(worst + 1, worst >= 0 ? values[worst] : 0, true,
                             worst >= 0 && highlight, -1, worst >= 0 && isDouble(worst));
}

// Checked on each frame because the round can end while the window is open, without any event.
void ChampionshipBattleRankingWindow::OnFrame() { UpdateTryAgainButton(); }

// The bar goes when the round ends, and does not come back.
void ChampionshipBattleRankingWindow::UpdateTryAgainButton() {
  // This method can only take the bar away; Setup alone brings it back. Once it is hidden, later
  // frames end here.
  if (!_tryAgainBar->ActiveSelf()) return;
  const auto entry = ShownEntry();
  if (entry && entry->round.Active()) return;
  _tryAgainBar->SetActive(false);
  _scorecardBar->SetActive(true);
}

void ChampionshipBattleRankingWindow::ShowPrice(int price) {
  _hcCost->Show({.currency = Currency::Hard,
                 .amount = price,
                 .caption = LocalizationKey("levelSelect.tryAgain").GetLocalized()});
}

void ChampionshipBattleRankingWindow::TryAgainWorstBattle() {
  const ChampionshipManager& championships = App::ChampionshipManager();
  const int cost = championships.RetryCost();
  // A shortage is logged as a failed purchase and ends the flow before any confirmation.
  if (App::UserProfile().HardCurrency() < cost) {
    Analytics::ChampionshipBuyTryAgain(Currency::Hard, cost, false, "Not enough currency",
                                       championships.PlayerMatchesBurnt());
    return App::ShowShortage(Currency::Hard, cost, kAlertSource);
  }
  // A player with the full mark can't improve his total, so he has to confirm a warning before the
  // purchase question.
  if (!_fullMark) return DoConfirmPurchase(cost);
  const PopUpButtonData goOn{
      .action =
          [self = Ref(this), cost] {
            // The answer may come after the window has gone, so the reference is tested before
            // use.
            if (self) self->DoConfirmPurchase(cost);
          },
      .elements = {PopUpLabel(App::CommonLocalizedTexts().PurchaseConfirmationTitle)}};
  PopUp::Build().WithConfirmation(_fullMarkTitleKey, _fullMarkMessageKey, goOn).Show();
}

// Checks against the price including the double cost and skips the warning, since _fullMark is
// never set for a bounty war.
void ChampionshipBattleRankingWindow::TryAgainBountyWarWorstBattle() {
  const int price = PriceOfRetry();
  if (App::UserProfile().HardCurrency() < price)
    return App::ShowShortage(Currency::Hard, price, kAlertSource);
  DoConfirmPurchase(price);
}

void ChampionshipBattleRankingWindow::DoConfirmPurchase(int cost) {
  const std::string question = LocalizationKey("purchase.fightAgain").GetLocalized();
  App::Store().ConfirmPurchase(question, cost, Currency::Hard, [self = Ref(this), cost] {
    if (self) self->DoTryAgain(cost);
  });
}

void ChampionshipBattleRankingWindow::DoTryAgain(int cost) {
  // Stops a routine that is still waiting, so confirming twice can't start two retries.
  Stop("TryAgain");
  Start("TryAgain", DelayDoTryAgain(cost));
}

// Starts a retry. Its price is paid when the battle begins.
Routine ChampionshipBattleRankingWindow::DelayDoTryAgain(int cost) {
  GameScreen::ScreenManager& screens = *App::ScreenManager();
  // Waits until the confirmation popups have closed.
  co_await WaitUntil([&] { return screens.IsOnTop(this) && screens.CanDismiss(); });
  const ChampionshipManager& championships = App::ChampionshipManager();
  const Ref<LevelSelectController> levels = ui::Get<LevelSelectController>();
  // Copied because the callback below runs apart from this window and must not read its members.
  const bool isWar = _isBountyWar;
  // Counts the retries made before this one: after 2, the restart events report 3.
  const int burnt = championships.MatchesBurnt(ShownKind());
  if (!isWar) {
    Analytics::ChampionshipBuyTryAgain(Currency::Hard, cost, true, "", burnt);
    Analytics::ReStartChampionshipsForCpunt(burnt + 1);
  } else if (const auto war = championships.PlayerBountyWarChampionship()) {
    Analytics::SendReStartBountyRaidThinkingLogEvent(burnt + 1, BountyWarModeId(), war->id, cost);
  }
  // The battle is started by another object, because closing this window ends the routine.
  levels->Invoke("StartRetry", 0, [levels, isWar] {
    if (isWar)
      levels->ChampionshipContent().StartBountyWarChampionshipBattle(false);
    else
      levels->ChampionshipContent().StartChampionshipBattle(false);
  });
  // Must stay last, since closing the window ends this routine.
  screens.Close(this);
}

// In a bounty war, a retry may be a double battle, too.
int ChampionshipBattleRankingWindow::PriceOfRetry() const {
  // A base price of 20 with a double cost of 10 gives 30. A championship, or a missing entry, adds
  // nothing.
  const auto entry = _isBountyWar ? ShownEntry() : nullptr;
  return App::ChampionshipManager().RetryCost(ShownKind()) + (entry ? entry->DoubleCost() : 0);
}

void ChampionshipBattleRankingWindow::OpenProfileWindow() {
  App::ShowProfileOf(_profile, _loadingImage);
}
