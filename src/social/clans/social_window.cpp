/*
 * Runs the player's own clan screen: it decides whether to show the clan, a loading sign or the
 * offer to join or found one, and hosts the tab pages. `ShowClan` requests the record and calls
 * `ShowClanWindow`, which runs again from `OnClanUpdated` and, while a clan is awaited, from
 * `OnFrame`. Once `KnowsClan` holds, `ShowOwnClan` fills the card and opens `_currTab` through
 * `SetActiveTab`. The front page and the member list are panels of this window, while other tabs
 * are separate windows that `SwitchPage` puts inside it. `_currTab`, `_currPage` and `_subWindow`
 * describe the open tab and are kept in step there.
 */
#include "social/clans/social_window.h"

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/menus/description_popups.h"
#include "app/menus/follow_profile.h"
#include "app/overlays.h"
#include "app/services.h"
#include "app/session.h"
#include "app/sync/clan_sync.h"
#include "core/text/format.h"
#include "data/clans/clan_data.h"
#include "engine/canvas/rect_transform.h"
#include "events/missions/missions_manager.h"
#include "garage/toasts/game_events_controller.h"
#include "profile/local_profile.h"
#include "social/clans/clan_gift_manager.h"
#include "social/clans/clan_help_manager.h"
#include "social/clans/clan_recruit.h"
#include "social/clans/clan_state.h"
#include "social/clans/facts/clan_card.h"
#include "social/clans/facts/clan_members.h"
#include "social/clans/founding/create_legion.h"
#include "social/clans/page/clan_pages.h"
#include "social/clans/page/message_panel.h"
#include "social/clans/rankings/clan_ranking_list_window.h"
#include "social/clans/search/legion_search_popup.h"
#include "social/clans/store/social_store_window.h"
#include "social/clans/tabs/clan_club_window.h"
#include "social/clans/war/legion_supremacy_window.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(SocialWindow);

namespace {

using enum SocialTab;

// The tabs of the top row, from left to right.
constexpr SocialTab kTopRow[] = {FrontPage, Members, Construction, SocialTab::Store,
                                 Campaign,  Mission, Accelerate};

// A sub-tab gives its parent and a top tab gives itself: `StoreRanking` becomes `Store`, and
// `Members` stays `Members`.
SocialTab TopOf(SocialTab tab) { return SocialWindow::ParentOf(tab).value_or(tab); }

// Without a start date the feature counts as already open.
bool IsAhead(std::optional<DateTime> start) { return start && *start > App::ServerTime(); }

}  // namespace

// Both the way back and the highlighted button of the top row depend on this. A sub-tab that isn't
// listed would highlight nothing, and going back from it would leave the window.
std::optional<SocialTab> SocialWindow::ParentOf(SocialTab tab) {
  switch (tab) {
    case FrontPageRanking:
    case FrontPageEdit:
      return FrontPage;
    case LegionSearch:
      return Members;
    case StoreRecord:
    case StoreRanking:
      return SocialTab::Store;
    case CampaignSupremacy:
    case CampaignParticipation:
    case CampaignDetails:
    case CampaignArchives:
      return Campaign;
    default:
      return {};
  }
}

bool SocialWindow::HasAlert() {
  return ApplicationsToAnswer() > 0 || ClanPage::HasAnyAlert() ||
         App::ClanHelpManager().HasHelpableRequestsAvailable();
}

bool SocialWindow::HasHelpRequests() {
  return App::UserProfile().HasClan() && App::ClanHelpManager().HasNewRequests();
}

const std::vector<PlayerLeaderboardInfo>* SocialWindow::ClanMemeberInfos() const {
  // Null until the members have been listed. The pointer leads into the window's own data, so
  // callers should not keep it.
  return _memberInfos ? &*_memberInfos : nullptr;
}

// `_tabs` and `kTopRow` are read with the same index in `Wire`, `SetActiveTab` and `RefreshAlert`,
// so they need the same length and order.
void SocialWindow::Defaults() { _tabs.resize(std::size(kTopRow)); }

