// One match for the players who are expected, and bots in the other places. It runs the same
// session as a client does, in a world of its own:
//   1. it loads the map, and is then ready for links
//   2. a client joins with the public id of a guest, once, and gets the token for a rejoin
//   3. the first tank starts the clock; bots fill the room, and give way to players
//   4. it believes nothing that a request says of its sender, or of a price (room_requests.cpp)
//   5. what a player spends it tells at once, and what he has done at the end
#pragma once

#include <list>

#include "battle/bots/bot_difficulty.h"
#include "battle/records/battle_profile.h"
#include "battle/session/tank_network_manager.h"
#include "local_server/battles.h"
#include "metagame/records/clans/clan_store.h"
#include "profile/profile.h"
#include "room_server/troop.h"

namespace RoomServer {

using LocalServer::Bill;

// A player who is expected in the room, as the metagame server knows him.
struct Guest {
  UniqueId userId;
  std::shared_ptr<User::Profile> profile;
  int hardCurrency = 0;
  std::vector<HandlerResponses::Clans::ClanUserCard> clanCards;
  std::optional<HandlerResponses::Clans::ClanStore> clanStore;
  // `None` puts him into the team with fewer players.
  GameTeam team = GameTeam::None;
  LocalServer::Seating seating;

  bool HasUnlocked(const Def<AmmoData>& ammo) const;
};

class Room final : public Component {
 public:
  static TankNetwork::MatchConfig DefaultConfig();

  // Its world needs a catalogue and an asset manager.
  explicit Room(Def<PlayData> play, TankNetwork::MatchConfig config = DefaultConfig())
      : _play(std::move(play)), _config(std::move(config)) {}

  bool IsReady() const { return _ready; }
  // How many more players the room can take, if they would still get a fair match and meet others
  // there.
  int FreePlaces() const;
  // The match has ended or is deserted, the last client has gone, and whoever was cut off has had
  // time to ask how it ended.
  bool IsOver() const;

  // False if the player is in the match, is on his way into it, or has left it.
  bool Awaits(UniqueId userId) const;
  // Expects this player. If he has an earlier seat in the room, that is given up.
  void Expect(Guest guest);
  // A bot drives for this player. It comes before the other bots, and gives way after them.
  void Hire(std::shared_ptr<User::Profile> profile, GameTeam team);
  // Removes the player's tank, and gives up his seat.
  void Dismiss(UniqueId userId);
  // Called when the player's client is in the menus. Does the same as `Dismiss`, unless he is in
  // the match already or is loading the map.
  void DismissIfAbsent(UniqueId userId);
  // Called for a match that is cut short. Gives up the seat of every player who has not brought a
  // tank, and rewards those who have lost their last one.
  void Settle();
  // Called at the end of the room. Does the same as `Settle`, and also reports players who have
  // left since the last physics step.
  void Close();
  void Accept(std::unique_ptr<NetworkLink> link);

  Event<const Bill&> Billed;

 private:
  struct Place {
    // Null before he has joined, and after he has left.
    BattleParticipant* Client() const {
      return card ? Session().FindClient(card->PlayerId()) : nullptr;
    }
    bool IsPlaying() const { return Client() != nullptr; }
    // False for a player who may still return into the match: he has no connection, or has not
    // loaded the scene, or is in the menus and his old connection has not ended yet.
    bool Sees(const BattleParticipant& client) const;

    Guest guest;
    RealTime since;
    TankNetworkManager::ProfilePtr card;  // Set when he joins.
    OrderedMap<Def<AmmoData>, int> billedShells = guest.profile->Ammo();
    int instantRespawns = 0;
    // The number of his deaths at the time when he last bought a respawn, a cool-down and a
    // revenge.
    int respawnedAt = -1, cooledDownAt = -1, avengedAt = -1;
    std::optional<Troop> troop;  // Set together with `card`.
    // His deaths and his connection when he was last told which tanks must rest.
    int toldDeaths = 0, toldConnection = 0;
    bool rotates = false, hadTank = false, hasLeft = false, isGivenUp = false;
    bool isUsed = false, isConnected = false;  // The last known state.
    bool isInMenus = false;                    // His connection was lost; his tank stays.
    int lostConnection = -1;                   // The one that was still open then.
    int placeWhenOut = 0;
    Json scoreboardWhenOut;
  };
  // The player who has sent a request. He has a tank.
  struct Sender {
    Place& place;
    BattleParticipant& client;
    TankController& tank;
  };

  void OnStart() override;
  void OnPhysics() override;
  void Open();
  Routine KeepBotsComing();
  void DropStrangers();
  void MakeWatcher(const Place& place, BattleParticipant& client);
  void TellOfUse(Place& place);
  void TellIfUnused(Place& place);
  void TellIfLeft(Place& place);
  void PayWhoIsOut(const Place& place);
  void NotePlaceWhenOut(Place& place, const TankController& tank);
  bool IsDeserted() const;
  void ReportResults(const MatchStanding& standing);
  Place* PlaceOf(UniqueId publicId);

  // The way in (room_door.cpp). Both answer with an error code.
  void ListenAtDoor();
  int16_t Join(const ConnectionPtr& connection, const TankNetwork::JoinMessage& message);
  int16_t Rejoin(const ConnectionPtr& connection, const TankNetwork::RejoinMessage& message);
  GameTeam TeamFor(const Guest& guest) const;

  // Requests (room_requests.cpp).
  void ListenToRequests();
  template <class Request>
  void On(int16_t messageId, void (Room::*handler)(const Sender&, const Request&));
  void InstantRespawn(const Sender& from, const NetworkRespwanCostMessage& request);
  bool SellRespawn(const Sender& from);
  void ChangeTank(const Sender& from, const NetworkChangeEquippedTankMessage& request);
  void UseCard(const Sender& from, const TankNetwork::PowerUpCardEvent& request);
  void PurchasePack(const Sender& from, const TankNetwork::PackPurchase& request);
  void Revenge(const Sender& from, const TankNetwork::RevengeRequest& request);
  void ReloadSubWeapon(const Sender& from, const TankNetwork::UserMessage& request);
  void ChangeSubWeaponAmmo(const Sender& from, const NetworkUniqueIdMessage& request);
  void BillShells();
  void BillUse(const Place& place, Bill bill);
  bool Charge(Place& place, int price);

  // In every step (room_bots.cpp).
  void SetBotLevels();

  // The rotation of destroyed tanks (room_rotation.cpp).
  void KeepRotation(Place& place, TankController& tank);
  void ReplaceRestingTank(TankController& tank);
  static void GiveTank(TankController& tank, int slot);

  Def<PlayData> _play;
  TankNetwork::MatchConfig _config;
  std::list<Place> _places;
  std::vector<std::pair<std::shared_ptr<User::Profile>, GameTeam>> _hired;
  // Connections that have not joined yet, and when they were opened.
  std::vector<std::pair<ConnectionPtr, RealTime>> _strangers;
  // Players who have given up their places, and only watch.
  std::vector<ConnectionPtr> _watchers;
  PlayersLuck _beginnersLuck;
  BotDifficulty _botLevel = BotDifficulty::Dummy;
  RealTime _answersUntil;
  bool _ready = false, _ended = false;
};

}  // namespace RoomServer
