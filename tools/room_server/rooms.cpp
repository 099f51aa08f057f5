/*
 * Seats players in battle rooms and runs each room until its battle has ended. `Seat` finds or
 * opens a hall, queues the guest there and returns its port; the next `Step` builds the hall's
 * world if need be, admits the queue, takes connections and advances the battle. Bills gather on
 * the way and wait for `TakeBills`. The lists are shared between threads under `_mutex`. The
 * private `Step`, `Furnish` and `Admit` run with it already held, so they must not lock it again.
 */
#include "room_server/rooms.h"

#include <random>

#include "battle/battle_random.h"
#include "battle/session/server_logger.h"
#include "core/assets/asset_manager.h"
#include "core/server_clock.h"
#include "data/catalogue_loader.h"
#include "data/modes/play_data.h"
#include "engine/base/heap.h"
#include "engine/netplay/enet_link.h"
#include "metagame/records/mapping.h"
#include "metagame/records/user/user_profile.h"
#include "profile/records/player_card.h"
#include "room_server/room.h"

namespace RoomServer {
namespace {

constexpr char kHost[] = "127.0.0.1";
// A player's first bots are nearly all easy ones. Each tank that he destroys makes the next ones a
// little better.
constexpr float kEasiestExponent = 60;
// Twice the number of players: a player who rejoins may still have his old connection.
constexpr int kMostLinks = 16;
// The thread's pause between two steps: a fraction of a physics step, so that no packet waits long.
constexpr auto kPace = std::chrono::milliseconds(8), kIdlePace = std::chrono::milliseconds(100);

}  // namespace

// Between `Seat` and its first step a hall has a listener and arrivals but neither world nor room,
// so whoever walks the halls must check for them. `world` is declared after `listener` and is
// therefore destroyed before it.
struct Rooms::Hall {
  bool Takes(const LocalServer::Seating& seating) const {
    // Arrivals not yet admitted count against the places left at the last step: with 2 free places
    // and 2 arrivals waiting, a third is refused. Tiers matter only between public seatings, whose
    // `privateRoom` is empty.
    return privateRoom == seating.privateRoom && std::ssize(arrivals) < freePlaces &&
           (!privateRoom.IsEmpty() ||
            std::abs(bestTier - seating.bestTier) <= LocalServer::Seating::kMostTiersApart);
  }

