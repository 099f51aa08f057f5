/*
 * Plays the exchange of help between clan mates through the client's manager and compares the
 * outcome with the server's records. The fixture first waits until there is a request to help
 * with. The tests then act through the manager or change the server's state in a transaction, and
 * play on until the client shows the result. Giving help is marked on the client at once and
 * confirmed or taken back later, so some checks follow the call directly and others wait. Most
 * tests end by comparing the holdings of both sides.
 */
#include "app/clock.h"
#include "data/chests/user_chest_slots.h"
#include "data/clans/player_clan_data.h"
#include "data/store/order_collection.h"
#include "data/tanks/tank_data.h"
#include "data/tanks/tank_upgrades.h"
#include "local_server/economy/ledger.h"
#include "local_server/features/clans/clans.h"
#include "social/clans/clan_help_manager.h"
#include "social/clans/mentions/mention_controller.h"
#include "social/clans/social_window.h"
#include "support/game/game_test.h"
#include "support/game/holdings.h"
#include "support/game/reveal.h"

namespace {

// The veteran is in a clan, and one of his chests is being unlocked.
struct ClanHelpTest : VeteranTest {
  // The tests take the front of VisibleClanHelps without asking whether it is empty, so they rely
  // on this wait. The reference to the manager is already bound here, since members are
  // initialised before the body runs.
  ClanHelpTest() {
    EXPECT_TRUE(PlayUntil([this] { return help.HasHelpableRequestsAvailable(); }));
  }

  // Other features may still be booking something.
  bool BothSidesAgree() {
    // Compares what the client believes the player has with the server's record, and keeps playing
    // until they match or the wait gives up.
    return PlayUntil([this] { return Holdings(Profile()) == Holdings(server->Player(kPlayer)); });
  }

