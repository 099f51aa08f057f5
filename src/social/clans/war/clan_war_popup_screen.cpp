/*
 * Runs the page of the current war, with one panel for rewards and one for the fighters of both
 * clans. While enabled it asks the controller for news every minute; the answers come back through
 * the two update events bound in OnCreated, which redraw from the shared state in App. The fighter
 * list is built only while its scroller is visible, so Show and SelectPanel reload it as well. The
 * button for synchronised battles takes both its look and its target from SyncBattleInvitation.
 */
#include "social/clans/war/clan_war_popup_screen.h"

#include "app/services.h"
#include "engine/canvas/controls/button.h"
#include "engine/world/component_class.h"
#include "social/chat/chat_entry.h"
#include "social/clans/clan_state.h"
#include "social/clans/page/clan_pages.h"
#include "social/clans/war/clan_war_controller.h"
#include "social/clans/war/clan_war_fighting.h"
#include "social/clans/war/history/legion_window.h"
#include "social/clans/war/rewards/clan_war_rewards_popup.h"
#include "social/clans/war/sync_battle_invitation.h"
#include "social/clans/war/war_facts.h"
#include "social/profiles/profile_entries.h"
#include "ui/garage_audio.h"
#include "ui/kit/list_status.h"
#include "ui/screen_manager.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ClanWarPopUpScreen);

namespace {

// The lambda puts off looking up the window until it is called, so nothing is searched for while
// statics are initialised.
const ClanPage kDetailsPage({.tab = SocialTab::CampaignDetails,
                             .window = [] { return ui::Get<ClanWarPopUpScreen>(); }});

constexpr float kRefreshSeconds = 60;

// The own clan comes first, so it wins ties.
std::vector<ClanWarMemberEntry> FightersOf(const HandlerResponses::Clans::ClanWarResult& war) {
  std::vector<ClanWarMemberEntry> all;
  const auto add = [&](UniqueId clan, const ClanBadgeInfo& badge, const std::string& name) {
    // Find gives null for a clan whose contributions are not in the dictionary; that clan then
    // adds no rows, and the other is still listed.
    if (const auto* known = App::ClanWarContributionsDict().Find(clan))
      for (const auto& member : known->contributions) all.push_back({member, badge, name});
  };
  add(war.clanId, OwnBadge(war), war.clanName);
  add(war.opponentId, OpponentBadge(war), war.opponentName);
  // False sorts before true, so members with a timeout go last, and the minus sign puts high
  // contributions first. Active members with 50 and 80 and a timed-out one with 90 come out as 80,
  // 50, 90. The sort must be stable to keep the order of ties.
  std::ranges::stable_sort(all, {}, [](const ClanWarMemberEntry& entry) {
    return std::pair(entry.member.timeout, -entry.member.contribution);
  });
  return all;
}

}  // namespace

void ClanWarPopUpScreen::Defaults() {
  // Two entries each, matching the values of Panel. SelectPanel counts by _panels but also indexes
  // _selected, so the vectors must keep the same length.
  _panels.resize(2);
  _selected.resize(2);
  _panelButtons.resize(2);
}

void ClanWarPopUpScreen::Wire(Wiring& w) {
  for (int i = 0; i < std::ssize(_panelButtons); ++i) {
    w.Click(_panelButtons[i], [this, i] {
      SelectPanel(i);
      ui::Sounds().PlayTabsAndJoinButtons();
    });
  }
  w.Click(_syncBattleButton, [] {
    // The same test chooses the button's style in ShowWayToSyncBattles; change both together, or
    // the look will promise the wrong target.
    SyncBattleInvitation::MembersInLobby().empty() ? ui::Get<SocialWindow>()->ShowCampaign()
                                                   : SyncBattleInvitation::OpenLobby();
  });
  w.Click(_chatButton, &App::ShowClanWarChat);
  w.Click(_ownClanButton, &ClanWarPopUpScreen::ShowPlayerClan);
  w.Click(_opponentButton, &ClanWarPopUpScreen::ShowOpponentClan);
  w.StartsHidden(_loadingImage);
}

void ClanWarPopUpScreen::OnCreated() {
  Window::OnCreated();
  _allPlayers.Bind(_clanPlayersScroller, _clanPlayerCell,
                   [this](ClanWarMemberCell& cell, const ClanWarMemberEntry& entry, int index) {
                     cell.Setup(entry, index + 1);
                     // If a cell is filled again for another player, the earlier handler must go
                     // first, or one tap would open several profiles.
                     cell.EventItemClicked.RemoveAll(this);
                     cell.EventItemClicked.Bind(this, [this](UniqueId player) {
                       App::ShowProfileOf(player, _loadingImage);
                     });
                   });
  // Bound once and not removed in OnDisabled, so these handlers may run while the list is hidden;
  // ReloadPlayersScrollView then returns early.
  App::ClanWarContributionsUpdated().Bind(this, [this] {
    ReloadPlayersScrollView();
    ShowWayToSyncBattles();
  });
  App::ClanWarUpdated().Bind(this, [this] {
    InitRewardWindow();
    ShowWayToSyncBattles();
    ReloadPlayersScrollView();
  });
  SelectPanel(kRewards);
}

