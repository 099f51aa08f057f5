#include "battle/battle_host.h"
#include "battle/end_game_reward.h"
#include "battle/modes/game_status.h"
#include "battle/records/match_end_info.h"
#include "battle/scene/scene_tank.h"
#include "battle/session/match/match_standing.h"
#include "core/server_clock.h"
#include "data/missions/new_mission_data.h"
#include "data/modes/play_data.h"
#include "data/tanks/tank_item.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/fields/mapping.h"
#include "engine/json/json.h"
#include "engine/storage/settings.h"
#include "profile/local_profile.h"
#include "support/battle/shipped_match_test.h"

namespace {

using enum NewMissionType;

struct RecordingHost : BattleHost {
  void MatchStartFailed() override { ++failures; }
  void UpDateNewMissionProgress(NewMissionType type, int) override { missions.push_back(type); }
  bool TutorialChestRecorded() const override { return tutorialChestRecorded; }
  void OfflineMatchEnd(std::shared_ptr<TankNetwork::MatchEndBattleHistoryInfo> result) override {
    report = result->CreatePlayerJson();
  }
  void TryTriggerWarAid() override { ++warAids; }

  bool tutorialChestRecorded = true;
  int failures = 0, warAids = 0;
  std::vector<NewMissionType> missions;
  Json report;
};

class MatchEndTest : public ShippedMatchTest {
 protected:
  MatchEndTest() {
    world.Provide<BattleHost>(game);
    LeagueData& league = *player.League();
    league.SetRewardWin(100), league.SetRewardLose(14), league.SetRewardDropSoft(20),
        league.SetRewardDropScore(100);
    league.SetTechPointsWin(10), league.SetTechPointsLose(0);
    User::Profile::Data().SetAdditionData(std::nullopt);
  }

  TankNetwork::BattleStats& Start(std::string_view play = "FreeForAllMillbrook") {
    StartOffline(play);
    Steps();
    return session.LocalController()->UserProfile()->Stats();
  }
  // Returns the soft currency gained, without the rewards of new ranks.
  int Finish(int place) {
    auto bots = session.ValidBots();
    for (const auto& bot : bots | std::views::take(place - 1))
      bot->UserProfile->Stats().score = 1'000'000;
    const int before = player.SoftCurrency();
    const int rankBefore = catalogue.ranks.IndexOf(player.Rank());
    session.Status()->EndGame(0);
    Steps();
    int gained = player.SoftCurrency() - before;
    for (int rank = catalogue.ranks.IndexOf(player.Rank()); rank > rankBefore; --rank)
      gained -= catalogue.ranks[rank]->SoftCurrencyReward();
    return gained;
  }
  void MakeVip(float multiplier) {
    player.SetVipEndingDate(ServerClock::Now() + TimeSpan::FromHours(1));
    host.vipLevel = catalogue.vipLevels[0];
    host.vipLevel->SetBattleRewardMultiplier(multiplier);
  }

