// The clan missions of a round. The client counts the player's progress, and sends it when it next
// loads the round.
#include "app/catalogue.h"
#include "app/clock.h"
#include "app/menus/claim.h"
#include "app/requests/clan_store.h"
#include "app/services.h"
#include "battle/records/battle_profile.h"
#include "battle/records/messages.h"
#include "core/analytics/events/clans.h"
#include "data/clans/clan_data.h"
#include "data/clans/palace_reward_data.h"
#include "data/gear/ammo_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/modes/game_rules.h"
#include "data/modes/mode_data.h"
#include "engine/storage/settings.h"
#include "events/missions/missions_state.h"
#include "garage/rewards/claims/reward_display.h"
#include "platform/environment/app_environment.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "social/clans/legion_mission_rank_reward_popup.h"
#include "ui/screen_manager.h"

using HandlerResponses::ClanMissions9Palace;
using HandlerResponses::PalaceContribution;
using MissionType = Clan9PalaceMissionData::MissionType;

namespace {

// Returns a reference, so the case without clan data needs a list that outlives the call.
const std::vector<Def<Clan9PalaceData>>& Rounds() {
  static const std::vector<Def<Clan9PalaceData>> kNone;
  return Catalogue::Current().clan ? App::Clan().ClanMissionData() : kNone;
}

int HeldOf(UniqueId definition) {
  const User::Inventory& inventory = App::UserProfile().Inventory();
  return inventory.GetAmount(inventory.Find(definition));
}

// How many items have been used since the last count. If the player has more than at that time, the
// old count is kept, so that items bought in the meantime don't hide used ones.
int UsedSince(OrderedMap<UniqueId, int>& counted, UniqueId definition) {
  // If 5 were counted and 3 are held, 2 have been used and the count becomes 3. If 8 are held,
  // none count as used and the 5 stays. An item seen for the first time is only recorded.
  const int held = HeldOf(definition);
  int* before = counted.Find(definition);
  const int used = before ? *before - held : 0;
  if (!before || used > 0) counted[definition] = held;
  return std::max(used, 0);
}

// The pointer leads into the given list, so it must not be used after the list has grown. Null
// means that the player has no entry.
PalaceContribution* OwnContribution(std::vector<PalaceContribution>& among) {
  const auto own = std::ranges::find(among, App::UserProfile().Id(), &PalaceContribution::uid);
  return own == among.end() ? nullptr : &*own;
}

// A text that changes whenever the server counts progress of this player.
std::string OwnStanding(ClanMissions9Palace round) {
  // The round is taken by value because OwnContribution needs a list that it could change.
  const PalaceContribution* own = OwnContribution(round.contributions.playerInfos);
  return fmt::format("{} {} {} {}", App::UserProfile().Id(), round.clanId,
                     round.lastUpdate.ToString(), own ? own->updateTime.ToString() : "");
}

// Reports each mission once for each round and device.
void ReportActivated(const ClanMissions9Palace& round) {
  for (const auto& mission : round.mission) {
    // The round's time is part of the key, so the same mission is reported again in another round.
    const std::string key = fmt::format("{}_{}_{}", App::Env().PublicGUID(),
                                        round.lastUpdate.ToString(), mission.id.ToString());
    // The stored text serves only as a mark: whatever is not empty means that the mission has been
    // reported.
    if (!Service<Settings>().GetString(key).empty()) continue;
    Analytics::LegionMissionAnalytics(mission.id, "activate");
    Service<Settings>().SetString(key, "Trigger");
  }
}

}  // namespace

// The index comes from the server and may not fit the catalogue. Outside the list the result is
// null, and the methods that build on this one pass that on as null or an empty list.
const Clan9PalaceData* MissionsManager::GetCurrentMissionConfig() const {
  const auto& rounds = Rounds();
  const int index = _state->roundIndex;
  return index >= 0 && index < std::ssize(rounds) ? &*rounds[index] : nullptr;
}

