/*
 * Gathers what one piece of work changes and hands it to the database together. Players and states
 * are opened at first use and changed in memory. A player can be seen as JSON and through a typed
 * ledger, and `OpenPlayer` carries changed members between the two. `Commit` synchronises these
 * views, writes the differences and saves, and only after that runs the waiting actions and
 * returns the pushes. `Savepoint` allows a return to an earlier point within the same transaction.
 */
#include "local_server/world/transaction.h"

#include "local_server/economy/ledger.h"
#include "local_server/latest_time.h"
#include "local_server/players/made_up_players.h"
#include "local_server/world/database.h"
#include "local_server/world/timers.h"
#include "metagame/records/mapping.h"

namespace LocalServer {
namespace {

void SendTimedPush(Transaction& transaction, const Json& push) {
  transaction.Push(IdIn(push["player"]), push["route"].AsString(), push["data"]);
}

const Timer kTimedPush("push", SendTimedPush);

}  // namespace

// The two views of one record. Only changed members go from one to the other, since the record may
// hold members that the typed view does not know.
struct Transaction::OpenPlayer {
  void OpenLedger(Transaction& transaction, UniqueId id) {
    ReadUser(id);
    ledger.emplace(transaction, user);
  }

  void ReadUser(UniqueId id) {
    HandlerResponses::ReadUserProfile(user, record).value();
    user.id = id;
    // Written from the typed view and not copied from the record, so that a mere difference in
    // form does not look like a change later.
    userAtSync = HandlerResponses::WriteUserProfile(user);
  }

  void Restore(const Json& earlier, const HandlerResponses::Order& receipt) {
    record = earlier;
    if (recordAtSync) recordAtSync = record;
    if (!ledger) return;
    const UniqueId id = user.id;
    // Reading leaves alone what the JSON does not mention, as `ReadChangesOfRecord` relies on, so
    // the user is emptied first. Otherwise members added since the savepoint would survive.
    user = {};
    ReadUser(id);
    ledger->receipt = receipt;
  }

  // Carries the record's changes to the user first, and then the user's to the record. A member
  // changed in both keeps the record's value, since the first step overwrites the user's. Without
  // a ledger there is only one view and nothing to do.
  void Synchronise() {
    if (!ledger) return;
    if (recordAtSync) ReadChangesOfRecord();
    Json written = HandlerResponses::WriteUserProfile(user);
    for (const auto& [key, value] : written.Members()) {
      // If a member was 5 at the last synchronisation and is 7 now, the record gets 7. Where
      // nothing has changed, the record keeps its own form of the member.
      if (value != userAtSync[key]) record.Set(key, value);
    }
    userAtSync = std::move(written);
    if (recordAtSync) recordAtSync = record;
  }

  void ReadChangesOfRecord() {
    Json changes = Json::Object{};
    for (const auto& [key, value] : recordAtSync->Members()) {
      // A removed member is passed on as null, since its mere absence would leave the user's old
      // value in place.
      if (!record.Contains(key)) changes.Set(key, nullptr);
    }
    for (const auto& [key, value] : record.Members()) {
      if (value != (*recordAtSync)[key]) changes.Set(key, value);
    }
    if (changes.Members().empty()) return;
    HandlerResponses::ReadUserProfile(user, changes).value();
    const Json written = HandlerResponses::WriteUserProfile(user);
    // Only the members just read get a new base. Taking all of `written` would hide changes made
    // through the ledger, and `Synchronise` would not carry them to the record.
    for (const auto& [key, value] : changes.Members()) userAtSync.Set(key, written[key]);
  }

