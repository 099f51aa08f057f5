// Which names the server lets players and clans have, asked over the wire.
#include "local_server/players/names.h"

#include "data/catalogue.h"
#include "local_server/economy/ledger.h"
#include "support/metagame/server_test.h"

namespace LocalServer {
namespace {

// Sends renames and clan foundings through a connected client, then reads the server's own record
// to see what became of them. The constructor first raises the player's level and gives him ten
// name changes, so that a refusal can be put down to the name. Players and clans are tried with
// the same list of unreadable names, which keeps the rules for both alike.
struct NamesTest : ConnectedTest {
  NamesTest() {
    server->Transact([&](Transaction& transaction) {
      HandlerResponses::UserProfile& own = transaction.LedgerOf(user->id).user;
      own.levelId = IdOf(Catalogue::Current().playerLevels[9]);
      own.availableNicknameChanges = 10;
    });
  }

  bool Rename(const std::string& name) {
    return Await(client.CallOk(
                     {.route = "metagame.userHandler.setUserNickname", .keys = {{"name", name}}}))
        ->Result();
  }
  // A clan counts as founded if the answer is anything but null.
  bool FoundClan(const std::string& name) {
    const auto answer = Await(client.CallFor<Json>(
        {.route = "metagame.clanHandler.createClan", .keys = {{"name", name}, {"clanType", 0}}}));
    return !answer->Result().IsNull();
  }
  std::string OwnName() { return server->Player(user->id)["name"].AsString(); }
};

// In order: nothing, too short, a zero-width space within a word, invisible characters alone, an
// override that turns the direction of the text, a line break, a control character, and three
// combining marks on one letter.
constexpr const char* kUnreadable[] = {"",
                                       "ab",
                                       "Vete\u200Bran 2",
                                       "\u200B\u2060\u200B\u2060",
                                       "\u202Efedcba Boss",
                                       "two\nlines",
                                       "Bell\x07",
                                       "Zo\u0301\u0302\u0303e"};

TEST_F(NamesTest, APlayersNameCanBeReadAndIsHisAlone) {
  const std::string before = OwnName();
  for (const char* name : kUnreadable) EXPECT_FALSE(Rename(name)) << name;
  // "Sledge" is one of the made-up players.
  for (const char* name : {"Sledge", " sLEDGE ", "Slеdgе", "Ｓledge"})
    EXPECT_FALSE(Rename(name)) << name;
  EXPECT_EQ(OwnName(), before);
  // The twelve refusals so far have cost none of the ten changes.
  EXPECT_EQ(server->Player(user->id)["availableNicknameChanges"].AsInt(), 10);
  // Four scripts, each kept exactly as sent. The Thai name has combining marks too, so these can't
  // be refused outright.
  for (const char* name : {"Жанна", "李小龙先生", "عبد الله", "พิมพ์ชนก"}) {
    EXPECT_TRUE(Rename(name)) << name;
    EXPECT_EQ(OwnName(), name);
  }
  EXPECT_TRUE(Rename("  Iron   Fox "));
  // Spaces at the ends are gone, and each run of spaces within has become one.
  EXPECT_EQ(OwnName(), "Iron Fox");
  EXPECT_TRUE(Rename("IRON FOX")) << "His own name takes nothing from him";
}

TEST_F(NamesTest, AClansNameCanBeReadAndIsItsAlone) {
  for (const char* name : kUnreadable) EXPECT_FALSE(FoundClan(name)) << name;
  // The test founds none of these, so the first name must be taken from the start. The second
  // differs from it in case, the third by Cyrillic letters that look like Latin ones.
  for (const char* name : {"Iron Orchard", "iron orchard", "Irоn Orсhard"})
    EXPECT_FALSE(FoundClan(name)) << name;
  EXPECT_TRUE(FoundClan("Ночные Совы"));
}

TEST_F(NamesTest, NewPlayersCanBeToldApart) {
  const std::string own = OwnName(),
                    other = server->Player("5ec2e7aa-2222-4222-8222-222222222222"_id)["name"]
                                .AsString();
  EXPECT_TRUE(own.starts_with("Rookie") && other.starts_with("Rookie"));
  EXPECT_NE(own, other);
  server->Transact([&](Transaction& transaction) {
    // Asking again for the same player must not give the name he bears, since that one is in use.
    EXPECT_NE(NameForRookie(transaction, user->id), own) << "Somebody has this one";
  });
}

}  // namespace
}  // namespace LocalServer
