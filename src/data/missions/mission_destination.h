#pragma once

// Where a mission sends the player.
enum class MissionDestination {
  Back,
  GarageHint,  // Back, then the hand hint on the garage's bottom bar.
  SevenDays,
  SocialHint,  // The social screen, with its hand hint.
  // The mode selection, for one mode or for any.
  FreeForAll,
  TeamDeathmatch,
  Conquest,
  Challenge,
  ModeSelection,
  SupplyBoxes,
  FreeChestTip,  // The store's chest tab, with `FreeChestMissionTipAcice` set.
  AdsTip,        // The same with `AdsMissionTipAcice`.
  TowerOfFortune,
  TankStore,
  BattlePack,
  LegendaryChest,
  EquipTankOrBattle,
  RequestExpedite,
  StoreOffers,  // Back, then the store's offers tab.
};

// The two tabs of a tank's upgrade store.
enum class UpgradeTab { UpgradeParts, TechTree };
