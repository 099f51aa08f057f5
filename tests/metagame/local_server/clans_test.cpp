// The rules of clans, asked by their members over the wire.
#include "local_server/features/clans/clans.h"

#include <set>

#include "data/catalogue.h"
#include "local_server/features/clans/war.h"
#include "local_server/features/clans/weekly_mission.h"
#include "local_server/players/made_up_players.h"
#include "local_server/world/calendar.h"
#include "support/metagame/server_test.h"

namespace LocalServer {
namespace {

// Sends clan requests as the connected player and looks at the stored clans in transactions. The
// player starts on the tenth level of the catalogue with 100,000 points, set before the test sends
// anything.
struct ClanServerTest : ConnectedTest {
  ClanServerTest() {
    server->Transact([&](Transaction& transaction) {
      HandlerResponses::UserProfile& own = transaction.LedgerOf(user->id).user;
      own.levelId = IdOf(Catalogue::Current().playerLevels[9]);
      own.totalScore = 100'000;
    });
  }

  Json Ask(const char* route, Json::Object keys) {
    return Await(client.CallFor<Json>({.route = std::string("metagame.clanHandler.") + route,
                                       .keys = std::move(keys)}))
        ->Result();
  }
  // A refused request is answered with null, so this tells whether the server did it.
  bool Does(const char* route, Json::Object keys) { return !Ask(route, std::move(keys)).IsNull(); }
  // Gives an empty id when the clan is refused.
  UniqueId Found(int type) {
    return IdIn(Ask("createClan", {{"name", "Ночные Совы"}, {"clanType", type}})["clanId"]);
  }
  // Returns a copy taken at that moment. It does not follow later changes, so tests look again
  // after each step.
  Clan Look(UniqueId id) {
    Clan clan;
    server->Transact([&](Transaction& look) { clan = look.State<Clan>(id); });
    return clan;
  }
  // Players are named by their public id in requests, so the private one is looked up first. The
  // key differs by route: "playerId" for members, "inviteeId" for invitations.
  Json::Object Named(UniqueId clan, const char* key, UniqueId player, const char* action = "") {
    UniqueId publicId;
    server->Transact([&](Transaction& look) { publicId = look.PublicIdOf(player); });
    return {{"clanId", clan}, {key, publicId}, {"action", action}};
  }
};

TEST_F(ClanServerTest, AFounderGetsCompanyAndItsRolesHold) {
  const UniqueId id = Found(0);
  ASSERT_FALSE(id.IsEmpty());
  EXPECT_TRUE(Found(0).IsEmpty());  // One clan for each player.
  // The term is the start of the name in small letters, so the search must ignore case in Cyrillic
  // too.
  EXPECT_EQ(IdIn(Ask("searchClans", {{"term", "ночные с"}})["clans"][0]["clanId"]), id);
  // Half an hour is enough for made-up players to join; the test needs at least two besides the
  // founder.
  PassTime(Minutes(30));
  Clan clan = Look(id);
  ASSERT_GT(clan.members.size(), 3);

  server->Transact([this](Transaction& look) {
    EXPECT_EQ(WeeklyClanMission(look.LedgerOf(user->id))->mission->progress, 0)
        << "Nobody has done anything for it before he joined";
  });

  const UniqueId mate = clan.members[1].player, other = clan.members[2].player;
  EXPECT_EQ(server->Player(mate)["clans"]["approved"][0]["membershipCount"].AsInt(),
            clan.members.size());
  // Each promotion raises the member by one level, from recruit to kMember at first and to kDeputy
  // at last. The next one is refused, so leadership cannot be handed over this way.
  for (int level = kMember; level <= kDeputy; ++level) {
    EXPECT_TRUE(Does("promoteOrDemoteMember", Named(id, "playerId", mate, "promote")));
    EXPECT_EQ(Look(id).Find(mate)->level, level);
  }
  EXPECT_FALSE(Does("promoteOrDemoteMember", Named(id, "playerId", mate, "promote")));
  // The leader cannot throw himself out, though he may remove another member.
  EXPECT_FALSE(Does("kickMember", Named(id, "playerId", user->id)));
  EXPECT_TRUE(Does("kickMember", Named(id, "playerId", other)));
  EXPECT_EQ(server->Player(other)["clanName"].AsString(), "");

  Ask("getClan", {{"clanId", id}});
  PassTime(Hours(48));
  Ask("getClan", {{"clanId", id}});
  EXPECT_GT(Look(id).totalScore, 100) << "Its members build the clan up";

  // The deputy takes over, and the old leader has to wait before asking again.
  EXPECT_TRUE(Does("leaveClan", {{"clanId", id}}));
  EXPECT_EQ(Look(id).Leader(), mate);
  EXPECT_FALSE(Does("applyForMembership", {{"clanId", id}}));
  PassTime(Hours(2));
  EXPECT_TRUE(Does("applyForMembership", {{"clanId", id}}));
  EXPECT_FALSE(Does("kickMember", Named(id, "playerId", mate)));  // A recruit may not.
  // The newest notice stands first. Its type has to match the spelling here letter for letter.
  EXPECT_EQ(Look(id).notices[0].type, "jionClan");
}

TEST_F(ClanServerTest, AnApplicationAndAnInvitationAreAnswered) {
  const Json found = Ask("searchClans", {{"term", "night F"}});
  const UniqueId ferry = IdIn(found["clans"][0]["clanId"]);
  ASSERT_TRUE(Does("applyForMembership", {{"clanId", ferry}, {"recruit", true}}));
  // The application waits at first and is approved within the next minute, when it must also leave
  // the pending list.
  EXPECT_EQ(Ask("getUserClans", {})["clans"]["pendingApplications"].Items().size(), 1);
  EXPECT_TRUE(server->Player(user->id)["extendRecord"]["isClaimClanRecruit"].AsBool());
  PassTime(Minutes(1));
  const Json clans = Ask("getUserClans", {})["clans"];
  EXPECT_EQ(IdIn(clans["approved"][0]["clanId"]), ferry);
  EXPECT_TRUE(clans["pendingApplications"].Items().empty());

  // Nobody learns another member's private id.
  const std::string clan = Ask("getClan", {{"clanId", ferry}}).ToString();
  for (const ClanMember& member : Look(ferry).members)
    EXPECT_EQ(clan.find(member.player.ToString()), std::string::npos);

  // Someone who has just joined may not invite. The same invitation works below from a clan of his
  // own.
  EXPECT_FALSE(Does("inviteForMembership", Named(ferry, "inviteeId", MadeUpPlayers()[0].id)));
  ASSERT_TRUE(Does("leaveClan", {{"clanId", ferry}}));
  const UniqueId own = Found(2);
  EXPECT_TRUE(Does("inviteForMembership", Named(own, "inviteeId", MadeUpPlayers()[0].id)));
  PassTime(Minutes(1));
  // The founder and the invited player: the invitation was accepted within the minute.
  EXPECT_EQ(Look(own).members.size(), 2);
}

TEST_F(ClanServerTest, AHiddenVipStatusIsHiddenFromTheClan) {
  const UniqueId id = Found(0);
  for (const bool isHidden : {false, true}) {
    server->EditPlayer(user->id, [&](Json& player) {
      // The status runs until tomorrow in both rounds, so only the wish to hide it makes the
      // difference.
      player.Set("vipEndingDate", Time::Device().Utc().AddDays(1));
      player.Member("extraTag").Set("isVipHide", isHidden);
    });
    const Json clan = Ask("getClan", {{"clanId", id}});
    EXPECT_EQ(clan["owner"]["vipInfo"]["isVip"].AsBool(), !isHidden) << clan.ToString();
  }
}

TEST_F(ClanServerTest, WhatMembersHaveDoneInAllNeverFalls) {
  Found(0);
  PassTime(Minutes(30));
  std::map<std::string, int> before;
  // Nine days are sure to cross the turn of a week, when the current scores become the last ones.
  for (int day = 0; day < 9; ++day) {
    const Json rankings = Ask("getClanRankings", {});
    for (const char* kind : {"clanWar", "clanMission", "clanHelps"}) {
      for (const Json& entry : rankings[kind].Items()) {
        const int all = entry["scoreAllTime"].AsInt();
        EXPECT_GE(all, entry["scoreCurrent"].AsInt() + entry["scoreLast"].AsInt());
        // exchange stores the new total and returns the one from the day before, or 0 for a clan
        // seen for the first time. The kind is part of the key, since one clan can stand in all
        // three rankings.
        EXPECT_GE(all, std::exchange(before[kind + entry["name"].AsString()], all));
      }
    }
    PassTime(Days(1));
  }
  // Makes sure that there were entries to compare; empty rankings would pass the checks above
  // unnoticed.
  EXPECT_GT(before.size(), 9);
}

TEST_F(ClanServerTest, WarsThatNobodyListsAnyMoreAreForgotten) {
  const UniqueId id = Found(0);
  PassTime(Minutes(30));
  std::set<UniqueId> fought;
  size_t stored = 0, listed = 0;
  // A hundred rounds, two days apart. Joining in each time keeps the wars coming, and the set
  // counts each war once however often it is seen.
  for (int day = 0; day < 200; day += 2) {
    server->Transact([&](Transaction& look) {
      Clan& clan = look.State<Clan>(id);
      SetParticipation(look, clan, user->id, true);
      if (const ClanWar* war = LatestWarOf(look, clan)) fought.insert(war->id);
      listed = WarHistoryOf(look, clan).size();
      stored = look.OwnersOf<ClanWar>().size();
    });
    PassTime(Days(2));
  }
  EXPECT_GT(fought.size(), 30);
  // The history stops at ten wars although more than thirty were fought, and the store must not
  // grow with the rest.
  EXPECT_EQ(listed, 10);
  EXPECT_LE(stored, 13);  // They are looked through once a week.
}

TEST_F(ClanServerTest, TheFirstClanPaysOnceHoweverOneGetsIn) {
  const auto coins = [&] { return server->Player(user->id)["softCurrency"].AsInt(); };
  const int before = coins();
  const UniqueId ferry = IdIn(Ask("searchClans", {{"term", "night F"}})["clans"][0]["clanId"]);
  server->Transact([&](Transaction& transaction) {
    // Puts the invitation straight into the clan, so the test needs no member to send it.
    SetDealing(transaction, ClanWith(transaction, ferry), user->id, Dealing::Invitation, true);
  });
  ASSERT_TRUE(Does("approveOrDenyMembershipInvitation",
                   {{"clanId", ferry}, {"action", "approve"}, {"recruit", true}}));
  // Approving the invitation as a recruit pays 3000. Leaving and coming back by application, after
  // the two hours of waiting, leaves the difference at 3000.
  EXPECT_EQ(coins() - before, 3000);
  ASSERT_TRUE(Does("leaveClan", {{"clanId", ferry}}));
  PassTime(Hours(2));
  ASSERT_TRUE(Does("applyForMembership", {{"clanId", ferry}, {"recruit", true}}));
  EXPECT_EQ(coins() - before, 3000);
}

}  // namespace
}  // namespace LocalServer