void SocialWindow::Wire(Wiring& w) {
  w.StartsHidden(_missionHand, _rulePopup, _loading, _noClanPanel);
  w.Click(_tabs[0].button, &SocialWindow::ShowFrontPage);
  w.Click(_tabs[1].button, &SocialWindow::ShowMembers);
  w.Click(_tabs[2].button, &SocialWindow::ShowConstruction);
  w.Click(_tabs[3].button, &SocialWindow::ShowStore);
  w.Click(_tabs[4].button, &SocialWindow::ShowCampaign);
  w.Click(_tabs[5].button, &SocialWindow::ShowMission);
  w.Click(_tabs[6].button, &SocialWindow::ShowAccelerate);
  w.Click(_editBtn, &SocialWindow::ShowFrontPageEdit);
  w.Click(_rankingBtn, &SocialWindow::ShowFrontPageRanking);
  w.Click(_ruleBtn, &SocialWindow::OpenRulePopup);
  w.Click(_searchBtn, [this] { ShowLegionSearch(); });
  w.Click(_leaveBtn, &SocialWindow::LeaveClan);
  w.Click(_joinBtn, &SocialWindow::OpenLegionSearchPopup);
  w.Click(_createBtn, &SocialWindow::CreateLegion);
  w.Control("Rankings", &SocialWindow::OpenClanRankingListScreen);
  w.Control("WarPlan", &SocialWindow::OpenClanWarScreen);
  w.Control("GiftButton", [] { ui::Get<ClanClubWindow>()->OpenGifts(); });
}

void SocialWindow::OnCreated() {
  Window::OnCreated();
  App::ServerSyncDone().Bind(this, [this] { _processingItems.clear(); });
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.ClanUpdated.Bind(this, &SocialWindow::OnClanUpdated);
  });
  ClanHelpManager& help = App::ClanHelpManager();
  help.ClanHelpRemoved.Bind(this, &SocialWindow::RefreshAlert);
  help.ClanHelpsLoaded.Bind(this, &SocialWindow::RefreshAlert);
  help.ClanHelpChanged.Bind(this, &SocialWindow::RefreshAlert);
  App::ClanGiftManager().CacheUpdated.Bind(this, &SocialWindow::RefreshAlert);
  App::ClanWarRewardsUpdated().Bind(this, &SocialWindow::RefreshAlert);
  MissionsManager& missions = App::MissionsManager();
  missions.ClanMissionsUpdated.Bind(this, [this] { RefreshAlert(); });
  missions.ClanMissionsClaimReward.Bind(this, [this] { RefreshAlert(); });
  missions.ClanMissionsClaimShareReward.Bind(this, [this] { RefreshAlert(); });
  OnFrontPageCreated();
  OnMembersCreated();
}

void SocialWindow::OnDisabled() {
  Window::OnDisabled();
  // `Show` requests the clan again, so a refresh that was under way is no longer waited for.
  _clanRefreshing = false;
}

void SocialWindow::Show() {
  Window::Show();
  _missionHand->SetActive(false);
  _rulePopup->SetActive(false);
  ShowClan();
  Log::Debug("[Social] The player's clan: {}", _clan ? _clan->name : "none");
  App::ClanHelpManager().ClanHelpServerSync();
  if (_memberInfos) App::MissionsManager().ClanMissionClaimRankReward(*_memberInfos);
}

void SocialWindow::Dismiss() {
  Window::Dismiss();
  // Dismisses the hosted page and forgets it, so that the next showing opens it afresh.
  SwitchPage(nullptr);
  // The window reopens on a top tab: after `LegionSearch` it starts on `Members`.
  _currTab = TopOf(_currTab);
}

// The top bar's button asks `SocialCheckBack` in the same way.
void SocialWindow::OnBackKey() {
  if (!SocialCheckBack()) Back();
}

void SocialWindow::ShowClan() {
  App::UpdatePlayerClan();
  // Must be set before `ShowClanWindow`, because `KnowsClan` reads it to decide whether a summary
  // is enough.
  _clanRefreshing = true;
  ShowClanWindow();
}

void SocialWindow::OnClanUpdated() {
  _clanRefreshing = false;
  if (ActiveInHierarchy()) ShowClanWindow();
}

// The page is shown as soon as the clan has been loaded. The event for that is raised later, after
// the clan's store and cards have been loaded.
void SocialWindow::OnFrame() {
  if (_awaitsClan && KnowsClan()) ShowClanWindow();
}

bool SocialWindow::KnowsClan() const {
  const User::LocalProfile& player = App::UserProfile();
  // A summary is held back only while a refresh is running. If the refresh ends and the record is
  // still a summary, it is shown as it is, so the player doesn't wait forever.
  return player.HasClan() && !(_clanRefreshing && player.PlayerClan()->Clan->isSummary);
}

