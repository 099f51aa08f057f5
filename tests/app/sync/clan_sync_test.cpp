/*
 * Drives the clan synchronisation of the client against the test server and compares the local
 * copy with what was answered. The fixture prepares an answer for each clan route and collects the
 * profile's two clan events in `heard`. Update starts a synchronisation, waits for the first event
 * and hands over those raised. The tests then withhold, refuse or change single answers, to show
 * which parts of the copy are replaced and which stay.
 */
#include "app/sync/clan_sync.h"

#include "app/clock.h"
#include "data/clans/player_clan_data.h"
#include "social/clans/clan_state.h"
#include "support/game/game_test.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

constexpr UniqueId kClan = "00000000-0000-4000-8000-00000000000c"_id,
                   kOther = "00000000-0000-4000-8000-00000000000d"_id;
const std::string kHandler = "metagame.clanHandler.";

struct ClanSyncTest : GarageTest {
  ClanSyncTest() {
    // The clan is listed twice under "approved" on purpose: SixRequestsFillTheCopy expects a
    // single entry from it.
    Answer(
        "getUserClans",
        R"({"clans": {"approved": [{"clanId": "$C"}, {"clanId": "$C"}], "pendingInvites": [{"clanId": "$O", "metadata": {"score": 9}}]}})");
    Answer(
        "getClan",
        R"({"clanId": "$C", "name": "Anvil", "metadata": {"level": 3}, "clanWar": {"participating": true},
        "owner": {"publicId": "$O", "metadata": {"leagueScore": 70}}, "roster": [{"level": 2, "user": {"name": "Ada"}}],
        "memberships": {"banned": [{"user": {"name": "Bob"}}]}})");
    Answer("getPackBoxs", R"({"clanPackBoxs": [{"claimLimit": 4}]})");
    Answer("getClanStore", R"({"clanStore": {"score": 500}})");
    Answer("getClanCards", R"({"clanCards": [{"buyerId": "$O"}, {"buyerId": "$P"}]})");
    Answer("getContributionRank", R"({"userClanContribution": {"contribution": 12}})");
    Answer("getClanMission", "{}");
    // Both events write to one list, so the tests can check their order as well as their number.
    Profile().ClanUpdated.Bind(&App::GetInstance(), [this] { heard.push_back("updated"); });
    Profile().ClanChanged.Bind(&App::GetInstance(), [this] { heard.push_back("changed"); });
  }

  void Answer(const char* route, std::string text) {
    // The marks keep the JSON short: "$C" becomes the id of kClan, "$O" that of kOther and "$P"
    // that of the player.
    for (const auto& [mark, id] : {std::pair{"$C", kClan}, {"$O", kOther}, {"$P", kPlayer}})
      text = Replace(text, mark, id.ToString());
    server->Answer(kHandler + route, Json::Parse(text).value());
  }
  // Answers with the events that it has raised.
  std::vector<std::string> Update() {
    App::UpdatePlayerClan();
    // The wait ends at the first event. An event left in `heard` from before would end it at once,
    // so the exchange leaves the list empty for the next call.
    EXPECT_TRUE(AwaitPeer([this] { return !heard.empty(); }));
    return std::exchange(heard, {});
  }
  PlayerClanData& Dealings() { return *Profile().PlayerClan(); }
  // The age counts back from the server's time, so an empty TimeSpan gives a notice made just now.
  Json Notice(std::string_view type, TimeSpan age) {
    return Json::Object{{"type", type}, {"createTime", App::ServerTime() - age}};
  }

  std::vector<std::string> heard;
};

TEST_F(ClanSyncTest, SixRequestsFillTheCopy) {
  EXPECT_THAT(Update(), ElementsAre("updated", "changed"));
  EXPECT_EQ(Profile().ClanId(), kClan);
  EXPECT_EQ(Dealings().Approved.size(), 1);
  EXPECT_EQ(Dealings().PendingInvites.at(0).score, 9);
  const PlayerClan& clan = *Dealings().Clan;
  EXPECT_EQ(std::tuple(clan.name, clan.level, clan.ownerPublicID, clan.ownerLeagueScore),
            std::tuple("Anvil", 3, kOther, 70));
  EXPECT_EQ(std::tuple(clan.members.at(0).name, clan.members.at(0).level, clan.banned.at(0).name),
            std::tuple("Ada", 2, "Bob"));
  EXPECT_EQ(std::tuple(clan.packBoxs.at(0).claimLimit, clan.store.value().score,
                       clan.userContribution.value().contribution),
            std::tuple(4, 500, 12));
  // Both cards are in the clan's list, but only the one with "$P" as its buyer belongs to the
  // player.
  EXPECT_EQ(std::tuple(clan.clanAllCards.size(), clan.userCards.size()), std::tuple(2, 1));
  EXPECT_TRUE(App::ClanWarParticipation());
  // The second round brings the same clan, so "changed" stays away.
  EXPECT_THAT(Update(), ElementsAre("updated"));
}

TEST_F(ClanSyncTest, APushedUpdateFetchesTheClan) {
  // Nothing here calls UpdatePlayerClan; the push alone has to set off the fetch.
  server->Push("clan.update", Json::Object{});
  ASSERT_TRUE(AwaitPeer([this] { return !heard.empty(); }));
  EXPECT_EQ(Profile().ClanId(), kClan);
}

