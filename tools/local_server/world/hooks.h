// Where a feature joins in, from a file of its own. A constant at namespace level registers its
// function when the program starts:
//
//   void CountMissions(Ledger& ledger, const BattleEnd& battle) { ... }
//   const OnBattleEnd kCountMissions(CountMissions);
//
// The functions of a hook run by their `order`, the lowest first, and then by the names of their
// files. They cannot refuse. An error in one is a defect: it is reported, what the hook has changed
// is taken back, and the hook runs again without that function.
#pragma once

#include <functional>
#include <source_location>

#include "core/types/unique_id.h"
#include "engine/json/json.h"
#include "engine/time/date_time.h"
#include "metagame/records/fwd.h"

namespace LocalServer {

class Ledger;
class Transaction;
struct BattleEnd;
struct Seating;

// Mistakes of the server's own code and unknown routes; a service of the server's world. They are
// logged as errors, and fail the test that has met them.
struct Defects {
  static void Report(std::string what);
  // Runs `work`, and reports an error or a refusal that leaves it. False after one.
  static bool Guard(std::string_view who, const std::function<void()>& work);

  std::vector<std::string> reported;
};

// Whether the current world has definitions. Without them no hook runs.
bool HasDefinitions();

// Each gives a function that takes back what is done to a hook's argument from now on. Arguments of
// other types are not stored, and stay as they are.
std::function<void()> SavepointOf(Transaction& transaction);
std::function<void()> SavepointOf(Ledger& ledger);
std::function<void()> SavepointOf(Json& json);
std::function<void()> SavepointOf(const auto&) {
  return [] {};
}

template <class Tag, class... Arguments>
class Hook {
 public:
  explicit Hook(std::function<void(Arguments...)> function, int order = 0,
                std::source_location place = std::source_location::current()) {
    Entry entry{{order, place.file_name(), place.line()}, std::move(function)};
    const auto after = std::ranges::upper_bound(Entries(), entry.rank, {}, &Entry::rank);
    Entries().insert(after, std::move(entry));
  }

  static void Run(Arguments... arguments) {
    if (!HasDefinitions() || Entries().empty()) return;
    const std::function<void()> undoers[] = {SavepointOf(arguments)...};
    const auto succeeds = [&](const Entry& entry) {
      return Defects::Guard(std::get<1>(entry.rank), [&] { entry.function(arguments...); });
    };
    for (std::vector<Entry> sound = Entries();;) {
      const auto failed = std::ranges::find_if_not(sound, succeeds);
      if (failed == sound.end()) return;
      sound.erase(failed);
      for (const auto& undo : undoers) undo();
    }
  }

 private:
  struct Entry {
    std::tuple<int, std::string_view, unsigned> rank;
    std::function<void(Arguments...)> function;
  };

  static std::vector<Entry>& Entries() {
    static std::vector<Entry> entries;
    return entries;
  }
};

// The server has loaded its definitions, and has answered nobody yet.
using OnServerStart = Hook<struct ServerStartTag, Transaction&>;
// Adds members to the "user" object of the handshake's answer.
using OnHandshake = Hook<struct HandshakeTag, Transaction&, Json& /* user */>;

// A real player has been created. Ready-made players pass through this too, with their battles.
using OnNewPlayer = Hook<struct NewPlayerTag, Ledger&>;
// After that, each feature gives the veteran what it needs to show itself full.
using OnVeteran = Hook<struct VeteranTag, Ledger&>;

// "getUser" is being answered. This is the place to settle an ended period that changes the record,
// since the client learns of the change at once.
using OnSignIn = Hook<struct SignInTag, Ledger&>;
// After that: adds what is worked out and not stored, to the answer's "user" or beside it.
using OnUserAnswer = Hook<struct UserAnswerTag, Ledger&, Json& /* answer */>;
// The player goes to a battle room: adds to his record what the battle needs and is kept elsewhere.
using OnSeated = Hook<struct SeatedTag, Ledger&, Json& /* record */>;
// The player's last connection has closed.
using OnDisconnect = Hook<struct DisconnectTag, Transaction&, UniqueId /* player */>;

// A player's battle, in a room or offline, has been paid and counted (economy/battle_end.h).
using OnBattleEnd = Hook<struct BattleEndTag, Ledger&, const BattleEnd&>;
// A player has left his battle in a room for good while it was running. For somebody who had lost
// all his tanks, the battle has ended instead.
using OnBattleLeft = Hook<struct BattleLeftTag, Ledger&, const Seating&>;
// A player has got the entry to a battle back. That is done for energy and hard currency; the stake
// of his seating tells what else he has paid.
using OnEntryReturned = Hook<struct EntryReturnedTag, Ledger&, const Json& /* stake */>;
// After that he has come to the battle all the same, and pays again.
using OnEntryTakenAgain = Hook<struct EntryTakenAgainTag, Ledger&, const Json& /* stake */>;
// A player in a room has used up this many special shells.
using OnShellsFired = Hook<struct ShellsFiredTag, Ledger&, int>;
// A player in a room has used this many of something that a bounty war has lent him.
using OnLentUsed =
    Hook<struct LentUsedTag, Ledger&, const Seating&, UniqueId /* definition */, int>;

// Adds to the game-data document, which is written anew for each hour. The time is the hour's
// start.
using OnGameData = Hook<struct GameDataTag, HandlerResponses::Metagame::Document&, DateTime>;
// Sets sections of "/config", which is written for each request.
using OnConfig = Hook<struct ConfigTag, Json& /* config */, DateTime>;

}  // namespace LocalServer