void ClanWarPopUpScreen::OnEnabled() {
  // The first request has no delay, the later ones follow every 60 seconds until OnDisabled
  // cancels them.
  InvokeRepeating("FetchClanWarUpdates", 0, kRefreshSeconds, [this] { FetchClanWarUpdates(); });
  InitRewardWindow();
  ShowWayToSyncBattles();
}

void ClanWarPopUpScreen::OnDisabled() {
  Window::OnDisabled();
  CancelAllInvokes();
  // The image was handed to ShowProfileOf when a player was tapped. Hiding it here keeps it from
  // still showing when the page is opened again.
  _loadingImage->SetActive(false);
}

void ClanWarPopUpScreen::Show() {
  Window::Show();
  _fighting->ClanWarSetup();
  // Must follow Window::Show, because the reload does nothing while the scroller is inactive.
  ReloadPlayersScrollView();
}

void ClanWarPopUpScreen::FetchClanWarUpdates() {
  if (auto* controller = App::Find<ClanWarController>()) controller->UpdateClanWar();
}

void ClanWarPopUpScreen::SelectPanel(int index) {
  for (int i = 0; i < std::ssize(_panels); ++i) {
    _panels[i]->SetActive(i == index);
    _selected[i]->SetActive(i == index);
  }
  // Only after the loop has switched the panels, since the reload checks whether the scroller is
  // active.
  if (index == kMembers) ReloadPlayersScrollView();
}

void ClanWarPopUpScreen::ReloadPlayersScrollView() {
  if (!_clanPlayersScroller->ActiveInHierarchy()) return;
  _allPlayers.SetRows(App::ClanWar() ? FightersOf(*App::ClanWar())
                                     : std::vector<ClanWarMemberEntry>());
  ShowKillBonuses();
  // An empty list can mean two things. If the own clan has an entry in the dictionary, there is
  // really nobody to show; without a war or that entry, the data is still awaited.
  const bool isKnown =
      App::ClanWar() && App::ClanWarContributionsDict().Find(App::ClanWar()->clanId);
  if (!_allPlayers.Rows().empty())
    _membersStatus->Hide();
  else
    isKnown ? _membersStatus->ShowEmpty("leaderboards.none", "podium")
            : _membersStatus->ShowWaiting();
}

// With these, what the fighters have destroyed adds up to the scores above.
void ClanWarPopUpScreen::ShowKillBonuses() {
  const auto show = [](ClanWarBonusKillCell& cell, int64_t bonus, const std::string& clan) {
    cell.SetActive(bonus > 0);
    cell.Setup(bonus, clan);
  };
  // Without a war an empty result stands in, so the lines below need no separate case.
  const auto war = App::ClanWar() ? *App::ClanWar() : HandlerResponses::Clans::ClanWarResult();
  // The bonus is the total score minus the clan score in the result: a total of 120 with a clan
  // score of 100 gives a row of 20. At zero or below the row is hidden.
  const ClanWarScore score(war);
  show(*_killBonus, score.own - war.clanScore, war.clanName);
  show(*_opponentKillBonus, score.other - war.opponentScore, war.opponentName);
}

// While members wait there, the button leads right into the lobby.
void ClanWarPopUpScreen::ShowWayToSyncBattles() {
  _syncBattleButton->SetActive(SyncBattleInvitation::HasBattles());
  ui::Theme::Apply(*_syncBattleButton, SyncBattleInvitation::MembersInLobby().empty()
                                           ? ui::Theme::ButtonStyle::Secondary
                                           : ui::Theme::ButtonStyle::Gold);
}

// Passes null while there is no war.
void ClanWarPopUpScreen::InitRewardWindow() { _clanRewardsWindow->Init(App::ClanWar().get()); }

void ClanWarPopUpScreen::ShowPlayerClan() {
  ui::Sounds().PlayBattleButtonSound();
  // The screen is opened only if it is not the active one, and before the tab is chosen on its
  // window.
  if (!App::ScreenManager()->IsActiveScreen(Screens::Social))
    App::ScreenManager()->ShowScreen(Screens::Social);
  ui::Get<SocialWindow>()->SetActiveTab(SocialTab::FrontPage);
}

void ClanWarPopUpScreen::ShowOpponentClan() {
  ui::Sounds().PlayBattleButtonSound();
  // The opponent's id comes from the war, so without one the click only makes its sound.
  if (!App::ClanWar()) return;
  App::ScreenManager()->ShowScreen(Screens::LegionScreen);
  ui::Get<LegionWindow>()->Init(App::ClanWar()->opponentId);
}

void ClanWarPopUpScreen::GoBack() { Back(); }
