/*
 * Fills a horizontal list with the normal championships and keeps one of them selected: the one in
 * the middle while the list can scroll, or the one chosen last when the whole row fits. Clicks and
 * arrows go through JumpToCell, which scrolls if needed and then has UpdateSelection switch the
 * cells. Joining runs in stages: a check for a tank of the tier, the question, a check of the
 * balance, then the request to the championship manager. The manager's events come back here to
 * report the entry and to reload the list.
 */
#include "events/championship/sign_up/championship_subscription_list.h"

#include "app/services.h"
#include "app/session.h"
#include "commerce/orders/purchase.h"
#include "core/analytics/events/commerce/payments.h"
#include "core/analytics/events/competition.h"
#include "core/text/amount_texts.h"
#include "engine/canvas/rect_transform.h"
#include "engine/canvas/scrolling/scroll_view.h"
#include "engine/world/component_class.h"
#include "events/championship/sign_up/championship_subscription_cell.h"
#include "events/championship/sign_up/sign_up_question.h"
#include "garage/bottom_bar/garage_botton_bar.h"
#include "profile/local_profile.h"
#include "ui/popups/popup.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ChampionshipSubscriptionScrollerController);

void ChampionshipSubscriptionScrollerController::Wire(Wiring& w) {
  using Self = ChampionshipSubscriptionScrollerController;
  w.Click(_leftButton, &Self::SwipeLeft);
  w.Click(_rightButton, &Self::SwipeRight);
  w.On(_scroller->Scrolled, [this](ListView&, Vector2, float position) {
    if (AllFit()) return;
    // Entries stay in the map after their cell has left the screen, hence the checks before the
    // cell is resized.
    for (const auto& [index, cell] : _championshipCells)
      if (cell && cell->IsShown()) cell->UpdateCell(position);
  });
  w.On(_scroller->Snapped, [this] { UpdateSelection(); });
}

void ChampionshipSubscriptionScrollerController::OnStart() {
  _scroller->horizontal = true;
  // This works before SetSource, because the number of cells comes from the manager and not from
  // the list.
  ShowPaddings();
  App::ChampionshipManager().PlayerSignedUpInChampionship.Bind(
      this, &ChampionshipSubscriptionScrollerController::PlayerSignedUpInChampionship);
  App::ChampionshipManager().ChampionshipsRefreshed.Bind(
      this, &ChampionshipSubscriptionScrollerController::Reload);
  _scroller->SetSource(this);
  Start(ShowHighestTier());
}

// Waits until the list has measured its cells.
Routine ChampionshipSubscriptionScrollerController::ShowHighestTier() {
  // JumpToCell ignores an index beyond the list's own cell count, so the jump has to come after
  // the reload, with a frame in between.
  co_await NextFrame{};
  Reload();
  co_await NextFrame{};
  JumpToHighestTier();
  UpdateSelection();
}

// The map is empty until GetCellView has run, so the first load is left to ShowHighestTier. Later
// openings reload, as the championships may have changed in the meantime.
void ChampionshipSubscriptionScrollerController::OnEnabled() {
  if (!_championshipCells.empty()) Reload();
}

// With a spacing of 20, three cells of 380 take 3 * 380 + 2 * 20 = 1180. The max keeps an empty
// list at 0 instead of minus one spacing.
float ChampionshipSubscriptionScrollerController::WidthOf(int cells) const {
  return static_cast<float>(cells * _cellSize) +
         _scroller->spacing * static_cast<float>(std::max(cells - 1, 0));
}

bool ChampionshipSubscriptionScrollerController::AllFit() {
  return WidthOf(GetNumberOfCells(*_scroller)) <= RectOf(_scroller).Size().x;
}

