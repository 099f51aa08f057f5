/*
 * Runs the clan's building page: chests on one panel, the members' ranking on the other. What is
 * known is drawn first, then Reload asks the server, and Keep stores the answer in the profile's
 * clan and redraws both lists from it. The static alert and the chest cells read that same stored
 * contribution, so it has to be written before they are refreshed. A claimed chest is noted there
 * at once and confirmed by another load. The clan is looked up anew at each step, as it may have
 * changed while a request was under way.
 */
#include "social/clans/building/legion_building_window.h"

#include "app/catalogue.h"
#include "app/menus/claim.h"
#include "app/menus/description_popups.h"
#include "app/menus/follow_profile.h"
#include "app/services.h"
#include "app/session.h"
#include "core/text/format.h"
#include "data/clans/clan_data.h"
#include "data/clans/player_clan_data.h"
#include "data/gear/ammo_data.h"
#include "data/packs/coupon_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/modes/mode_select_window.h"
#include "garage/rewards/claims/reward_display.h"
#include "metagame/records/clans/clan_gifts.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/local_profile.h"
#include "social/clans/page/clan_pages.h"
#include "social/leagues/player_leaderboard_item.h"
#include "social/profiles/profile_entries.h"
#include "ui/kit/progress_track.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(LegionBuildingWindow);

namespace {

using namespace HandlerResponses::Clans;

// With the ranking open, a step back closes it and gives true. With the details in view it changes
// nothing and gives false.
const ClanPage kBuildingPage({.tab = SocialTab::Construction,
                              .window = [] { return ui::Get<LegionBuildingWindow>(); },
                              .stepBack =
                                  [] {
                                    const auto window = ui::Get<LegionBuildingWindow>();
                                    if (window->InDetail()) return false;
                                    window->CloseRankingPanel();
                                    return true;
                                  },
                              .hasAlert = &LegionBuildingWindow::HasAlert});

// Null when the player has no clan, which callers have to check. The pointer isn't an owning one,
// so it is fetched again in callbacks rather than kept.
PlayerClan* OwnClan() {
  const User::LocalProfile& player = App::UserProfile();
  return player.HasClan() ? player.PlayerClan()->Clan.get() : nullptr;
}

// Members who have done nothing yet are listed, too, and those who have left are not.
std::vector<MemberContribution> Complete(std::vector<MemberContribution> entries,
                                         const PlayerClan& clan) {
  // The owner is recognised before the member list is searched, so he has his level even if the
  // list lacks him. 0 stands for somebody who isn't in the clan.
  const auto levelOf = [&](UniqueId publicId) {
    if (publicId == clan.ownerPublicID) return PlayerClanData::kOwnerLevel;
    const auto member = std::ranges::find(clan.members, publicId, &PlayerClanMember::publicId);
    return member == clan.members.end() ? 0 : member->level;
  };
  // Has to run before the sorting, so that the added members get a place as well. Their entries
  // carry no contribution of their own, just the default.
  for (const PlayerClanMember& member : clan.members) {
    const auto isHim = [&](const MemberContribution& entry) {
      return entry.user.publicId == member.publicId;
    };
    if (std::ranges::none_of(entries, isHim))
      entries.push_back(
          {.user = {member.publicId, member.countryFlagId, member.name, {}, member.rankId}});
  }
  // Level 0 marks those who have left: the answer may still name them, but the clan's member list
  // doesn't.
  std::erase_if(entries, [&](const auto& entry) { return levelOf(entry.user.publicId) == 0; });
  // Highest first, and equal contributions keep the order they had. Contributions of 50, 80 and 50
  // become 80, 50, 50 with the positions 0, 1 and 2, so a tie still gives different places.
  // Positions count from 0 and match the row's index in the list, which ShowOwnRow relies on.
  std::ranges::stable_sort(entries, std::greater(), &MemberContribution::contribution);
  for (int place = 0; MemberContribution & entry : entries) {
    entry.position = place++;
    entry.isPlayer = entry.user.publicId == App::UserProfile().PublicId();
    entry.levelInClan = levelOf(entry.user.publicId);
  }
  return entries;
}

// Gathers the currencies, ammo and coupons of the answer. Ids that the catalogue doesn't know are
// skipped without an error. The answer's chest rewards aren't included; the caller passes them on
// separately.
LocalAnnex ContentsOf(const ClaimClanChestReward& answer) {
  LocalAnnex contents;
  contents.hardCurrency = answer.rewards.hardCurrency;
  contents.softCurrency = answer.rewards.softCurrency;
  contents.techTreePoints = answer.rewards.techTreePoints;
  for (const auto& [id, amount] : answer.rewards.ammos)
    if (const auto ammo = Catalogue::Current().ammo.Get(id))
      contents.ammos.push_back({ammo, amount});
  for (const UniqueId id : answer.coupons)
    if (const auto coupon = App::IapDiscountCoupons().Get(id)) contents.coupons.push_back(coupon);
  return contents;
}

}  // namespace

