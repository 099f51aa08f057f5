/*
 * Shows the clan's members in three rankings, by wars, missions and helps, one at a time under
 * tabs. While the panel is enabled it requests the rankings every 60 seconds and keeps the last
 * answer, which holds the lists for all three tabs, so that switching tabs needs no request.
 * ShowActive draws the tabs and the chosen list from that answer. CheckFixedCell then decides
 * whether the player's own row must be repeated outside the list, and runs again on each scroll.
 */
#include "social/clans/rankings/clan_rankings_panel.h"

#include "app/session.h"
#include "data/clans/player_clan_data.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/local_profile.h"
#include "social/clans/clan_help_manager.h"
#include "social/clans/rankings/clan_ranking_cell.h"
#include "ui/garage_audio.h"
#include "ui/kit/list_status.h"
#include "ui/texts/player_text.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ClanRankingTab);
REGISTER_COMPONENT(ClanRankingsPanel);

namespace {

constexpr float kSecondsBetweenLoads = 60;

// Ties a tab to its texts and, through a pointer to a member, to its list in the answer. The order
// of kKinds must match that of _rankingTabs, as both are read with the same index.
struct RankingKind {
  std::string_view key;
  const char *label, *current, *last;
  std::vector<HandlerResponses::ClanRankingEntry> HandlerResponses::ClanRankings::*entries;
};

constexpr RankingKind kKinds[] = {
    {ClanRankingsPanel::WARS_KEY, "clanRankings.wars", "clanRankings.thisWar",
     "clanRankings.lastWars", &HandlerResponses::ClanRankings::clanWar},
    {ClanRankingsPanel::MISSIONS_KEY, "clanRankings.missions", "clanRankings.thisRound",
     "clanRankings.lastRounds", &HandlerResponses::ClanRankings::clanMission},
    {ClanRankingsPanel::HELPS_KEY, "clanRankings.helps", "clanRankings.thisWeek",
     "clanRankings.lastWeeks", &HandlerResponses::ClanRankings::clanHelps}};

}  // namespace

void ClanRankingTab::ActivateRaw() {
  TabObject::ActivateRaw();
  for (const Ref<Text>& text : {_subtitle, _playerName}) text->SetColor(_onTextColor);
}

void ClanRankingTab::DeactivateRaw() {
  TabObject::DeactivateRaw();
  for (const Ref<Text>& text : {_subtitle, _playerName}) text->SetColor(_offTextColor);
}

void ClanRankingTab::SetTopPlayer(const HandlerResponses::ClanRankingEntry* entry) {
  // The first entry may still have a score of 0, for instance when nobody has done anything yet.
  // Then there is no leader to name, just as with a null entry.
  const bool shown = entry && entry->scoreCurrent >= 1;
  _subtitle->SetActive(shown);
  _playerName->SetActive(shown);
  if (shown) _playerName->SetText(Utils::EscapeTags(entry->name));
}

ZRV::Modules::BasicEnabledRemoteConfig ClanRankingsPanel::GetConfig() {
  return ZRV::Modules::RemoteConfig::Get<ZRV::Modules::BasicEnabledRemoteConfig>("ClanRankings");
}

void ClanRankingsPanel::Wire(Wiring& w) {
  w.StartsHidden(_currentPlayerCell);
  w.On(_loadingPanel->RetryTapped, [this] { LoadRankings(); });
}

void ClanRankingsPanel::OnCreated() {
  for (size_t i = 0; i < _rankingTabs.size(); ++i) {
    // The key given to the tab is the one that ShowActive compares with _activeKey to find the
    // open ranking.
    _rankingTabs[i]->Setup(std::string(kKinds[i].key), kKinds[i].label, nullptr);
    _rankingTabs[i]->SetTopPlayer(nullptr);
    _rankingTabs[i]->RegisterOnClickCallback([this](const std::string& key) { ShowRanking(key); });
  }
  // A row counts from the top of the list, and does not lead to a profile.
  _data.Bind(_scroller, _cellTemplate, [](ClanRankingCell& cell, const Entry& entry, int index) {
    cell.Setup(index + 1, entry, false);
  });
  _scroller->Scrolled.Bind(this, [this] { CheckFixedCell(); });
}

