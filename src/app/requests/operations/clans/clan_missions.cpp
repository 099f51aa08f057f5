// The clan's weekly mission, and its grid of nine missions (the "palace").
#include "metagame/records/clans/clan_missions.h"

#include "app/requests/operations/optional_keys.h"
#include "app/session.h"
#include "core/analytics/events/clans.h"
#include "core/server_clock.h"
#include "engine/storage/settings.h"
#include "engine/world/world.h"
#include "metagame/records/common/chest_rewards.h"
#include "metagame/session/metagame_handler_client.h"
#include "platform/environment/app_environment.h"

using HandlerResponses::ChestRewards;
using HandlerResponses::ChestRewardsTemp;
using HandlerResponses::ClanContribution;
using HandlerResponses::ClanMission9PalaceSetMission;
using HandlerResponses::ClanMissionRewadIds;
using HandlerResponses::ClanMissions;
using HandlerResponses::ClanMissions9Palace;
using HandlerResponses::ClanMissions9PalaceResult;
using HandlerResponses::ClanShareRewardResult;
using HandlerResponses::FullClanMission;
using HandlerResponses::PalaceMissionState;

namespace {

// Notes the offset of the server's clock at the moment the answer is handled, so that times in the
// mission can be set against it later. AskForClanMission and CollectClanMissionReward both apply
// it to what they give back.
void Stamp(ClanMissions& mission) { mission.serverTimeOffset = Service<ServerClock>().Offset(); }

// A finished mission is reported to analytics once for each value of `lastUpdate`; a marker in the
// settings remembers that. The markers of the current value are listed under a key of their own, so
// that they can be deleted when the value changes.
void ReportFinishedMissions(const ClanMissions9Palace& palace) {
  Settings& settings = Service<Settings>();
  // The player's public id is part of the key, so players who share a device don't share their
  // markers.
  const std::string listKey = "clanMissionForV86_" + App::Env().PublicGUID();
  // This text ends each marker, and the cleaning below relies on that. A change to how it is
  // written would make the stored markers look outdated.
  const std::string date = palace.lastUpdate.ToString();

  Json::Array markers;
  // With no list stored yet, or one that can't be parsed, the work starts from a null value and
  // not from an error.
  const Json stored = Json::Parse(settings.GetString(listKey)).value_or(Json());
  for (const Json& marker : stored.Items()) {
    // Markers of the current value are carried over to the new list; the others are deleted from
    // the settings and left out of it. If lastUpdate goes from D to E, the marker that ends in D
    // is removed here.
    if (marker.AsString().ends_with(date))
      markers.push_back(marker);
    else
      settings.DeleteKey(marker.AsString());
  }
  for (const PalaceMissionState& mission : palace.mission) {
    // For a mission with id 4 and the date D, the marker is the list key followed by "_4_D". The
    // date must stay last for the test with ends_with above.
    const std::string marker = fmt::format("{}_{}_{}", listKey, mission.id, date);
    // A mission counts as finished when its value equals the target: 5 of 5 is reported, 4 of 5 is
    // not. An existing marker means that it was reported before, which matters because this runs
    // after each progress update.
    if (mission.target != mission.currVal || settings.HasKey(marker)) continue;
    // Just the presence of the key is tested; the id stored as its value isn't read here.
    settings.SetString(marker, mission.id.ToString());
    markers.push_back(marker);
    Analytics::LegionMissionAnalytics(mission.id, "finish");
  }
  // Written even if nothing was finished, because the list may have lost outdated markers above.
  settings.SetString(listKey, Json(std::move(markers)).ToString());
}

}  // namespace

// The clan may be empty, so its id passes through OrNull and Given. The answer is stamped before
// the caller sees it.
Reply<FullClanMission> MetagameHandlerClient::AskForClanMission() {
  return Call<FullClanMission>({.route = "metagame.metagameHandler.getFullClanMission",
                                .keys = Given({{"clanId", OrNull(Asker().ClanId())}}),
                                .user = UserKey::NamedPublicId,
                                .turn = Turn::Queued,
                                .raises = true},
                               [](FullClanMission& full) {
                                 // The answer may come without a mission, so the pointer is
                                 // checked before the offset is written.
                                 if (full.clanMission) Stamp(*full.clanMission);
                               });
}

// Sends the player's hard currency as it is at the moment of the call. The result is itself the
// mission record, so Stamp can be passed directly.
Reply<ClanMissions> MetagameHandlerClient::CollectClanMissionReward() {
  return Call<ClanMissions>({.route = "metagame.metagameHandler.claimClanMissionReward",
                             .keys = Given({{"hardCurrency", Asker().HardCurrency()},
                                            {"clanId", OrNull(Asker().ClanId())}}),
                             .turn = Turn::Queued,
                             .raises = true},
                            Stamp);
}