const std::vector<Def<Clan9PalaceMissionData>>* MissionsManager::ClanMissionPool() const {
  const Clan9PalaceData* round = GetCurrentMissionConfig();
  return round ? &round->Clan9PalaceMissions() : nullptr;
}

const std::vector<Def<Clan9PalaceRewardData>>* MissionsManager::ClanMissionReward() const {
  const Clan9PalaceData* round = GetCurrentMissionConfig();
  return round ? &round->Clan9PalaceReward() : nullptr;
}

const Clan9PalaceData::ShardRewardConfig* MissionsManager::ShareRewardInfo() const {
  const Clan9PalaceData* round = GetCurrentMissionConfig();
  return round ? &round->ShardReward() : nullptr;
}

// A copy, unlike ClanMissionPool, and empty instead of null without a round. Callers can search it
// without a check.
std::vector<Def<Clan9PalaceMissionData>> MissionsManager::GetCurrentClanMissions() const {
  const auto* missions = ClanMissionPool();
  return missions ? *missions : std::vector<Def<Clan9PalaceMissionData>>();
}

std::vector<Def<Clan9PalaceRewardData>> MissionsManager::GetCurrentMissionReward() const {
  const auto* tiers = ClanMissionReward();
  return tiers ? *tiers : std::vector<Def<Clan9PalaceRewardData>>();
}

// Goes through the whole catalogue, so it does not depend on the current index.
std::vector<Def<Clan9PalaceMissionData>> MissionsManager::GetAllClanMissions() const {
  std::vector<Def<Clan9PalaceMissionData>> all;
  for (const auto& round : Rounds())
    all.insert(all.end(), round->Clan9PalaceMissions().begin(), round->Clan9PalaceMissions().end());
  return all;
}

int MissionsManager::ClanMissionCurrentIndex() const { return _state->roundIndex; }
bool MissionsManager::enableMissionView() const { return _state->roundEnabled; }
std::optional<DateTime> MissionsManager::ClanMissionUpdateTime() const { return _state->roundEnd; }

std::optional<DateTime> MissionsManager::GetClan9PalaceMissionStarTime() const {
  const Clan9PalaceData* round = GetCurrentMissionConfig();
  return round ? round->StarDateTime() : std::nullopt;
}

const ClanMissions9Palace* MissionsManager::ClanMissionResult() const {
  return _state->round.get();
}
const ClanMissions9Palace* MissionsManager::LastClanMissionResult() const {
  return _state->lastRound.get();
}

// The reward time is the last day of a round: if it ends on 10 May at noon, it begins on 9 May at
// noon. It also holds after the end, and while no end is known. Battles and other steps are not
// counted during it.
bool MissionsManager::InCliamMissionRewardTime() const {
  return !_state->roundEnd || *_state->roundEnd - App::ServerTime() <= TimeSpan::FromDays(1);
}

// While the list of claimed tiers is unknown, no tier counts as claimed.
bool MissionsManager::MissionIsCliamed(UniqueId rewardId) const {
  return _state->claimedTiers && std::ranges::count(*_state->claimedTiers, rewardId) > 0;
}

// Loading a round. What has been counted is sent whenever one has been loaded.
void MissionsManager::AskForClan9PalaceMissionData() {
  if (!App::UserProfile().HasClan()) return;
  const auto start = GetClan9PalaceMissionStarTime();
  // Nothing is loaded if the start is unknown or still ahead. The start comes from the round at
  // the stored index.
  if (!start || *start <= App::ServerTime()) Start(LoadRound());
}

Routine MissionsManager::LoadRound() {
  // The index is settled before the round is requested, because the round's configuration is
  // looked up by it. If the request fails, -1 comes back and the old index stays.
  if (const int index = (co_await App::GetClanMissionIndex())->ResultOr(-1); index >= 0)
    _state->roundIndex = index;
  const auto answer =
      (co_await App::GetMetagameHandlerClient().AskForClan9PalaceMission())->ResultOr(nullptr);
  // An answer without a round changes nothing, not even whether the missions are enabled.
  if (!answer || !answer->clanMission) co_return;
  _state->roundEnabled = answer->enabled;
  ReportActivated(*answer->clanMission);
  KeepRound(*answer->clanMission);
}

