/*
 * Checks which requests the client sends when the profile changes, in which order, and what is
 * left after the next connect. The tests act on the profile or on the App functions and then call
 * Sent, which waits until no request is open, returns the routes received and forgets them. Each
 * check therefore sees only what was sent since the one before. Give prepares a player by editing
 * the record on the server and connecting again, so that the client learns of it in the usual way.
 */
#include "app/sync/profile_sync.h"

#include "app/clock.h"
#include "app/requests/tutorial_records.h"
#include "app/services.h"
#include "commerce/offers/user_offers_manager.h"
#include "commerce/store/free_item_manager.h"
#include "data/modes/mode_data.h"
#include "data/tanks/tank_item.h"
#include "garage/garage_controllers.h"
#include "metagame/records/parties/friendly_party.h"
#include "metagame/records/parties/team_party.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/inventory/inventory.h"
#include "profile/records/gear_kinds.h"
#include "support/game/game_test.h"

namespace {

using testing::_;
using testing::AllOf;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using User::LocalProfile;

constexpr UniqueId kPiece = "00000000-0000-4000-8000-00000000000a"_id;

struct ProfileSync : GarageTest {
  // Throws away the requests of the sign-in, so that a test starts with an empty list.
  ProfileSync() { Sent(); }

  // The last word of each route since the last call, once all requests have ended.
  std::vector<std::string> Sent() {
    EXPECT_TRUE(AwaitPeer([] { return !App::GetMetagameHandlerClient().AwaitsServer(); }));
    std::vector<std::string> routes = server->ReceivedRoutes();
    server->ForgetReceived();
    // "metagame.userHandler.finishCategoryTutorials" becomes "finishCategoryTutorials". Without a
    // dot rfind gives npos, npos + 1 wraps to 0, and a route such as "handshake" stays whole.
    for (std::string& route : routes) route.erase(0, route.rfind('.') + 1);
    return routes;
  }
  void Give(const Json::Object& members) {
    EditPlayer([&](Json& record) {
      for (const auto& [key, value] : members) record.Set(key, value);
    });
    // The edit reaches only the server. Resync brings it to the client, and Sent drops the
    // requests which that causes.
    Resync();
    Sent();
  }
  // A second tank in slot 1, and there a drone that runs for an hour.
  void GiveSecondTankWithDrone() {
    const Catalogue& all = Catalogue::Current();
    // The second tank is the first of the catalogue, unless that one is equipped already; then it
    // is the next. The two are therefore different tanks.
    const UniqueId first = Profile().EquippedTankId(),
                   second = IdOf(all.tanks[IdOf(all.tanks[0]) == first ? 1 : 0]);
    const Json drone = Json::Object{{"id", kPiece},
                                    {"droneId", IdOf(all.dronePowerUps[0])},
                                    {"expiresAt", App::ServerTime().AddHours(1)}};
    // The tank is added to the player's tanks first, without a resync, so that the slots set by
    // Give name a tank that he owns when the client reads the record.
    EditPlayer([&](Json& record) { record.Member("tanks").Add(Json::Object{{"tankId", second}}); });
    // An empty id stands for an empty slot. Tank and drone are both at index 1, the drone's
    // neighbours stay free.
    Give({{"equippedTanks", std::vector{first, second, UniqueId()}},
          {"drones", Json::Array(1, drone)},
          {"equippedDrones", std::vector{UniqueId(), kPiece, UniqueId()}}});
  }
};

// The fetches after a connect take long on a slow line. Without the commanders' posts, the first
// battle would be fought without them.
TEST_F(ProfileSync, WhatThePlayerChangesWaitsForNoFetchAndIsThereBeforeHisBattle) {
  MetagameHandlerClient& client = App::GetMetagameHandlerClient();
  for (int i = 0; i < 4; ++i) client.GetPiggyBank();  // As many are sent at once.
  client.GetEvents();
  client.GetUserEmails();
  client.GetCommanderGoToWarDetail();
  client.GetDailyCheckinResponse(0, -1, true);
  App::UpdateEquipTrail();
  client.FindMatch(Catalogue::Current().Find<ModeData>("FreeForAll")->UniqueId(), {});
  // After the four that were under way come the commanders, the check-in, the trail and the search
  // for a battle, in the order of their calls. The fetches of events and emails were asked for
  // earlier but come last; their order among themselves does not matter, hence the two wildcards.
  EXPECT_THAT(Sent(), ElementsAre("getPiggyBank", "getPiggyBank", "getPiggyBank", "getPiggyBank",
                                  "getTankCommanders", "getDailyCheckinResponse", "setActiveTrail",
                                  "getRoomServer", _, _));
}

// An answer that did not know of it would undo it on the screen.
TEST_F(ProfileSync, WhatIsFetchedAfterAChangeIsSentAfterIt) {
  MetagameHandlerClient& client = App::GetMetagameHandlerClient();
  client.GetPiggyBank();
  App::UpdateEquipTrail();
  client.GetEvents();
  App::UpdateEquipTrail();
  client.GetNoticeEmails();
  // The routes come in the order of the calls. No fetch moves ahead of the change before it, and
  // the two equal changes are not merged into one, as a fetch stands between them.
  EXPECT_THAT(Sent(), ElementsAre("getPiggyBank", "setActiveTrail", "getEvents", "setActiveTrail",
                                  "getEventNoticeEmails"));
}

TEST_F(ProfileSync, AListThatWaitsForItsTurnServesWhoeverWishesForItMeanwhile) {
  // With four requests under way, whatever is asked for next has to wait, and can be shared or
  // replaced while it does.
  const auto fillLanes = [] {
    for (int i = 0; i < 4; ++i) App::GetMetagameHandlerClient().GetPiggyBank();
  };
  const auto ask = [](int tankTier) {
    App::RefreshFreeItem();
    App::UserOffersManager().RefreshOffers(nullptr, false, tankTier);
  };
  fillLanes();
  ask(0);
  ask(3);  // The first request for offers has not named this tier.
  // The free item was asked for twice while the first request still waited, and one request serves
  // both. The offers need two, because tier 3 is not covered by the request for tier 0.
  EXPECT_THAT(Sent(), AllOf(Contains("getActiveFreeItem").Times(1),
                            Contains("getUserTierOffers").Times(2)));

  fillLanes();
  ask(0);
  Resync();  // It takes the waiting ones along, and fetches the lists anew.
  EXPECT_THAT(Sent(), AllOf(Contains("getActiveFreeItem").Times(1),
                            Contains("getUserTierOffers").Times(1)));
}

using FirstConnect = AppTest;

TEST_F(FirstConnect, WhatEveryConnectFetchesIsNotFetchedWhileTheGarageLoadsToo) {
  // The sign-in is part of what is tested, so this fixture is the plain AppTest, without the Sent
  // that would forget the requests.
  SignInAs({.battles = 80});
  ASSERT_TRUE(PlayUntil([] { return !App::GetMetagameHandlerClient().AwaitsServer(); }));
  // Exactly one is expected. Two would mean that loading the garage fetches the same thing again,
  // none that nobody fetches it.
  for (const char* route : {"teamHandler.getTeamTime", "metagameHandler.getDailyCheckinResponse",
                            "metagameHandler.getPiggyBank", "metagameHandler.getBattlePack",
                            "metagameHandler.getUsersBetweenPositionsInGlobalRanking"})
    EXPECT_EQ(server->Received(std::string("metagame.") + route).size(), 1u) << route;
}

TEST_F(ProfileSync, EachTutorialFlagReachesItsRouteAndComesBackAtTheNextConnect) {
  using Routes = std::vector<std::string>;
  // A row joins the getter and setter of one flag with its key in the server's record and the
  // routes that setting it must call. Empty routes mean that the flag is not reported.
  struct Flag {
    bool (LocalProfile::*get)() const;
    void (LocalProfile::*set)(bool);
    const char* key;
    Routes routes;
  };
// FLAG(Tutorial) gives &LocalProfile::TutorialDone and &LocalProfile::SetTutorialDone, the first
// two members of a row.
#define FLAG(Name) &LocalProfile::Name##Done, &LocalProfile::Set##Name##Done
  const Flag flags[] = {
      {FLAG(ViewPurchaseReward), "viewedPurchaseReward", {"viewPurchaseReward"}},
      {FLAG(Tutorial), "finishedTutorial"},
      {FLAG(ChestsTutorial), "finishedChestsTutorial"},
      {FLAG(DailyCheckInTutorial), "finishedDailyCheckInTutorial"},
#define TUTORIAL_FLAG(Name, key, Report, route) \
  {FLAG(Name), #key, {std::string(Split(route, '.').back())}},
#include "metagame/session/tutorial_flags.def"
  };
  Json::Object unfinished{{"paying", true}};  // Only then there is a purchase's reward.
  // All flags start as false on the server, so that the first true is a real change for each of
  // them.
  for (const Flag& flag : flags) unfinished.push_back({flag.key, false});
  Give(unfinished);

  for (const Flag& flag : flags) {
    EXPECT_FALSE((Profile().*flag.get)()) << flag.key;
    // Only the first true may send something. The second changes nothing, and going back to false
    // is not reported.
    for (const bool done : {true, true, false}) (Profile().*flag.set)(done);
    EXPECT_EQ(Sent(), flag.routes) << flag.key;
  }
  Resync();
  // All flags were last set to false locally. After the connect the reported ones are true again,
  // as the server has stored them, and those without a route are still false.
  for (const Flag& flag : flags)
    EXPECT_EQ((Profile().*flag.get)(), !flag.routes.empty()) << flag.key;
}

TEST_F(ProfileSync, TheClanTutorialIsReportedFromLevelFiveOn) {
  // Level 4 sends nothing, while 5 and 6 send one request each; the later level is not taken as
  // already reported.
  Profile().SetLastLevelClanTutorialDone(4);
  EXPECT_THAT(Sent(), IsEmpty());
  Profile().SetLastLevelClanTutorialDone(5);
  Profile().SetLastLevelClanTutorialDone(6);
  EXPECT_THAT(Sent(), ElementsAre("updateLevelClanTutorial", "updateLevelClanTutorial"));
}

TEST_F(ProfileSync, ATutorialStepIsSentOnceAndKept) {
  // A player who skips the tutorials still gets something to await, but its result is false and no
  // request goes out.
  EXPECT_FALSE(Await(App::RecordTutorialStepDateResponse(TutorialType::Missions, 2))->Result());
  EXPECT_THAT(Sent(), IsEmpty()) << "This player skips the tutorials";

  // With this entry in the record the player no longer counts as one who skips the tutorials.
  Give({{"tutorials", Json::Object{{"TutorialRewards", std::vector{1}}}}});
  // The second call comes before the first has been answered and must not send the step again.
  App::RecordTutorialStepDateResponse(TutorialType::Missions, 2);
  App::RecordTutorialStepDateResponse(TutorialType::Missions, 2);
  EXPECT_THAT(Sent(), ElementsAre("finishCategoryTutorials"));
  // Once the step is kept there is nothing to await, and the call returns null.
  EXPECT_FALSE(App::RecordTutorialStepDateResponse(TutorialType::Missions, 2));

  server->Next("metagame.userHandler.finishCategoryTutorials", Mishap::Refuse);
  Await(App::RecordTutorialStepDateResponse(TutorialType::Missions, 3));
  // The refused step 3 is not kept; only step 2, which the server accepted, remains.
  EXPECT_THAT(Profile().Tutorials()["Missions"], ElementsAre(2));
  Settle();
  // The received routes were last cleared by Sent, before the refusal. The one handshake since
  // then shows that the client connected again after it, once and not in a loop.
  EXPECT_EQ(server->Received("handshake").size(), 1);
  EXPECT_THAT(Profile().Tutorials()["Missions"], ElementsAre(2));
}

TEST_F(ProfileSync, TheDevicesTutorialRecordsBelongToOnePlayer) {
  App::RecordTutorialDate("hint");
  EXPECT_FALSE(App::IsEnableTutorial("hint"));
  EXPECT_TRUE(App::IsEnableTutorial("other"));
  // The record is tied to the GUID in use, so under another one the same hint is open again.
  Env().SetGUID(kPiece.ToString());
  EXPECT_TRUE(App::IsEnableTutorial("hint"));
}

TEST_F(ProfileSync, PartyAndTeamHearOfAChangeAfterTheServer) {
  // The server does not have to know the routes of party and team: it answers unknown ones with
  // success.
  server->AnswerUnknownWithSuccess();
  GiveSecondTankWithDrone();
  Profile().SetCurrentParty(std::make_shared<FriendlyBattleParty::Party>());
  Profile().SetCurrentTeam(std::make_shared<TeamBattleParty::Party>());
  std::vector<bool> accepted;
  App::EquippedTankCallBack().Bind(&App::GetInstance(), [&](bool yes) { accepted.push_back(yes); });

  Profile().ChangeEquippedTankByIndex(1);
  // The profile's own route comes first. Only then do the party and the team hear of it, so they
  // are not told of a tank that the server has not been asked to accept.
  EXPECT_THAT(Sent(),
              ElementsAre("setActiveTank", "updateEquippedPowerUps", "updateEquippedTanks"));
  EXPECT_THAT(accepted, ElementsAre(true));
  Profile().SetEquippedDecal(nullptr);
  EXPECT_THAT(Sent(), ElementsAre("setActiveDecal", "updateEquippedTanks"));
  Profile().SetPowerUpCardSlot(Catalogue::Current().powerUpCards[0], 0, true);
  EXPECT_THAT(Sent(), ElementsAre("buildDeck", "updateEquippedPowerUps"));
  // A fresh record from the server shows that the choice was stored there and was not only made
  // locally.
  Resync();
  EXPECT_EQ(Profile().EquippedTankIndex(), 1);
  EXPECT_EQ(Profile().EquippedDrone()->Id(), kPiece);
}

TEST_F(ProfileSync, ADroneThatExpiresInAnotherSlotIsTakenOffAndSentOnce) {
  GiveSecondTankWithDrone();
  const std::shared_ptr<DroneItem> drone = Profile().EquippedDrones()[1];
  Profile().ItemExpired.Raise(*drone);
  // By the second time the slot is empty already, so nothing more is sent.
  Profile().ItemExpired.Raise(*drone);
  EXPECT_THAT(Sent(), ElementsAre("setActiveDrone"));
  EXPECT_EQ(server->Player(kPlayer)["equippedDrones"], Json(std::vector<UniqueId>(3)));
  EXPECT_EQ(App::GarageControllers()->SelectIndex, 0);  // The player's choice stays.
}

TEST_F(ProfileSync, ADroneWithoutATankLeavesItsSlot) {
  GiveSecondTankWithDrone();
  // Slot 1 loses its tank directly in the list, which tells nobody; the event in the next line
  // makes the listeners look.
  Profile().EquippedTanks()[1] = nullptr;
  Profile().EquippedTankChanged.Raise();
  EXPECT_THAT(Sent(), ElementsAre("setActiveTank", "setActiveDrone"));
  EXPECT_FALSE(Profile().EquippedDrones()[1]);
}

TEST_F(ProfileSync, AReplacedProfileIsNoLongerHeard) {
  // The pointer keeps the old profile alive after Give has replaced it, so that its setter can
  // still be called below.
  const std::shared_ptr<LocalProfile> old = LocalProfile::Current();
  // Cleared just before the reconnect, so that the count at the end covers that one alone.
  log.Clear();
  Give({});
  old->SetEquippedDecal(nullptr);
  EXPECT_THAT(Sent(), IsEmpty());
  EXPECT_EQ(log.Count("Refreshing championships"), 1);
}

}  // namespace