// Needs no open window, but it does need a contribution stored by an earlier load; until then the
// answer is false.
bool LegionBuildingWindow::HasAlert() {
  const PlayerClan* clan = OwnClan();
  if (!clan || !clan->userContribution) return false;
  return std::ranges::any_of(App::Clan().ClanChestLevels(), [&](const ClanChestLevel& chest) {
    return LegionChestItem::StateOf(chest, *clan->userContribution, clan->level) ==
           LegionChestItem::State::CanReceive;
  });
}

void LegionBuildingWindow::Wire(Wiring& w) {
  w.StartsHidden(_rankingPanel, _claimClanChestLoading, _localPlayerLegionContributionCell);
  w.Click(_rankingButton, &LegionBuildingWindow::OpenRankingPanel);
  w.Click(_detailsButton, &LegionBuildingWindow::CloseRankingPanel);
  w.Click(_ruleButton, &LegionBuildingWindow::OpenRulePopup);
}

void LegionBuildingWindow::OnCreated() {
  Window::OnCreated();
  _chests.Bind(
      _chestScroller, _legionChestItem, [this](LegionChestItem& cell, const ClanChestLevel& chest) {
        cell.ReceiveChestClickAction.Bind(this, &LegionBuildingWindow::ReceiveChestClickAction);
        cell.GoToClicked.Bind(this, &LegionBuildingWindow::ShowModeSeletScreen);
        // Looked up when a cell is filled, not when the list is bound, so new rows show the
        // current state. Without a clan the chest is drawn for level 0 and an empty contribution.
        const PlayerClan* clan = OwnClan();
        const PlayerContribution own =
            clan ? clan->userContribution.value_or(PlayerContribution()) : PlayerContribution();
        cell.Setup(chest, own, clan ? clan->level : 0,
                   LegionChestItem::LastReached(App::Clan().ClanChestLevels(), own));
      });
  _memberContributions.Bind(_playerScroller, _legionContributionCell,
                            [this](PlayerLeaderboardItem& cell, const MemberContribution& member) {
                              cell.SetUp(member);
                              cell.EventItemClicked.Bind(
                                  this, &LegionBuildingWindow::OpenProfileWindowInternal);
                            });
  _localPlayerLegionContributionCell->EventItemClicked.Bind(
      this, &LegionBuildingWindow::OpenProfileWindowInternal);
  _playerScroller->Scrolled.Bind(this, [this] { ShowOwnRow(); });
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    // A hidden window doesn't ask the server, since Show loads the contributions anyway.
    profile.ClanUpdated.Bind(this, [this] {
      if (ActiveInHierarchy()) Reload();
    });
  });
}

// Goes back to the details, so that the next showing doesn't begin with the ranking.
void LegionBuildingWindow::OnDisabled() {
  Window::OnDisabled();
  CloseRankingPanel();
}

void LegionBuildingWindow::Show() {
  Window::Show();
  // Draws the chests from what is already known, so the page isn't empty while the request runs.
  ShowChests();
  Reload();
}

void LegionBuildingWindow::OpenRankingPanel() {
  _detailsPanel->SetActive(false);
  _rankingPanel->SetActive(true);
  Reload();
}

void LegionBuildingWindow::CloseRankingPanel() {
  _detailsPanel->SetActive(true);
  _rankingPanel->SetActive(false);
}

bool LegionBuildingWindow::InDetail() const { return _detailsPanel->ActiveSelf(); }

void LegionBuildingWindow::OpenRulePopup() {
  App::OpenDescriptionPopup(App::DescriptionType::LegionConstruction);
}

void LegionBuildingWindow::ShowModeSeletScreen() {
  App::ScreenManager()->ShowScreen(Screens::SelectionMode);
}

// The old contributions stay visible until the new ones have arrived.
void LegionBuildingWindow::Reload() {
  if (!OwnClan()) return;
  // The loading mark is for the first load. Once a contribution is stored, this line hides the
  // mark straight away, and the refresh goes on unseen.
  _claimClanChestLoading->SetActive(!OwnClan()->userContribution);
  // The mark goes on failure, too; a request without a result leaves the rows and the stored
  // contribution as they were.
  App::GetMetagameHandlerClient()
      .GetClanContributionRank(OwnClan()->publicId)
      ->OnFinished(this, [this](auto& request) {
        _claimClanChestLoading->SetActive(false);
        if (const auto answer = request.ResultOr(nullptr)) Keep(*answer);
      });
}

