#include "app/requests/accounts.h"
#include "app/requests/chests.h"
#include "app/requests/clan_store.h"
#include "app/requests/clans.h"
#include "app/requests/energy_tokens.h"
#include "app/requests/matchmaking.h"
#include "app/requests/missions_events.h"
#include "app/requests/other.h"
#include "app/requests/parties.h"
#include "app/requests/rankings.h"
#include "app/requests/tournaments.h"
#include "app/requests/tutorial_records.h"
#include "app/services.h"
#include "data/catalogue.h"
#include "data/tokens/token_kinds.h"
#include "events/event_state.h"
#include "events/pve/commander_replica_manager.h"
#include "metagame/records/clans/clan_store.h"
#include "profile/inventory/inventory.h"
#include "support/game/game_test.h"

namespace {

using testing::ElementsAre;

constexpr UniqueId kA = "00000000-0000-4000-8000-00000000000a"_id,
                   kB = "00000000-0000-4000-8000-00000000000b"_id;

struct Facade : GarageTest {
  Facade() {
    Profile().SetEnergy(7);
    Profile().SetHardCurrency(100);
    client.ProfileUpdateFailed.Clear();
    client.ProfileUpdateFailed.Bind(&client,
                                    [this](const std::string& route) { failed.push_back(route); });
  }

  // The last body on a route as "key=value key=value", with short marks for the ids.
  std::string Sent(const std::string& route) {
    std::vector<std::string> keys;
    const std::vector<Json> bodies = server->Received("metagame." + route);
    if (bodies.empty()) return "nothing";
    for (const auto& [key, value] : bodies.back().Members()) {
      if (key != "accessToken")
        keys.push_back(key + "=" +
                       (value.IsNumber() ? fmt::to_string(value.AsDouble())
                                         : Replace(value.ToString(), "\"", "")));
    }
    std::string text = fmt::to_string(fmt::join(keys, " "));
    for (const auto& [mark, id] :
         {std::pair{"$P", kPlayer}, {"$U", Profile().PublicId()}, {"$A", kA}, {"$B", kB}})
      text = Replace(text, id.ToString(), mark);
    return text;
  }
  void Answer(const std::string& route, std::string_view json) {
    server->Answer("metagame." + route, Json::Parse(json).value());
  }

