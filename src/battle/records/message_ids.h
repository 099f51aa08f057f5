#pragma once

#include <cstdint>

// The numbers of the battle's messages. A name that begins with `Client` goes to the server, one
// with `Server` comes from it; the first two go both ways.
namespace TankNetworkEvents {

inline constexpr int16_t ClientServerAuthorization = 1400;
inline constexpr int16_t ClientServerReconnection = 1410;
inline constexpr int16_t ClientInstantRespawn = 1440;
inline constexpr int16_t ClientInputs = 1450;
inline constexpr int16_t ClientActivatePowerUpCard = 1460;
inline constexpr int16_t ClientMessageSent = 1470;
inline constexpr int16_t ClientPurchasePack = 1480;
inline constexpr int16_t ServerShotReceived = 1500;
inline constexpr int16_t ServerMissedReceivedForTarget = 1505;
inline constexpr int16_t ServerMissedReceivedForWho = 1506;
inline constexpr int16_t ServerShotFired = 1510;
inline constexpr int16_t ServerKilled = 1520;
inline constexpr int16_t ServerWorldEvents = 1530;
inline constexpr int16_t ServerBattleFinished = 1540;
inline constexpr int16_t ServerTankPickUpItem = 1550;
inline constexpr int16_t ServerPowerUpHit = 1560;
inline constexpr int16_t ServerSkillActivation = 1570;
inline constexpr int16_t ServerMessageSent = 1580;
inline constexpr int16_t ServerPowerUpActivation = 1590;
inline constexpr int16_t ServerPackPurchase = 1600;
inline constexpr int16_t ServerRemoveFlames = 1610;
inline constexpr int16_t ServerChangeEquippedTank = 1620;
inline constexpr int16_t ClientChangeEquippedTank = 1630;
inline constexpr int16_t ServerRevenge = 1640;
inline constexpr int16_t ClientRevenge = 1650;
inline constexpr int16_t ServerDronePowerUpHit = 1660;
inline constexpr int16_t ServerDronePowerUpHitMissed = 1665;  // Reserved.
inline constexpr int16_t ServerSpawnIntegralLoot = 1670;
inline constexpr int16_t ServerUpdateSpecialIntegral = 1680;
inline constexpr int16_t ServerBeginIntegralCountDown = 1690;
inline constexpr int16_t ServerRemoveElectroMagnetic = 1700;
inline constexpr int16_t ClientSubWeaponReload = 1710;
inline constexpr int16_t ClientSubWeaponAmmoChange = 1720;
// The answer to a `ClientInstantRespawn` that can't be paid. (The number 1730 is in tank_rests.h.)
inline constexpr int16_t ServerRespawnRefused = 1740;

}  // namespace TankNetworkEvents
