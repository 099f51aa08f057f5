// The clan's tab: its weekly mission, and what the members have done for it.
#include "app/catalogue.h"
#include "app/clock.h"
#include "app/requests/rankings.h"
#include "app/session.h"
#include "data/clans/clan_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/text/text.h"
#include "events/missions/missions_manager.h"
#include "events/missions/window/missions_window.h"
#include "profile/local_profile.h"
#include "social/clans/badges/clan_badge.h"
#include "social/clans/clan_mission_items.h"
#include "social/clans/social_window.h"
#include "social/profiles/profile_entries.h"

namespace {

// Opening the contributions again within this time shows the rows already loaded and sends no new
// request.
constexpr double kSecondsBetweenReloads = 1;

// A member who has contributed to another clan must wait until a week has passed.
bool CanContributeTo(const PlayerClan& clan, const PlayerClanMember& member, DateTime now) {
  // Only calendar dates count, not hours. Someone who contributed elsewhere on the 1st is still
  // barred on the 7th, six days later, and is free on the 8th.
  constexpr int kLastDayOfWait = 6;
  return member.clanIdContributingTo.IsEmpty() || member.clanIdContributingTo == clan.publicId ||
         (now.Date() - member.lastClanMissionContributionDate.Date()).Days() > kLastDayOfWait;
}

}  // namespace

// The owner is kept apart from the clan's members, so he is turned into one more member here and
// then treated like the rest. A clan without an owner's id gives no rows, even if it lists
// members.
std::vector<MissionsWindow::Contributor> MissionsWindow::OrderContributors(const PlayerClan& clan,
                                                                           DateTime now) {
  std::vector<Contributor> rows;
  if (clan.ownerPublicID.IsEmpty()) return rows;
  // A copy, since the owner is appended to it and its elements are moved into the rows below.
  std::vector<PlayerClanMember> members = clan.members;
  PlayerClanMember& owner = members.emplace_back();
  owner.level = PlayerClanData::kOwnerLevel;
  owner.publicId = clan.ownerPublicID;
  owner.name = clan.ownerName;
  owner.missionContribution = clan.ownerMissionContribution;
  owner.clanIdContributingTo = clan.ownerClanIdContributingTo;
  owner.lastClanMissionContributionDate = clan.ownerLastClanMissionContributionDate;
  owner.vipinfo = clan.vipInfo;
  for (PlayerClanMember& member : members) {
    const bool can = CanContributeTo(clan, member, now);
    // The member is moved away here, so whether he can contribute must be worked out before this
    // line.
    rows.push_back({std::move(member), can});
  }
  std::ranges::stable_sort(rows, std::greater(), [](const Contributor& row) {
    return std::tuple(row.member.missionContribution, row.canContribute, row.member.level);
  });
  // Places are given before the heading is inserted, so the heading keeps place 0 and uses up no
  // number.
  for (int place = 0; Contributor & row : rows) row.place = ++place;
  const auto first = std::ranges::find(rows, false, &Contributor::canContribute);
  if (first != rows.end())
    rows.insert(first, Contributor{.canContribute = false, .isHeading = true});
  return rows;
}

void MissionsWindow::SetupClan() {
  const bool hasClan = App::UserProfile().HasClan();
  const ClanMissionUIData* weekly = App::MissionsManager().ClanMission();
  // The order of the checks matters: the mission is read only once the pointer is known to be set.
  const bool hasMission = hasClan && weekly && weekly->mission;
  // A player without a clan still gets this tab while the social window is available, and finds
  // the text about clans there.
  _tabs[2].button->SetActive(SocialWindow::IsAvailable() || hasMission);
  _noClanPanel->SetActive(!hasClan);
  const int joinLevel = App::Clan().MinLevelToJoinClan();
  // The minimum itself is enough. If it is 5, level 4 reads which level is needed and has no
  // button, while level 5 gets the button.
  const bool canJoin = App::UserProfile().Level() >= joinLevel;
  _noClanText->SetText(canJoin ? LocalizationKey("missions.noClan").GetLocalized()
                               : LocalizationKey("upgrades.clanLevel").GetLocalized(joinLevel));
  _findClanButton->SetActive(canJoin);
  _clanPanel->SetActive(hasMission);
  if (hasMission) _clanMissionItem->Setup(*weekly);
  // The clan's data is checked apart from HasClan, because the badge needs the loaded record.
  if (const auto& clans = App::UserProfile().PlayerClan(); hasClan && clans && clans->Clan)
    ClanBadge::ShowIn(*_clanBadge, clans->Clan->badgeInfo);
  SetupContributions();
}

void MissionsWindow::SetupContributions() {
  _loadingPanel->SetActive(false);
  const auto& clans = App::UserProfile().PlayerClan();
  // Without clan data an empty list is set, which clears the rows of an earlier clan.
  _contributors.SetRows(clans && clans->Clan ? OrderContributors(*clans->Clan, App::ServerTime())
                                             : std::vector<Contributor>());
}

void MissionsWindow::OnPressClanMissionInfo() {
  if (!App::UserProfile().HasClan()) return;
  _contributions->ActiveSelf() ? CloseContributions() : OpenContributions();
}

// The manager raises an event when the request has ended in any way. The panel is hidden then.
void MissionsWindow::OpenContributions() {
  _contributions->SetActive(true);
  _clanMissionItem->ShowLevels(false);
  // This returns before the loading panel is shown, as no request would follow to hide it again.
  // After a request at 10.0 seconds, opening at 10.4 sends nothing and opening at 11.0 sends the
  // next.
  if (Time::Real() - _lastRequestTime < kSecondsBetweenReloads) return;
  _lastRequestTime = Time::Real();
  // Shown before the call, so that even an answer arriving during the call would find the panel
  // and hide it.
  _loadingPanel->SetActive(true);
  App::MissionsManager().OnNeedContributions();
}

// This does not cancel a running request; its result can still refill the hidden list.
void MissionsWindow::CloseContributions() {
  _loadingPanel->SetActive(false);
  _contributions->SetActive(false);
  _clanMissionItem->ShowLevels(true);
}

void MissionsWindow::OpenProfileWindow(UniqueId publicId) { App::ShowProfileOf(publicId); }
