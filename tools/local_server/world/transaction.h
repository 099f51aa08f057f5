// One change to the server's world: a request, the end of a battle, a tick or a timer. It works on
// copies. They are stored together when it ends well, and only then do its pushes leave; after a
// refusal or an error nothing has happened. Every reference that it gives stays good until it ends.
//
// A player is named by his private id here. Clients must only ever learn others' public ids.
#pragma once

#include <functional>
#include <map>

#include "core/types/unique_id.h"
#include "engine/fields/mapping.h"
#include "engine/time/date_time.h"

namespace LocalServer {

class Content;
class Database;
class Ledger;
struct Options;

// A handler returns or throws this to refuse. `custom` is the feature's own code.
struct Refusal {
  Json ToJson() const;

  std::string error;
  int custom = 0;
};

// The refusal of a change that could not be stored.
struct Unsaved : Refusal {
  Unsaved() : Refusal{"the server cannot save this"} {}
};

// The server that a transaction runs in.
struct Host {
  const Options& options;
  Database& database;
  std::string httpUrl;  // "http://127.0.0.1:PORT"
  const Content& content;
  // Whether the player has a client connected.
  std::function<bool(UniqueId player)> isOnline;
};

class Transaction {
 public:
  struct PendingPush {
    UniqueId player;  // Empty for everybody.
    std::string package;
  };

  Transaction(const Host& host, DateTime now);
  Transaction(const Transaction&) = delete;
  ~Transaction();

  // A player's books (economy/ledger.h), and the same record as JSON. Each call brings in what was
  // changed through the other. Both refuse an unknown player.
  Ledger& LedgerOf(UniqueId player);
  Json& Record(UniqueId player);
  // The record for reading only, which is cheap enough for going through all players. It is null
  // for an unknown player.
  const Json& Peek(UniqueId player);
  // Adds a record as it is. `CreatePlayer` (players/new_player.h) makes a whole player.
  void AddRecord(UniqueId player, Json record);

  bool Exists(UniqueId player) const;
  std::vector<UniqueId> RealPlayers() const;
  // The real players, then the made-up ones.
  std::vector<UniqueId> AllPlayers() const;
  UniqueId PublicIdOf(UniqueId player);
  // The private id that belongs to a public one; empty when there is no such player.
  UniqueId PlayerWith(UniqueId publicId);

  // A feature's stored state: a struct with `FIELDS` and a `static constexpr char kKey[]` that no
  // other has. It starts from its defaults. There is one shared T, and one T for each player, which
  // is never sent to a client by itself.
  template <class T>
  T& Shared() {
    return State<T>(UniqueId::Empty);
  }
  template <class T>
  T& State(UniqueId player) {
    const auto make = [] { return std::shared_ptr<void>(std::make_shared<T>()); };
    const auto reset = [](void* value) { *static_cast<T*>(value) = T(); };
    return *static_cast<T*>(OpenState(player, T::kKey, TypeOf<T>(), make, reset));
  }

  // Removes a state that nobody will ask for again.
  template <class T>
  void Forget(UniqueId owner) {
    _forgotten.emplace_back(owner, T::kKey);
  }
  // Everybody and everything that has a stored T.
  template <class T>
  std::vector<UniqueId> OwnersOf() const {
    return StoredOwnersOf(T::kKey);
  }

  // A push reaches every client of the player. It is lost when none is connected.
  void Push(UniqueId player, std::string_view route, const Json& data);
  void PushToAll(std::string_view route, const Json& data);
  // The push is stored until the server's clock has reached `time`.
  void PushAt(DateTime time, UniqueId player, std::string_view route, const Json& data);
  // Runs when the changes have been stored. It must not fail.
  void WhenStored(std::function<void()> action) { _whenStored.push_back(std::move(action)); }

  // Gives a function that takes back everything that is changed from now on. It may be called more
  // than once. The ledgers, records and states that were given out before stay good.
  std::function<void()> Savepoint();

  // For the server: stores everything, and answers with the pushes. If it cannot be stored, it is
  // taken back and refused; or kept in memory and stored later, if somebody is told of that or if
  // there is nobody to refuse it to.
  std::vector<PendingPush> Commit(bool mayWait);

  const Host& host;
  const DateTime now;

 private:
  struct OpenPlayer;
  struct TypedState {
    UniqueId owner;
    std::string_view key;
    const Type& type;
    std::shared_ptr<void> value;
    void (*reset)(void* value);
    Json before;
  };

  OpenPlayer& Open(UniqueId player);
  std::vector<UniqueId> StoredOwnersOf(std::string_view key) const;
  void* OpenState(UniqueId owner, std::string_view key, const Type& type,
                  std::shared_ptr<void> (*make)(), void (*reset)(void*));

  std::map<UniqueId, std::unique_ptr<OpenPlayer>> _players;
  std::vector<TypedState> _states;
  std::vector<std::pair<UniqueId, std::string_view>> _forgotten;
  std::vector<PendingPush> _pushes;
  std::vector<std::function<void()>> _whenStored;
};

inline UniqueId IdIn(const Json& value) { return UniqueId::ParseOrEmpty(value.AsString()); }

}  // namespace LocalServer