Reply<ClanContribution> MetagameHandlerClient::GetClanMissionContributions() {
  // The clan is added by this callback and not among the keys, so it is the player's clan at the
  // time the body is completed. It uses the client through this, which must still exist by then.
  const auto late = [this](Json& body) {
    // The user may be gone by the time this runs, so it is checked before its clan is read.
    if (!_user) throw ObjectDisposedError("MetagameHandlerClient: User is null");
    if (_user->ClanId().IsEmpty())
      Log::Warning(
          "A user not in any clan shouldn't be allowed to ask for Clan mission contributions");
    else
      body.Set("clanId", _user->ClanId());
    // Returned for an empty clan too: that case is logged, and the body simply stays without a
    // "clanId".
    return true;
  };
  return Call<ClanContribution>({.route = "metagame.metagameHandler.getClanMissionContributions",
                                 .user = UserKey::None,
                                 .late = late});
}

// Gives back the number under "round" by itself, not wrapped in a record.
TaskPtr<int> MetagameHandlerClient::GetClanMissionIndex() {
  return CallFor<int>({.route = "metagame.clanHandler.getClanMissionRound",
                       .user = UserKey::None,
                       .member = "round"});
}

// Fills in the clan late, like GetClanMissionContributions, but treats an empty one differently.
Reply<ClanMissions9PalaceResult> MetagameHandlerClient::AskForClan9PalaceMission() {
  const auto addClan = [this](Json& body) {
    const UniqueId clanId = Asker().ClanId();
    if (clanId.IsEmpty()) Log::Warning("<color=#ff0000>getClanMission_clanId:{}</color>", clanId);
    // Set even when the id is empty; the value returned below is what marks that case.
    body.Set("clanId", clanId);
    return !clanId.IsEmpty();
  };
  return Call<ClanMissions9PalaceResult>(
      {.route = "metagame.clanHandler.getClanMission", .turn = Turn::QueuedFirst, .late = addClan});
}

// Several missions can be advanced in one request, and each step is logged before it is sent. The
// new state in the answer then drives the reports to analytics.
Reply<ClanMissions9PalaceResult> MetagameHandlerClient::SetClan9PalaceMissionProcess(
    const std::vector<ClanMission9PalaceSetMission>& progress) {
  for (const ClanMission9PalaceSetMission& step : progress)
    Log::Info("更新军团任务进度：{}+{}", step.id, step.num);
  return Call<ClanMissions9PalaceResult>({.route = "metagame.clanHandler.setClanMission",
                                          .keys = {{"setMissions", WriteJson(progress)}},
                                          .turn = Turn::QueuedFirst},
                                         [](ClanMissions9PalaceResult& result) {
                                           // An answer without a mission leaves the stored markers
                                           // untouched.
                                           if (result.clanMission)
                                             ReportFinishedMissions(*result.clanMission);
                                         });
}

// The id is captured by value, because the reader runs when the answer is there and this method
// has long returned.
Reply<ChestRewardsTemp> MetagameHandlerClient::GetClan9PalaceMissionReward(UniqueId rewardId) {
  return CallAndRead<ChestRewardsTemp>({.route = "metagame.clanHandler.claimMissionReward",
                                        .keys = {{"id", rewardId}},
                                        .turn = Turn::QueuedFirst},
                                       [rewardId](const Response& response) {
                                         // The claim is reported when the answer is read, not when
                                         // the request is made, and before the record is taken
                                         // from it.
                                         Analytics::LegionMissionAnalytics(rewardId, "claim");
                                         return response.ReadRecord<ChestRewardsTemp>();
                                       });
}

Reply<ClanMissionRewadIds> MetagameHandlerClient::GetClanMIssionClaimedRewardIds() {
  return Call<ClanMissionRewadIds>(
      {.route = "metagame.clanHandler.getUserClanClaimHistory", .turn = Turn::QueuedFirst});
}

// Sets raises, unlike the other palace requests.
Reply<ClanShareRewardResult> MetagameHandlerClient::GetClan9PalaceShareReward() {
  return Call<ClanShareRewardResult>({.route = "metagame.clanHandler.claimShareReward",
                                      .turn = Turn::QueuedFirst,
                                      .raises = true});
}

// Gives back ChestRewards, while GetClan9PalaceMissionReward gives ChestRewardsTemp, so the two
// results can't be handled by the same code as they are.
Reply<ChestRewards> MetagameHandlerClient::GetClan9PalaceRankReward() {
  return Call<ChestRewards>(
      {.route = "metagame.clanHandler.claimMissionScoreRankReward", .turn = Turn::QueuedFirst});
}
