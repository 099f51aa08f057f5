/*
 * Runs the clan search: it fills a list with suggestions, search results or one requested clan,
 * and loads the details of the selected clan beside it. `ShowSuggestedClans` and `Search` end in
 * `ShowClans`, which selects the first row; `ShowLegionInfo` then starts `LoadClan`, whose answer
 * reaches the panel through `ShowClan` and `ShowWaysIn`. `_listTask` holds the work for the list
 * and `_getLegionTask` that for the details, and old work is stopped so that a late answer can't
 * replace newer content. `_currentLegionId` is what the player has selected, while `_clan` is the
 * record that was loaded last and may be null during a load. `SearchLegion(clanId)` has to come
 * before `Show` if the window is to open on that clan.
 */
#include "social/clans/search/legion_search_popup.h"

#include "app/catalogue.h"
#include "app/menus/follow_profile.h"
#include "app/requests/clans.h"
#include "app/session.h"
#include "app/sync/clan_copy.h"
#include "core/analytics/events/clans.h"
#include "data/clans/clan_data.h"
#include "engine/base/strings.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/controls/input_field.h"
#include "engine/canvas/rect_transform.h"
#include "engine/canvas/text/text.h"
#include "engine/canvas/text/unicode.h"
#include "engine/world/component_class.h"
#include "metagame/records/clans/clan_lists.h"
#include "profile/local_profile.h"
#include "social/chat/chat_entry.h"
#include "social/chat/report_abuse_window.h"
#include "social/clans/clan_recruit.h"
#include "social/clans/facts/clan_card.h"
#include "social/clans/facts/clan_members.h"
#include "social/clans/page/clan_pages.h"
#include "social/clans/war/history/legion_window.h"
#include "social/leagues/player_leaderboard_item.h"
#include "social/profiles/profile_entries.h"
#include "ui/garage_audio.h"
#include "ui/kit/list_status.h"
#include "ui/screen_manager.h"
#include "ui/screens/comes_back.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(LegionSearchPopup);

namespace {

// Counted in decoded characters after trimming, not in bytes, so that a name in a non-Latin script
// isn't measured as longer than it looks.
constexpr size_t kShortestTerm = 3;

const ClanPage kSearchPage({.tab = SocialTab::LegionSearch, .window = [] {
                              return Ref<GameScreen::Window>(ClanPageSearch.Get());
                            }});

// Suggestions, search results and a loaded record name their fields differently, so the callers
// pass them one by one and get the same kind of row.
ClanInfo RowOf(UniqueId id, const std::string& name, int members, int type,
               const HandlerResponses::Clans::Metadata& metadata) {
  return {.publicId = id,
          .members = std::to_string(members),
          .name = name,
          .score = std::to_string(metadata.score),
          .badgeInfo = metadata.badgeInfo,
          .minimumRank = metadata.minimumRank,
          .clanType = type};
}

UniqueId OwnClanId() {
  const User::LocalProfile& player = App::UserProfile();
  return player.HasClan() ? player.PlayerClan()->Clan->publicId : UniqueId();
}

bool Lists(const std::vector<PlayerClan::MembershipsMember>& people) {
  return std::ranges::count(people, App::UserProfile().PublicId(),
                            &PlayerClan::MembershipsMember::publicId) > 0;
}

}  // namespace

void LegionSearchPopup::Wire(Wiring& w) {
  w.StartsHidden(_searchTip, _noLegionFound, _legionInfoPanel, _legionInfoLoading, _membersPanel,
                 _rulePopup);
  w.Changed(_searchInput, &LegionSearchPopup::SearchInputFieldValueChanged);
  // Lambdas are used here because `SearchLegion` is overloaded. The submitted text is ignored, as
  // the method reads the input field itself.
  w.On(_searchInput->Submitted, [this](const std::string&) { SearchLegion(); });
  w.Click(_searchBtn, [this] { SearchLegion(); });
  w.On(_searching->RetryTapped, &LegionSearchPopup::Retry);
  w.Click(_joinBtn, &LegionSearchPopup::JoinLegion);
  w.Click(_acceptBtn, [this] { AnswerInvitation(true); });
  w.Click(_declineBtn, [this] { AnswerInvitation(false); });
  w.Click(_membersBtn, &LegionSearchPopup::ShowLegionMembers);
  w.Click(_reportBtn, &LegionSearchPopup::ReportClan);
  w.Click(_ruleBtn, &LegionSearchPopup::OpenRulePopup);
  w.Control("Wars", [this] {
    if (!_currentLegionId.IsEmpty()) ShowClanWarBattles(_currentLegionId);
  });
}