// Takes a loaded answer into the profile's clan and the window. The clan is checked again, because
// the player may have left it since the request was sent.
void LegionBuildingWindow::Keep(const ClanContributionList& answer) {
  PlayerClan* clan = OwnClan();
  if (!clan) return;
  // Comes first, because the chests and the page's alert further down are worked out from it.
  clan->userContribution = answer.userClanContribution;
  std::vector<MemberContribution> entries = Complete(answer.clanContributions, *clan);
  const auto own = std::ranges::find(entries, true, &MemberContribution::isPlayer);
  // Copied out before the entries are moved into the list; afterwards the iterator could no longer
  // be used.
  _localPlayerMemberContribution = own == entries.end() ? std::nullopt : std::optional(*own);
  if (_localPlayerMemberContribution)
    _localPlayerLegionContributionCell->SetUp(*_localPlayerMemberContribution);
  _memberContributions.SetRows(std::move(entries));
  ShowChests();
  ShowOwnRow();
  // The alert is refreshed last, and just when the social window can be found, since this load may
  // have made a chest claimable.
  if (const Ref page = ui::Find<SocialWindow>()) page->RefreshAlert();
}

void LegionBuildingWindow::ShowChests() {
  UpdateLegionInfo();
  _chests.SetRows(App::Clan().ClanChestLevels());
}

void LegionBuildingWindow::UpdateLegionInfo() {
  const PlayerClan* clan = OwnClan();
  if (!clan) return;
  _levelIcon->SetSprite(App::Clan().GetLevelIcon(clan->level));
  _levelText->SetText(_legionLevelKey.GetLocalized(clan->level));
  _ownText->SetText(_ownKey.GetLocalized(
      Format("{0:N0}", clan->userContribution ? clan->userContribution->contribution : 0)));
  // With a next level the bar runs from the clan's total to the score needed, such as 300 of
  // 1,000. At the highest level, or when the next one needs no score, there is nothing to measure
  // against, so the share is 1 and the text is the bare total.
  if (const auto next = App::Clan().GetNextClanLevel(clan->level); next && next->needScore > 0)
    _levelProgres->Show(clan->totalScore, next->needScore);
  else
    _levelProgres->ShowShare(1, Format("{0:N0}", clan->totalScore));
}

// The player's own row stays in view while the list has scrolled past it.
void LegionBuildingWindow::ShowOwnRow() {
  // With rows 0 to 7 in view, place 12 brings up the separate row, while place 5 hides it, as the
  // list shows it already. A place of -1 means that the player has no entry, and a negative last
  // visible row means that the list shows nothing; both hide it.
  const int place = _localPlayerMemberContribution ? _localPlayerMemberContribution->position : -1;
  _localPlayerLegionContributionCell->SetActive(
      place >= 0 && _playerScroller->LastVisible() >= 0 &&
      (place < _playerScroller->FirstVisible() || place > _playerScroller->LastVisible()));
}

void LegionBuildingWindow::OpenProfileWindowInternal(UniqueId publicId) {
  App::ShowProfileOf(publicId, _claimClanChestLoading);
}

void LegionBuildingWindow::ReceiveChestClickAction(int chestLevel) {
  using Answer = std::shared_ptr<ClaimClanChestReward>;
  // Notes the level in the stored contribution, so StateOf gives Received even before the next
  // load. The clan is looked up here because it may be gone by the time the answer comes.
  const auto pay = [chestLevel](const Answer& answer) {
    if (PlayerClan* clan = OwnClan(); clan && clan->userContribution)
      clan->userContribution->claimChestLevels.push_back(chestLevel);
    App::ClaimEmailAnnexRewards(ContentsOf(*answer), answer->chestRewards);
  };
  _claimClanChestLoading->SetActive(true);  // Hidden when the contributions have been loaded again.
  // Success redraws the chests from the noted level and then loads again. Failure just loads
  // again, which brings the chests back in line with the server.
  App::Claim<Answer>(this, {.id = "clan building chest",
                            .forbidDismiss = true,
                            .request =
                                [chestLevel] {
                                  return App::GetMetagameHandlerClient().ClaimClanChest(chestLevel);
                                },
                            .pay = pay,
                            .reveal =
                                [this](const Answer&) {
                                  ShowChests();
                                  Reload();
                                },
                            .failed = [this] { Reload(); }});
}
