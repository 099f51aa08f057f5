#include "local_server/players/ready_player.h"

#include "engine/base/strings.h"

namespace LocalServer {
namespace {

constexpr UniqueId kVeteranId = "7e7e7a11-0000-4000-8000-000000000000"_id;
// The id of "battles-N" ends in N.
constexpr std::string_view kBattlesName = "battles-", kBattlesId = "ba771e50-0000-4000-8000-";

}  // namespace

std::optional<UniqueId> ReadyPlayerId(std::string_view name) {
  if (name == "veteran") return kVeteranId;
  if (!name.starts_with(kBattlesName)) return std::nullopt;
  const auto battles = ParseNumber<uint16_t>(name.substr(kBattlesName.size()));
  if (!battles) return std::nullopt;
  return UniqueId::Parse(fmt::format("{}{:012}", kBattlesId, *battles));
}

std::optional<ReadyPlayer> ReadyPlayerWith(UniqueId id) {
  if (id == kVeteranId) return ReadyPlayer::Veteran();
  const std::string text = id.ToString();
  if (!text.starts_with(kBattlesId)) return std::nullopt;
  return ReadyPlayer{ParseNumber<uint16_t>(text.substr(kBattlesId.size())).value_or(0)};
}

}  // namespace LocalServer
