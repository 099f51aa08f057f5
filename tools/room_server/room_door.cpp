// Joins and rejoins. A join carries no secret, so all that protects a seat is that its guest is
// expected, and is let in once.
#include <set>

#include "battle/records/battle_profile.h"
#include "battle/session/server_logger.h"
#include "data/bots/bot_customs_datas.h"
#include "data/catalogue.h"
#include "data/modes/play_data.h"
#include "data/tanks/tank_item.h"
#include "room_server/room.h"

namespace RoomServer {

using namespace TankNetwork;
using Manager = TankNetworkManager;

namespace {

// Closes unless its first frame asks to join or to rejoin. A refusal closes it too, so a stranger
// learns nothing of the match.
class DoorLink final : public NetworkLink {
 public:
  explicit DoorLink(std::unique_ptr<NetworkLink> link) : _link(std::move(link)) {}

  // Nothing reaches the session before the knock is accepted: an empty read leaves the state at
  // Outside, and a frame of another kind ends the link for good.
  std::optional<std::span<const uint8_t>> Receive() override {
    if (_state == State::TurnedAway) return std::nullopt;
    const auto frame = _link->Receive();
    // The state is settled once, by the first frame, and later frames are not examined here. The
    // accepted frame is still returned below, because the session's handler needs its body to do
    // the join.
    if (frame && _state == State::Outside) _state = Knocks(*frame) ? State::In : State::TurnedAway;
    return _state == State::In ? frame : std::nullopt;
  }
  // A link that was turned away counts as closed at once, even while the wrapped link is still
  // open.
  bool IsOpen() const override { return _state != State::TurnedAway && _link->IsOpen(); }

  void SetTimeout(uint32_t milliseconds) override { _link->SetTimeout(milliseconds); }
  bool Send(std::span<const uint8_t> packet, int channel) override {
    return _link->Send(packet, channel);
  }
  void Close() override { _link->Close(); }
  int ErrorCode() const override { return _link->ErrorCode(); }
  int RoundTripMilliseconds() const override { return _link->RoundTripMilliseconds(); }

 private:
  enum class State { Outside, In, TurnedAway };

  // Looks at the message id alone, which follows a length of two bytes. The body is read later, by
  // the handler in `ListenAtDoor`.
  static bool Knocks(std::span<const uint8_t> frame) {
    NetworkReader reader(frame);
    reader.Read<uint16_t>();  // Skip the length.
    const auto id = reader.Read<int16_t>();
    return id == TankNetworkEvents::ClientServerAuthorization ||
           id == TankNetworkEvents::ClientServerReconnection;
  }

