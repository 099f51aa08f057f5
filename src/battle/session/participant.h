#pragma once

#include <memory>
#include <optional>
#include <string>

#include "battle/fwd.h"
#include "core/definitions/def.h"
#include "engine/netplay/connection.h"
#include "engine/time/clock.h"
#include "engine/world/ref.h"

// Also named `TankNetworkManager::Client`. What the side that runs a match knows of one player or
// bot. When a player's connection is lost, his record and tank stay, and he can take them over
// again by a rejoin.
struct BattleParticipant {
  BattleParticipant(std::shared_ptr<TankNetwork::BattleProfile> profile, UniqueId userId,
                    UniqueId publicId, Ref<::TankController> tank, bool isBot);

  bool IsValid() const { return UserProfile && TankController; }
  bool IsPlayer() const { return !IsBot; }
  int16_t PlayerId() const;

  const ConnectionPtr& Connection() const { return _connection; }
  // Closes the previous connection.
  void SetConnection(ConnectionPtr connection);
  bool Connected() const { return _connection != nullptr; }
  bool Disconnected() const { return !Connected(); }
  TimeSpan DisconnectedTime() const;
  // Makes the secret that a rejoin must present.
  const std::string& IssueReconnectionToken();
  bool ValidateReconnectionToken(std::string_view token) const;
  // Destroys the tank.
  void Cleanup();

  bool CanClaim(const Def<PackItemData>& pack) const;
  void Claim(const PackItemData& pack);

  std::shared_ptr<TankNetwork::BattleProfile> UserProfile;
  Ref<::TankController> TankController;
  bool IsBot;
  UniqueId UserId, UserPublicId;  // Empty for bots.
  std::string ReconnectionToken;

 private:
  ConnectionPtr _connection;
  std::optional<RealTime> _disconnectionTimestamp;
};
