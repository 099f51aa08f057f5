/*
 * Starts rooms with a given player, lets the session add bots, and checks what the bots bring:
 * tank, upgrades, cards, shells, looks, names, team and difficulty. The tests differ mainly in the
 * play, the match config and the player's tank, because a bot is made to suit these. Most go
 * through the session, while two ask the bot rule or the drawing functions directly. The player
 * must be in the room before the first bot is added, and changes to the match info affect only
 * bots that are made later.
 */
#include <set>

#include "battle/bots/bot_customs.h"
#include "battle/bots/bot_factory.h"
#include "battle/bots/bot_rules.h"
#include "data/gear/ammo_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/modes/play_data.h"
#include "data/tanks/tank_item.h"
#include "room_server/room.h"
#include "support/battle/shipped_match_test.h"

namespace {

using TankNetwork::MatchConfig;
using testing::Each;
using testing::ElementsAre;

class BotCreationTest : public ShippedMatchTest {
 public:
  // Full upgrades, and all that is left to chance.
  static MatchConfig Lavish() {
    return {.botsSkillChance = 1,
            .botsDecalChance = 1,
            .botsPatternChance = 1,
            .enhancedBotsChance = 1,
            .botsAmmoChance = 1,
            .botsAmmoMaxAmount = 20};
  }
  // Relies on the session putting a new tank at the end of the list. When no bot is made, the
  // reference would be to whichever tank was last before, so a test that expects a refusal calls
  // the session itself.
  TankController& AddBot() {
    session.ServerAddBot();
    return *Tanks().back();
  }
  std::vector<GameTeam> Teams() const {
    std::vector<GameTeam> teams;
    for (const TankController* tank : Tanks()) teams.push_back(tank->Team());
    return teams;
  }
};

// Every chance in the config is at its highest, so the missing upgrades and cards come from the
// player's side and not from an unlucky draw.
TEST_F(BotCreationTest, ABeginnerMeetsPlainFixedTanks) {
  StartRoom("FreeForAllMillbrook", Lavish(), "Cinder", 1);
  const TankController& bot = AddBot();
  ASSERT_TRUE(bot.IsBot());
  for (const auto& tank : bot.UserProfile()->Profile().EquippedTanks()) {
    EXPECT_EQ(IdOf(tank->Data()), TankNetworkManager::chaffeeId);
    EXPECT_EQ(tank->PartsUpgrades().TotalUpgrades(), 0);
    EXPECT_TRUE(tank->EquippedDecal());
  }
  EXPECT_FALSE(bot.UserProfile()->Profile().HasBattleDeck());
}

TEST_F(BotCreationTest, AVeteranMeetsUpgradedBotsWithCardsAndShells) {
  StartRoom("FreeForAllMillbrook", Lavish(), "Monolith", 7);
  for (int made = 0; made < 5; ++made) {
    const TankController& bot = AddBot();
    const TankNetwork::BattleProfile& profile = *bot.UserProfile();
    EXPECT_EQ(bot.Tank()->PartsUpgrades().Muzzle(),
              bot.Tank()->PartsUpgrades().GetMaxLevel(TankPartName::Muzzle));
    EXPECT_TRUE(profile.EquippedTechSkill());
    ASSERT_TRUE(profile.BattleDeck()[0] && profile.BattleDeck()[1]);
    EXPECT_EQ(profile.BattleDeck()[0]->CardType(), PowerUpCardData::Type::Defense);
    EXPECT_EQ(profile.BattleDeck()[1]->CardType(), PowerUpCardData::Type::Support);
    // The amounts of all kinds are added up, since the limit of 20 in the config is for the whole
    // load. It is an exclusive bound: 19 shells pass and 20 do not.
    int shells = 0;
    for (const auto& [ammo, amount] : profile.Ammo()) shells += amount;
    EXPECT_LT(shells, 20);
    // A bot without chat holds the shared null handler instead of a null pointer, hence the
    // comparison with that instance.
    EXPECT_NE(bot.GetComponent<AIController>()->BotChatHandler(), NullBotChatHandler::Instance());
  }
  StepFor(40);
  EXPECT_THAT(log.Errors(), testing::IsEmpty());
  EXPECT_TRUE(std::ranges::any_of(
      Tanks(), [](auto* tank) { return tank->UserProfile()->Stats().Shots() > 0; }));
}

// The bot has to drive the player's own model. It gets no deck under this config, although the
// room's default config does give decks in the same mode.
TEST_F(BotCreationTest, InTheBountyWarABotMirrorsThePlayer) {
  StartRoom("BountyWarMillbrook", Lavish(), "Stiletto", 50);
  const TankController& bot = AddBot();
  EXPECT_EQ(IdOf(bot.Tank()->Data()), IdOf(Get<TankData>("Stiletto")));
  EXPECT_GE(bot.GetComponent<AIController>()->Difficulty(), BotDifficulty::BountyWarEasy);
  EXPECT_FALSE(bot.UserProfile()->Profile().HasBattleDeck());
}

TEST_F(BotCreationTest, ARoomsBotsAreDressedAndBringCardsToTheBountyWar) {
  StartRoom("BountyWarMillbrook", RoomServer::Room::DefaultConfig(), "Monolith", 50);
  // All equipped tanks of a bot are counted, not just the one it drives. With five bots, more than
  // five decals means that at least one bot has them on several tanks.
  int decals = 0, patterns = 0;
  for (int made = 0; made < 5; ++made) {
    const TankNetwork::BattleProfile& card = *AddBot().UserProfile();
    EXPECT_TRUE(card.BattleDeck()[0] && card.BattleDeck()[1]);
    for (const auto& tank : card.Profile().EquippedTanks()) {
      decals += tank->EquippedDecal() != nullptr;
      patterns += tank->EquippedPattern() != nullptr;
    }
  }
  EXPECT_GT(decals, 5);
  EXPECT_GT(patterns, 5);
}

TEST_F(BotCreationTest, AStageGivesTierAndLevelAndWithoutTanksNoBot) {
  StartRoom("DrillMillbrook", Lavish(), "Thistle", 50);
  session.MatchInfo()->BotConfig = {
      .tier = 3, .difficulty = "Medium", .botTier = {{.minf = 1, .maxf = 1}}};
  const TankController& bot = AddBot();
  EXPECT_EQ(bot.Tank()->Tier(), 3);
  EXPECT_GT(bot.Tank()->PartsUpgrades().TotalUpgrades(), 0);
  EXPECT_EQ(bot.GetComponent<AIController>()->Difficulty(), BotDifficulty::Medium);

  // The bot above is already made and keeps its tier; only later requests meet tier 99, for which
  // there is no tank. The log is counted before `HanderServerAddBot` runs, so that call has no
  // part in the one line.
  session.MatchInfo()->BotConfig->tier = 99;
  session.ServerAddBot();
  EXPECT_EQ(log.Count("No bot is made"), 1);
  session.HanderServerAddBot();
  EXPECT_EQ(session.BotsCount(), 2);
}

TEST_F(BotCreationTest, ARuleTakesNothingFromOneMatchIntoTheNext) {
  TankController& beginner = StartRoom("DrillMillbrook", Lavish(), "Thistle", 50);
  TankController& veteran = Join(GameTeam::None, "Monolith");
  veteran.UserProfile()->Profile().SetStats({.Battles = 50});
  // Both profiles go to the rule of the same mode with the same match info, so only the player
  // makes the difference. The beginner is asked first: if the rule kept his result of 0, the
  // veteran would get 0 as well.
  const auto upgradesAgainst = [&](const TankController& player) {
    return BotFactoryManager::GetAddBotRule(GameMode::PVEBattle)
        .CreateBattleProfile(player.UserProfile()->Profile(), GameMode::PVEBattle,
                             *session.MatchInfo())
        .profile->EquippedTank()
        ->PartsUpgrades()
        .TotalUpgrades();
  };
  EXPECT_EQ(upgradesAgainst(beginner), 0);
  EXPECT_GT(upgradesAgainst(veteran), 0);
}

TEST_F(BotCreationTest, BotsFillBothTeamsAndTheLeastHurtMakesRoom) {
  MatchConfig config = MatchConfig::Offline();
  // A short interval fills the teams quickly. Seven bots at 0.1 each need about 0.7, well within
  // the 2 that are stepped below.
  config.botsMaxSpawnInterval = 0.1f;
  StartRoom("TeamBattleMillbrook", config);
  session.Start(session.SpawnBots());
  StepFor(2);
  using enum GameTeam;
  ASSERT_THAT(Teams(), ElementsAre(A, B, A, B, A, B, A, B));

  // Team A has the even places, with the player at 0. Hurting 2 and 6 leaves 4 as its only unhurt
  // bot, so it has to go when a ninth tank joins A. The `Ref` turns null once the tank is gone,
  // and six of the seven bots remain.
  const Ref<TankController> unhurt = Tanks()[4];
  for (const int hurt : {2, 6}) Tanks()[hurt]->SetEnergy(1);
  Join(A);
  session.CheckNeedRemoveBot();
  Steps();
  EXPECT_FALSE(unhurt);
  EXPECT_EQ(session.BotsCount(), 6);
  session.RemoveAllBots();
  EXPECT_THAT(Teams(), ElementsAre(A, A));
}

TEST_F(BotCreationTest, DrawsKeepTheirShares) {
  const UniqueId activity[] = {TestId("activity")};
  const BotCustoms::BotWeight weights[] = {{.id = TestId("first")},
                                           {.weight = 5, .activity = true}};
  int first = 0, ofActivity = 0, hard = 0, easy = 0;
  for (int draw = 0; draw < 1000; ++draw) {
    const UniqueId id = BotCustoms::PveBotWeight(weights, activity)->id;
    first += id == weights[0].id;
    ofActivity += id == activity[0];
    const BotDifficulty level = BotFactory::GetBotDifficulty(5.5f);
    hard += level == BotDifficulty::Hard;
    easy += level == BotDifficulty::Easy;
  }
  // For independent draws the spread of a share of 200 in 1000 is the root of 1000 * 0.2 * 0.8,
  // about 13, so 40 leaves roughly three times that. The first two counts must add up to exactly
  // 1000, as no draw may give a third id or none.
  EXPECT_NEAR(first, 200, 40);
  EXPECT_EQ(first + ofActivity, 1000);
  EXPECT_NEAR(hard, 150, 40);
  EXPECT_NEAR(easy, 660, 40);
  // Only the weight for activities is left and no activity is passed, so there is nothing to draw
  // and the result is empty.
  EXPECT_FALSE(BotCustoms::PveBotWeight(std::span(weights).last(1)));
}

TEST_F(BotCreationTest, NoTwoShareANameWhileTheListLasts) {
  constexpr int kClanNames = 12;
  StartRoom("FreeForAllMillbrook", Lavish(), "Cinder", 1);
  std::set<std::string> names;
  for (int made = 0; made < kClanNames; ++made)
    EXPECT_TRUE(names.emplace(AddBot().UserProfile()->Nickname()).second);
  // After twelve different names the thirteenth bot has to repeat one, which shows as a failed
  // insertion.
  EXPECT_FALSE(names.emplace(AddBot().UserProfile()->Nickname()).second);
}

TEST_F(BotCreationTest, APlainNameIsNobodyElsesEither) {
  StartRoom("FreeForAllMillbrook", {}, "Cinder", 1);
  // The player is renamed before any bot exists and his name is put in the set, so a bot that took
  // it would fail like one that repeats another bot's name.
  Tanks().front()->UserProfile()->Profile().SetNickname("Dynamo");
  std::set<std::string> names{"Dynamo"};
  for (int made = 0; made < 47; ++made)
    EXPECT_TRUE(names.emplace(AddBot().UserProfile()->Nickname()).second);
}

}  // namespace
