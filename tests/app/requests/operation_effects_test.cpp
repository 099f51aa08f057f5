// What operations do besides giving a result. operation_table_test.cpp has the plain cases.
#include "app/services.h"
#include "core/analytics/services/recorder.h"
#include "engine/storage/settings.h"
#include "events/event_state.h"
#include "events/missions/missions_manager.h"
#include "metagame/records/events/missions.h"
#include "metagame/records/parties/team_party.h"
#include "social/mail/mail.h"
#include "support/game/game_test.h"

namespace {
namespace operation_effects {

using namespace HandlerResponses;

constexpr UniqueId kA = "00000000-0000-4000-8000-00000000000a"_id,
                   kB = "00000000-0000-4000-8000-00000000000b"_id;

// Reads JSON with single quotes, in which "$A" and "$B" stand for the two ids.
Json Parse(std::string_view json) {
  // The quotes are swapped before the ids go in, so a text can't hold an apostrophe of its own.
  return Json::Parse(
             Replace(Replace(Replace(json, "'", "\""), "$A", kA.ToString()), "$B", kB.ToString()))
      .value();
}

struct OperationEffects : GarageTest {
  OperationEffects() { client.ProfileUpdateFailed.Clear(); }

  void Answer(const std::string& route, std::string_view json) {
    server->Answer("metagame." + route, Parse(json));
  }

