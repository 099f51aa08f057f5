// What analytics knows of the player. The application provides the `PlayerSource`.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "core/analytics/params.h"
#include "core/types/unique_id.h"
#include "engine/time/date_time.h"

namespace Analytics {

struct EquippedTank {
  std::string name;
  std::string pattern = "none", decal = "none", skill = "none";
  int tier = 0;
  // Upgrade levels.
  int muzzle = 0, turret = 0, track = 0, chassis = 0, engine = 0;
  // As the garage displays them.
  int armor = 0, attack = 0;
  float fireSpeed = 0, movement = 0;
  int techPoints = 0;
};

// What one pick-up of each kind is worth in the player's league.
struct DropRewards {
  int soft = 0, hard = 0, gas = 0, score = 0;
};

struct CommanderTokens {
  int medals = 0;
  int commonFragments = 0, soyalaFragments = 0, aaronFragments = 0, aleahFragments = 0;
};

// A copy of the profile's facts. All of it may be sent, so the private user id is not among them.
struct Player {
  UniqueId publicId;  // Empty in the placeholder profile.
  std::string nickname;
  DateTime createdAt;
  int controlMode = 0;

  UniqueId clanId;  // Empty without a clan.
  std::string clanName;

  int level = 0;
  UniqueId leagueId;
  int leagueLevel = 0, rankGrade = 0, rankBigLevel = 0;
  DropRewards drops;
  int score = 0, battles = 0, medals = 0;
  int championshipTier = -1;  // While not signed up.

  bool hasVip = false;
  int vipLevel = 0, vipPoints = 0;
  DateTime vipEnd;
  float vipBattleRewardMultiplier = 1;
  bool paying = false;
  DateTime firstOrderTime;
  std::string totalRechargeDollars;

  int softCurrency = 0, hardCurrency = 0, techPoints = 0, energy = 0;
  int tankShredCurrency = 0, tankTokenCurrency = 0, pointCurrency = 0;
  CommanderTokens commanderTokens;

  std::optional<EquippedTank> tank;
  std::vector<std::string> equippedTankTitles;
  std::vector<UniqueId> ownedTanks;  // In the order of the catalogue.
  std::vector<UniqueId> droneSlots;  // The empty id for a free slot.
  int maxTankTier = 0;
  int partUpgrades = 0;  // Over all owned tanks.

  // The tank sale that is running.
  std::optional<UniqueId> tankSaleId;
};

enum class TokenKind { Other, CommanderFragment, CommanderMedal };

class PlayerSource {
 public:
  virtual ~PlayerSource() = default;

  // None while there is no profile.
  virtual std::optional<Player> Current() const { return std::nullopt; }
  // The user id stored for the active server environment. It is the proof at login: it goes into
  // the keys of stored marks, and is blanked out of everything that is sent.
  virtual std::string AccountGuid() const { return {}; }
  virtual TokenKind KindOfToken(UniqueId id) const { return TokenKind::Other; }
};

std::optional<Player> CurrentPlayer();
// Blank facts while there is no profile.
Player PlayerOrBlank();
// Empty until the profile has been built.
std::string PublicIdText();
std::string AccountGuid();
bool IsTestPlayer();

}  // namespace Analytics