  UniqueId playId;
  EnetListener listener;
  UniqueId privateRoom;
  int bestTier;  // The first player's. The bots are made to fit him, too.
  std::vector<std::pair<Json, LocalServer::Seating>> arrivals;
  int freePlaces = std::numeric_limits<int>::max();  // Unlimited until the room is open.
  std::unique_ptr<World> world;
  Ref<Room> room;
};

Rooms::Rooms(Options options) : _options(std::move(options)) {
  if (_options.ownThread) _thread = std::jthread([this](std::stop_token stop) { Live(stop); });
}

// `_thread` is declared last and so destroyed first: it is told to stop and joined while the mutex
// and the halls still exist.
Rooms::~Rooms() = default;

void Rooms::Live(std::stop_token stop) {
  using Timer = std::chrono::steady_clock;
  for (Timer::time_point last = Timer::now(); !stop.stop_requested();) {
    std::this_thread::sleep_for(IsEmpty() ? kIdlePace : kPace);
    const Timer::time_point now = Timer::now();
    // Passes the measured time, since a sleep may last longer than asked.
    Step(std::chrono::duration<double>(now - std::exchange(last, now)).count());
  }
  const std::lock_guard lock(_mutex);
  for (const auto& hall : _halls) {
    // Zero seconds: this admits the late guests without letting battle time pass. A hall that ends
    // here is not settled.
    if (!Step(*hall, 0)) continue;  // Somebody may have been seated just now.
    const World::Scope scope(*hall->world);
    hall->room->Settle();
  }
  _halls.clear();  // A world belongs to its thread.
}

void Rooms::Close() {
  if (!_thread.joinable()) return;
  _thread.request_stop();
  _thread.join();
}

Expected<Rooms::Way> Rooms::Seat(const std::vector<UniqueId>& playIds, Json user,
                                 LocalServer::Seating seating) {
  const std::lock_guard lock(_mutex);
  // If a seat of this player was to be given up, it was an earlier one.
  std::erase(_cutOff, UniqueId::ParseOrEmpty(user["id"].AsString()));
  // The oldest hall that fits wins, whatever the order of `playIds`. That order matters only for a
  // new hall, which plays the first of them, so the list must not be empty.
  auto hall = std::ranges::find_if(_halls, [&](const auto& each) {
    return std::ranges::count(playIds, each->playId) > 0 && each->Takes(seating);
  });
  if (hall == _halls.end()) {
    auto listener = EnetListener::Open(kHost, _options.port, kMostLinks);
    if (!listener) return std::unexpected(listener.error());
    hall = _halls.insert(hall, std::make_unique<Hall>(playIds.front(), std::move(*listener),
                                                      seating.privateRoom, seating.bestTier));
  }
  (*hall)->arrivals.emplace_back(std::move(user), std::move(seating));
  return Way{(*hall)->playId, (*hall)->listener.Port()};
}

bool Rooms::Awaits(UniqueId privateRoom, UniqueId userId) const {
  const std::lock_guard lock(_mutex);
  return std::ranges::any_of(_halls, [&](const auto& hall) {
    // Rooms that are full count as not awaiting him. A guest still in `arrivals` is not known to
    // the room until the next step.
    if (!hall->room || !hall->Takes({.privateRoom = privateRoom})) return false;
    const World::Scope scope(*hall->world);
    return hall->room->Awaits(userId);
  });
}

void Rooms::GiveUpSeat(UniqueId userId) {
  const std::lock_guard lock(_mutex);
  // Only a note: the next step carries it out, unless `Seat` withdraws it before then.
  if (!_halls.empty()) _cutOff.push_back(userId);
}

bool Rooms::IsEmpty() const {
  const std::lock_guard lock(_mutex);
  return _halls.empty();
}

std::vector<Bill> Rooms::TakeBills() {
  const std::lock_guard lock(_mutex);
  return std::exchange(_bills, {});
}

std::vector<World*> Rooms::Worlds() const {
  const std::lock_guard lock(_mutex);
  std::vector<World*> worlds;
  for (const auto& hall : _halls) {
    if (hall->world) worlds.push_back(hall->world.get());
  }
  return worlds;
}

void Rooms::Step(double seconds) {
  std::unique_lock lock(_mutex);
  const size_t before = _halls.size();
  for (auto hall = _halls.begin(); hall != _halls.end();)
    hall = Step(**hall, seconds) ? hall + 1 : _halls.erase(hall);
  // Cleared only after the halls have been stepped, since an entry does not say which of them
  // holds the player.
  _cutOff.clear();
  const bool hasEnded = _halls.size() < before;
  lock.unlock();
  if (hasEnded) ReturnFreeHeap();  // A room takes about ten megabytes.
}

bool Rooms::Step(Hall& hall, double seconds) {
  if (!hall.world && !Furnish(hall)) return false;
  const World::Scope scope(*hall.world);
  Room& room = *hall.room;
  // Arrivals go before the cut-offs, so that a player who was seated and then cut off between two
  // steps is known to the room when it is asked to dismiss him. Both go before `Accept`, so that a
  // new link meets a room that already expects its guest.
  for (auto& [user, seating] : std::exchange(hall.arrivals, {}))
    Admit(hall, user, std::move(seating));
  for (const UniqueId userId : _cutOff) room.DismissIfAbsent(userId);
  while (auto link = room.IsReady() ? hall.listener.Accept() : nullptr)
    room.Accept(std::move(link));
  hall.world->Step(seconds);
  hall.listener.Flush();
  hall.freePlaces = room.FreePlaces();
  // Whoever left last may still be waiting for the result.
  if (!room.IsOver() || hall.listener.IsParting()) return true;
  room.Close();
  return false;
}

bool Rooms::Furnish(Hall& hall) {
  hall.world = std::make_unique<World>();
  // On failure the hall keeps its world but has no room. The caller must drop it on false, as
  // `Step` does by erasing it.
  if (const Expected<> installed = InstallCatalogue(_options.definitions); !installed) {
    Log::Error("A room cannot open: {}", installed.error());
    return false;
  }
  ServerLogger::SetEnabled(_options.verbose);
  if (!hall.arrivals.empty()) Service<ServerClock>().Synchronise(hall.arrivals.front().second.time);
  BattleRandom::Current().Reseed(static_cast<int>(std::random_device()()));
  SceneObject& object = hall.world->Create("Room");
  object.AddComponent<AssetSystem::AssetManager>();
  TankNetwork::MatchConfig config = Room::DefaultConfig();
  // The first arrival decides the bots' tier. Above 0 it also makes the battle a championship,
  // which `IsBarredByChampionship` then holds the players' tanks to.
  config.botsTier = hall.arrivals.empty() ? 0 : hall.arrivals.front().second.tankTier;
  config.isChampionship = config.botsTier > 0;
  if (!hall.arrivals.empty()) {
    const int kills = hall.arrivals.front().first["totalKills"].AsInt();
    // With 45 kills this is 60 - 45 = 15, used if the default is lower. With 80 it would be -20,
    // and `max` keeps it from falling below the default.
    config.botsUpgradesExpMin =
        std::max(config.botsUpgradesExpMin, kEasiestExponent - static_cast<float>(kills));
  }
  hall.room = &object.AddComponent<Room>(TankNetworkManager::GetPlayData(hall.playId), config);
  // Needs no lock of its own, because the rooms are called with `_mutex` held. Locking it here
  // would deadlock.
  hall.room->Billed.Bind(hall.room.Get(), [this](const Bill& bill) { _bills.push_back(bill); });
  return true;
}

// A player is in one room at a time.
void Rooms::Admit(Hall& hall, const Json& user, LocalServer::Seating seating) {
  HandlerResponses::UserProfile record;
  if (const auto read = HandlerResponses::ReadUserProfile(record, user); !read)
    return Log::Error("A room cannot read its guest: {}", read.error());
  // This hall is among them, so a guest who comes again gives up his old seat before he gets the
  // new one. Each room is touched within the scope of its own world.
  for (const auto& other : _halls) {
    if (!other->world) continue;
    const World::Scope scope(*other->world);
    other->room->Dismiss(record.id);
  }
  const GameTeam team = seating.side == 1   ? GameTeam::A
                        : seating.side == 2 ? GameTeam::B
                                            : GameTeam::None;
  if (seating.isDriven) return hall.room->Hire(HandlerResponses::Create(record), team);
  hall.room->Expect({record.id, HandlerResponses::Create(record), record.hardCurrency,
                     record.clanCard, record.clanStore, team, std::move(seating)});
}

}  // namespace RoomServer
