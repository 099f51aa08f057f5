// Matches with the game's own tanks, on its own maps.
#pragma once

#include "battle/hud.h"
#include "battle/records/battle_profile.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "support/data/shipped_content_test.h"

class ShippedMatchTest : public ShippedContentTest {
 public:
  // Keeps what the match's clock tells it.
  struct Scoreboard : Component, BattleHud {
    void UpdateGameTime(int secondsLeft) override { clock = secondsLeft; }
    void UpdateScores(std::span<const TankNetwork::PlayerScore> scores) override {
      ranking.assign(scores.begin(), scores.end());
    }
    void ShowTimeOut() override { ++results; }

    int clock = -1, results = 0;
    std::vector<TankNetwork::PlayerScore> ranking;
  };

  ShippedMatchTest();

  // Plays are named like "ConquestSaltpan". Nothing has been stepped when these return.
  void StartOffline(std::string_view play, int seed = 1);
  // A room whose first player drives this tank, and has played so many battles. It has no bots yet.
  TankController& StartRoom(std::string_view play,
                            TankNetwork::MatchConfig config = TankNetwork::MatchConfig::Offline(),
                            std::string_view tank = "Thistle", int battles = 0);
  TankController& Join(GameTeam team, std::string_view tank = "Thistle");

  void Steps(int count = 1);
  void StepFor(float seconds) { Steps(RoundToInt(seconds / Clock::kPhysicsStep)); }
  std::vector<TankController*> Tanks() const;

  int framesPerStep = 1;
  Scoreboard& hud = Add<Scoreboard>();
  TankNetworkManager& session = Session();

 private:
  TankNetwork::MatchInfo LoadMapOf(std::string_view play);
};