// Refreshes the index alone, without loading the round.
void MissionsManager::GetClanMissionIndex() {
  App::GetClanMissionIndex()->OnFinished(this, [this](auto& request) {
    if (const int index = request.ResultOr(-1); index >= 0) _state->roundIndex = index;
  });
}

// Stores the state of the round. `lastRound` only changes when the clan's score changes.
void MissionsManager::KeepRound(const ClanMissions9Palace& state) {
  const auto round = std::make_shared<ClanMissions9Palace>(state);
  // The round's `lastUpdate` serves as its end, from which the reward time is worked out.
  _state->roundEnd = round->lastUpdate;
  _state->round = round;
  // Raised before `lastRound` moves on, so a listener can still compare the new score with the
  // previous one.
  ClanMissionsUpdated.Raise(*round);
  const int score = round->contributions.allScore;
  // With a score of 120 before, another 120 keeps the older state and 150 replaces it. A score of
  // 0 replaces it too, so that a fresh round does not keep the one before.
  if (!_state->lastRound || score == 0 || score != _state->lastRound->contributions.allScore)
    _state->lastRound = round;
}

void MissionsManager::SendClan9PalaceMissionProccess(const ClanMissions9Palace& state) {
  // Taken before anything is sent. The request carries it along, so that a failure can later be
  // matched with the state in which the steps were sent.
  const std::string standing = OwnStanding(state);
  // The last progress was sent without an answer. If the player's standing has not changed since,
  // the server has not counted it, so it is sent again.
  if (const auto lost = std::exchange(_state->lostSteps, {}); lost && lost->standing == standing)
    std::ranges::copy(lost->steps, std::back_inserter(_state->pendingSteps));
  // Pending steps are not cleared here, so without a clan they wait.
  if (!App::UserProfile().HasClan() || _state->pendingSteps.empty()) return;
  // The pending list is emptied before the request goes out, so steps counted while it runs are
  // kept apart and not sent twice. CapToNeed may leave nothing to send.
  const auto steps = ClanRounds::CapToNeed(std::exchange(_state->pendingSteps, {}), state);
  if (steps.empty()) return;
  App::GetMetagameHandlerClient().SetClan9PalaceMissionProcess(steps)->OnFinished(
      this, [this, steps, standing](auto& request) {
        const auto answer = request.ResultOr(nullptr);
        // The answer holds the round's new state, which is stored like a loaded one.
        if (answer && answer->clanMission) return KeepRound(*answer->clanMission);
        // When the connection breaks, two requests may fail together.
        std::optional<State::LostSteps>& lost = _state->lostSteps;
        // Failures with the same standing add up: 2 steps from one request and 1 from the next
        // make 3. Steps lost under another standing are replaced.
        if (!lost || lost->standing != standing) lost = {.standing = standing};
        std::ranges::copy(steps, std::back_inserter(lost->steps));
      });
}

// Counting.
void MissionsManager::UpdateCardNumber() {
  // The deck may have changed, so its old cards are removed. The shells need no clearing, because
  // the whole catalogue of ammo is written anew.
  _state->heldCards.clear();
  // A slot of the deck may be empty.
  for (const Def<PowerUpCardData>& card : App::UserProfile().BattleDeck())
    if (card) _state->heldCards[IdOf(card)] = HeldOf(IdOf(card));
  for (const Def<AmmoData>& ammo : Catalogue::Current().ammo)
    _state->heldShells[IdOf(ammo)] = HeldOf(IdOf(ammo));
}

