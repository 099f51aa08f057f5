/*
 * Runs the clan's mission tab: it draws the board, the shared reward, the ranking and the
 * countdown from the round's data in the missions manager. Show draws what is known and asks for
 * new data, and the answer comes back through ClanMissionsUpdated. The missions are drawn first,
 * because their result delays the shared bar, and both delay the ranking's glide. Claims go to the
 * manager, whose events redraw the rewards. The static checks on the player's contribution also
 * serve the cells and the page's alert.
 */
#include "social/clans/missions/legion_mission_window.h"

#include "app/clock.h"
#include "app/session.h"
#include "core/text/format.h"
#include "data/clans/player_clan_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "events/missions/missions_manager.h"
#include "garage/rewards/cells/reward_item_tips_popup.h"
#include "garage/rewards/items/reward_looks.h"
#include "garage/toasts/game_events_controller.h"
#include "profile/local_profile.h"
#include "social/clans/missions/legion_mission_item.h"
#include "social/clans/page/clan_pages.h"
#include "social/clans/page/message_panel.h"
#include "ui/kit/list_status.h"
#include "ui/kit/marks.h"
#include "ui/kit/progress_track.h"
#include "ui/kit/reward_tile.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(LegionMissionWindow);

namespace {

// These size the lists of cells; missions or rewards beyond them are not drawn.
constexpr int kMissions = 9, kRewards = 7;

const ClanPage kMissionPage({.tab = SocialTab::Mission,
                             .window = [] { return ui::Get<LegionMissionWindow>(); },
                             .willShow =
                                 [] {
                                   // The claim needs the list of members, so it is left out while
                                   // there is none; ClanMissionsUpdated tries again when data
                                   // arrives.
                                   if (const auto* members =
                                           ui::Get<SocialWindow>()->ClanMemeberInfos())
                                     App::MissionsManager().ClanMissionClaimRankReward(*members);
                                   SocialMessagePanel::MissionRefreshedViewed();
                                 },
                             .hasAlert = [] { return LegionMissionWindow::HasAlert(); }});

// Finds the player by his uid, whereas the ranking matches entries by public id. The pointer leads
// into `data` and is null if the player has no entry.
const HandlerResponses::PalaceContribution* OwnEntry(
    const HandlerResponses::ClanMissions9Palace& data) {
  const auto& players = data.contributions.playerInfos;
  const auto own = std::ranges::find(players, App::UserProfile().Id(),
                                     &HandlerResponses::PalaceContribution::uid);
  return own == players.end() ? nullptr : &*own;
}

int ShareLimit() {
  const auto* round = App::MissionsManager().GetCurrentMissionConfig();
  // Without a configured round the limit is 0, so a missing contribution, which counts as 0, is
  // enough.
  return round ? round->ShareLimit() : 0;
}

}  // namespace

bool LegionMissionWindow::ContributesTooLittle() {
  const User::LocalProfile& player = App::UserProfile();
  if (!player.HasClan()) return false;
  const auto& own = player.PlayerClan()->Clan->userContribution;
  // This is not the opposite of HasEnergySelfScroe. With a limit of 100 and an unknown
  // contribution both return false: the alerts stay on, but a claim is refused. A contribution of
  // exactly 100 is enough in both.
  return own && own->contribution < ShareLimit();
}

bool LegionMissionWindow::HasEnergySelfScroe() {
  const User::LocalProfile& player = App::UserProfile();
  if (!player.HasClan()) return false;
  const auto& own = player.PlayerClan()->Clan->userContribution;
  return (own ? own->contribution : 0) >= ShareLimit();
}

bool LegionMissionWindow::CheckContribution() {
  if (HasEnergySelfScroe()) return true;
  App::GameEventsController().PlainTextPrompt(
      LocalizationKey("clans.box.contribution").GetLocalized(ShareLimit()));
  return false;
}

bool LegionMissionWindow::CanClaimShare(const ClanMissions& data) {
  const auto* share = App::MissionsManager().ShareRewardInfo();
  const auto* own = OwnEntry(data);
  // A player without an entry counts as not having claimed. His contribution is not tested here,
  // so callers have to do that themselves.
  return share && data.contributions.allScore >= share->score && !(own && own->isShareReward);
}

