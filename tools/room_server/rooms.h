// The rooms behind a metagame server. Each has a port and a world of its own; one thread steps them
// all.
#pragma once

#include <mutex>
#include <thread>

#include "local_server/battles.h"

namespace RoomServer {

class Rooms final : public LocalServer::BattleRooms {
 public:
  struct Options {
    std::filesystem::path definitions;
    // For a single room at a known address; 0 gives each room a free port.
    int port = 0;
    // Without a thread of their own, the owner calls `Step`.
    bool ownThread = true;
    // Logs who comes and goes.
    bool verbose = false;
  };

  explicit Rooms(Options options);
  ~Rooms() override;

  // These six are safe on any thread.
  bool IsEmpty() const;
  Expected<Way> Seat(const std::vector<UniqueId>& playIds, Json user,
                     LocalServer::Seating seating = {}) override;
  bool Awaits(UniqueId privateRoom, UniqueId userId) const override;
  void GiveUpSeat(UniqueId userId) override;
  std::vector<LocalServer::Bill> TakeBills() override;
  // Rooms without a thread of their own stay as they are.
  void Close() override;

  void Step(double seconds);
  // Of the rooms that have been stepped, the oldest first; on the stepping thread.
  std::vector<World*> Worlds() const;

 private:
  struct Hall;

  void Live(std::stop_token stop);
  // False when it has nothing more to do.
  bool Step(Hall& hall, double seconds);
  bool Furnish(Hall& hall);
  void Admit(Hall& hall, const Json& user, LocalServer::Seating seating);

  const Options _options;
  // Held while the rooms step, which takes a fraction of a millisecond each.
  mutable std::mutex _mutex;
  std::vector<std::unique_ptr<Hall>> _halls;
  std::vector<UniqueId> _cutOff;  // The players whose seats must be given up.
  std::vector<LocalServer::Bill> _bills;
  std::jthread _thread;
};

}  // namespace RoomServer
