/*
 * Keeps one participant's record in step with his connection, tank and purchases. `SetConnection`
 * drives the rest of the connection state: it starts or clears the time that `DisconnectedTime`
 * measures from and closes the connection it replaces. A rejoin is checked against the token
 * issued last.
 */
#include "battle/session/participant.h"

#include <random>

#include "battle/records/battle_profile.h"
#include "battle/session/server_logger.h"
#include "battle/tank/tank_controller.h"
#include "data/packs/pack_item_data.h"

BattleParticipant::BattleParticipant(std::shared_ptr<TankNetwork::BattleProfile> profile,
                                     UniqueId userId, UniqueId publicId, Ref<::TankController> tank,
                                     bool isBot)
    : UserProfile(std::move(profile)),
      TankController(std::move(tank)),
      IsBot(isBot),
      UserId(userId),
      UserPublicId(publicId) {}

int16_t BattleParticipant::PlayerId() const { return UserProfile->PlayerId(); }

void BattleParticipant::SetConnection(ConnectionPtr connection) {
  if (connection) {
    ServerLogger::Log("Registered connection {} for player {}", connection->Id(), PlayerId());
    _disconnectionTimestamp.reset();
  } else {
    ServerLogger::Log("Registered disconnection for player {}", PlayerId());
    // Passing null again restarts the measured time.
    _disconnectionTimestamp = Time::Real();
  }
  // Setting the same connection again must not close it. Passing null does close the one still
  // held.
  if (_connection && _connection != connection) _connection->Disconnect();
  _connection = std::move(connection);
}

// Zero while connected, and also for a participant whose disconnection was never registered.
TimeSpan BattleParticipant::DisconnectedTime() const {
  return TimeSpan::FromSeconds(_disconnectionTimestamp ? Time::Real() - *_disconnectionTimestamp
                                                       : 0);
}

// Each number is padded to eight digits, so the token always has 32 characters. Issuing a new one
// makes the previous one invalid.
const std::string& BattleParticipant::IssueReconnectionToken() {
  std::random_device system;
  return ReconnectionToken =
             fmt::format("{:08x}{:08x}{:08x}{:08x}", system(), system(), system(), system());
}

bool BattleParticipant::ValidateReconnectionToken(std::string_view token) const {
  // Until a token is issued the stored one is empty, and the first test keeps an empty token from
  // matching it.
  if (token.empty() || token.size() != ReconnectionToken.size()) return false;
  // Compares all characters, so that the time it takes doesn't reveal where the first difference
  // is.
  int difference = 0;
  for (size_t i = 0; i < token.size(); ++i) difference |= token[i] ^ ReconnectionToken[i];
  return difference == 0;
}

// Does nothing if the tank is already gone. The record itself stays.
void BattleParticipant::Cleanup() {
  if (!TankController) return;
  ServerLogger::Log("Destroying object for client: {}", TankController->Object().name);
  TankController->Object().Destroy();
}

bool BattleParticipant::CanClaim(const Def<PackItemData>& pack) const {
  return pack && UserProfile->CanClaim(*pack);
}

// Doesn't ask `CanClaim` itself, so the caller must do that first. The pack's ammunition is also
// counted as purchased in the battle statistics.
void BattleParticipant::Claim(const PackItemData& pack) {
  UserProfile->Claim(pack);
  for (const auto& [ammo, amount] : TankNetwork::AmmoOf(pack))
    UserProfile->Stats().AddPurchasedAmmo(IdOf(ammo), amount);
}
