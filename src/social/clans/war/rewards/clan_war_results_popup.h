#pragma once

#include "ui/screens/keys.h"
#include "ui/window.h"

class ClanWarBar;
class ClanWarChestDetails;

// How a war has ended, with the chests that the player has won in it. Chests that he has left until
// the next war come without the result.
class ClanWarResultsPopUp final : public GameScreen::Window {
 public:
  void Show() override;
  void ClaimRewards();

 private:
  void Wire(Wiring& w) override;
  Routine AnimateBar(float target, int chests);

  Ref<SceneObject> _victory, _defeat, _over, _chestsPanel;
  std::vector<Ref<SceneObject>> _result;
  std::vector<Ref<ClanWarChestDetails>> _chests;
  Ref<ClanWarBar> _statusBar;
  Ref<Button> _claimButton;
  Ref<Text> _clanScore, _opponentScore, _medals;
  FIELDS_AND(GameScreen::Window, _victory, _defeat, _over, _chestsPanel, _result, _chests,
             _statusBar, _claimButton, _clanScore, _opponentScore, _medals)
};

namespace Screens {
inline const ui::ScreenKey ClanWarResultsScreen{
    "ClanWarResultsScreen", ui::Windows<ClanWarResultsPopUp>(), {.appended = true}};
}
