// What a player is asked for and paid who has little left to train and to win.
#include "data/catalogue.h"
#include "data/packs/pack_item_data.h"
#include "data/tanks/tank_data.h"
#include "data/tokens/commander_data.h"
#include "data/tunables/user_local_profile_data.h"
#include "local_server/economy/wares.h"
#include "local_server/features/passport/pass_score.h"
#include "metagame/records/events/military_merit.h"
#include "support/metagame/server_test.h"

namespace LocalServer {
namespace {

// Edits the ledger of a connected player directly, then asks the server over the wire what it
// makes of him: which missions it offers, how much training it counts and what it sends in
// letters. `Transact` sets up what would take long to reach by playing, `PassTime` moves the days
// on, and `Ask` sends one route and waits for its JSON answer. The order of these steps matters in
// each test, since the first answers are the measure for the later ones.
struct FullyTrainedTest : ConnectedTest {
  Json Ask(const char* route, Json::Object keys = {}) {
    return Await(client.CallFor<Json>({.route = route, .keys = std::move(keys)}))->Result();
  }
  // Whether it comes within the days in which all missions have their turn.
  bool IsAskedToUpgrade() {
    bool asked = false;
    for (int day = 0; day < 4; ++day) {
      PassTime(Days(1));
      // `|=` evaluates its right side each time, so the missions are asked for on all four days,
      // even once the mission has been found. The search goes through the whole answer as text.
      asked |= Ask("metagame.metagameHandler.getMissions").ToString().contains("NEWUPGRADETANK");
    }
    return asked;
  }
};

TEST_F(FullyTrainedTest, NobodyIsAskedToUpgradeWhatIsFullyUpgraded) {
  // This shows that the mission does come while something can be upgraded. Otherwise the opposite
  // result below would prove nothing.
  EXPECT_TRUE(IsAskedToUpgrade());
  server->Transact([&](Transaction& transaction) {
    for (auto& tank : transaction.LedgerOf(user->id).user.tanks) {
      const TankParts& parts = Catalogue::Current().tanks.Get(tank.tankId)->Parts();
      // The levels go by position: track, engine, muzzle, turret, chassis, accessory weapon. The
      // number of a part's entries serves as its full level, so a track with 5 entries gets level
      // 5.
      tank.partsLevels = {parts.Track().Count(),   parts.Engine().Count(),
                          parts.Muzzle().Count(),  parts.Turret().Count(),
                          parts.Chassis().Count(), parts.AccessoryWeapon().Count()};
    }
  });
  EXPECT_FALSE(IsAskedToUpgrade());
}

// With a new star, a commander begins at its first level.
TEST_F(FullyTrainedTest, APromotionCountsAsTrainingOnTheHonourRoad) {
  // The server has a catalogue of its own.
  const auto commander = [] -> const CommanderData& {
    return *Catalogue::Current().userProfileData->CommanderDatas()[0];
  };
  // Asks anew at each call, so that it sees what the transactions in between have changed.
  const auto trained = [&] {
    const Json pass = Ask("metagame.metagameHandler.getMilitaryMerit", {{"category", 1}});
    return pass["militaryMerit"]["dailyLimit"]["commanderUpgraderecord"].AsInt();
  };
  server->Transact([&](Transaction& transaction) {
    const int last = commander().StarList()[0].LevelList().Items().back().Level();
    // Replaces whatever commanders he had with a single one, at the last level in the list of the
    // first star.
    transaction.LedgerOf(user->id).user.userCommanders = {{commander().UniqueId(), 1, last}};
  });
  // A level written straight into the ledger isn't counted, so the 1 at the end comes from the
  // delivery alone.
  EXPECT_EQ(trained(), 0);
  server->Transact([&](Transaction& transaction) {
    // Index 1 is the star after the one whose levels he has just completed.
    const UniqueId star = commander().StarList()[1].UniqueId();
    FindWare(transaction.LedgerOf(user->id), "commanderUpstar", star).deliver();
  });
  EXPECT_EQ(trained(), 1);
}

// Also if the season ends first, and the player gets the tank before he opens the season's letter.
TEST_F(FullyTrainedTest, ThePassPaysThePriceOfATankThatIsOwned) {
  // Used for two seasons: the first is left to end, the second is claimed while it runs.
  const auto finishPass = [&] {
    server->Transact([&](Transaction& transaction) {
      Ledger& player = transaction.LedgerOf(user->id);
      const auto pass = Catalogue::Current().Find<PackItemData>("EmberPass");
      FindWare(player, "pack", pass->UniqueId()).deliver();
      AddPassScore(player, 100'000);
    });
  };
  // Gives the id of the first letter whose title contains the name, or null if there is none.
  const auto letter = [&](std::string_view name) {
    for (const Json& mail : Ask("metagame.metagameHandler.getUserEmails")["emails"].Items())
      if (mail["title"].AsString().contains(name)) return mail["emailId"];
    return Json();
  };
  finishPass();
  PassTime(Days(60));
  // The answer isn't used. The request comes after the 60 days and before the search for the
  // letter of the ended season.
  Ask("metagame.metagameHandler.getMilitaryMerit", {{"category", 0}});
  const Json season = letter("passPaid");
  ASSERT_TRUE(season.IsString());
  server->Transact([&](Transaction& transaction) {
    auto& tanks = transaction.LedgerOf(user->id).user.tanks;
    // Without this, the tanks he had already would be in the list twice.
    tanks.clear();
    for (const auto& tank : Catalogue::Current().tanks)
      tanks.push_back({.tankId = tank->UniqueId()});
  });
  // Owning the tank brings no letter yet. It comes once the season's letter is opened.
  EXPECT_TRUE(letter("tankOwned").IsNull());
  Ask("metagame.metagameHandler.receiveEmailReward", {{"emailId", season}});
  const Json first = letter("tankOwned");
  EXPECT_TRUE(first.IsString());
  // The first letter has to go, or the last check would find it again and pass without a second
  // one.
  Ask("metagame.metagameHandler.delEmail", {{"emailId", first}});

  finishPass();
  Ask("metagame.metagameHandler.claimMilitaryMerit", {{"category", 0}});
  EXPECT_TRUE(letter("tankOwned").IsString());
}

}  // namespace
}  // namespace LocalServer