void LegionSearchPopup::OnCreated() {
  Window::OnCreated();
  _clans.Bind(_clanList, _clanCell, [this](ClanItem& cell, const ClanInfo& info) {
    cell.EventItemClicked.Bind(this, &LegionSearchPopup::ShowLegionInfo);
    cell.EventItemClanWarBattlesClicked.Bind(this, &LegionSearchPopup::ShowClanWarBattles);
    cell.SetUp(info);
    // The selection isn't part of the row, so it is worked out again whenever a cell is filled.
    // `ShowLegionInfo` updates the cells that are already on screen.
    cell.SetSelected(info.publicId == _currentLegionId);
  });
  _members.Bind(_memberList, _memberCell,
                [this](PlayerLeaderboardItem& cell, const PlayerLeaderboardInfo& info) {
                  cell.SetUp(info);
                  cell.EventItemClicked.Bind(this, &LegionSearchPopup::OpenProfileWindow);
                });
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.ClanChanged.Bind(this, &LegionSearchPopup::ClanChanged);
    profile.ClanUpdated.Bind(this, &LegionSearchPopup::OnClanUpdated);
    if (!_cameAsMember) ClanChanged();  // A clan may have accepted him while he was offline.
  });
}

void LegionSearchPopup::SearchLegion(UniqueId clanId) {
  // A window that is being dismissed counts as closed, so the clan is remembered for the next
  // showing instead.
  if (Active() && !Dismissing()) return ShowLegionInfo(clanId);
  _designatedLegion = true;
  _currentLegionId = clanId;
}

void LegionSearchPopup::Show() {
  Window::Show();  // Stops the routines of the last showing.
  // Taken and cleared in one step, so that the prepared return is used for one showing.
  const bool isBack = std::exchange(_comesBack, false);
  // A routine that was stopped midway can't clear its own flag. Left set, `_isSearching` would
  // block further searches and `_membersPanelMoveing` would block the members button.
  _isSearching = _membersPanelMoveing = false;
  _cameAsMember = App::UserProfile().HasClan();
  // The list and the panels are still as the player left them, so just the selected clan is loaded
  // again.
  if (isBack) return ShowAgain();
  // A clan set by `SearchLegion` must survive until `ShowSuggestedClans` reads it below.
  if (!_designatedLegion) _currentLegionId = UniqueId::Empty;
  _searchInput->SetText("");
  _searching->Hide();
  for (const auto& part : {_legionInfoPanel, _legionInfoLoading, _noLegionFound, _membersPanel})
    part->SetActive(false);
  _clanContent->SetActive(true);
  SetPanelStatus(MembersPanelStatus::Close);
  _clans.SetRowsFromStart({});
  ShowSuggestedClans();
}

// If a clan accepts the player's application while he is looking at other clans, his new clan is
// opened.
void LegionSearchPopup::ClanChanged() {
  if (Active() && App::UserProfile().HasClan()) App::OpenNewClan();
}

// The clan that he looks at may have invited him, or turned him away.
void LegionSearchPopup::OnClanUpdated() {
  const auto& dealings = App::UserProfile().PlayerClan();
  if (!Active() || !_clan || !dealings || App::UserProfile().HasClan()) return;
  const auto lists = [this](const std::vector<PlayerClanSummary>& clans) {
    return std::ranges::count(clans, _clan->publicId, &PlayerClanSummary::publicId) > 0;
  };
  // Loads the clan again only when the player's record disagrees with what the buttons show. For
  // example, an invitation that has just arrived is in `PendingInvites` while the accept button is
  // still hidden.
  if (lists(dealings->PendingApplications) != _joinResponsePendingMessage->ActiveSelf() ||
      lists(dealings->PendingInvites) != _acceptBtn->ActiveSelf())
    ShowLegionInfo(_clan->publicId);
}