void SocialWindow::ShowClanWindow() {
  // Exactly one of three states follows: the clan is known, it is awaited, or there is none. It is
  // awaited when the record is still a summary, or when the player has a clan id but no record
  // yet.
  const auto& dealings = App::UserProfile().PlayerClan();
  const bool hasClan = KnowsClan();
  // A clan that the player has just joined or founded is loaded first.
  _awaitsClan =
      !hasClan && (App::UserProfile().HasClan() || !App::UserProfile().ClanId().IsEmpty());
  if (!hasClan) SwitchPage(nullptr);  // A hidden page can't be closed properly.
  _tabRow->SetActive(hasClan);
  _clanPanel->SetActive(hasClan);
  _loading->SetActive(_awaitsClan);
  _noClanPanel->SetActive(!hasClan && !_awaitsClan);
  hasClan ? ShowOwnClan(dealings->Clan) : ShowNoClan();
}

void SocialWindow::ShowOwnClan(const std::shared_ptr<PlayerClan>& clan) {
  _clan = clan;
  _card->Show(*clan);
  const int ownLevel =
      App::UserProfile().PlayerClan()->GetPlayerLevel(App::UserProfile().PublicId());
  _editBtn->SetActive(ownLevel >= PlayerClanData::kOwnerLevel);
  SetUpClanMembersLists();
  RefreshAlert();
  // Comes last, when the clan and its lists are in place. It also runs on later updates, where
  // `SwitchPage` leaves a page that is already open untouched.
  SetActiveTab(_currTab);
}

void SocialWindow::ShowNoClan() {
  _clan = nullptr;
  const ClanData& rules = App::Clan();
  const int level = App::UserProfile().Level();
  // Shows either the button or its locked sign. With a needed level of 10, level 9 gets the sign
  // and level 10 the button.
  const auto offer = [level](Button& button, SceneObject& locked, int needed) {
    button.SetActive(level >= needed);
    locked.SetActive(level < needed);
  };
  offer(*_joinBtn, *_joinLocked, rules.MinLevelToJoinClan());
  offer(*_createBtn, *_createLocked, rules.MinLevelToCreateClan());
  _joinLevel->SetText(_levelToJoinClanString.GetLocalized(rules.MinLevelToJoinClan()));
  _createLevel->SetText(_levelToCreateClanString.GetLocalized(rules.MinLevelToCreateClan()));

  const auto coins = App::RecruitmentCoins();
  _joinTips->SetActive(coins.has_value());
  if (coins) _joinTipsText->SetText(_joinTipsKey.GetLocalized(Format("{0:N0}", *coins)));
}

void SocialWindow::OpenTab(SocialTab tab) {
  SetActiveTab(tab);
  ui::Sounds().PlayBottomBarButtons();
}

void SocialWindow::SetActiveTab(SocialTab tab) {
  // No page is opened until the clan is known. Otherwise it would appear when the player joins his
  // first clan.
  if (!KnowsClan()) {
    // While a clan is awaited, the wanted tab is remembered, and `ShowOwnClan` opens it later. A
    // player with no clan at all starts on the front page.
    _currTab = App::UserProfile().ClanId().IsEmpty() && !_awaitsClan ? FrontPage : tab;
    return;
  }
  const ClanPageOptions* page = ClanPage::Find(tab);
  // The front page and the members have their own panels here, so they work without a registered
  // page.
  if (!page && tab != FrontPage && tab != Members) {
    ShowCloseTip();
    // A tap on an unavailable tab leaves the current one open. If the current tab itself has no
    // page, the front page takes its place, so that the window isn't empty.
    if (_currTab != tab) return;
    tab = FrontPage;
  }
  _frontPagePanel->SetActive(tab == FrontPage);
  _membersPanel->SetActive(tab == Members);
  if (page && page->willShow) page->willShow();
  SwitchPage(page);
  _currTab = tab;
  // Compares top tabs, so that a sub-tab keeps its parent's button lit.
  for (size_t i = 0; i < _tabs.size(); ++i) _tabs[i].on->SetActive(TopOf(tab) == kTopRow[i]);
  if (tab == FrontPage) {
    ReloadLogs();
    ReloadPacks();
  }
}

void SocialWindow::SwitchPage(const ClanPageOptions* page) {
  const Ref<GameScreen::Window> next = page ? page->window() : nullptr;
  // Set before the early return, because two pages may share one window and still differ in how
  // they step back.
  _currPage = page;
  // The same window stays open as it is, without being dismissed and shown again.
  if (next == _subWindow) return;
  if (_subWindow) _subWindow->Dismiss();
  _subWindow = next;
  if (!next) return;
  // Placed and stretched before it is shown, so that it has its final size when `Show` runs.
  next->Object().SetParent(_pages.Get());
  RectOf(*next).Stretch();
  next->Show();
}

