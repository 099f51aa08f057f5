#pragma once

#include <string_view>

#include "data/fwd.h"
#include "ui/screens/keys.h"
#include "ui/window.h"

class ClanCardsListWindow;
class DecalsListWindow;
class DronesListWindow;
class PatternsListWindow;
class TrailsListWindow;

// The page where the tanks of the troop get patterns, decals, drones, trails and clan cards.
class DecorateWindow final : public GameScreen::Window {
 public:
  enum class ActiveCustomsWindow { Parrern, Decals, Drones, Trail, ClanCard, ClanCardFlag, Null };

  // Whether the page can be opened. Every entry to it stays hidden while this is false.
  static bool IsAvailable();

  // The open tab; `Null` while the page is closed.
  ActiveCustomsWindow GetCustomsWinowActive() const;
  // The list of the open tab, or null, and the lists of all tabs.
  GameScreen::Window* ActiveWindow() const;
  ::PatternsListWindow* PatternsListWindow() const;
  ::DecalsListWindow* DecalsListWindow() const;
  ::DronesListWindow* DronesListWindow() const;
  ::TrailsListWindow* TrailsListWindow() const;
  ClanCardsListWindow* ClanCardListWindow() const;
  ClanCardsListWindow* ClanCardListWindowFlag() const;
  void TabChangeAudio();
  // Other pages show `Screens::DecorateScreen` first, and then select a tab.
  void SelectPatternsTab();
  void SelectDecalsTab();
  void SelectDronesTab();
  void SelectTrailTab();
  void SelectClanCardTab();
  void SelectClanCardTabFlag();
  // Selects the item with this id in the list of the open tab.
  void SetCurSelect(UniqueId id);
  // Names the pattern or decal that is selected when its tab is shown next.
  void TakeAdvise(const Def<TankCustomsData>& advised);

  // The troop slot whose tank is being decorated.
  int GetCurTankIndex() const;
  void ClickSlot(int index);
  // These step to the previous and to the next slot.
  void LeftClick();
  void RightClick();
  void ShowTankName(int index);
  // Moves the camera close to what the open tab decorates.
  void TryCameraChangeFocus();
  void ChangeCameraPos(Vector3 pos);

  // Has the open list of patterns or decals select what the tank wears.
  void ResetEquippedItem();
  // These redraw the open tab's list, the tabs' badges and the drone's skill.
  void RefreshList();
  void RefreshCustomsAlert();
  void CheckDroneSkill();
  // Each is true when the player owns such an item and has not equipped it.
  static bool HasPatternNotEquipped();
  static bool HasDecalNotEquipped();

  // The controls can be hidden to give a free view of the tank.
  bool ShowHideState() const;
  void SetShowHideState(bool state);
  void ClickToShowDecorateView();
  // Only plays the animation.
  void ShowAndHideDecorateView(bool isShow);

  // Shows the drone's skill, or hides the skill's box for null or for a drone without one.
  void ShowDrone(const DroneItem* drone);
  void ShowSkillPop();
  void ShowSkillContent(bool show);
  void ShowAttributesTips(std::string_view msg);
  void HideAttributesTips();
};

namespace Screens {
inline const ui::ScreenKey DecorateScreen{"DecorateScreen", ui::Windows<DecorateWindow>()};
}