void LegionSearchPopup::Dismiss() {
  if (!ActiveInHierarchy()) {
    // The window is closed for good. `SearchLegion` may already have set the clan for the next
    // time, so that is kept.
    _comesBack = false;
    return;
  }
  // The way back from a clan's wars leads to the clans that were found, and to this one.
  _comesBack = ui::Find<LegionSearchPopup>() == this &&
               ui::ComesBack(Screens::LegionSearchScreen) && !_isSearching &&
               !_membersPanelMoveing && !_clans.Rows().empty() && !_currentLegionId.IsEmpty();
  Window::Dismiss();
  // The next full showing loads new suggestions.
  _suggestedClanInfos.reset();
  _designatedLegion = false;
  _rulePopup->SetActive(false);
}

void LegionSearchPopup::ShowSuggestedClans() {
  // A requested clan takes precedence over the suggestions. `LoadClan` later puts it into the list
  // as the single row.
  if (_designatedLegion) return ShowLegionInfo(_currentLegionId);
  if (_suggestedClanInfos) return ShowClans(*_suggestedClanInfos);
  // The list must exist before the routine starts, because `LoadSuggestions` appends to it. While
  // it exists, another call shows it instead of starting a second load, which is why `Retry`
  // resets it first.
  _suggestedClanInfos.emplace();
  _listTask = Start(LoadSuggestions());
}

void LegionSearchPopup::ShowClans(std::vector<ClanInfo> clans) {
  // Stops the details of a clan from the previous list, which could otherwise appear beside the
  // new rows.
  _getLegionTask.Stop();
  // Has to be empty before `SelectFirst`, which leaves an existing selection alone.
  _currentLegionId = UniqueId::Empty;
  _legionInfoPanel->SetActive(false);
  _legionInfoLoading->SetActive(false);
  _clans.SetRowsFromStart(std::move(clans));
  SelectFirst();
}

// With nothing selected, the first clan shows itself.
void LegionSearchPopup::SelectFirst() {
  if (_currentLegionId.IsEmpty() && !_clans.Rows().empty())
    ShowLegionInfo(_clans.Rows().front().publicId);
}

Routine LegionSearchPopup::LoadSuggestions() {
  constexpr int kFrom = 0, kSize = 10;
  _searching->ShowWaiting();
  const auto answer = (co_await App::GetSuggestedClans(kFrom, kSize))->ResultOr(nullptr);
  _searching->Hide();
  if (!answer) co_return _searching->ShowFailed();
  Analytics::GetClansSuggestion(FromTutorial);
  for (const auto& clan : answer->clans) {
    // A member can open this window too, and his own clan is no suggestion for him.
    if (clan.publicId == OwnClanId()) continue;
    _suggestedClanInfos->push_back(
        RowOf(clan.publicId, clan.name, clan.membershipCount, clan.clanType, clan.metadata));
  }
  SuggestedClans = true;
  if (_suggestedClanInfos->empty()) _searching->ShowEmpty("clans.noneFound", "clan");
  ShowClans(*_suggestedClanInfos);
}

// Tries again when the suggestions, or the clan that the window should show, could not be loaded.
void LegionSearchPopup::Retry() {
  _searching->Hide();
  _suggestedClanInfos.reset();
  // If a requested clan failed to load, `_currentLegionId` still holds it, but `LoadClan` has
  // cleared the flag, so it is set again. After failed suggestions or a failed search the id is
  // empty, and the suggestions are loaded.
  _designatedLegion = !_currentLegionId.IsEmpty();
  ShowSuggestedClans();
}

void LegionSearchPopup::SearchInputFieldValueChanged(const std::string& text) {
  const size_t length = DecodeUtf8(Trim(text)).size();
  // An empty field gives no tip and leaves the button enabled, although `SearchLegion` then does
  // nothing. "ab" shows the tip and disables the button; " abc " is trimmed to three characters
  // and passes.
  const bool tooShort = length > 0 && length < kShortestTerm;
  _searchTip->SetActive(tooShort);
  _searchBtn->SetInteractable(!tooShort);
}

void LegionSearchPopup::SearchLegion() {
  const std::string term = _searchInput->GetText();
  // The length is checked again here because submitting from the input field doesn't go through
  // the button that was disabled.
  if (_isSearching || DecodeUtf8(Trim(term)).size() < kShortestTerm) return;
  // Brings the clan's facts back, since the open members panel belongs to the clan that is about
  // to be deselected.
  if (_membersPanelStatus == MembersPanelStatus::Open) UpdateRightPanel(false);
  ui::Sounds().PlayBattleButtonSound();
  // This may still be the loading of the suggestions, which would otherwise overwrite the search
  // results.
  _listTask.Stop();
  _listTask = Start(Search(term));
}