// Turns the result of a battle into steps. What was used is not reported by the battle but found
// by comparing the inventory with the counts from UpdateCardNumber.
void MissionsManager::CheckClanMissionWar(const TankNetwork::BattleProfile& card,
                                          std::span<const TankNetwork::PlayerScore> ranking,
                                          bool victory, const TankNetwork::GameRulesInfo& rules) {
  const auto* missions = ClanMissionPool();
  // Without a round there are no missions to count for, and during the reward time progress no
  // longer counts.
  if (!missions || InCliamMissionRewardTime()) return;
  ClanRounds::Battle battle{.score = card.Stats().score, .kills = card.Stats().kills};
  // Cards whose last copy has been used are no longer in the deck, so the counts from before the
  // battle are used.
  for (const auto& [id, held] : _state->heldCards) {
    const Def<PowerUpCardData> data = Catalogue::Current().powerUpCards.Get(id);
    // UsedSince writes to the map that this loop walks. The id is already in it, so only a value
    // changes and no entry is added. Cards of one tier are summed: 1 of one card and 2 of another
    // make 3.
    if (const int used = UsedSince(_state->heldCards, id); data && used > 0)
      battle.cardsByTier[data->Tier()] += used;
  }
  // The whole catalogue is checked, since UpdateCardNumber has recorded it all. A kind that it has
  // not recorded starts with its present number and adds nothing.
  for (const Def<AmmoData>& ammo : Catalogue::Current().ammo) {
    if (const int used = UsedSince(_state->heldShells, IdOf(ammo)); used > 0)
      battle.shells[IdOf(ammo)] = used;
  }
  // A victory in the points war does not count as a won battle, but its score, kills and used
  // items still do.
  battle.won = victory && rules.Mode() != TankNetwork::GameMode::IntegralWar;
  const auto& modes = Catalogue::Current().modes;
  const auto mode =
      std::ranges::find(modes, rules.Mode(), [](const auto& one) { return one->GameMode(); });
  // If the catalogue has no such mode, the battle keeps its default mode id.
  if (mode != modes.end()) battle.modeId = IdOf(*mode);
  const auto place =
      std::ranges::find(ranking, card.PlayerId(), &TankNetwork::PlayerScore::playerId);
  // Places start at 1, so the first entry of the ranking gives 1. A player who is not in the
  // ranking keeps the default place.
  if (place != ranking.end()) battle.place = static_cast<int>(place - ranking.begin()) + 1;
  // The new steps join those that are still waiting, so that all of them can go out in one
  // request.
  std::ranges::copy(ClanRounds::CountBattle(*missions, battle),
                    std::back_inserter(_state->pendingSteps));
  // The progress is sent at once, because the player may quit before he is back in the garage.
  AskForClan9PalaceMissionData();
}

void MissionsManager::CountForClan(const Def<Clan9PalaceMissionData>& mission, int num) {
  if (InCliamMissionRewardTime()) return;
  // A null mission, as when the round has none of the wanted kind, adds no step. The round is
  // loaded all the same.
  if (mission) _state->pendingSteps.push_back({mission->UniqueId(), num});
  AskForClan9PalaceMissionData();
}

// Only the first mission of this type gets the step, even if the round has several.
void MissionsManager::ClanMissionAddOne(MissionType type, int num) {
  CountForClan(ClanRounds::FirstOf(GetCurrentClanMissions(), type), num);
}

void MissionsManager::ClanMissionAddOne(UniqueId missionId, int num) {
  const auto missions = GetCurrentClanMissions();
  const auto found =
      std::ranges::find(missions, missionId, [](const auto& one) { return IdOf(one); });
  // An id that is not in the current round becomes null, and CountForClan then adds nothing.
  CountForClan(found == missions.end() ? nullptr : *found, num);
}

void MissionsManager::ClanMissionCheckUpCommander() {
  ClanMissionAddOne(MissionType::CommanderUpgrade, 1);
}
void MissionsManager::ClanMissionCheckUpgradePart() {
  ClanMissionAddOne(MissionType::PartUpgrade, 1);
}