bool LegionMissionWindow::HasAlert(const ClanMissions* data) {
  if (!App::UserProfile().HasClan() || ContributesTooLittle()) return false;
  if (!data) data = App::MissionsManager().ClanMissionResult();
  if (!data) return false;
  // The states are computed from the data and not read from the cells, so the alert does not
  // depend on the board having been drawn.
  return CanClaimShare(*data) ||
         std::ranges::any_of(App::MissionsManager().GetCurrentMissionReward(),
                             [&](const auto& reward) {
                               return reward->CreateItem(*data)->State ==
                                      Clan9PalaceRewardData::RewardState::CanCollet;
                             });
}

void LegionMissionWindow::Defaults() {
  _listMissions.resize(kMissions);
  _listRewards.resize(kRewards);
}

void LegionMissionWindow::Wire(Wiring& w) {
  w.StartsHidden(_mask, _shareRedObj);
  w.Click(_shareReward->AsButton(), &LegionMissionWindow::ClaimShareRewardOnClick);
}

void LegionMissionWindow::OnCreated() {
  Window::OnCreated();
  MissionsManager& missions = App::MissionsManager();
  missions.ClanMissionsUpdated.Bind(this, &LegionMissionWindow::ClanMissionsUpdated);
  // Both claim events take the round from the manager again. Missions and ranking are left alone,
  // so a claim does not restart their animations.
  const auto redraw = [this] {
    const auto* round = App::MissionsManager().ClanMissionResult();
    if (!round) return;
    UpdateRewardView(*round);
    ShowShareRewardRed(*round);
  };
  missions.ClanMissionsClaimReward.Bind(this, redraw);
  missions.ClanMissionsClaimShareReward.Bind(this, redraw);
  // A new round begins together with the league's week, for which the game connects anew.
  App::ServerSyncDone().Bind(this, [this] {
    // A hidden window can skip this, because Show asks for the data anyway.
    if (ActiveInHierarchy()) LoadNextRound();
  });
}

void LegionMissionWindow::OnDisabled() {
  Window::OnDisabled();
  // The name must match the one in UpdateTime, or a load would still be pending for the hidden
  // window. EndMove brings rows caught in mid-glide back to their places.
  CancelInvoke("Load");
  _counting.Stop();
  EndMove();
}

void LegionMissionWindow::Show() {
  Window::Show();
  _latePeriod = {};
  MissionsManager& missions = App::MissionsManager();
  if (const auto* round = missions.GetCurrentMissionConfig()) {
    _shareRewardDescript->SetText(
        _shareKey.GetLocalized(Format("{0:N0}", round->ShardReward().score)));
    _rankRule->SetText(_rankRuleKey.GetLocalized(round->LimitScore()));
  }
  const auto* known = missions.ClanMissionResult();
  _side->SetActive(known != nullptr);
  known ? _status->Hide() : _status->ShowWaiting();
  // Known data is drawn at once, and the request below still goes out to refresh it. Without data
  // the cells are hidden and the status shows waiting until ClanMissionsUpdated runs.
  if (known)
    ClanMissionsUpdated(*known);
  else
    for (const auto* cells : {&_listMissions, &_listRewards})
      for (const Ref<LegionMissionItem>& cell : *cells) cell->Hide();
  missions.AskForClan9PalaceMissionData();
}

void LegionMissionWindow::ClanMissionsUpdated(const ClanMissions& data) {
  if (!ActiveInHierarchy()) return;
  _side->SetActive(true);
  _status->Hide();
  _mask->SetActive(!App::MissionsManager().enableMissionView());
  // The order matters: UpdateMissionView sets UeItemDealy, ShowShareRewardRed assigns
  // UeProcessDealy, and UpdateRankView adds to the latter and reads both. With the ranking ahead
  // of the bar, the glide would use a stale flag and its own would be overwritten.
  UpdateMissionView(data);
  UpdateRewardView(data);
  ShowShareRewardRed(data);
  UpdateRankView(data);
  UpdateTime();
  // When a new round has begun, the player may have a reward for his place in the last one.
  if (const auto* members = App::MissionsManager().ClanMemeberInfos())
    App::MissionsManager().ClanMissionClaimRankReward(std::vector(*members));
}

void LegionMissionWindow::UpdateMissionView(const ClanMissions& data) {
  UeItemDealy = false;
  const auto missions = App::MissionsManager().GetCurrentClanMissions();
  for (size_t i = 0; i < std::min(missions.size(), _listMissions.size()); ++i) {
    const auto state = std::ranges::find(data.mission, IdOf(missions[i]),
                                         &HandlerResponses::PalaceMissionState::id);
    // A mission without a state in the data leaves its cell as it was. The |= calls SetUpMission
    // for each one found; a short-circuiting || would stop filling cells after the first flash.
    if (state != data.mission.end())
      UeItemDealy |= _listMissions[i]->SetUpMission(missions[i]->CreateItem(*state), UeDealy1);
  }
}