// Takes the term by value, because the routine goes on after the caller's string is gone.
Routine LegionSearchPopup::Search(std::string term) {
  _isSearching = true;
  _noLegionFound->SetActive(false);
  _searching->ShowWaiting();
  // Empties the list and the selection before the wait. With no clan selected, `ShowAgain` does
  // nothing when an earlier answer comes in during the search.
  ShowClans({});
  const auto request = co_await App::SearchClans(term);
  const auto answer = request->ResultOr(nullptr);
  if (!request->IsFaulted()) SuggestedClans = false;
  std::vector<ClanInfo> found;
  if (answer) {
    for (const auto& clan : answer->clans)
      found.push_back(
          RowOf(clan.clanId, clan.name, clan.membershipCount, clan.clanType, clan.metadata));
  }
  answer ? _searching->Hide() : _searching->ShowFailed();
  // A failed search isn't reported as an empty one; `_searching` shows the failure and offers the
  // retry.
  _noLegionFound->SetActive(answer && found.empty());
  ShowClans(std::move(found));
  _isSearching = false;
}

void LegionSearchPopup::ShowLegionInfo(UniqueId clanId) {
  // If the player taps two clans quickly, the answer for the first must not replace the second.
  _getLegionTask.Stop();
  _clanList->RefreshActiveCells();
  _currentLegionId = clanId;
  for (ListCell* cell : _clanList->ActiveCells()) {
    const int index = cell->dataIndex;
    // A cell whose index doesn't match a row, such as one left from a longer list, is skipped.
    if (index >= 0 && index < std::ssize(_clans.Rows()))
      static_cast<ClanItem*>(cell)->SetSelected(_clans.Rows()[index].publicId == clanId);
  }
  _getLegionTask = Start(LoadClan(clanId));
}

void LegionSearchPopup::ShowAgain() {
  if (Active() && !_currentLegionId.IsEmpty()) ShowLegionInfo(_currentLegionId);
}

Routine LegionSearchPopup::LoadClan(UniqueId clanId) {
  _legionInfoLoading->SetActive(true);
  // If the clan that is shown cannot be loaded again, its buttons still work.
  if (_clan && _clan->publicId != clanId) _clan = nullptr;
  const auto record = (co_await App::GetClan(clanId))->ResultOr(nullptr);
  // An answer without a clan id counts as not found, just like a failed request.
  const bool found = record && !record->clanId.IsEmpty();
  _legionInfoLoading->SetActive(false);
  // Asked after the wait, because the player may have joined a clan in the meantime.
  _legionInfoBottomPanel->SetActive(!App::UserProfile().HasClan());
  if (found) ShowClan(App::CopyClan(clanId, *record));
  // Ordinary selections end here. The flag is cleared even when the load failed, so that a later
  // selection isn't taken for the requested clan.
  if (!std::exchange(_designatedLegion, false)) co_return;
  if (!found) co_return _searching->ShowFailed();
  // The bound cell marks this row as selected, because `_currentLegionId` already holds its id.
  _clans.SetRowsFromStart(
      {RowOf(clanId, record->name, record->membershipCount, record->clanType, record->metadata)});
}

void LegionSearchPopup::ShowClan(const std::shared_ptr<PlayerClan>& clan) {
  _clan = clan;
  _legionInfoPanel->SetActive(true);
  _card->Show(*clan);
  _members.SetRowsFromStart(ClanMemberRows(*clan));
  ShowWaysIn(*clan);
}

void LegionSearchPopup::ShowWaysIn(const PlayerClan& clan) {
  // An invitation outranks the reasons against applying: an invited player below the required
  // level sees the accept and decline buttons, not the reason. A pending application hides the
  // join button and skips `WhyClosed` altogether.
  const bool hasClan = App::UserProfile().HasClan(), pending = Lists(clan.pendingApplications),
             invited = !hasClan && Lists(clan.pendingInvites);
  const std::string reason = hasClan || pending ? "" : WhyClosed(clan);
  _joinBtn->SetActive(!hasClan && !pending && !invited && reason.empty());
  _reason->SetActive(!invited && !reason.empty());
  _reason->SetText(reason);
  _joinResponsePendingMessage->SetActive(pending);
  _acceptBtn->SetActive(invited);
  _declineBtn->SetActive(invited);
  _gamejoin->SetActive(invited);
}

