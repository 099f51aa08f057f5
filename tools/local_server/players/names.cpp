/*
 * Checks the names that are chosen and makes up one for a player without a name. A bad choice
 * throws `Refusal`, while a rookie's number is replaced until no real player has the name.
 */
#include "local_server/players/names.h"

#include "core/text/player_texts.h"
#include "local_server/world/transaction.h"

namespace LocalServer {

std::string AcceptName(std::string_view name, const std::vector<std::string>& taken) {
  if (Utils::FaultOf(name) != Utils::NameFault::None)
    throw Refusal{"this name is too short, too long or can't be read"};
  if (std::ranges::any_of(taken, [name](auto& other) { return Utils::ReadAlike(name, other); }))
    throw Refusal{"this name is taken"};
  return Utils::CleanName(name);
}

std::string NameForRookie(Transaction& transaction, UniqueId player) {
  constexpr uint32_t kFirst = 10'000, kNumbers = 90'000;
  constexpr uint32_t kSpread = 2'654'435'761;  // Ids that are alike don't give numbers that are.
  std::string name;
  const auto isTaken = [&](UniqueId other) {
    return transaction.Peek(other)["name"].AsString() == name;
  };
  uint32_t number = static_cast<uint32_t>(player.GetHashCode());
  do {
    // The product wraps at 32 bits, and the remainder keeps the number between 10000 and 99999. A
    // `number` of 1 gives Rookie75761, and if that is taken, 2 gives Rookie64226.
    name = fmt::format("Rookie{}", kFirst + number++ * kSpread % kNumbers);
  } while (std::ranges::any_of(transaction.RealPlayers(), isTaken));
  return name;
}

}  // namespace LocalServer