  ClanHelpManager& help = App::ClanHelpManager();
};

TEST_F(ClanHelpTest, ClanMatesShortenTheTimerOnBothSides) {
  const auto chest = Profile().ChestSlots()[1];
  help.RequestHelp(chest->ItemId(), ClanHelpManager::ITEM_TYPE_CHEST);
  // Asked a second time before the first answer is in. The server must receive one request, not
  // two.
  help.RequestHelp(chest->ItemId(), ClanHelpManager::ITEM_TYPE_CHEST);
  ASSERT_TRUE(PlayUntil([&] { return help.HasRequestedHelpForChest(*chest); }));
  EXPECT_EQ(server->Received("metagame.clanHandler.requestClanHelp").size(), 1);

  const DateTime before = chest->DeliverTime();
  // Leaves the clan mates half a minute to answer.
  PassTime(TimeSpan::FromSeconds(30));
  ASSERT_TRUE(PlayUntil([&] { return help.GetPlayerHelpByChest(*chest)->HelpsReceived() >= 1; }));
  EXPECT_LT(chest->DeliverTime(), before);
  EXPECT_TRUE(BothSidesAgree());
  // The same slot, index 1, as read from the client above. The shortened time must be equal on
  // both sides, not just earlier.
  const Json slot = server->Player(kPlayer)["chestSlots"][1];
  EXPECT_EQ(slot["deliverTime"], Json(chest->DeliverTime()));
}

TEST_F(ClanHelpTest, AnUpgradeIsShortenedToo) {
  const auto part = Profile().EquippedTank()->GetBuyablePartUpgrade(TankPartName::Turret);
  ASSERT_TRUE(part);
  const UniqueId id = part->PartUpgrade().UniqueId();
  const DateTime end = App::ServerTime().AddHours(3);
  server->Transact([&](LocalServer::Transaction& transaction) {
    // The order is written straight into the server's ledger, without buying anything. Both
    // delivery times are the same, and three hours leave it far from done when the help arrives.
    transaction.LedgerOf(kPlayer).user.pendingOrders.push_back({.id = UniqueId::Generate(),
                                                                .itemId = id,
                                                                .itemType = "upgrade",
                                                                .deliverTime = end,
                                                                .deliverTimeNoVip = end,
                                                                .timestamp = transaction.now});
  });
  // The client knows nothing of an order booked on the server, so it has to be synchronised before
  // help can be asked for.
  Resync();
  help.RequestHelp(id, ClanHelpManager::ITEM_TYPE_UPGRADE);
  ASSERT_TRUE(PlayUntil([&] { return help.HasRequestedHelpForItemId(id); }));
  PassTime(TimeSpan::FromSeconds(30));
  ASSERT_TRUE(PlayUntil([&] { return help.GetPlayerHelpByItemId(id)->HelpsReceived() >= 1; }));
  EXPECT_LT(Profile().Orders().FindByTankUpgradeId(id)->DeliverTime(), end);
  EXPECT_TRUE(BothSidesAgree());
}

TEST_F(ClanHelpTest, HelpingIsPaidOnce) {
  const int coins = Profile().SoftCurrency();
  const UniqueId first = help.VisibleClanHelps().front().Id();
  help.SendHelpToRequest(first);
  // True at once, before the server has answered. The coins come only with the answer.
  EXPECT_TRUE(help.HasAlreadyHelped(first));
  ASSERT_TRUE(PlayUntil([&] { return Profile().SoftCurrency() > coins; }));
  EXPECT_EQ(Profile().SoftCurrency(), coins + help.RewardPerHelp());
  CollectRewards(*this);

  help.HelpAllRequest();
  EXPECT_FALSE(help.HasHelpableRequestsAvailable());
  // The rewards of today include the first help, so they are added to the coins from before both
  // steps.
  ASSERT_TRUE(PlayUntil(
      [&] { return Profile().SoftCurrency() == coins + help.CurrentHelpRewardsToday(); }));
  CollectRewards(*this);
  EXPECT_TRUE(BothSidesAgree());
}

TEST_F(ClanHelpTest, ARefusedHelpIsTakenBack) {
  const UniqueId first = help.VisibleClanHelps().front().Id();
  // Must be arranged before the help is sent, as it applies to the next call of this name.
  server->Next("metagame.clanHandler.giveClanHelp", Mishap::Refuse);
  help.SendHelpToRequest(first);
  EXPECT_TRUE(help.HasAlreadyHelped(first));
  EXPECT_TRUE(PlayUntil([&] { return !help.HasAlreadyHelped(first); }));
  Settle();
  EXPECT_TRUE(BothSidesAgree());
}

TEST_F(ClanHelpTest, HelpThatComesTooLateIsWorthNothingAndCausesNoReconnect) {
  // A copy, because the request is about to be ended and may leave the list while it is still
  // needed here.
  const ClanHelpRequestData request = help.VisibleClanHelps().front();
  const int coins = Profile().SoftCurrency();
  int connects = 0;
  App::ServerSyncDone().Bind(&help, [&] { ++connects; });
  // Ends the request on the server before the client sends its help, so the help is late for
  // certain and not by chance.
  server->Transact([&](LocalServer::Transaction& transaction) {
    LocalServer::EndHelpRequestsOf(
        transaction, LocalServer::ClanWith(transaction, transaction.LedgerOf(kPlayer).user.clanId),
        transaction.PlayerWith(request.RequesterInfo().publicId));
  });
  help.SendHelpToRequest(request.Id());
  ASSERT_TRUE(PlayUntil([] { return !AwaitsServer(); }));
  Settle();
  // A reconnect would have raised the sync event and been counted. The useless help must pay
  // nothing either.
  EXPECT_EQ(connects, 0);
  EXPECT_EQ(Profile().SoftCurrency(), coins);
  EXPECT_TRUE(BothSidesAgree());
}

TEST_F(ClanHelpTest, WhoLeavesTheClanAsksForNoMoreHelp) {
  // Kept by value, since the request it comes from is expected to vanish.
  const UniqueId asker = help.VisibleClanHelps().front().RequesterInfo().publicId;
  server->Transact([&](LocalServer::Transaction& transaction) {
    LocalServer::Leave(
        transaction, LocalServer::ClanWith(transaction, transaction.LedgerOf(kPlayer).user.clanId),
        transaction.PlayerWith(asker));
  });
  EXPECT_TRUE(PlayUntil([&] {
    return std::ranges::none_of(help.VisibleClanHelps(), [&](const auto& request) {
      return request.RequesterInfo().publicId == asker;
    });
  }));
}

TEST_F(ClanHelpTest, AllOthersInTheClanCanBeMentioned) {
  ASSERT_TRUE(PlayUntil([this] { return Profile().PlayerClan()->Clan->members.size() > 1; }));
  const PlayerClan& clan = *Profile().PlayerClan()->Clan;
  const auto people = MentionController::GetClanMemberMentionablesList();
  // The two differences cancel out: with five members listed, the player among them, one goes and
  // the owner comes, which makes five again.
  EXPECT_EQ(people.size(), clan.members.size());  // The owner is in, the player is not.
  EXPECT_EQ(people.front()->Name(), clan.ownerName);
  EXPECT_FALSE(MentionController::GetMentionsList({}));
}

}  // namespace