// Empty when the player may apply.
std::string LegionSearchPopup::WhyClosed(const PlayerClan& clan) const {
  const ClanData& rules = App::Clan();
  const User::LocalProfile& player = App::UserProfile();
  const Def<RankData> rank = App::Ranks().Get(clan.minimumRank);
  // The first obstacle found is the one reported, so the order matters: the player's level,
  // whether the clan takes applications, his score, and last whether there is room.
  if (player.Level() < rules.MinLevelToJoinClan())
    return _needLvlKey.GetLocalized(rules.MinLevelToJoinClan());
  if (!rules.GetType(clan.clanType).allowApplication) return _closedKey.GetLocalized();
  // A clan whose minimum rank isn't in the catalogue has no score limit here. A score equal to the
  // one needed is enough.
  if (rank && player.Stats().Score < rank->ScoreNeeded()) return _needRankKey.GetLocalized();
  if (clan.membershipCount >= rules.MaxMembers()) return _fullKey.GetLocalized();
  return {};
}

void LegionSearchPopup::ShowClanWarBattles(UniqueId clanId) {
  App::ScreenManager()->ShowScreen(Screens::LegionScreen);
  ui::Get<LegionWindow>()->Init(clanId);
}

void LegionSearchPopup::OpenProfileWindow(UniqueId publicId) { App::ShowProfileOf(publicId); }

void LegionSearchPopup::ReportClan() {
  if (_clan)
    App::OpenReportWindow(_clan->publicId, ReportAbuseWindow::ClanReportMessage, _clan->name);
}

void LegionSearchPopup::ShowLegionMembers() {
  // A tap during the slide is ignored, as two routines would move the same panel at once.
  if (!_membersPanelMoveing) UpdateRightPanel(_membersPanelStatus == MembersPanelStatus::Close);
}

void LegionSearchPopup::UpdateRightPanel(bool showMemberPanel) {
  Start(MoveMembersPanel(showMemberPanel));
}

// The button names what it leads to.
void LegionSearchPopup::SetPanelStatus(MembersPanelStatus status) {
  _membersPanelStatus = status;
  const bool isOpen = status == MembersPanelStatus::Open;
  // A button without a text is allowed and just keeps its look.
  if (auto* label = _membersBtn->Object().GetComponentInChildren<Text>())
    label->SetText((isOpen ? _showClanKey : _showMembersKey).GetLocalized());
}

// The panel slides over the clan's facts from the left.
Routine LegionSearchPopup::MoveMembersPanel(bool open) {
  _membersPanelMoveing = true;
  SetPanelStatus(open ? MembersPanelStatus::Open : MembersPanelStatus::Close);
  // Active in both directions until the slide ends, while the clan's facts stay hidden; the last
  // two lines settle which of them remains.
  _membersPanel->SetActive(true);
  _clanContent->SetActive(false);
  RectTransform& panel = RectOf(*_membersPanel);
  const float width = panel.Size().x, rest = panel.AnchoredPosition().y;
  // With a duration of zero the loop is skipped, so the division below can't be by zero, and the
  // panel jumps to its end state.
  for (float elapsed = 0; elapsed < _moveMembersPanelAnimTime;) {
    co_await EndOfFrame{};
    elapsed += Time::DeltaTime();
    const float share = std::min(elapsed / _moveMembersPanelAnimTime, 1.0f);
    // Fast at first and slow at the end: half of the time covers 0.75 of the way.
    const float eased = 1 - (1 - share) * (1 - share);
    // For a width of 400, opening runs from -400 to 0 and is at -100 at half time. Closing runs
    // from 0 to -400 and is at -300 at half time.
    panel.SetAnchoredPosition({open ? eased * width - width : -eased * width, rest});
  }
  // Also after closing, when the panel is hidden in the same step and so isn't seen jumping back.
  panel.SetAnchoredPosition({0, rest});
  _membersPanelMoveing = false;
  _membersPanel->SetActive(open);
  _clanContent->SetActive(!open);
}

void LegionSearchPopup::OpenRulePopup() {
  _rulePopup->SetActive(true);
  ui::Sounds().PlayPopUpOpen();
}

void LegionSearchPopup::CloseRulePopup() {
  _rulePopup->SetActive(false);
  ui::Sounds().PlayBackWithoutAnimation();
}