void LegionMissionWindow::UpdateRewardView(const ClanMissions& data) {
  const auto rewards = App::MissionsManager().GetCurrentMissionReward();
  for (size_t i = 0; i < std::min(rewards.size(), _listRewards.size()); ++i)
    _listRewards[i]->SetUpReward(rewards[i]->CreateItem(data));
}

void LegionMissionWindow::ShowShareRewardRed(const ClanMissions& data) {
  const auto* share = App::MissionsManager().ShareRewardInfo();
  if (!share) return;
  const auto* own = OwnEntry(data);
  const bool claimed = own && own->isShareReward, ready = CanClaimShare(data);
  const auto entries = Rewards::EntriesOf(share->reward);
  if (!entries.empty())
    _shareReward->Show(Rewards::LookOf(entries.front(), claimed ? ui::RewardState::Claimed
                                                        : ready ? ui::RewardState::Ready
                                                                : ui::RewardState::Plain));
  _shareRedObj->SetActive(ready && !ContributesTooLittle());
  // The bar ends at the target. With a target of 1000 and 900 shown, a total of 1200 counts from
  // 900 to 1000; a later 1300 is again 1000 and does not count.
  const int shown = std::min(data.contributions.allScore, share->score);
  _counting.Stop();
  // The first value and a lower one, as after a new round, are drawn without counting.
  UeProcessDealy = lastAllScore && *lastAllScore < shown;
  if (UeProcessDealy)
    _counting = Start(CountShare(*lastAllScore, shown, share->score));
  else
    _proccessSlider->Show(shown, share->score);
  // Stored when the count starts, not when it ends: a redraw in between stops the count and jumps
  // to the final value.
  lastAllScore = shown;
}

Routine LegionMissionWindow::CountShare(int from, int to, int target) {
  _proccessSlider->Show(from, target);
  // Lets a mission's flash finish before the bar moves.
  co_await Seconds{UeItemDealy ? UeDealy1 : 0};
  for (float passed = 0; passed < UeDealy2; passed += Time::UnscaledDeltaTime()) {
    // From 900 to 1000 the bar stands at 950 after half of UeDealy2. The call after the loop sets
    // the exact end.
    _proccessSlider->Show(from + TruncateToInt(static_cast<float>(to - from) * passed / UeDealy2),
                          target);
    co_await NextFrame{};
  }
  _proccessSlider->Show(to, target);
}

void LegionMissionWindow::ClaimShareRewardOnClick() {
  const auto* round = App::MissionsManager().ClanMissionResult();
  const auto* share = App::MissionsManager().ShareRewardInfo();
  if (!round || !share || !CheckContribution()) return;
  // If the share is not reached or already claimed, the tap opens the tips instead. Either way the
  // contribution has been checked before.
  if (CanClaimShare(*round)) return App::MissionsManager().GetClan9PalaceShareReward();
  const auto entries = Rewards::EntriesOf(share->reward);
  if (!entries.empty())
    RewardItemTipsPopup::Get()->ShowItem(Rewards::ItemOf(entries.front()), &RectOf(*_shareReward));
}

// The last day is for claiming.
void LegionMissionWindow::UpdateTime() {
  const auto end = App::MissionsManager().ClanMissionUpdateTime();
  _countDownTime->SetActive(end.has_value());
  _countDownTitle->SetActive(end.has_value());
  if (!end) return;
  const bool claiming = App::MissionsManager().InCliamMissionRewardTime();
  _countDownTitle->SetText(
      (claiming ? _refreshMissionTimeTitle : _finishMissionTimeTitle).GetLocalized());
  // With the end three days away, the countdown runs for two days; when it is over, UpdateTime
  // runs again and picks title and target anew.
  _countDownTime->CountTo(claiming ? *end : end->AddDays(-1), {.ended = [this] { UpdateTime(); }});
  // Once the end has passed, a load is scheduled, and LoadNextRound calls back here, so the two
  // repeat until an answer brings a later end. The IsInvoking test keeps repeated updates from
  // stacking loads.
  if (*end <= App::ServerTime() && !IsInvoking("Load"))
    Invoke("Load", _latePeriod.NextPause(*end), [this] { LoadNextRound(); });
}

void LegionMissionWindow::LoadNextRound() {
  App::MissionsManager().GetClaimdMissionRewardIdsData();
  App::MissionsManager().AskForClan9PalaceMissionData();
  UpdateTime();  // Repeated if there is no answer.
}
