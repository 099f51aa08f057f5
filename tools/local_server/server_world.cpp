// The server's transactions, and what happens in its world without a request.
#include "local_server/economy/battle_pay.h"
#include "local_server/game_data/game_data.h"
#include "local_server/players/new_player.h"
#include "local_server/server.h"
#include "local_server/world/hooks.h"
#include "local_server/world/timers.h"
#include "metagame/records/mapping.h"

namespace LocalServer {

// Timers that keep setting each other must not keep the clients waiting.
constexpr int kMostTimersInARound = 1000;

// An empty player id addresses everyone. Connections that have not acknowledged their handshake
// are passed over, and nothing is kept for them.
void Server::Send(const std::vector<Transaction::PendingPush>& pushes) {
  for (const auto& [player, package] : pushes) {
    for (const auto& connection : _connections) {
      if (connection->working && (player.IsEmpty() || player == connection->caller.player))
        connection->Send(package);
    }
  }
}

// The pushes leave only after the commit, so if the work or the commit throws, no client hears of
// it.
void Server::Do(const std::function<void(Transaction&)>& work, bool mayWait) {
  Transaction transaction(_host, Now());
  work(transaction);
  Send(transaction.Commit(mayWait || _options.playsOnUnsaved));
}

void Server::DoGuarded(std::string_view who, const std::function<void(Transaction&)>& work) {
  // Nobody waits for an answer here who could be told of a failed save, hence `mayWait`.
  Defects::Guard(who, [&] { Do(work, true); });
}

void Server::RunWhatIsDue() {
  // Without definitions the bills stay with the rooms until a later pass.
  if (!HasDefinitions()) return;
  for (const Bill& bill : _options.rooms ? _options.rooms->TakeBills() : std::vector<Bill>()) {
    // Each bill has its own transaction, so a failure does not undo the others.
    DoGuarded("A room's bill", [&](Transaction& transaction) {
      EnsurePlayer(transaction, bill.userId);
      Settle(transaction.LedgerOf(bill.userId), bill);
    });
  }

  const DateTime now = Now();
  // New entries are empty and differ from any edition, so every tick runs in the first round.
  _tickEditions.resize(Tick::All().size());
  for (size_t index = 0; const Tick* tick : Tick::All()) {
    const int64_t edition = tick->schedule.Latest(now).number;
    // The edition is stored before the run, so a tick that fails waits for its next edition. If
    // the clock jumps from edition 41 to 44, the tick runs once, not three times.
    if (std::exchange(_tickEditions[index++], edition) != edition) DoGuarded("A tick", tick->run);
  }

  // A timer is taken in a transaction of its own, so that one that fails does not come again.
  for (int left = kMostTimersInARound; left > 0 && Timer::IsAnyDue(_database, now); --left) {
    std::function<void(Transaction&)> work;
    DoGuarded("Taking a timer", [&](Transaction& taking) { work = Timer::TakeDue(taking); });
    if (work) DoGuarded("A timer", work);
  }
}

void Server::RefreshGameData() {
  if (!_publishesDefinitions || !HasDefinitions()) return;
  const DateTime now = Now();
  const int64_t hour = kHourly.Latest(now).number;
  // Writes the document once an hour, or again after `PublishDefinitions` has reset the hour.
  if (std::exchange(_publishedHour, hour) != hour)
    _content.Publish(HandlerResponses::WriteGameData(GameDataAt(now)).ToString());
}

bool Server::IsOnline(UniqueId player) const {
  // A connection that is over may still be in the list until `RemoveClosed`, so it must not count.
  return std::ranges::any_of(_connections, [player](const auto& connection) {
    return connection->caller.player == player && !connection->IsOver();
  });
}

}  // namespace LocalServer
