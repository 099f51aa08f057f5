/*
 * Translates the names of ready-made players into ids, and such ids back into what the player
 * starts with. The id itself carries the kind in its beginning and the number in its last group,
 * so no table of these players is needed.
 */
#include "local_server/players/ready_player.h"

#include "engine/base/strings.h"

namespace LocalServer {
namespace {

// The ids of "veteran-N" and "battles-N" end in N.
constexpr std::string_view kVeteranName = "veteran-", kVeteranId = "7e7e7a11-0000-4000-8000-",
                           kBattlesName = "battles-", kBattlesId = "ba771e50-0000-4000-8000-";

std::optional<UniqueId> NumberedId(std::string_view name, std::string_view kind,
                                   std::string_view id) {
  if (!name.starts_with(kind)) return std::nullopt;
  const auto number = ParseNumber<uint16_t>(name.substr(kind.size()));
  if (!number) return std::nullopt;
  // The number is padded to the twelve digits of the last group: "battles-250" gives an id that
  // ends in 000000000250. Decimal digits are valid in an id, so `ReadyPlayerWith` can read them
  // back.
  return UniqueId::Parse(fmt::format("{}{:012}", id, *number));
}

}  // namespace

std::optional<UniqueId> ReadyPlayerId(std::string_view name) {
  // The bare name is short for number 0.
  if (name == "veteran") name = "veteran-0";
  if (const auto veteran = NumberedId(name, kVeteranName, kVeteranId)) return veteran;
  return NumberedId(name, kBattlesName, kBattlesId);
}

std::optional<ReadyPlayer> ReadyPlayerWith(UniqueId id) {
  const std::string text = id.ToString();
  if (text.starts_with(kVeteranId)) {
    ReadyPlayer veteran = ReadyPlayer::Veteran();
    // Digits that can't be read as a number count as 0, here and for the battles below.
    veteran.number = ParseNumber<uint16_t>(text.substr(kVeteranId.size())).value_or(0);
    return veteran;
  }
  if (!text.starts_with(kBattlesId)) return std::nullopt;
  return ReadyPlayer{ParseNumber<uint16_t>(text.substr(kBattlesId.size())).value_or(0)};
}

}  // namespace LocalServer