// Adds space beside the cells, so that all of them are centred together if they fit. Otherwise the
// first and the last cell can be scrolled to the middle.
void ChampionshipSubscriptionScrollerController::ShowPaddings() {
  const bool allFit = AllFit();
  _scroller->snapping = !allFit;
  _leftButton->SetActive(!allFit);
  _rightButton->SetActive(!allFit);
  if (!_dynamicPadding) return;
  // In a view 1600 wide with a spacing of 20, three cells of 380 leave 1600 - 1180 = 420, so 210
  // on both sides. If the row doesn't fit, the room is counted for a single cell: 1600 - 380 =
  // 1220, so 610. The centre of the first cell is then at 610 + 190 = 800, the middle of the view.
  // A negative rest becomes 0.
  const float rest =
      RectOf(_scroller).Size().x - WidthOf(allFit ? GetNumberOfCells(*_scroller) : 1);
  _scroller->padding.left = _scroller->padding.right =
      static_cast<float>(std::max(static_cast<int>(rest), 0) / 2);
}

void ChampionshipSubscriptionScrollerController::Reload() {
  ShowPaddings();
  _scroller->ReloadKeepingPosition();
}

int ChampionshipSubscriptionScrollerController::GetNumberOfCells(ListView&) {
  return static_cast<int>(App::ChampionshipManager().NormalChampionships().size());
}

ListCell* ChampionshipSubscriptionScrollerController::GetCellView(ListView& list, int dataIndex,
                                                                  int) {
  const auto championships = App::ChampionshipManager().NormalChampionships();
  // The manager's list is read afresh here and may be shorter than when the cells were counted.
  if (dataIndex >= std::ssize(championships)) return nullptr;
  ChampionshipSubscriptionCellView* cell = list.GetCell(_cell);
  cell->Setup(championships[dataIndex], dataIndex, static_cast<float>(_cellSize), list.Position(),
              list.spacing);
  cell->JoinNowButtonClicked.Bind(
      this, &ChampionshipSubscriptionScrollerController::SignUpOnChampionship);
  // A cell can be set up more than once. Without the removal, one click would run the handlers of
  // earlier set-ups too.
  cell->OnClickEvent.RemoveAll(this);
  cell->OnClickEvent.Bind(this, [this](int index) { JumpToCell(index); });
  _championshipCells[dataIndex] = cell;
  dataIndex == GetSelectedCellIndex() ? cell->Select() : cell->Deselect();
  return cell;
}

// Returns -1 if the list has no cells. Callers can pass this on, or a neighbour of it, because
// JumpToCell checks the range.
int ChampionshipSubscriptionScrollerController::GetSelectedCellIndex() {
  const int count = _scroller->NumberOfCells();
  if (count == 0) return -1;
  // Nothing scrolls in this case, so the choice is remembered instead. It is capped, because the
  // list may have shrunk since: choice 4 of three cells gives 2.
  if (AllFit()) return std::min(_chosen, count - 1);
  // The selected cell is the first one whose position lies beyond this point of the view. If there
  // is none, it is the last cell.
  const float middle = _scroller->Position() + _scroller->ViewportSize() * _scroller->snapOffset;
  for (int index = 0; index < count; ++index)
    if (middle < _scroller->PositionOf(index, true)) return index;
  return count - 1;
}

void ChampionshipSubscriptionScrollerController::UpdateSelection() {
  const int selected = GetSelectedCellIndex();
  for (const auto& [index, cell] : _championshipCells) {
    // Old entries are not erased, so a cell that was set up for index 0 and later for index 4 is
    // found under both. Its own index tells which entry counts; otherwise the stale one could undo
    // the selection.
    if (!cell || !cell->IsShown() || cell->CellIndex() != index) continue;
    index == selected ? cell->Select() : cell->Deselect();
  }
}

void ChampionshipSubscriptionScrollerController::JumpToHighestTier() {
  // Relies on the championships being in the order of their tiers, starting with tier 1: a best
  // tank of tier 5 leads to index 4. Tier 1 needs no jump, as the list begins there.
  if (const int tier = App::UserProfile().MaxTankTier(); tier > 1) JumpToCell(tier - 1, true);
}