// Rewards.
void MissionsManager::GetClaimdMissionRewardIdsData() {
  App::GetMetagameHandlerClient().GetClanMIssionClaimedRewardIds()->OnFinished(
      this, [this](auto& request) {
        // After a failed request the list stays as it was, with the claims that were noted
        // locally.
        if (const auto answer = request.ResultOr(nullptr))
          _state->claimedTiers = answer->clanMissionRewadIds;
      });
}

void MissionsManager::GetClan9PalaceMissionReward(UniqueId rewardId, std::function<void()> action) {
  using Answer = std::shared_ptr<HandlerResponses::ChestRewardsTemp>;
  // A tier that is known to be claimed is not requested again.
  if (!App::UserProfile().HasClan() || MissionIsCliamed(rewardId)) return;
  // Runs when the claim is paid out. It records the claim in both places that hold it, the list of
  // tiers and the player's own entry, before it books the reward and tells the listeners.
  const auto keep = [this, rewardId](const Answer& answer) {
    // The list may not have been fetched yet. It is created so that MissionIsCliamed knows of this
    // claim at once.
    if (!_state->claimedTiers) _state->claimedTiers.emplace();
    _state->claimedTiers->push_back(rewardId);
    auto* own = _state->round ? OwnContribution(_state->round->contributions.playerInfos) : nullptr;
    // The entry may already hold the id from the server, so it is not added twice.
    if (own && std::ranges::count(own->claimGroupIds, rewardId) == 0)
      own->claimGroupIds.push_back(rewardId);
    // The tier's reward comes from the current round's configuration, and what the chests held
    // comes from the answer.
    for (const auto& tier : GetCurrentMissionReward())
      if (IdOf(tier) == rewardId) App::ClaimEmailAnnexRewards(tier->Reward(), answer->chestRewards);
    ClanMissionsClaimReward.Raise(rewardId, answer->chestRewards);
  };
  App::Claim<Answer>(
      this, {.id = "clan mission tier",
             .request =
                 [rewardId] {
                   return App::GetMetagameHandlerClient().GetClan9PalaceMissionReward(rewardId);
                 },
             .pay = keep,
             .reveal =
                 [action = std::move(action)](const Answer&) {
                   // The caller may pass an empty function, and calling that would throw.
                   if (action) action();
                 }});
}

void MissionsManager::GetClan9PalaceShareReward() {
  using Answer = std::shared_ptr<HandlerResponses::ClanShareRewardResult>;
  if (!App::UserProfile().HasClan()) return;
  App::Claim<Answer>(
      this, {.id = "clan mission share",
             .request = [] { return App::GetMetagameHandlerClient().GetClan9PalaceShareReward(); },
             .pay =
                 [this](const Answer& answer) {
                   // The round may not be loaded. The mark is then left out, but the reward is
                   // still booked.
                   if (_state->round) {
                     auto& players = _state->round->contributions.playerInfos;
                     auto* own = OwnContribution(players);
                     // The server's list does not contain players who have completed no mission.
                     if (!own) {
                       const User::LocalProfile& player = App::UserProfile();
                       // Adding to the list may move its entries, so the pointer is taken from the
                       // new entry itself.
                       own = &players.emplace_back(
                           PalaceContribution{.uid = player.Id(), .publicId = player.PublicId()});
                     }
                     own->isShareReward = true;
                   }
                   // Without a configured reward nothing is booked here, but the listeners still
                   // get the answer's chest rewards.
                   if (const auto* share = ShareRewardInfo())
                     App::ClaimEmailAnnexRewards(share->reward, answer->chestRewards);
                   ClanMissionsClaimShareReward.Raise(answer->chestRewards);
                 }});
}