  MetagameHandlerClient& client = App::GetMetagameHandlerClient();
  std::vector<std::string> failed;
};

TEST_F(Facade, EachOperationHasItsRouteKeysTurnAndWayToFail) {
  enum { kQueued = 1, kRaises = 2 };
  struct Row {
    std::function<TaskPtr<>()> send;
    std::string route, keys;
    int traits = 0;
  };
  const Row rows[] = {
      {[] { return App::FindMatch(kA, {}); }, "metagameHandler.getRoomServer",
       "uid=$P modeId=$A energy=7", kRaises},
      {[] { return App::FindPartyMatch(kA, kB); }, "battleHandler.getRoomServer",
       "userId=$P partyId=$A clanId=$B expectedEnergy=7"},
      {[] { return App::FindTeamMatch(kA); }, "teamHandler.getRoomServer",
       "userId=$P teamId=$A expectedEnergy=7", kQueued},
      {[] { return App::FindTournamentMatch(kA); }, "tournamentHandler.getRoomServer",
       "uid=$P tournamentId=$A expectedEnergy=7"},
      {[] { return App::FindChampionshipMatch(kA); }, "championshipHandler.getRoomServer",
       "userId=$P championshipId=$A"},
      {[] { return App::FindBountyWarMatch(kA); }, "championshipHandler.joinRoomServer",
       "userId=$P championshipId=$A"},
      {[] { return App::GetRoomServerIps(); }, "metagameHandler.getRoomAvailableRegions", ""},
      {[] { return App::AskForMission(); }, "metagameHandler.getMissions",
       "userId=$P publicId=$U tz=0", kQueued | kRaises},
      {[] { return App::AskForNewMission(); }, "metagameHandler.getMissions",
       "userId=$P publicId=$U tz=0", kQueued | kRaises},
      {[] { return App::CollectDailyMissionReward(kA); }, "metagameHandler.claimDailyMissionReward",
       "userId=$P dmId=$A hardCurrency=100", kQueued | kRaises},
      {[] { return App::AskForClanMission(); }, "metagameHandler.getFullClanMission", "publicId=$U",
       kQueued | kRaises},
      {[] { return App::CollectClanMissionReward(); }, "metagameHandler.claimClanMissionReward",
       "userId=$P hardCurrency=100", kQueued | kRaises},
      {[] { return App::GetClanMissionContribution(); },
       "metagameHandler.getClanMissionContributions", ""},
      {[] { return App::GetClanMissionIndex(); }, "clanHandler.getClanMissionRound", ""},
      {[] { return App::GetCheckinInfo(true); }, "metagameHandler.getCheckinInfo",
       "userId=$P claimTodayReward=true tz=0", kQueued | kRaises},
      {[] { return App::GetDailyCheckinResponse(3, false); },
       "metagameHandler.getDailyCheckinResponse",
       "userId=$P tz=0 fillCheckinIndex=3 claimTodayReward=false", kQueued},
      {[] { return App::GetFirstPayResponse(); }, "userHandler.claimFirstPackRechaarge",
       "userId=$P", kQueued},
      {[] { return App::GetBestPlayers(0, 99); },
       "metagameHandler.getUsersBetweenPositionsInGlobalRanking", "from=0 to=99", kQueued},
      {[] { return App::GetPlayerLeague("l", 0, 2); },
       "metagameHandler.getUsersBetweenPositionsInLeagueRanking", "league=l from=0 to=2"},
      {[] { return App::GetPlayerInLeague("l"); },
       "userHandler.getUserPositionAndScoreInLeagueRanking", "userId=$U leagueId=l"},
      {[] { return App::GetPlayersInfosRanking({}); },
       "metagameHandler.getUsersBasicInfoForRankings", "users=[]"},
      {[] { return App::GetTopLegions(3); }, "clanHandler.getTopClansByTrophies",
       "pageSize=3 page=0"},
      {[] { return App::SearchClans("an"); }, "clanHandler.searchClans", "term=an"},
      {[] { return App::GetRecruitClans(); }, "clanHandler.getRecruitClans", "userId=$P", kQueued},
      {[] { return App::ApproveOrDenyMembershipApplication(kA, kB, false); },
       "clanHandler.approveOrDenyMembershipApplication",
       "userId=$P clanId=$A applicantId=$B action=deny"},
      {[] { return App::PromoteOrDemoteMember(kA, kB, true); }, "clanHandler.promoteOrDemoteMember",
       "userId=$P clanId=$A playerId=$B action=promote"},
      {[] { return App::LeaveClan(kA); }, "clanHandler.leaveClan", "userId=$P clanId=$A", kRaises},
      {[] { return App::SetClanWarParticipation(kA, false); },
       "clanHandler.setClanWarParticipation", "userId=$P clanId=$A participate=false"},
      {[] { return App::GetLastClanWarsResults(kA); }, "userHandler.getLastClanWarBattles",
       "offset=0 limit=10 clanId=$A"},
      {[] { return App::BuyClanItem(kA, 1); }, "clanHandler.buyClanItem", "userId=$P itemId=$A",
       kQueued},
      {[] { return App::BuyClanItem(kA, 2); }, "clanHandler.buyClanItem",
       "userId=$P itemId=$A buyNum=2", kQueued},
      {[] { return App::SetClanUserCard({{kA, 1, "Flag"}}); }, "clanHandler.setActiveCard",
       "userId=$P equips=[{id:$A,slot:1,type:Flag}]", kQueued},
      {[] { return App::OpenChest(2); }, "metagameHandler.openChest", "userId=$P slotIndex=2",
       kRaises},
      {[] { return App::OpenChestEarlier(2); }, "metagameHandler.openChestEarlier",
       "userId=$P slotIndex=2", kRaises},
      {[] { return App::CreateFriendlyBattleParty(kA, kB, {}); }, "battleHandler.createParty",
       "userId=$P clanId=$A modeId=$B expectedEnergy=7"},
      {[] { return App::NotReadyOnFriendlyBattleParty(kA); }, "battleHandler.changeStateOnParty",
       "userId=$P partyId=$A ready=false expectedEnergy=7"},
      {[] { return App::UpdatePartyMap(kA, kB, kA); }, "battleHandler.updatePartyMap",
       "userId=$P partyId=$A mapId=$A modeId=$B"},
      {[] { return App::CollectTournamentRewards(kA, kB); },
       "tournamentHandler.collectTournamentReward", "userId=$P publicId=$A tournamentId=$B"},
      {[] { return App::ResetTutorialResponse("Drone"); }, "userHandler.setCategoryTutorials",
       "userId=$P category=Drone", kQueued},
      {[] { return App::FinishAllTutorialStepDateResponse("Drone", {1, 2}); },
       "userHandler.createUserPlease", "userId=$P category=Drone finishSteps=[1,2]", kQueued},
  };
  const std::string holder = "metagame.teamHandler.updateEquippedTanks";
  for (const Row& row : rows) {
    SCOPED_TRACE(row.route);
    server->ForgetReceived();
    server->Next(holder, Mishap::Delay);
    server->Next("metagame." + row.route, Mishap::Refuse);
    App::UpdateEquippedTanks(kA);
    AwaitRequest(holder);
    const TaskPtr<> task = row.send();
    Await(App::GetXmasEvent());
    EXPECT_EQ(Sent(row.route) == "nothing", (row.traits & kQueued) != 0);
    server->ReleaseDelayed();
    EXPECT_FALSE(Await(task)->Exception());
    EXPECT_EQ(Sent(row.route), row.keys);
    EXPECT_EQ(std::exchange(failed, {}).size(), row.traits & kRaises ? 1 : 0);
    ASSERT_TRUE(AwaitPeer([&] { return !client.AwaitsServer(); }));
  }
}

TEST_F(Facade, AClanIsDescribedAlikeWhenMadeAndWhenChanged) {
  const ClanArguments clan{kA, "Anvil", "Hi", 2, kB, {kA, kB, kA, "1", "2", "3"}};
  const std::string metadata =
      "{minimumRank:$B,description:Hi,badgeInfo:{Shape:$A,ShapeColor:1,Overlay:$B,OverlayColor:2,"
      "Symbol:$A,SymbolColor:3}}";
  Await(App::CreateClan(clan));
  EXPECT_EQ(Sent("clanHandler.createClan"), "userId=$P name=Anvil clanType=2 metadata=" + metadata);
  Await(App::UpdateClan(clan));
  EXPECT_EQ(Sent("clanHandler.updateClan"),
            "userId=$P clanId=$A clan={name:Anvil,clanType:2,metadata:" + metadata + "}");
}

TEST_F(Facade, ASearchNamesWhatIsChosenAndTellsWhyItWasRefused) {
  const std::string route = "metagameHandler.getRoomServer";
  client.ChosenRegion = "eu";
  App::CommanderReplicaManager().CommanderId = kA;
  Answer(route, R"({"success": true, "jid": "j"})");
  const AsyncRoomResponse accepted = Await(App::FindMatch(kA, kB))->Result();
  EXPECT_EQ(Sent(route), "uid=$P modeId=$A mapId=$B energy=7 region=eu commanderId=$A");
  EXPECT_EQ(std::tuple(accepted.Success, accepted.Jid, accepted.Error.Empty()),
            std::tuple(true, "j", true));

  server->On("metagame." + route,
             [](LocalServer::Call&) { return LocalServer::Refusal{"bot", 451}; });
  const AsyncRoomResponse refused = Await(App::FindMatch(kA, kB))->Result();
  EXPECT_FALSE(refused.Success);
  EXPECT_TRUE(refused.Error.HasCustomError(HandlerErrorCode::BotFlag));
}

TEST_F(Facade, AnswersAreReadFromTheirMembers) {
  Answer("metagameHandler.getRoomAvailableRegions", R"({"eu": ["a", "b"]})");
  const auto regions = Await(App::GetRoomServerIps())->Result();
  EXPECT_EQ(regions->size(), 1);
  EXPECT_THAT((*regions)["eu"], ElementsAre("a", "b"));

  for (const char* route :
       {"getBattlePack", "openChestEarlier", "openChest", "getMissions", "getCheckinInfo"})
    Answer(std::string("metagameHandler.") + route, "{}");
  EXPECT_FALSE(Await(App::GetBattlePack())->Result());
  EXPECT_FALSE(Await(App::OpenChestEarlier(0))->Result());
  EXPECT_TRUE(Await(App::OpenChest(0))->Exception());
  EXPECT_TRUE(Await(App::AskForNewMission())->Exception());
  const auto checkIn = Await(App::GetCheckinInfo(false))->Result();
  EXPECT_TRUE(checkIn && checkIn == App::CheckInResult());
  EXPECT_THAT(failed, testing::IsEmpty());
}

TEST_F(Facade, AnExchangeTakesWhatTheServerTook) {
  const Def<TankTokenData> token = MakeDefinition<TankTokenData>();
  token->SetConversionType("tankShredCurrency");
  token->SetConversionRates(10);
  Profile().Inventory().Add(token->GetItem(), 30);
  const auto exchange = [&](int taken) {
    std::optional<int> gained;
    server->Answer("metagame.teamHandler.exchangeToken", Json::Object{{"conversionNum", taken}});
    App::ExchangeToken(token, 30, [&](int shreds) { gained = shreds; });
    EXPECT_TRUE(AwaitPeer([&] { return gained.has_value(); }));
    return std::tuple(gained, Profile().TankShredCurrency(),
                      Profile().Inventory().GetAmount(token->GetItem()));
  };
  EXPECT_EQ(exchange(0), std::tuple(-1, 0, 30));
  EXPECT_EQ(exchange(25), std::tuple(2, 2, 5));
}

TEST_F(Facade, AFailedRefreshKeepsTheTournaments) {
  const auto refresh = [&] {
    App::UpdateTournaments();
    EXPECT_TRUE(AwaitPeer([&] { return !client.AwaitsServer(); }));
    return Profile().Tournaments();
  };
  const auto fetched = refresh();
  EXPECT_TRUE(fetched);
  server->Next("metagame.tournamentHandler.getTournaments", Mishap::Refuse);
  EXPECT_EQ(refresh(), fetched);
}

}  // namespace