void ClanRankingsPanel::OnEnabled() {
  // Index 2 is the ranking of helps in kKinds, which makes sense only while the clan help feature
  // is on.
  _rankingTabs[2]->SetActive(App::ClanHelpManager().IsFeatureEnabled());
  ShowActive(true);
  // The first load starts without delay. The name must be the same as in OnDisabled, or the
  // repetition would not be cancelled.
  InvokeRepeating("Load", 0, kSecondsBetweenLoads, [this] { LoadRankings(); });
}

void ClanRankingsPanel::OnDisabled() { CancelInvoke("Load"); }

// Without an answer, what was there stays.
void ClanRankingsPanel::LoadRankings() {
  if (!GetConfig().Enabled || !App::UserProfile().HasClan()) return;
  // Waiting and failure are shown only until a first answer exists. Later reloads run unnoticed
  // behind the rows already on screen.
  if (!_rankings) _loadingPanel->ShowWaiting();
  App::GetMetagameHandlerClient()
      .GetClanRankings(App::UserProfile().PlayerClan()->Clan->publicId)
      ->OnFinished(this, [this](auto& request) {
        const auto answer = request.ResultOr(nullptr);
        if (!answer) {
          if (!_rankings) _loadingPanel->ShowFailed();
          return;
        }
        // Must be read before the answer is stored, since _rankings is set from then on. Only the
        // first answer puts the list at its start; later ones leave the player where he has
        // scrolled.
        const bool isFirst = !_rankings;
        _rankings = *answer;
        ShowActive(isFirst);
      });
}

void ClanRankingsPanel::ShowRanking(const std::string& key) {
  ui::Sounds().PlayTabsAndJoinButtons();
  // The exchange stores the new key and returns the old one. Tapping the open tab gives two equal
  // keys, so the list is redrawn without jumping to its start.
  const bool isOther = std::exchange(_activeKey, key) != key;
  ShowActive(isOther);
}

void ClanRankingsPanel::ShowActive(bool fromStart) {
  for (size_t i = 0; i < _rankingTabs.size(); ++i) {
    const RankingKind& kind = kKinds[i];
    const bool isActive = kind.key == _activeKey;
    isActive ? _rankingTabs[i]->ActivateRaw() : _rankingTabs[i]->DeactivateRaw();
    // Before the first answer only the on and off states of the tabs are drawn, and the waiting or
    // failed status stays as it is.
    if (!_rankings) continue;
    const std::vector<Entry>& entries = (*_rankings).*kind.entries;
    _rankingTabs[i]->SetTopPlayer(entries.empty() ? nullptr : &entries[0]);
    if (!isActive) continue;
    _headerCurrent->SetText(LocalizationKey(kind.current).GetLocalized());
    _headerLast->SetText(LocalizationKey(kind.last).GetLocalized(std::string(NUM_LAST_EVENTS)));
    fromStart ? _data.SetRowsFromStart(entries) : _data.SetRows(entries);
    entries.empty() ? _loadingPanel->ShowEmpty("leaderboards.none", "podium")
                    : _loadingPanel->Hide();
  }
  CheckFixedCell();
}

// The player's own row stays in view while it lies below the visible part.
void ClanRankingsPanel::CheckFixedCell() {
  const auto& rows = _data.Rows();
  const auto own = std::ranges::find(rows, App::UserProfile().PublicId(), &Entry::publicId);
  // If the player is not in the rows, the index equals their number, and the check against the end
  // keeps *own from being read. A negative LastVisible() also hides the cell. With row 5 as the
  // last visible, an own index of 8 shows the cell with place 9, while an index of 2 does not,
  // even if it has scrolled out at the top.
  const int index = static_cast<int>(own - rows.begin());
  const bool isBelow =
      own != rows.end() && _scroller->LastVisible() >= 0 && index > _scroller->LastVisible();
  _currentPlayerCell->SetActive(isBelow);
  if (isBelow) _currentPlayerCell->Setup(index + 1, *own, false);
}
