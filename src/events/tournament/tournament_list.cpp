/*
 * Builds one cell for each tournament and keeps the cells and the detail panel in step with the
 * player's profile. `OnStart` makes the cells first, because the first choice, the refreshes and a
 * waiting jump all work on `_items`. A change of choice goes through `Select`, which marks the
 * cell, scrolls to it and hands its id to the panel. Profile events and the panel's own action
 * come back as refreshes that read the records again.
 */
#include "events/tournament/tournament_list.h"

#include "app/catalogue.h"
#include "app/menus/follow_profile.h"
#include "app/requests/tournaments.h"
#include "core/utils/scene_objects.h"
#include "data/competitions/tournament_data.h"
#include "engine/canvas/rect_transform.h"
#include "engine/world/component_class.h"
#include "events/tournament/tournament_item.h"
#include "events/tournament/tournament_panel.h"
#include "metagame/records/competition/tournament.h"
#include "profile/local_profile.h"
#include "ui/widgets/scrolling/scroll_glides.h"

REGISTER_COMPONENT(TournamentList)
    .Operation("ShowMedal", &TournamentList::ShowMedal)
    .Operation("SetSelectTournament", &TournamentList::SetSelectTournament);

void TournamentList::OnStart() {
  for (const Def<TournamentData>& tournament : App::Tournaments()) {
    TournamentItem& item = Utils::InstantiateListItem(*_itemTemplate, *_content);
    item.Setup(tournament);
    item.EventItemSelected.Bind(this, &TournamentList::Select);
    _items.emplace_back(&item);
  }
  if (_tournamentPanel)
    _tournamentPanel->EventTournamentAction.Bind(this, &TournamentList::TournamentAction);
  // There is no first choice only if there are no tournaments.
  if (TournamentItem* first = FirstChoice()) Select(*first);
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.TournamentsUpdated.Bind(this, &TournamentList::RefreshItems);
    profile.MedalsChanged.Bind(this, &TournamentList::RefreshItems);
    RefreshItems();
  });
  // If the player has left a battle early, the server counts it only now.
  App::UpdateTournaments();
  // Comes after the first choice, so that a jump asked for before the start replaces it.
  if (waitStarJumpIndex >= 0) JumpToBtnIndex(waitStarJumpIndex);
}

// The tournament from whose battle the player has returned. Otherwise the highest one whose reward
// can be collected or that the player has entered.
TournamentItem* TournamentList::FirstChoice() const {
  if (TournamentItem* fought = ItemOf(Tournaments::LastFought())) return fought;
  TournamentItem* best = nullptr;
  std::pair<bool, int> bestRank;
  for (const auto& item : _items) {
    const auto* record = Tournaments::RecordOf(IdOf(item->Data()));
    if (!record) continue;
    // Pairs compare the flag first and the tier second: a waiting end in tier 2 gives (true, 2)
    // and beats a record without one in tier 5, (false, 5). On equal ranks the later cell is
    // taken.
    const std::pair rank(record->pendingAcknowledgeEnd, item->Data()->Tier());
    if (!best || rank >= bestRank) std::tie(best, bestRank) = std::pair(item.Get(), rank);
  }
  // Without any record the first cell is chosen; an empty list gives null.
  return best || _items.empty() ? best : _items.front().Get();
}

TournamentItem* TournamentList::ItemOf(UniqueId tournament) const {
  const auto found =
      std::ranges::find(_items, tournament, [](const auto& item) { return IdOf(item->Data()); });
  return found == _items.end() ? nullptr : found->Get();
}

void TournamentList::OnEnabled() {
  if (!App::UserProfile().Tournaments()) App::UpdateTournaments();
  RefreshItems();
}

void TournamentList::Select(TournamentItem& item) {
  // Every cell is told, so that the one chosen before loses its mark.
  for (const auto& each : _items) each->SetSelected(each.Get() == &item);
  _currentSelectedItem = &item;
  _scroll->Object().GetOrAddComponent<ScrollAnimator>().AnimateTo(RectOf(item), 0.4f);
  if (!_tournamentPanel) return;
  _tournamentPanel->Setup(IdOf(item.Data()));
}

void TournamentList::TournamentAction(UniqueId tournament) {
  if (TournamentItem* item = ItemOf(tournament)) item->Refresh();
}

void TournamentList::RefreshItems() {
  // A hidden list skips the work; `OnEnabled` calls this again when it is shown.
  if (!ActiveInHierarchy()) return;
  for (const auto& item : _items) item->Refresh();
  // The cells don't update the panel, so it is set up again for the same choice.
  if (_currentSelectedItem && _tournamentPanel)
    _tournamentPanel->Setup(IdOf(_currentSelectedItem->Data()));
}

void TournamentList::JumpToBtnIndex(int index) {
  // The index can't be checked before the cells exist, so it is kept for `OnStart`.
  if (_items.empty()) {
    waitStarJumpIndex = index;
    return;
  }
  if (index < 0 || index >= std::ssize(_items)) return;
  waitStarJumpIndex = -1;
  Select(*_items[index]);
}

bool TournamentList::HasMedel(const TournamentItem& item) {
  return Tournaments::HasMedalOf(item.Data());
}

void TournamentList::SetSelectTournament() {
  int next = -1;
  for (int i = 0; i < std::ssize(_items); ++i) {
    // The medal is checked before the tier: with tiers 1, 2 and 3 and only the first medal won,
    // the result is the cell of tier 2. If all are won, `next` stays -1 and the choice is kept.
    if (!HasMedel(*_items[i]) &&
        (next < 0 || _items[i]->Data()->Tier() < _items[next]->Data()->Tier()))
      next = i;
  }
  if (next >= 0) JumpToBtnIndex(next);
}
