// A room, and clients in worlds of their own over links in memory. The test's own world is the
// room's, so `Session()` is the server unless a `RoomClient::In` says otherwise:
//
//   OpenRoom("ConquestSaltpan");
//   RoomClient& anna = Join([&](User::Profile& card) { card.SetBattleDeck({shield}); ... });
//   SkipWaitingPhase();
//   anna.In([&] { anna.Tank().ActivateCardPowerUp(0, {}); });
//   StepFor(0.5f);
//   EXPECT_TRUE(ServerTank(anna).IsShielded);
//
// All worlds share one catalogue.
#pragma once

#include "battle/hud.h"
#include "battle/records/battle_profile.h"
#include "battle/tank/tank_controller.h"
#include "engine/netplay/memory_link.h"
#include "profile/local_profile.h"
#include "room_server/room.h"
#include "support/data/shipped_content_test.h"

class RoomClient {
 public:
  // Records what the room has made the HUD show.
  struct Screen : Component, BattleHud {
    void UpdateScores(std::span<const TankNetwork::PlayerScore> scores) override {
      ranking.assign(scores.begin(), scores.end());
    }
    void UpdateTeamsScore(int a, int b) override { teamScores = {a, b}; }
    void BattleLogKilled(TankController& killer, TankController& victim, TankController*) override {
      kills.emplace_back(killer.UserId(), victim.UserId());
    }
    void BattleLogJoinedLeft(TankController& tank, bool joined) override {
      if (joined) arrivals.push_back(tank.UserId());
    }
    void ConfirmPowerUpActivation(int slot, bool activated, float) override {
      cardAnswers.push_back(activated);
    }
    void OnPackPurchaseConfirmation(const Def<PackItemData>&) override {
      purchases.push_back(true);
    }
    void OnPackPurchaseFail(const Def<PackItemData>&) override { purchases.push_back(false); }
    void OnRevengePurchaseConfirmation(int) override { purchases.push_back(true); }
    void OnRevengePurchaseFail() override { purchases.push_back(false); }
    void ShowTimeOut() override { ++results; }

    std::vector<TankNetwork::PlayerScore> ranking;
    std::pair<int, int> teamScores;
    std::vector<std::pair<int, int>> kills;
    std::vector<int> arrivals;
    std::vector<bool> cardAnswers, purchases;
    int results = 0;
  };

  RoomClient(std::shared_ptr<Catalogue> catalogue, int number);

  // Runs `action` with this client's world as the current one, and answers with what it gives.
  decltype(auto) In(auto&& action) {
    const World::Scope scope(world);
    return action();
  }
  bool HasTank() const { return session->LocalController() != nullptr; }
  TankController& Tank() const { return *Ref(session->LocalController()); }
  // Holds the stick in this direction, in place of the player's controls.
  void Drive(Vector2 stick);
  // This client's copy of a tank of the room.
  TankController& CopyOf(const TankController& tank) const {
    return *Ref(session->TankControllerFromId(tank.UserId()));
  }

  World world;
  Ref<TankNetworkManager> session;
  Ref<Screen> hud;
  std::shared_ptr<User::LocalProfile> player;
  // His commanders by tank, as he names them when he joins.
  OrderedMap<UniqueId, std::vector<UniqueId>> crews;
  int missionReports = 0;  // Reported steps of missions.
};

class RoomTest : public ShippedContentTest {
 public:
  using Outfit = std::function<void(User::Profile&)>;

  static TankNetwork::MatchConfig WithoutBots();

  RoomTest();

  // Plays are named like "ConquestSaltpan".
  void OpenRoom(std::string_view play = "FreeForAllMillbrook",
                TankNetwork::MatchConfig config = WithoutBots());
  // A signed-in player with two tanks and 50 hard currency, whom the room does not know.
  RoomClient& AddClient();
  // Tells the room of the player. `outfit` changes the card from which the room makes his tank.
  void Invite(RoomClient& client, const Outfit& outfit = {}, GameTeam team = GameTeam::None);
  // Does all of this, and plays until the player has his tank.
  RoomClient& Join(const Outfit& outfit = {}, GameTeam team = GameTeam::None);
  // Plays until the room and all clients let tanks drive.
  void SkipWaitingPhase();
  TankController& ServerTank(const RoomClient& client) const;
  // Cuts the connection from outside, as when a cable is pulled.
  void Cut(const RoomClient& client);

  // Each of these steps the room first, and then every client.
  virtual void Steps(int count = 1);
  void StepFor(float seconds) { Steps(RoundToInt(seconds / Clock::kPhysicsStep)); }
  [[nodiscard]] bool StepUntil(const std::function<bool()>& done, float seconds = 20);

  // Apply to connections that are opened from now on.
  LinkConditions conditions;
  // Applies to players who are invited from now on.
  LocalServer::Seating seating;
  TankNetworkManager& session = Session();
  Ref<RoomServer::Room> room;
  std::vector<LocalServer::Bill> bills;  // All but the news that a tank has come.
  std::vector<std::unique_ptr<RoomClient>> clients;

 protected:
  // What `Connect` is given.
  int port = 0;

 private:
  // Keeps the room's world current. Without this, it would be the newest client's.
  std::optional<World::Scope> _scope;
};
