// The daily missions and the clan's one.
#include "metagame/records/events/missions.h"

#include "app/requests/operations/optional_keys.h"
#include "app/services.h"
#include "core/server_clock.h"
#include "engine/world/world.h"
#include "events/missions/missions_manager.h"
#include "metagame/records/clans/clan_missions.h"
#include "metagame/session/metagame_handler_client.h"

using namespace HandlerResponses;

namespace {

// Works for any record with a serverTimeOffset member. The offset is the clock's value at the
// moment the answer is handled, so a stored record keeps the offset of its own answer and does not
// follow later changes of the clock.
void Stamp(auto& missions) { missions.serverTimeOffset = Service<ServerClock>().Offset(); }

// Shared by both getMissions requests. Throwing here rejects the whole answer, so code that runs
// after it may dereference both mission pointers.
void StampBoth(Missions& missions) {
  // Both pointers are tested before either is stamped, so a rejected record is left untouched.
  if (!missions.dailyMissions || !missions.clanMission)
    throw FormatError("The answer lacks the daily missions or the clan's");
  Stamp(*missions.dailyMissions);
  Stamp(*missions.clanMission);
}

// Read when the request's turn has come: the one before it may have changed the clan.
void AddAsker(Json& body, const MetagameUser& user, double timeZone) {
  body.Set("publicId", user.PublicId());
  body.Set("tz", timeZone);
  // A player without a clan sends no clanId key at all, rather than an empty id.
  if (!user.ClanId().IsEmpty()) body.Set("clanId", user.ClanId());
}

}  // namespace

Reply<Missions> MetagameHandlerClient::AskForMissions(double timeZone) {
  // The time zone is captured by value because this runs after the method has returned. The client
  // is captured as a bare pointer, so it must still exist when the request's turn comes.
  const auto late = [this, timeZone](Json& body) {
    AddAsker(body, Asker(), timeZone);
    return true;
  };
  return Call<Missions>({.route = "metagame.metagameHandler.getMissions",
                         .turn = Turn::QueuedFirst,
                         .raises = true,
                         .late = late},
                        StampBoth);
}

Reply<NewMissionsData> MetagameHandlerClient::AskForNewMissions(double timeZone) {
  const auto late = [this, timeZone](Json& body) {
    AddAsker(body, Asker(), timeZone);
    // Here the outcome depends on the connection at the time of the turn, whereas AskForMissions
    // answers true regardless. The body has already been filled by then in either case.
    return IsConnected();
  };
  const auto apply = [](NewMissionsData& missions) {
    // Stamping comes first because it also checks the answer: if it throws, the missions manager
    // is not given the new missions.
    StampBoth(missions);
    App::MissionsManager().SetNewMission(missions.newMissions);
  };
  return Call<NewMissionsData>({.route = "metagame.metagameHandler.getMissions",
                                .turn = Turn::Queued,
                                .raises = true,
                                .late = late},
                               apply);
}

Reply<DailyMissions> MetagameHandlerClient::CollectDailyMissionReward(UniqueId missionId) {
  // The keys are built during the call, so the hard currency sent is the balance at that moment,
  // even if the request then waits in the queue. This differs from the getMissions requests, which
  // read the user late. Stamp is a template, so its type must be spelled out to pass it as a
  // callback.
  return Call<DailyMissions>(
      {.route = "metagame.metagameHandler.claimDailyMissionReward",
       .keys = {{"dmId", missionId}, {"hardCurrency", Asker().HardCurrency()}},
       .turn = Turn::Queued,
       .raises = true},
      Stamp<DailyMissions>);
}

Reply<FullClanMission> MetagameHandlerClient::AskForClanMission() {
  // For a player without a clan, OrNull turns the empty id into null and Given then erases the
  // key, so the request goes out without clanId.
  return Call<FullClanMission>({.route = "metagame.metagameHandler.getFullClanMission",
                                .keys = Given({{"clanId", OrNull(Asker().ClanId())}}),
                                .user = UserKey::NamedPublicId,
                                .turn = Turn::Queued,
                                .raises = true},
                               [](FullClanMission& full) {
                                 // A missing clan mission is accepted here and simply left
                                 // unstamped, while StampBoth throws for it.
                                 if (full.clanMission) Stamp(*full.clanMission);
                               });
}

Reply<ClanMissions> MetagameHandlerClient::CollectClanMissionReward() {
  // Given removes null values only, so a balance of 0 is still sent, while the clanId of a player
  // without a clan is dropped.
  return Call<ClanMissions>({.route = "metagame.metagameHandler.claimClanMissionReward",
                             .keys = Given({{"hardCurrency", Asker().HardCurrency()},
                                            {"clanId", OrNull(Asker().ClanId())}}),
                             .turn = Turn::Queued,
                             .raises = true});
}

Reply<ClanContribution> MetagameHandlerClient::GetClanMissionContributions() {
  const auto late = [this](Json& body) {
    // The user is checked inside the callback and not in the method, because it may have gone
    // between the call and the moment the body is completed.
    if (!_user) throw ObjectDisposedError("MetagameHandlerClient: User is null");
    if (_user->ClanId().IsEmpty())
      Log::Warning(
          "A user not in any clan shouldn't be allowed to ask for Clan mission contributions");
    else
      body.Set("clanId", _user->ClanId());
    // The result is true even after the warning, so a player without a clan does not stop the
    // request; its body just lacks clanId.
    return true;
  };
  return Call<ClanContribution>({.route = "metagame.metagameHandler.getClanMissionContributions",
                                 .user = UserKey::None,
                                 .late = late});
}

TaskPtr<int> MetagameHandlerClient::GetClanMissionIndex() {
  // The answer's "round" member is the whole result, handed back as it is with no conversion to
  // another base.
  return CallFor<int>({.route = "metagame.clanHandler.getClanMissionRound",
                       .user = UserKey::None,
                       .member = "round"});
}
