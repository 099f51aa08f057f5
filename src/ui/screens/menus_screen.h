#pragma once

namespace GameScreen {

// Where the application can ask the menus to start.
enum class MenusScreen {
  Upgrades,
  Tanks,
  Garage,
  PremiumStore,
  SubscriptionStore,
  TournamentScreen,
  PiggyBank,
  ChampionshipScreen,
  TeamLobbyScreen,
  BountyWarScreen,
  CommanderPVE,
};

}  // namespace GameScreen