void ChampionshipSubscriptionScrollerController::JumpToCell(int index, bool immediately) {
  // This also stops the arrows at both ends, where they ask for index -1 or for the cell count.
  if (index < 0 || index >= _scroller->NumberOfCells()) return;
  // Stored even when the list scrolls, so that the choice still holds if a reload leaves a row
  // that fits.
  _chosen = index;
  if (AllFit()) return UpdateSelection();
  // Offsets of 0.5 put the middle of the cell on the middle of the view. The selection changes
  // when the jump is done.
  _scroller->JumpTo(index, {.scrollerOffset = 0.5f,
                            .cellOffset = 0.5f,
                            .ease = immediately ? Ease::Immediate : Ease::Linear,
                            .time = immediately ? 0 : 0.1f,
                            .done = [this] { UpdateSelection(); }});
}

void ChampionshipSubscriptionScrollerController::SwipeLeft() {
  JumpToCell(GetSelectedCellIndex() - 1);
}

void ChampionshipSubscriptionScrollerController::SwipeRight() {
  JumpToCell(GetSelectedCellIndex() + 1);
}

void ChampionshipSubscriptionScrollerController::ReportEntry(const ChampionshipData& championship,
                                                             bool success, const char* reason,
                                                             UniqueId bracket) const {
  Analytics::EnteredChampionship(championship.id, championship.Name(), championship.tier,
                                 championship.EntryCost(), championship.EntryCurrency(), success,
                                 reason, championship.round1.numberOfPlayers, bracket,
                                 App::UserProfile().MaxTankTier());
}

void ChampionshipSubscriptionScrollerController::NpHasTankOfTierTip(int tier) {
  PopUp::Build()
      .WithOk(_noTankOfTierTitleKey, _noTankOfTierContentKey.GetLocalized(tier),
              _noTankOfTierButtonKey.GetLocalized(),
              [] {
                if (const auto bar = ui::Find<GarageBottonBar>()) bar->ShowTankStore();
              })
      .Show();
}

void ChampionshipSubscriptionScrollerController::SignUpOnChampionship(
    const ChampionshipPtr& championship) {
  // The tank is checked before the question, so a player without one gets the tip and is not asked
  // about the price.
  if (!App::UserProfile().HasTankOfTier(championship->tier)) {
    ReportEntry(*championship, false, "Player do not have tank of the selected tier");
    return NpHasTankOfTierTip(championship->tier);
  }
  const LocalizationKey& question =
      championship->EntryCurrency() == Currency::Hard ? _checkJoinForGemsKey : _checkJoinContentKey;
  // The question can outlive this widget. The Ref turns null in that case and the answer does
  // nothing, while the captured pointer keeps the championship alive.
  AskToSignUp(
      championship, _checkJoinTitleKey.GetLocalized(),
      question.GetLocalized(Format("{0:N0}", championship->EntryCost()), championship->tier),
      MINUTES_TO_ALERT, [self = Ref(this), championship] {
        if (self) self->DoSignUp(championship);
      });
}

void ChampionshipSubscriptionScrollerController::DoSignUp(const ChampionshipPtr& championship) {
  const Currency currency = championship->EntryCurrency();
  const int price = championship->EntryCost();
  const User::LocalProfile& player = App::UserProfile();
  // The balance is compared after the player has confirmed, since it may have changed while the
  // question was open. A balance equal to the price is enough.
  if ((currency == Currency::Hard ? player.HardCurrency() : player.SoftCurrency()) < price) {
    ReportEntry(*championship, false, "Not enough currency");
    return App::ShowShortage(currency, price, "ChampionshipSubscriptionScroller");
  }
  Analytics::ChangeCurrencyAnalytics(currency, -price, "EnterChampionship");
  // Success is not reported here but in PlayerSignedUpInChampionship, when the manager raises its
  // event.
  App::ChampionshipManager().SignUpPlayerInChampionship(championship);
}

// The details come from the manager's current entry, not from the id in the event. Without an
// entry nothing is reported.
void ChampionshipSubscriptionScrollerController::PlayerSignedUpInChampionship(UniqueId) {
  if (const auto entry = App::ChampionshipManager().ChampionshipEntry())
    ReportEntry(*entry->championship, true, " ", entry->Id);
}