  MetagameHandlerClient& client = App::GetMetagameHandlerClient();
};

TEST_F(OperationEffects, SomeSuccessesMeanThatThereIsNothing) {
  // The server reports no failure in these answers, yet the operations give an empty result: for a
  // code of 204, a level lock, a null member or a missing one.
  Answer("clanHandler.getClanGiftsData", "{'code':204}");
  EXPECT_FALSE(Await(client.GetClanGiftsData())->Result());
  Answer("towerOfFortuneHandler.getMetadata", "{'levelLock':9}");
  EXPECT_FALSE(Await(client.GetTowerOfFortuneMetadata())->Result());
  Answer("teamHandler.getTeamTime", "{'metadata':null}");
  EXPECT_FALSE(Await(client.GetTeamTime())->Result());
  Answer("userHandler.getCurrentClanWar", "{'clanWar':null}");
  EXPECT_FALSE(Await(client.GetCurrentClanWar(kA))->Result());
  for (const char* route : {"getMilitaryMerit", "getBattlePack", "openChestEarlier"})
    Answer(std::string("metagameHandler.") + route, "{}");
  EXPECT_FALSE(Await(client.GetMilitaryMerit(0))->Result());
  EXPECT_FALSE(Await(client.GetBattlePack())->Result());
  EXPECT_FALSE(Await(client.OpenChestEarlier(0, 1))->Result());
  // This answer has a code but no claim time. It gives nothing too, and also logs one error.
  Answer("inboxHandler.claimInboxRewards", "{'code':'fine'}");
  EXPECT_FALSE(Await(client.ClaimInboxRewards(kA))->Result());
  EXPECT_EQ(log.Count("Error during inbox claiming"), 1);
}

TEST_F(OperationEffects, APlayerWithoutAClanNamesNone) {
  Answer("metagameHandler.getMissions", "{}");
  Await(client.AskForMissions(0));
  EXPECT_FALSE(server->Received("metagame.metagameHandler.getMissions").back().Contains("clanId"));
  // Without a clan this operation gives an empty result and sends no request at all, whereas
  // `AskForMissions` still asks and leaves `clanId` out of the body.
  EXPECT_FALSE(Await(client.AskForClan9PalaceMission())->Result());
  EXPECT_TRUE(server->Received("metagame.clanHandler.getClanMission").empty());
}

TEST_F(OperationEffects, AFailureClearsTheStoredEventsBeforeItIsRaised) {
  Answer("eventHandler.getEvents", "{}");
  Answer("userHandler.claimNoviceReward", "{}");
  Await(client.GetEvents());
  Await(client.ClaimNoviceReward(-1));
  ASSERT_TRUE(App::EventContent() && App::NoviceRewardContent());

  bool wasCleared = false;
  // The handler looks at the stored events at the moment the failure is raised. If they were
  // cleared after that, it would still find them here.
  client.ProfileUpdateFailed.Bind(&client,
                                  [&](const std::string&) { wasCleared = !App::EventContent(); });
  server->Next("metagame.eventHandler.getEvents", Mishap::Refuse);
  server->Next("metagame.userHandler.claimNoviceReward", Mishap::Refuse);
  Await(client.GetEvents());
  Await(client.ClaimNoviceReward(-1));
  EXPECT_TRUE(wasCleared);
  EXPECT_FALSE(App::NoviceRewardContent());
}

TEST_F(OperationEffects, ACountedBattleTurnsALossIntoAWin) {
  Profile().SetStats({.Wins = 5, .Loses = 3, .Kills = 9});
  // From 5 wins and 3 losses, `false` changes nothing and `true` moves one battle across, which
  // gives 6 and 2. The kills stay at 9.
  for (const char* answer : {"{'status':false}", "{'status':true}"}) {
    Answer("userHandler.addNoviceRewardTotalBattles", answer);
    Await(client.AddNoviceRewardTotalBattles());
  }
  EXPECT_EQ(Profile().Stats(), (User::BattleStats{.Wins = 6, .Loses = 2, .Kills = 9}));
}

TEST_F(OperationEffects, AMissionUpdateKeepsTheTriggerAndSkipsWhatIsUnknown) {
  MissionsManager& manager = App::MissionsManager();
  // Without a senior list, the senior entry of the answer has nowhere to go and must be passed
  // over.
  manager.seniorMissions = nullptr;
  manager.normalMissions = std::make_shared<NewMissionsResultData>();
  // The answer names no trigger, so the 4 survives only if the update writes single fields instead
  // of replacing the mission.
  manager.normalMissions->missions = {{.trigger = 4, .missionId = kA}};
  Answer("metagameHandler.updateNewMission",
         "{'processMissions':[{'category':'normal','missionId':'$A','progress':2,'target':3},"
         "{'category':'normal','missionId':'$B','progress':7},"
         "{'category':'senior','missionId':'$A','progress':8},"
         "{'category':'level','missionId':'$A','progress':9}]}");
  ASSERT_TRUE(Await(client.UpdateNewMission({}))->Result());
  // Had the unknown id, the senior entry or the level entry been applied to this mission, its
  // progress would be 7, 8 or 9 instead of 2.
  const NewMissionState& mission = manager.normalMissions->missions.at(0);
  EXPECT_EQ(std::tuple(mission.progress, mission.target, mission.trigger), std::tuple(2, 3, 4));
}

TEST_F(OperationEffects, AFinishedClanMissionIsReportedOnceForEachUpdate) {
  const Analytics::Recorder& recorder = Analytics::Recorder::Install();
  // Gives the number of analytics entries that one update adds. `$A` is finished with 3 of 3,
  // while `$B` isn't with 2 of 3.
  const auto reportsAfter = [&](const std::string& date) {
    const size_t before = recorder.Entries().size();
    Answer("clanHandler.setClanMission",
           "{'clanMission':{'lastUpdate':'" + date +
               "','mission':["
               "{'id':'$A','target':3,'currVal':3},{'id':'$B','target':3,'currVal':2}]}}");
    Await(client.SetClan9PalaceMissionProcess({}));
    return recorder.Entries().size() - before;
  };
  // The marker's key joins the player, the mission and the update's date, so the same mission
  // under a new date counts as not yet reported.
  const auto hasMarker = [&](UniqueId id, const std::string& date) {
    return Service<Settings>().HasKey(fmt::format("clanMissionForV86_{}_{}_{}", kPlayer, id, date));
  };
  const std::string first = "2031-03-01T00:00:00Z", second = "2031-03-08T00:00:00Z";
  EXPECT_GT(reportsAfter(first), 0);
  EXPECT_EQ(reportsAfter(first), 0);
  EXPECT_TRUE(hasMarker(kA, first) && !hasMarker(kB, first));
  EXPECT_GT(reportsAfter(second), 0);
  // Reporting under a new date also removes the marker of the earlier date.
  EXPECT_TRUE(hasMarker(kA, second) && !hasMarker(kA, first));
}

TEST_F(OperationEffects, TheMailboxFollowsWhatTheServerAgreesTo) {
  for (const char* route : {"markEmailAsRead", "receiveEmailReward", "delEmail"})
    Answer(std::string("metagameHandler.") + route, "{}");
  Answer("metagameHandler.getUserEmails",
         "{'emails':[{'emailId':'$A','annex':{}},{'emailId':'$B'}]}");
  // Fills the mailbox. The two entries taken from it below exist only once this has finished.
  Await(client.GetUserEmails());

  // Both entries refer to the mailbox's own data, so their status follows the operations below.
  const App::NewEmailData gift{.UserEmailData = App::MailboxEmails().at(0)},
      letter{.UserEmailData = App::MailboxEmails().at(1)};
  Await(client.MarkUserEmailsAsRead({kA, kB}, true));
  // The email with an annex stops at a reward that can still be fetched; the one without is simply
  // read.
  EXPECT_EQ(std::pair(gift.Status(), letter.Status()),
            std::pair(Email::EMAIL_AVAILABLE_REWARD, Email::EMAIL_READ));
  // The refusal holds for one request, so the same call succeeds the second time.
  server->Next("metagame.metagameHandler.receiveEmailReward", Mishap::Refuse);
  Await(client.ReceiveEmailReward({kA}));
  EXPECT_FALSE(gift.IsReceivedStatus());
  Await(client.ReceiveEmailReward({kA}));
  EXPECT_TRUE(gift.IsReceivedStatus());

  // An inbox message under the same id has to go together with the email.
  App::Inboxes() = {std::make_shared<InboxMessageServerData>(kA)};
  Await(client.DelEmails({kA}));
  EXPECT_EQ(App::MailboxEmails(), App::Emails{letter.UserEmailData});
  EXPECT_TRUE(App::Inboxes().empty());
}

TEST_F(OperationEffects, AnInboxMessageHasARewardOrALink) {
  const App::NewEmailData entry{.InboxeData =
                                    std::make_shared<InboxMessageServerData>(kA, "Hello")};
  for (const auto& [type, reward, link] : {std::tuple(InboxRewardType::Hard, true, false),
                                           std::tuple(InboxRewardType::LinkMessage, false, true),
                                           std::tuple(InboxRewardType::None, false, false)}) {
    entry.InboxeData->RewardCurrency = type;
    EXPECT_EQ(std::pair(entry.HasReward(), entry.HasLinkUrl()), std::pair(reward, link));
  }
  EXPECT_EQ(entry.Title(), "Hello");
  EXPECT_EQ(entry.Status(), Email::EMAIL_UNREAD);
  // An inbox message keeps its status in the settings under its id. With nothing stored there it
  // counts as unread.
  Service<Settings>().SetInt(kA.ToString(), Email::EMAIL_RECEIVED_REWARD);
  EXPECT_TRUE(entry.IsReceivedStatus());
}

TEST_F(OperationEffects, ThePiggyBanksCallbackRunsAfterARefusalToo) {
  Answer("userHandler.giveBankLoad", "{}");
  server->Next("metagame.userHandler.giveBankLoad", Mishap::Refuse);
  int calls = 0;
  for (int i = 0; i < 2; ++i) Await(client.ChestPiggyFull(5, [&] { ++calls; }));
  EXPECT_EQ(calls, 2);
}

TEST(PartyPushes, ThePartyIsReadFromTheAction) {
  const Json push = Parse("{'action':{'members':[{'equippedTanks':[null,'$A']}]}}");
  // A null in the list stays as an empty place, so the tank after it keeps its index.
  const std::vector<std::optional<UniqueId>> tanks{std::nullopt, kA};
  EXPECT_EQ(FriendlyBattleParty::DeserializeParty(push).members.at(0).equippedTanks, tanks);
  EXPECT_EQ(TeamBattleParty::DeserializeParty(push).members.at(0).equippedTanks, tanks);
  // A push without `action` is a format error, not an empty party.
  EXPECT_THROW(TeamBattleParty::DeserializeParty(Json::Object{}), FormatError);
}

}  // namespace operation_effects
}  // namespace
