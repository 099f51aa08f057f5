#pragma once

#include <memory>
#include <vector>

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "engine/canvas/fwd.h"
#include "engine/storage/asset.h"
#include "platform/localization/localization_key.h"

struct PlayingMode;

// The kind of a card of the mode selection. The names are parts of stored settings keys.
enum class ModeCardType {
  FreeForAll,
  TeamDeathmacth_Individual,
  Conquest_Individual,
  TeamDeathmacth_Squad,
  Conquest_Squad,
  Challenge,
  Championship,
  ChampionshipBattleRoyale,
  SingeDuel,
  DoubleDuel,
  BattleOfWild,
  SingleRank,
  TeamMacth,
  BountyWar,
  IntegralWar,
  PVEBattle,
};

// `Legion` is the tab "Events", and holds no clan's battles.
enum class ModeTab { Random, Legion, Challenge, Championship, Pvp };

// One entry of the mode selection, and the rules that say whether the player may enter it.
struct ModeEntry {
  // The first of the server's playing modes that has this entry's mode; null when there is none.
  std::shared_ptr<::PlayingMode> PlayingMode() const;
  // The entry's own rule lines if it has some, else those of its mode.
  std::vector<LocalizationKey> Rules(bool squad) const;

  bool IsLegionMode() const;
  bool IsChampionship() const;
  bool IsBountyWarChampionship() const { return ModeType == ModeCardType::BountyWar; }
  bool IsIntegralWar() const { return ModeType == ModeCardType::IntegralWar; }
  bool IsCommanderMode() const { return ModeType == ModeCardType::PVEBattle; }
  // True for the team battles while none of their periods is open.
  bool IsTeamBattle() const;

  // Whether the player's level opens the entry.
  bool UnlockMode() const;
  // The level that the lock names; -1 for a mode without one.
  int UnlockLevel() const;
  // True for a competition or an event that is not running now.
  bool IsOutOfSeason() const;

  // The marks of a mode, and of a commander's event, that the player has not seen yet.
  bool HasNewTips() const;
  bool HasNewActiveTips() const;
  void MarkSeen() const;
  void MarkEventSeen() const;

  // False while the feature behind the entry is not part of the game. The entry then has no card.
  bool isAvailable = true;
  ModeCardType ModeType{};
  ModeTab WindowSelectType{};
  Def<::ModeData> ModeData;
  Asset<Sprite> Thumbnail, Scenery, Figure;  // The emblem, the landscape, and the tank in it.
  LocalizationKey ModeNameKey, ModeTypeKey, RuleDescriptionTitleKey;
  std::vector<LocalizationKey> RuleDescriptionKey;
  // Names the entry in settings keys: the name of its type, unless an earlier entry has that type.
  std::string markName;
};

// Entries are compared by identity.
using ModeEntryPtr = std::shared_ptr<ModeEntry>;

// All entries, tab by tab.
std::vector<ModeEntryPtr> CreateModeEntries();
// Puts the events that run now in front of their neighbours.
void SortModeEntries(std::vector<ModeEntryPtr>& entries);