  std::unique_ptr<NetworkLink> _link;
  State _state = State::Outside;
};

// On success the connection must already belong to a client with a token, since both are looked up
// here. So `Join` and `Rejoin` attach the connection before they return `ErrorNone`.
void Answer(const NetworkMessage& request, int16_t code) {
  NetworkResponseMessage<ConnectionResponse> answer{.ErrorCode = code};
  NetworkConnection& connection = *request.connection;
  if (code == Manager::ErrorNone)
    answer.Data = {Session().MatchInfo(), Session().GetClient(connection)->ReconnectionToken};
  // A refusal is sent too, and before the disconnect below, so that the client can be told the
  // code.
  connection.Send(request.id, answer);
  if (code == Manager::ErrorNone) return;
  ServerLogger::LogWarning("Refused connection {} with error {}", connection.Id(), code);
  connection.Disconnect();
}

// What the table gives to bots of this tier. An entry without a custom stands for none.
template <class Entry>
std::vector<MatchBotConfig::BotWeight> Wardrobe(const auto* area, auto Entry::* custom, int tier) {
  std::vector<MatchBotConfig::BotWeight> weights;
  // Without an area for this mode the list is empty.
  if (!area) return weights;
  for (const Entry& entry : area->RandomDatas(tier))
    weights.push_back({.id = IdOf(entry.*custom), .weight = entry._weight});
  return weights;
}

// The bots of a stage look like those of any other match.
void Dress(MatchBotConfig& bots) {
  // `bots.tier` must have its final value by now, because it selects the entries of both tables.
  const Catalogue& catalogue = Catalogue::Current();
  const GameMode mode = Session().GameRules()->Mode();
  if (const auto& table = catalogue.botDecalData)
    bots.decorate.decal.weight = Wardrobe(table->GetRandomAreaDatas(mode, {}),
                                          &BotDecalDatas::DecalWeight::_decal, bots.tier);
  if (const auto& table = catalogue.botPatternData)
    bots.decorate.pattern.weight = Wardrobe(table->GetRandomAreaDatas(mode, {}),
                                            &BotPatternDatas::PatternWeight::_pattern, bots.tier);
}

// Leaves only commanders that the player has, each of them once on a tank.
auto OwnCommanders(OrderedMap<UniqueId, std::vector<UniqueId>> byTank, const User::Profile& owner) {
  const auto& roles = owner.UserCommanders();
  for (auto& [tank, crew] : byTank) {
    // The set is new for each tank, so a commander may serve on two tanks but not twice on one. If
    // the player has only commander 7, a crew of 7, 7, 9 becomes 7.
    std::set<UniqueId> seen;
    std::erase_if(crew, [&](UniqueId commander) {
      return std::ranges::count(roles, commander,
                                &std::ranges::range_value_t<decltype(roles)>::roleId) == 0 ||
             !seen.insert(commander).second;
    });
  }
  return byTank;
}

}  // namespace

void Room::Accept(std::unique_ptr<NetworkLink> link) {
  // The link is wrapped before the session gets it, so the session can read only what `DoorLink`
  // lets through.
  _strangers.emplace_back(Session().Accept(std::make_unique<DoorLink>(std::move(link))),
                          Time::Real());
}

void Room::ListenAtDoor() {
  // `Body` is deduced from the method that is passed in, so both messages share the same checks
  // and the same answer.
  const auto listen = [this]<class Body>(
                          int16_t id, int16_t (Room::*admit)(const ConnectionPtr&, const Body&)) {
    Session().RegisterHandler(id, [this, admit](NetworkMessage& message) {
      const auto body = message.Read<Body>();
      // An unreadable body is ignored without an answer, and so is a connection that already has a
      // client. Otherwise one connection could take a second seat.
      if (body && !Session().GetClient(*message.connection))
        Answer(message, (this->*admit)(message.connection, *body));
    });
  };
  listen(TankNetworkEvents::ClientServerAuthorization, &Room::Join);
  listen(TankNetworkEvents::ClientServerReconnection, &Room::Rejoin);
}

int16_t Room::Join(const ConnectionPtr& connection, const JoinMessage& message) {
  if (_ended) return Manager::ErrorMatchNotReady;
  Place* place = PlaceOf(message.userPublicId);
  // The card stays set after the first join, so a second join for the same seat fails even when
  // the player has lost his connection. His way back is `Rejoin`.
  if (!place || place->card) return Manager::ErrorInvalidToken;
  const Guest& guest = place->guest;
  Manager& session = Session();
  if (session.ServerFull()) return Manager::ErrorServerNotReady;
  if (!Troop::ChooseFirstTank(*guest.profile)) {
    TellIfUnused(*place);  // This player will never be let in.
    return Manager::ErrorServerNotReady;
  }

  // From here on the seat is taken. The checks that can refuse the player all come before this
  // line, so a refusal leaves no half-filled place behind.
  place->card = session.GeneratePlayerUserProfile(guest.profile, TeamFor(guest));
  // The request handlers use `troop` without a check, and rely on its being set together with the
  // card.
  place->troop.emplace(place->card);
  place->card->SetClanCardInfo(guest.clanCards, guest.clanStore ? &*guest.clanStore : nullptr);
  place->card->SetEquipCommanders(OwnCommanders(message.allEquipCommanders, *guest.profile));
  // The first player to join decides on the bots, and later ones leave them as they are. This has
  // to run before `Register`, while the session does not yet count him.
  if (session.IsPveMode() && !session.HasPlayers()) {
    // The server has told which stages the player has reached. If he has chosen none of them, the
    // bots are made to match him.
    MatchInfo& match = *session.MatchInfo();
    // These values stand if the stage is not found below.
    match.BotConfig = {.tier = guest.profile->EquippedTank()->Tier(), .difficulty = "Easy"};
    const Json& stages = guest.seating.stake["stages"];
    // The client only names a stage. Its settings come from the guest's own stake, so an id that
    // is not listed there changes nothing.
    if (const Json* stage = stages.Find(message.commanderStageId.ToString())) {
      match.CommanderId = message.commanderId;
      match.CommanderStageId = message.commanderStageId;
      ReadJson(*match.BotConfig, *stage);
    }
    // Comes after the stage has been read, since that may have changed the tier by which the looks
    // are chosen.
    Dress(*match.BotConfig);
  }
  const auto client =
      session.Register({place->card, guest.userId, message.userPublicId, nullptr, false});
  // `Answer` finds the client by this connection and sends him the token issued on the next line,
  // so both steps must be done before the return.
  client->SetConnection(connection);
  client->IssueReconnectionToken();
  return Manager::ErrorNone;
}

int16_t Room::Rejoin(const ConnectionPtr& connection, const RejoinMessage& message) {
  // The battle id keeps out a player who comes back with the data of another match.
  if (_ended || message.battleId != Session().MatchInfo()->BattleId)
    return Manager::ErrorMatchNotReady;
  const Place* place = PlaceOf(message.userPublicId);
  if (!place || !place->card) return Manager::ErrorInvalidToken;
  BattleParticipant* client = Session().FindClient(place->card->PlayerId());
  // He did join once, but the session no longer has a participant for his card, so there is
  // nothing to return to.
  if (!client) return Manager::ErrorReconnectionTimeout;
  if (!client->ValidateReconnectionToken(message.token)) return Manager::ErrorInvalidToken;
  // The participant is the same as before and only gets a new connection. No card, troop or
  // registration is made again.
  client->SetConnection(connection);
  return Manager::ErrorNone;
}

GameTeam Room::TeamFor(const Guest& guest) const {
  if (!Session().IsTeams()) return GameTeam::None;
  if (guest.team != GameTeam::None) return guest.team;
  const auto players = [this](GameTeam team) {
    // Guests who are expected but have not joined are not counted, nor are those who have left.
    // With two players in A and one in B the next goes to B; at a draw he goes to A.
    return std::ranges::count_if(_places, [team](const Place& each) {
      return each.IsPlaying() && each.card->Team() == team;
    });
  };
  return players(GameTeam::B) < players(GameTeam::A) ? GameTeam::B : GameTeam::A;
}

}  // namespace RoomServer