bool SocialWindow::SocialCheckBack() {
  if (!App::UserProfile().HasClan()) return false;
  // The page may have inner steps of its own, which are undone before the tab changes. From
  // `StoreRecord` the next step leads to `Store` and returns true; from `Store` the result is
  // false, and `OnBackKey` closes the window.
  if (_currPage && _currPage->stepBack && _currPage->stepBack()) return true;
  const std::optional<SocialTab> parent = ParentOf(_currTab);
  if (parent) SetActiveTab(*parent);
  return parent.has_value();
}

void SocialWindow::ShowStore() {
  if (!IsAhead(App::Clan().Store().StartDate())) return OpenTab(SocialTab::Store);
  App::GameEventsController().PlainTextPrompt(_coomingSoonKey.GetLocalized());
}

void SocialWindow::ShowMission() {
  if (!IsAhead(App::MissionsManager().GetClan9PalaceMissionStarTime())) return OpenTab(Mission);
  App::GameEventsController().PlainTextPrompt(_coomingSoonKey.GetLocalized());
}

void SocialWindow::RefreshAlert() {
  _giftAlert->SetActive(App::ClanGiftManager().HasUnclaimedGiftOrChest());
  // Every tab's sign is worked out anew from the managers, so any of the bound events can call
  // this without saying what has changed.
  for (size_t i = 0; i < _tabs.size(); ++i) {
    const bool helps =
        kTopRow[i] == Accelerate && App::ClanHelpManager().HasHelpableRequestsAvailable();
    const bool isAsked = kTopRow[i] == FrontPage && ApplicationsToAnswer() > 0;
    _tabs[i].alert->SetActive(helps || isAsked || ClanPage::HasAlert(kTopRow[i]));
  }
}

void SocialWindow::ActiveMissionHandPanel(bool show) {
  constexpr const char* kHide = "HideMissionHandPanel";
  _missionHand->SetActive(show);
  // Cancelled whether the hand is shown or hidden. A timer left from an earlier call would
  // otherwise hide a hand that has just been shown again.
  CancelInvoke(kHide);
  if (show) Invoke(kHide, 5, [this] { HideMissionHandPanel(); });
}

void SocialWindow::OpenSocialDescription() {
  App::OpenDescriptionPopup(App::DescriptionType::SocialDescription);
}

void SocialWindow::OpenRulePopup() {
  _rulePopup->SetActive(true);
  ui::Sounds().PlayPopUpOpen();
}

void SocialWindow::CloseRulePopup() {
  _rulePopup->SetActive(false);
  ui::Sounds().PlayBackWithoutAnimation();
}

void SocialWindow::ShowCloseTip() { App::ShowMessage(_comingSoonTipKey.GetLocalized()); }

void SocialWindow::ShowLegionSearch(UniqueId clanId) {
  // A player without a clan gets the search as a screen of its own, a member gets it as a tab of
  // this window. These are separate windows, so the clan has to be passed to the one that will be
  // shown.
  if (!App::UserProfile().HasClan()) {
    ui::Get<LegionSearchPopup>()->SearchLegion(clanId);
    return App::ScreenManager()->ShowScreen(Screens::LegionSearchScreen);
  }
  // Comes before the tab is opened, because `Show` reads the wanted clan. If the page is already
  // open, this call shows the clan at once.
  ClanPageSearch->SearchLegion(clanId);
  SetActiveTab(LegionSearch);
}

void SocialWindow::CreateLegion() {
  App::ScreenManager()->ShowScreen(Screens::CreateLegionScreen);
  ui::Sounds().PlayBottomBarButtons();
}

void SocialWindow::OpenLegionSearchPopup() {
  // Unlike `ShowLegionSearch`, this requests no clan, so a newly opened search starts with the
  // suggestions.
  App::ScreenManager()->ShowScreen(Screens::LegionSearchScreen);
  ui::Sounds().PlayBottomBarButtons();
}

SocialStoreWindow* SocialWindow::StoreWindow() const { return ui::Get<SocialStoreWindow>().Get(); }

void SocialWindow::OpenClanRankingListScreen() {
  App::ScreenManager()->ShowScreen(Screens::ClanRankingListScreen);
  ui::Sounds().PlayBottomBarButtons();
}

void SocialWindow::OpenClanWarScreen() {
  App::ScreenManager()->ShowScreen(Screens::ClanWar);
  ui::Sounds().PlayBottomBarButtons();
}
