/*
 * Loads a clan's wars into a list, but only once the list is visible. Load notes the clan and sets
 * _waits; OnEnabled starts the request while that flag stands.
 */
#include "social/clans/war/history/clan_war_list.h"

#include "app/requests/clans.h"
#include "engine/world/component_class.h"
#include "social/clans/war/history/clan_war_cell_view.h"
#include "ui/kit/list_status.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ClanWarList);

void ClanWarList::Wire(Wiring& w) {
  w.On(_status->RetryTapped, [this] { Load(_clanId); });
}

void ClanWarList::OnCreated() {
  _wars.Bind(_clanWarHistoryScroller, _clanWarCellView, &ClanWarCellView::Show);
}

void ClanWarList::Load(UniqueId clanId) {
  _clanId = clanId;
  // Stopped before the list is cleared, so a late answer for the previous clan cannot fill it.
  _fetchHistoryRoutine.Stop();
  _wars.SetRowsFromStart({});
  _status->Hide();
  _waits = !clanId.IsEmpty();
  if (ActiveInHierarchy()) OnEnabled();
}

void ClanWarList::OnEnabled() {
  if (!_waits) return;
  _fetchHistoryRoutine.Stop();
  _fetchHistoryRoutine = Start(Fetch());
}

Routine ClanWarList::Fetch() {
  _status->ShowWaiting();
  const auto answer = (co_await App::GetLastClanWarsResults(_clanId))->ResultOr(nullptr);
  // Cleared on failure too, so after that only another Load, such as the retry, asks again.
  _waits = false;
  if (!answer) co_return _status->ShowFailed();
  _wars.SetRowsFromStart(answer->clanWarBattles);
  answer->clanWarBattles.empty() ? _status->ShowEmpty("clanWar.noWars", "swords") : _status->Hide();
}