  std::shared_ptr<RecordingHost> game = std::make_shared<RecordingHost>();
  User::LocalProfile& player = *User::LocalProfile::Current();
};

TEST_F(MatchEndTest, AnOfflineWinIsBoundedCreditedAndReported) {
  TankNetwork::BattleStats& stats = Start();
  stats.score = 5000, stats.kills = 9, stats.deaths = 15;
  stats.collectedPacks = {{MapItemType::ScoreItem, 2}, {MapItemType::SoftCurrencyItem, 9}};

  EXPECT_EQ(Finish(1), 100 + 6 * 20);
  EXPECT_EQ(
      player.Stats(),
      (User::BattleStats{
          .Battles = 1, .Wins = 1, .Deaths = 10, .Score = 1200, .ScoreEarnedInBattle = 1200}));
  EXPECT_EQ(player.EquippedTank()->TechPoints(), 10);
  EXPECT_EQ(game->report["results"]["score"], 1000);
  EXPECT_EQ(game->report["results"]["win"], true);
  EXPECT_EQ(game->report["playerId"], Json(player.Id()));
  EXPECT_THAT(game->missions, testing::ElementsAre(NEWACCUMULATESOFT, NEWBATTLERANK, NEWADDPERSONA,
                                                   NEWPERSONALVICTORY, NEWBATTLE, NEWMODEVICTORY));
  EXPECT_EQ(Service<Settings>().GetInt("player_LastBattleResult"), 1);
  EXPECT_EQ(hud.results, 1);
  EXPECT_TRUE(world.FindAll<TankController>().empty());
  EXPECT_THAT(log.Errors(), testing::IsEmpty());
}

TEST_F(MatchEndTest, AVipWithALargeTroopGetsBothBonuses) {
  MakeVip(1.5f);
  TankNumAddition addition{.tankModeIdFiler = {Get<PlayData>("FreeForAllMillbrook")->Mode()}};
  addition.tankNum.Set(1, {.score = 1.1f, .localTechTreePoints = 2, .soft = 1.1f});
  User::Profile::Data().SetAdditionData(addition);
  TankNetwork::BattleStats& stats = Start();
  stats.score = 100;
  stats.collectedPacks[MapItemType::SoftCurrencyItem] = 3;

  EXPECT_EQ(Finish(1), 160 + 80 + 16 + 8);
  EXPECT_EQ(player.Stats().Score, 110);
  EXPECT_EQ(player.EquippedTank()->TechPoints(), 30);
}

TEST_F(MatchEndTest, TheTroopsFactorIsRoundedOnceForAVipsWholePay) {
  MakeVip(1.2f);
  TankNumAddition addition{.tankModeIdFiler = {Get<PlayData>("FreeForAllMillbrook")->Mode()}};
  addition.tankNum.Set(1, {.soft = 1.5f});
  User::Profile::Data().SetAdditionData(addition);
  player.League()->SetRewardWin(205);
  Start();
  EXPECT_EQ(Finish(1), 369);  // 205 coins become 246.
}

struct Banners : Component, BattleHud {
  void ShowAccolade(KillAccolades, int amount, std::string_view, int) override {
    amounts.push_back(amount);
  }
  std::vector<int> amounts;
};

TEST_F(MatchEndTest, ABannerPromisesTheCoinsThatThePlayerWillGet) {
  Start();
  auto& banners = Add<Banners>();
  CurrentImplementation<BattleHud>::Set(banners);
  MakeVip(1.125f);
  session.LocalController()->CollectedLoot(MapItemType::SoftCurrencyItem, 0);
  player.SetVipEndingDate(ServerClock::Now());
  session.LocalController()->CollectedLoot(MapItemType::SoftCurrencyItem, 0);

  EXPECT_THAT(banners.amounts, testing::ElementsAre(22, 20));
}

TEST_F(MatchEndTest, WhoBlowsHimselfUpIsNotPraisedForIt) {
  Start();
  auto& banners = Add<Banners>();
  CurrentImplementation<BattleHud>::Set(banners);
  TankController& tank = *session.LocalController();
  Hit hit(std::numeric_limits<int>::max(), tank);
  tank.ApplyHit(hit);

  EXPECT_TRUE(tank.IsDead());
  EXPECT_THAT(banners.amounts, testing::IsEmpty());
  EXPECT_THAT(game->missions, testing::Not(testing::Contains(NEWKILLTANK)));
  EXPECT_EQ(tank.ComboMultiplier(), 0);
}

TEST_F(MatchEndTest, TheThirdBattleLostCountsForTheLosersOffer) {
  player.SetStats({.Battles = 2});
  Start();

  EXPECT_EQ(Finish(4), 14);
  EXPECT_EQ(player.Stats().Loses, 1);
  EXPECT_EQ(Service<Settings>().GetInt(player.PublicId().ToString() + "SetLoserChanges1"), 1);
  EXPECT_EQ(game->warAids, 1);
}

TEST_F(MatchEndTest, APointsWarPaysNothingAndIsNoBattle) {
  Start("PointsWarMillbrook").collectedPacks[MapItemType::SoftCurrencyItem] = 3;

  EXPECT_EQ(Finish(1), 0);
  EXPECT_EQ(player.Stats().Battles + player.Stats().Wins + player.Stats().Loses, 0);
}

TEST_F(MatchEndTest, OnlineTheTutorialsChestComesFirstAndOthersMustBeEarned) {
  struct Results : Component, BattleHud {
    void SetResultChestType(EarnedChest type) override { chest = type; }
    EarnedChest chest{};
  };
  using enum BattleHud::EarnedChest;
  Start();
  session.SetOfflineMode(false);
  auto& results = Add<Results>();
  CurrentImplementation<BattleHud>::Set(results);

  for (const auto [recorded, battles, index, chest] : {std::tuple(false, 2, 0, Null),
                                                       {false, 3, 7, TutorialChest},
                                                       {true, 9, 2, OtherChest},
                                                       {true, 9, 3, Null}}) {
    std::vector<TankNetwork::PlayerScore> scores(8, {.playerId = 99});
    scores[index].playerId = session.LocalController()->UserId();
    game->tutorialChestRecorded = recorded;
    player.SetStats({.Battles = battles});
    session.NotifyTimeout(false, 0, 0, scores, 0);
    EXPECT_EQ(results.chest, chest) << battles << " " << index;
  }
  EXPECT_TRUE(game->report.IsNull());
}

TEST_F(MatchEndTest, ASecondMatchStartsAfresh) {
  Start("TeamBattleMillbrook");
  session.UpdateServerTeamScore(GameMode::DeathMatch, GameTeam::B, 5);
  EXPECT_EQ(Finish(1), 14);
  session.StartOfflineClient(*session.MatchInfo());
  Steps();

  EXPECT_EQ(session.Count(), 8);
  EXPECT_EQ(session.SpawnedOnClient().size(), 8u);
  EXPECT_EQ(session.TeamScores().at(GameTeam::B), 0);
}

TEST_F(MatchEndTest, WithoutASpawnPointTheGameIsTold) {
  session.StartOfflineClient(TankNetwork::MatchInfo(IdOf(Get<PlayData>("FreeForAllMillbrook"))));

  EXPECT_EQ(game->failures, 1);
  EXPECT_EQ(session.Count(), 0);
}

TEST_F(MatchEndTest, AScriptedSceneIsPlayedWithItsOwnTanksAlone) {
  session.SetOfflineMode(true);
  TankController& tank = TankController::Create(*Get<TankData>("Anvil"), Vector3(0));
  ReadJson(tank.Object().AddComponent<SceneTank>(),
           *Json::Parse(R"({"_tankData": "Anvil", "_team": "B"})"));
  tank.SetActive(false);
  StartOffline("FreeForAllMillbrook");
  Steps(2);

  EXPECT_EQ(session.Count(), 1);
  EXPECT_EQ(tank.Team(), GameTeam::B);
  EXPECT_TRUE(tank.FullEnergy() && tank.ActiveSelf());
}

TEST_F(MatchEndTest, WhoWinsAndWhoGetsAChest) {
  struct Case {
    GameMode mode;
    int players, index, teamA;
    bool won, chest, onTop;
  };
  using enum GameMode;
  for (const Case& c : {Case{FreeForAll, 8, 0, 0, true, true, true},
                        {FreeForAll, 8, 2, 0, false, true, true},
                        {FreeForAll, 8, 3, 0, false, false, false},
                        {FreeForAll, 2, 1, 0, false, true, false},
                        {BountyWarMatch, 8, 0, 0, true, false, true},
                        {DeathMatch, 8, 7, 1, true, true, true},
                        {DeathMatch, 8, 0, 0, false, false, false}}) {
    std::vector<TankNetwork::PlayerScore> scores;
    for (int16_t id = 0; id < c.players; ++id) scores.push_back({id});
    const MatchStanding standing({c.mode, 0, 0}, c.teamA, 0, scores);
    const TankNetwork::BattleProfile card(static_cast<int16_t>(c.index),
                                          User::LocalProfile::Current(), GameTeam::A);
    EXPECT_EQ(std::tuple(standing.HasWon(card), standing.EarnsChest(card), standing.IsOnTop(card)),
              std::tuple(c.won, c.chest, c.onTop))
        << c.players << " " << c.index;
  }
}

}  // namespace
