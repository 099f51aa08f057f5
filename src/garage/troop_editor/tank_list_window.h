#pragma once

#include "data/fwd.h"
#include "ui/screens/keys.h"
#include "ui/window.h"

class BuyButtonWindow;
class TankStrip;

// All tanks of the game in one row; the hall shows the selected one, and the panel beside it buys
// it or puts it into the troop. Those that the player's rank has unlocked come first.
class TankListWindow final : public GameScreen::Window {
 public:
  // Names the tank that the list opens on, in place of the equipped one.
  void TakeAdvise(const Def<TankData>& tank) { _advised = tank; }
  std::shared_ptr<TankItem> SelectedTank() const;
  void OpenTechTree();
  // Selects the player's last, or first, tank of this tier.
  void ShowChampionshipTank(int tier);
  void ShowTournamentTank(int tier);

  void Show() override;
  void Dismiss() override;

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void ListTanks(const std::shared_ptr<TankItem>& selected);
  void TankSelected(const std::shared_ptr<TankItem>& tank);
  Routine ShowPremiumPopUpRoutine();

  Def<TankData> _advised, _last;

  Ref<TankStrip> _tanks;
  Ref<Button> _techTreeButton;
  FIELDS_AND(GameScreen::Window, _tanks, _techTreeButton)
};

namespace Screens {
// The action panel is shown first, so that it can follow the list's selection.
inline const ui::ScreenKey TankList{
    "TankList", ui::Windows<BuyButtonWindow, TankListWindow>(), {.title = "troopEditor.allTanks"}};
}  // namespace Screens