TEST_F(ClanSyncTest, WhatIsStillToBeAnsweredStaysMeanwhile) {
  Update();
  // Without this, AwaitRequest below could be satisfied by the getPackBoxs request of the first
  // Update.
  server->ForgetReceived();
  server->Next(kHandler + "getPackBoxs", Mishap::Withhold);
  Answer("getClan", R"({"clanId": "$C", "name": "Hammer"})");
  App::UpdatePlayerClan();
  AwaitRequest(kHandler + "getPackBoxs");
  const PlayerClan& clan = *Dealings().Clan;
  // The new name is there although getPackBoxs has no answer yet. Store, cards and contribution
  // keep their old values and are not emptied while the round is under way.
  EXPECT_EQ(std::tuple(clan.name, clan.store.value().score, clan.userCards.size(),
                       clan.userContribution.value().contribution),
            std::tuple("Hammer", 500, 1, 12));
}

TEST_F(ClanSyncTest, ATimeOutChangesNothing) {
  Update();
  // Holding the old copy keeps its address in use, so the comparison of pointers below cannot
  // mistake a new object for it.
  const std::shared_ptr<PlayerClan> before = Dealings().Clan;
  // Two requests go unanswered though one update is asked for, so a repeat by the client gets no
  // answer either.
  server->Next(kHandler + "getUserClans", Mishap::Withhold, 2);
  App::UpdatePlayerClan();
  ASSERT_TRUE(RunUntil([] { return !App::GetMetagameHandlerClient().AwaitsServer(); }, 25));
  Frames(3);
  EXPECT_EQ(Dealings().Clan, before);
  EXPECT_EQ(Profile().ClanId(), kClan);
  EXPECT_THAT(heard, IsEmpty());
}

TEST_F(ClanSyncTest, WhatIsRefusedStaysAsItWas) {
  Update();
  for (const char* route : {"getClan", "getClanStore"})
    server->Next(kHandler + route, Mishap::Refuse);
  // An answer without the member "clanPackBoxs" leaves the one old entry in place, while the empty
  // list of cards in the next line does empty the cards.
  Answer("getPackBoxs", "{}");
  Answer("getClanCards", R"({"clanCards": []})");
  EXPECT_THAT(Update(), ElementsAre("updated"));
  const PlayerClan& clan = *Dealings().Clan;
  EXPECT_EQ(std::tuple(clan.name, clan.store.value().score, clan.packBoxs.size()),
            std::tuple("Anvil", 500, 1));
  EXPECT_THAT(clan.clanAllCards, IsEmpty());
}

TEST_F(ClanSyncTest, LeavingEmptiesTheCopyAndAsksForNoMore) {
  Update();
  Answer("getUserClans", R"({"clans": {"approved": []}})");
  // Update returns at the first event, when requests may still be under way. They have to end
  // before the list of received routes is cleared, or they could turn up in it later.
  ASSERT_TRUE(AwaitPeer([] { return !App::GetMetagameHandlerClient().AwaitsServer(); }));
  server->ForgetReceived();
  EXPECT_THAT(Update(), ElementsAre("updated", "changed"));
  EXPECT_FALSE(Profile().HasClan());
  EXPECT_TRUE(Profile().ClanId().IsEmpty());
  // The new answer has no "pendingInvites", so the invite from the first round remains. Only
  // "approved" was given as empty.
  EXPECT_EQ(Dealings().PendingInvites.size(), 1);
  EXPECT_THAT(server->ReceivedRoutes(), ElementsAre(kHandler + "getUserClans"));
}

TEST_F(ClanSyncTest, ANoticeIsHeldOnceAndForFifteenDays) {
  std::vector<std::string> told, held;
  // Other listeners are removed, so that `told` alone hears of the notices.
  App::ClanNoticesUpdated().Clear();
  App::ClanNoticesUpdated().Bind(&App::GetInstance(),
                                 [&](const std::string& type) { told.push_back(type); });
  const auto push = [](const Json& notice) {
    App::GetMetagameHandlerClient().EventPushReceived.Raise("clan.notice",
                                                            Json::Object{{"action", notice}});
  };
  // Without a clan there is nowhere to hold the notice: it is neither kept nor told of, as both
  // lists show at the end.
  push(Notice("without a clan", {}));

  // The limit is 15 * 24 = 360 hours. A notice of 359 hours is kept, one of exactly 360 is
  // dropped.
  const Json::Array notices{Notice("kept", TimeSpan::FromHours(15 * 24 - 1)),
                            Notice("dropped", TimeSpan::FromHours(15 * 24))};
  server->Answer(kHandler + "getClan", Json::Object{{"clanId", kClan}, {"notices", notices}});
  Update();
  // Made once and pushed twice, so both pushes carry the same createTime. The copy holds it once
  // and in front of the older one, but the listeners are told both times.
  const Json notice = Notice("new", {});
  push(notice);
  push(notice);
  for (const auto& entry : Dealings().Clan->notices) held.push_back(entry.type);
  EXPECT_THAT(held, ElementsAre("new", "kept"));
  EXPECT_THAT(told, ElementsAre("new", "new"));
}

}  // namespace