// The rank must be 3 or better, and both limits are inclusive: with a limit of 10 members, a clan
// of exactly 10 qualifies. Ranks below 1 are turned away later, by GetClan9PalaceRankReward.
bool MissionsManager::CanGetClanMissionRankReward(int rank, int memberCount, int score) const {
  const Clan9PalaceData* round = GetCurrentMissionConfig();
  return round && rank <= 3 && memberCount >= round->LimitMemberNum() &&
         score >= round->LimitScore();
}

void MissionsManager::ClanMissionClaimRankReward(
    const std::vector<PlayerLeaderboardInfo>& members) {
  // Kept even if the claim below does not take place, because ClanMemeberInfos hands the list out.
  _state->members = members;
  const Clan9PalaceData* config = GetCurrentMissionConfig();
  if (!_state->round || !config) return;
  for (const PalaceContribution& entry : _state->round->contributions.historyRanks) {
    // Skips other clan members and ranks that have been claimed. The player's first open entry is
    // the one that decides.
    if (entry.isClaim || entry.uid != App::UserProfile().Id()) continue;
    // Counted back from the round's end. With 48 hours to claim and a duration of 168, the
    // deadline is 120 hours before that end, which is 48 hours after the start of a round of that
    // length.
    const DateTime deadline = _state->round->lastUpdate +
                              TimeSpan::FromHours(config->ClaimRankRewardHours()) -
                              TimeSpan::FromHours(config->DurationHours());
    if (entry.score >= 1 && App::ServerTime() <= deadline &&
        CanGetClanMissionRankReward(entry.rank, static_cast<int>(members.size()), entry.score))
      GetClan9PalaceRankReward(entry.rank);
    // Ends the search whether or not the claim was made, so one call starts at most one claim.
    return;
  }
}

// Marks the rank as claimed, so that the clan's page does not ask again when it is opened anew.
void MissionsManager::GetClan9PalaceRankReward(int rank) {
  using Answer = std::shared_ptr<HandlerResponses::ChestRewards>;
  const Clan9PalaceData* config = GetCurrentMissionConfig();
  // Ranks start at 1 and the list at 0, so rank 1 takes the first reward. With 3 rewards, ranks 0
  // and 4 are refused before anything is sent.
  if (!config || rank < 1 || rank > std::ssize(config->ScoreRank())) return;
  // The reward is picked now and carried along, so a change of the round's index during the
  // request does not alter it.
  const auto keep = [this, rank, reward = config->ScoreRank()[rank - 1]](const Answer&) {
    App::UserProfile().ApplyEmailAnnex(reward, {}, true, false, {});
    // The round may have been replaced while the request ran, so the entry is searched for in the
    // present one.
    if (_state->round) {
      for (PalaceContribution& entry : _state->round->contributions.historyRanks)
        if (entry.uid == App::UserProfile().Id() && entry.rank == rank) entry.isClaim = true;
    }
    // Raised after the entry has been marked, so listeners already see the rank as claimed.
    ClanMissionsClaimRankReward.Raise(rank);
  };
  App::Claim<Answer>(
      this, {.id = "clan mission rank",
             .request = [] { return App::GetMetagameHandlerClient().GetClan9PalaceRankReward(); },
             .pay = keep});
}

// Null until ClanMissionClaimRankReward has stored a list.
const std::vector<PlayerLeaderboardInfo>* MissionsManager::ClanMemeberInfos() const {
  return _state->members ? &*_state->members : nullptr;
}

void MissionsManager::ClanMissionsRankReward(int rank) {
  const Clan9PalaceData* round = GetCurrentMissionConfig();
  // The rank is checked against the list of rewards before it is used as an index. Without a
  // screen manager there is nowhere to show the popup.
  if (!App::ScreenManager() || !round || rank < 1 || rank > std::ssize(round->ScoreRank())) return;
  const auto popup = ui::Get<LegionMissionRankRewardPopup>();
  // The popup gets its reward before it is handed to the screen manager, so it does not appear
  // without content.
  popup->SetUpReward(round->ScoreRank()[rank - 1], rank);
  App::ScreenManager()->AppendWindow(popup);
}