  Json record;
  HandlerResponses::UserProfile user;
  std::optional<Ledger> ledger;
  Json userAtSync;
  // Set once both views have been given out.
  std::optional<Json> recordAtSync;
  // A caller may still hold the reference that `Record` gave out, so a ledger opened later has to
  // expect changes through it.
  bool recordGivenOut = false;
};

Json Refusal::ToJson() const {
  Json answer = Json::Object{{"code", 400}, {"error", error}};
  // The outer code stays 400; a custom one, if not zero, travels as text in the payload.
  if (custom) answer.Member("payload").Set("code", std::to_string(custom));
  return answer;
}

Transaction::Transaction(const Host& host, DateTime now) : host(host), now(now) {}
Transaction::~Transaction() = default;

Transaction::OpenPlayer& Transaction::Open(UniqueId player) {
  if (!_players.contains(player)) {
    const Json* stored = host.database.Record(player);
    if (!stored) throw Refusal{"no such player"};
    // Works on a copy, so the stored record stays untouched until `Commit`.
    AddRecord(player, *stored);
  }
  return *_players[player];
}

// A record added for a new player exists only here until `Commit`, which is why `Exists` and
// `RealPlayers` look both here and in the database.
void Transaction::AddRecord(UniqueId player, Json record) {
  if (_players.contains(player)) throw InvalidOperationError("A player's record was added twice");
  (_players[player] = std::make_unique<OpenPlayer>())->record = std::move(record);
}

Ledger& Transaction::LedgerOf(UniqueId player) {
  OpenPlayer& open = Open(player);
  if (!open.ledger) open.OpenLedger(*this, player);
  // The second branch is reached only when the record was given out before the ledger was opened.
  // The ledger has just been read from it, so the views agree, and this copy is the base for later
  // comparisons.
  if (open.recordAtSync)
    open.Synchronise();
  else if (open.recordGivenOut)
    open.recordAtSync = open.record;
  open.ledger->BecomeBuyer();
  return *open.ledger;
}

Json& Transaction::Record(UniqueId player) {
  OpenPlayer& open = Open(player);
  // Brings in the ledger's changes before the record is given out. What the caller changes through
  // the reference is found at the next synchronisation, by comparison with `recordAtSync`.
  open.Synchronise();
  open.recordGivenOut = true;
  if (open.ledger && !open.recordAtSync) open.recordAtSync = open.record;
  return open.record;
}

// Does not open the player, so looking at many copies no records and gives `Commit` nothing more
// to compare. An unknown id gives a null value, not a refusal.
const Json& Transaction::Peek(UniqueId player) {
  static const Json kNobody;
  if (const auto open = _players.find(player); open != _players.end()) {
    open->second->Synchronise();
    return open->second->record;
  }
  const Json* stored = host.database.Record(player);
  return stored ? *stored : kNobody;
}

bool Transaction::Exists(UniqueId player) const {
  return _players.contains(player) || host.database.Record(player);
}

std::vector<UniqueId> Transaction::RealPlayers() const {
  std::vector<UniqueId> players = host.database.Players();
  for (const auto& [id, open] : _players) {
    // Picks up the real players created in this transaction, whom the database does not know yet.
    if (!IsMadeUp(id) && !host.database.Record(id)) players.push_back(id);
  }
  return players;
}

std::vector<UniqueId> Transaction::AllPlayers() const {
  std::vector<UniqueId> players = RealPlayers();
  for (const MadeUpPlayer& player : MadeUpPlayers()) players.push_back(player.id);
  return players;
}

UniqueId Transaction::PublicIdOf(UniqueId player) {
  const auto open = _players.find(player);
  return IdIn((open == _players.end() ? Peek(player) : open->second->record)["publicId"]);
}

// Made-up players are searched first, as their public ids are at hand without any record. For real
// ones the records are gone through one by one; the answer is an empty id if nobody matches.
UniqueId Transaction::PlayerWith(UniqueId publicId) {
  const auto madeUp = std::ranges::find(MadeUpPlayers(), publicId, &MadeUpPlayer::publicId);
  if (madeUp != MadeUpPlayers().end()) return madeUp->id;
  for (const UniqueId player : RealPlayers()) {
    if (PublicIdOf(player) == publicId) return player;
  }
  return {};
}

// Answers with the open state, or makes one and reads the stored JSON into it. The value is held
// by a shared pointer, so its address stays good while `_states` grows.
void* Transaction::OpenState(UniqueId owner, std::string_view key, const Type& type,
                             std::shared_ptr<void> (*make)(), void (*reset)(void*)) {
  for (const TypedState& state : _states) {
    if (state.owner != owner || state.key != key) continue;
    if (*state.type.id != *type.id)
      throw InvalidOperationError(fmt::format("Two kinds of state have the key {}", key));
    return state.value.get();
  }
  const std::shared_ptr<void> value = make();
  if (const Json& stored = host.database.State(owner, key); !stored.IsNull()) {
    Reading reading;
    reading.Read(type, value.get(), stored);
    // The path to the problem is not logged, since a map's key may be a private id.
    if (!reading.Result()) Log::Warning("[LocalServer] Part of the stored {} is skipped", key);
  }
  // The last member is the base for `Commit`. It is written from the value after reading, so a
  // state that was only looked at is not stored again.
  _states.push_back({owner, key, type, value, reset, WriteJson(type, value.get())});
  return value.get();
}

void Transaction::Push(UniqueId player, std::string_view route, const Json& data) {
  // In `_pushes` an empty id means everybody, so a push to nobody must be dropped here.
  if (!player.IsEmpty()) _pushes.push_back({player, PushPackage(route, data)});
}

void Transaction::PushToAll(std::string_view route, const Json& data) {
  _pushes.push_back({UniqueId::Empty, PushPackage(route, data)});
}

void Transaction::PushAt(DateTime time, UniqueId player, std::string_view route, const Json& data) {
  // Becomes a stored timer, so the push outlasts this transaction and is lost if the transaction
  // is not committed.
  kTimedPush.Set(*this, time, Json::Object{{"player", player}, {"route", route}, {"data", data}});
}

std::function<void()> Transaction::Savepoint() {
  std::map<UniqueId, std::pair<Json, HandlerResponses::Order>> players;
  for (const auto& [id, open] : _players) {
    // After this the record alone describes the player, except for the ledger's receipt, which is
    // saved beside it.
    open->Synchronise();
    players[id] = {open->record, open->ledger ? open->ledger->receipt : HandlerResponses::Order()};
  }
  std::vector<Json> states;
  for (const TypedState& state : _states)
    states.push_back(WriteJson(state.type, state.value.get()));

  return [this, players = std::move(players), states = std::move(states), pushes = _pushes.size(),
          forgotten = _forgotten.size(), actions = _whenStored.size()] {
    // Players opened since the savepoint are dropped, and references to them end here. Those
    // opened earlier are restored in place.
    std::erase_if(_players, [&](const auto& open) { return !players.contains(open.first); });
    for (const auto& [id, saved] : players) _players[id]->Restore(saved.first, saved.second);
    while (_states.size() > states.size()) _states.pop_back();
    // Later states have been popped, so the indexes match those of the saved values. Each value is
    // refilled at its old address, which callers may still hold.
    for (size_t index = 0; const TypedState& state : _states) {
      state.reset(state.value.get());
      Reading().Read(state.type, state.value.get(), states[index++]);
    }
    _forgotten.resize(forgotten);
    _pushes.resize(pushes);
    _whenStored.resize(actions);
  };
}

std::vector<UniqueId> Transaction::StoredOwnersOf(std::string_view key) const {
  return host.database.OwnersOf(key);
}

std::vector<Transaction::PendingPush> Transaction::Commit(bool mayWait) {
  Database& database = host.database;
  // Earlier commits may have left changes unsaved. The count lets this one take back only its own.
  const size_t unsavedBefore = database.CountUnsaved();
  for (const auto& [id, open] : _players) open->Synchronise();
  for (const auto& [id, open] : _players) {
    // Changes are noted before `SetRecord`, which ends the validity of `before`, and only for
    // players who are online.
    if (const Json* before = host.isOnline(id) ? database.Record(id) : nullptr)
      NoteChanges(id, *before, open->record, open->ledger ? open->ledger->paidByClient : Amounts(),
                  now);
    database.SetRecord(id, std::move(open->record));
  }
  for (const TypedState& state : _states) {
    Json after = WriteJson(state.type, state.value.get());
    if (after != state.before) database.SetState(state.owner, state.key, std::move(after));
  }
  // Removal follows the writing of states, so one that was both changed and forgotten ends up
  // removed.
  for (const auto& [owner, key] : _forgotten) database.RemoveState(owner, key);
  // The time is stored only along with other changes, so work that merely reads writes nothing to
  // the file.
  if (database.CountUnsaved() > unsavedBefore)
    database.SetState({}, LatestTime::kKey, WriteJson(LatestTime{now, SystemUtcNow()}));
  _players.clear();
  _states.clear();
  _forgotten.clear();
  // If a save fails and `mayWait` is false, this transaction's changes are taken back and
  // `Unsaved` is thrown before any action runs or push is returned. With `mayWait` the changes
  // stay unsaved in the database, and the work counts as done.
  if (database.CountUnsaved() > unsavedBefore && !database.Save() && !mayWait) {
    database.TakeBack(unsavedBefore);
    throw Unsaved();
  }
  // The member is emptied before the loop, so an action that adds another does not disturb the
  // iteration.
  for (const auto& action : std::exchange(_whenStored, {})) action();
  return std::move(_pushes);
}

}  // namespace LocalServer
