#pragma once

#include <memory>
#include <optional>

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "metagame/records/fwd.h"
#include "profile/fwd.h"
#include "ui/screens/keys.h"
#include "ui/window.h"

class LevelListWindow;
struct PlayingMode;

// The last screen before a battle: the chosen mode, what the player takes along, and the battle
// button. Its `Mode` decides which panels are visible.
class LevelSelectController final : public GameScreen::Window {
 public:
  enum class Mode {
    None,
    Single,
    Squad,
    Tournament,
    SignUpChampionship,
    Championship,
    Team,
    BountyWar,
    IntegralWar,
    PveBattle,
  };

  Mode Current() const;
  void Open();
  void BattleSelected();
  void PartySelected();
  void TournamentSelected();
  void ChampionshipSelected();
  void TeamSelected();
  void IntegralWarSelected();
  // While it is true, the top bar's back button leaves the team and not the screen.
  bool TeamPanelActive() const;

  void BuyEnergyPack(Def<PackItemData> pack);
  void BuyFreeEnergyPack(Def<PackItemData> pack);
  void BuyUnlimitedEnergyPack(Def<PackItemData> pack);

  // The player has gone from a competition's banner to its battle preparation. The top bar's back
  // button clears these and calls `Open`.
  bool ChampionshipBattlePrepare = false, BountyWarChampionshipBattlePrepare = false;
};

namespace Screens {
// The top bar's title is the name of the mode selection's `CurrentSelectedData`, if there is one.
inline const ui::ScreenKey LevelSelection{
    "LevelSelection",
    ui::Windows<LevelSelectController>(),
    {.title = "levelSelect.title",
     .fullScreen = true,
     .opensFor = {GameScreen::MenusScreen::TournamentScreen,
                  GameScreen::MenusScreen::ChampionshipScreen,
                  GameScreen::MenusScreen::BountyWarScreen}}};
}
