/*
 * Plays one account against the local server: creating it, linking and naming it, its tutorials,
 * what expires, and what is still there after a restart. Requests go through the real client,
 * while EditPlayer and Player reach the stored player directly to set up or check what no request
 * shows. The calls act for the player in user->id, so changing that id changes who is asking. Time
 * moves only through PassTime where a test depends on it.
 */
#include "engine/net/web_request.h"
#include "engine/storage/files.h"
#include "metagame/records/mapping.h"
#include "metagame/records/user/user_profile.h"
#include "support/metagame/server_test.h"

namespace {

using HandlerResponses::UserInventoryItem;
using HandlerResponses::UserProfile;
using testing::ElementsAre;

constexpr UniqueId kItem = "00000000-0000-4000-8000-00000000000a"_id;

class ServerTest : public ConnectedTest {
 protected:
  Json Ask(const std::string& route, Json::Object keys = {}) {
    return Await(client.CallFor<Json>({.route = "metagame." + route, .keys = std::move(keys)}))
        ->Result();
  }
  // Reads the answer the way the game does; the reader must also return an empty list, or the test
  // fails.
  UserProfile Profile() {
    UserProfile profile;
    EXPECT_THAT(ReadUserProfile(profile, Ask("userHandler.getUser")["user"]).value(),
                ElementsAre());
    return profile;
  }
};

TEST_F(ServerTest, ANewPlayerCanBeReadAndFound) {
  // From here on the requests speak for the new player.
  user->id = UniqueId::Parse(Ask("userHandler.createUser")["userId"].AsString());
  const UserProfile profile = Profile();
  EXPECT_EQ(profile.id, user->id);
  EXPECT_EQ(profile.serverTime, Time::Device().Utc());
  EXPECT_EQ(profile.tanks.size(), 1);

  // An id that nobody has linked gives null, not an error.
  EXPECT_TRUE(Ask("userHandler.getUserWithAppleId", {{"appleId", "a"}}).IsNull());
  Ask("userHandler.linkAppleAccount", {{"appleId", "a"}});
  EXPECT_EQ(Ask("userHandler.getUserWithAppleId", {{"appleId", "a"}})["userId"], Json(user->id));

  const Json card =
      Ask("userHandler.getUserPublicProfile", {{"publicUid", profile.publicId}})["user"];
  EXPECT_TRUE(card.Contains("name") && card.Contains("equippedTanks"));
  // Anyone may ask for this card by public id, so it must not carry the private id, the linked
  // account or the purse.
  for (const char* secret : {"id", "appleId", "hardCurrency"}) EXPECT_FALSE(card.Contains(secret));
}

TEST_F(ServerTest, WhatHasRunOutIsListedForAWeekAndThenForgotten) {
  // Counts the items marked as no longer valid and the decals listed as expired; the two should
  // move together.
  const auto expired = [this] {
    const UserProfile profile = Profile();
    return std::pair<int, int>(
        std::ranges::count(profile.inventoryItems, false, &UserInventoryItem::valid),
        profile.expiredDecals.size());
  };
  const auto runOut = [this] {
    server->EditPlayer(user->id, [](Json& player) {
      // The piece ran out yesterday but is still marked valid, so the server has to find out from
      // the date.
      const Json piece = Json::Object{{"id", UniqueId::Generate()},
                                      {"expiresAt", Time::Device().Utc().AddDays(-1)},
                                      {"valid", true}};
      player.Member("inventoryItems").Add(piece);
      player.Member("decals").Add(piece);
    });
  };
  // The first piece is added on day 8 and the second on day 14, when both are listed. On day 16
  // the first is eight days old and gone, the second two days old. By day 24 the second is gone as
  // well.
  const std::pair none(0, 0), one(1, 1), two(2, 2);
  EXPECT_EQ(expired(), none);
  PassTime(TimeSpan::FromDays(8));
  runOut();
  EXPECT_EQ(expired(), one);
  PassTime(TimeSpan::FromDays(6));
  runOut();
  EXPECT_EQ(expired(), two);
  PassTime(TimeSpan::FromDays(2));
  EXPECT_EQ(expired(), one);
  PassTime(TimeSpan::FromDays(8));
  EXPECT_EQ(expired(), none);
}

TEST_F(ServerTest, WhatAPlayerDoesOutlastsTheServer) {
  Ask("userHandler.linkAppleAccount", {{"appleId", "a"}});
  Ask("userHandler.setUserNickname", {{"name", "Ada"}});
  Ask("userHandler.setActiveTank",
      {{"equippedTankIndex", 0}, {"equippedTanksIds", std::vector{kItem}}});
  // Step 1 is finished twice, yet the list read after the restart is [1,2]: a step is kept once.
  for (int step : {1, 2, 1})
    Ask("userHandler.finishCategoryTutorials", {{"category", "Clan"}, {"finishStep", step}});

  Restart();
  // The restart ends the old connection, so the client has to connect again before it can ask.
  ASSERT_EQ(Connect(), ConnectionResult::Success);
  const UserProfile profile = Profile();
  EXPECT_EQ(profile.name, "Ada");
  EXPECT_EQ(server->Player(user->id)["appleId"], Json("a"));
  EXPECT_THAT(profile.equippedTanks, ElementsAre(kItem));
  EXPECT_EQ(server->Player(user->id)["tutorials"]["Clan"].ToString(), "[1,2]");
}

TEST_F(ServerTest, NoClearedStepMakesTheTutorialPayAgain) {
  for (const auto& [category, step] :
       {std::pair("TutorialRewards", 1), {"TutorialChestRewars", 4}}) {
    const Json unpaid = server->Player(user->id)["softCurrency"];
    Ask("userHandler.finishCategoryTutorials", {{"category", category}, {"finishStep", step}});
    // Keeps the whole player, so the last comparison would also notice a reward other than coins.
    const Json paid = server->Player(user->id);
    EXPECT_NE(paid["softCurrency"], unpaid) << category;
    // Clears the finished steps of the category; finishing the step again must record it without
    // paying.
    Ask("userHandler.setCategoryTutorials", {{"category", category}});
    Ask("userHandler.finishCategoryTutorials", {{"category", category}, {"finishStep", step}});
    EXPECT_EQ(server->Player(user->id), paid) << category;
  }
}

TEST_F(ServerTest, ANameHasThreeLettersAndOneOwner) {
  server->EditPlayer(UniqueId::Generate(), [](Json& player) { player.Set("name", "Вася"); });
  // "Яя" has two letters though four bytes, so letters must be counted, not bytes. "вася" differs
  // from the taken "Вася" only in case. "Ann" is accepted and uses up the free rename, which
  // leaves none for "Eve".
  for (const std::string name : {"Яя", "вася", "Ann", "Eve"}) {
    Ask("userHandler.setUserNickname", {{"name", name}});
    // The only free rename goes to the first good name.
    EXPECT_EQ(Profile().name == name, name == "Ann") << name;
  }
}

TEST_F(ServerTest, WhatCouldNotBeReadBackIsRefused) {
  Json content = Json::Array{};
  // Wraps the empty list 61 times, which makes 62 lists inside one another.
  for (int lists = 1; lists < 62; ++lists) content = Json::Array(1, content);
  Ask("userHandler.setExtendRecord", {{"category", "deep"}, {"content", content}});
  Ask("userHandler.setUserNickname", {{"name", "Ada"}});
  Restart();
  // The name was set after the deep record. That it survives the restart shows that the record did
  // not spoil what was saved.
  EXPECT_EQ(server->Player(user->id)["name"], Json("Ada"));
  EXPECT_FALSE(server->Player(user->id)["extendRecord"].Contains("deep"));
}

TEST_F(ServerTest, ServesBundlesAndNothingBesideThem) {
  WriteFile(home / "bundles/tanks", "bytes").value();
  auto get = [&](const std::string& name) {
    const auto request =
        WebRequest::Fetch({.url = Env().AssetsRepositoryLocalizedHost().GetDefault() + "/" + name});
    EXPECT_TRUE(AwaitPeer([&] { return request->IsDone(); }));
    return request->Response();
  };
  EXPECT_EQ(get("tanks").body, "bytes");
  // %2F is an escaped slash: once decoded, the name would lead out of the bundles folder to a file
  // beside it.
  EXPECT_EQ(get("..%2Fplayers.json").status, 404);
}

}  // namespace
