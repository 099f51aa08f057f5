#pragma once

#include <string_view>

#include "data/fwd.h"
#include "garage/action_panel/buy_button_window.h"
#include "garage/customs/customs_kind.h"
#include "ui/screens/back_key.h"
#include "ui/screens/keys.h"
#include "ui/window.h"

class ClanCardsListWindow;
class ClanFlagsListWindow;
class CustomsListWindow;
class DecalsListWindow;
class DronesListWindow;
class GarageCamera;
class PatternDecalItemSelectTank;
class PatternsListWindow;
class TrailsListWindow;
namespace ui {
class RedDot;
}

// The page where the tanks of the troop get patterns, decals, drones, trails and clan cards. See
// docs/customs.md.
class DecorateWindow final : public GameScreen::Window, public GameScreen::IBackKeyHandler {
 public:
  using ActiveCustomsWindow = CustomsKind;

  // Whether the page can be opened. Every entry to it stays hidden while this is false.
  static bool IsAvailable() { return true; }

  void Show() override;
  void Dismiss() override;
  void OnBackKey() override;

  // The open tab; `Null` while the page is closed.
  CustomsKind GetCustomsWinowActive() const { return _activeTab; }
  // The list of the open tab, or null, and that of any tab.
  CustomsListWindow* ActiveWindow() const;
  CustomsListWindow& ListOf(CustomsKind kind) const;
  void TabChangeAudio();
  // Other pages show `Screens::DecorateScreen` first, and then select a tab.
  void SelectTab(CustomsKind kind);
  void SelectPatternsTab() { SelectTab(CustomsKind::Parrern); }
  void SelectDecalsTab() { SelectTab(CustomsKind::Decals); }
  void SelectDronesTab() { SelectTab(CustomsKind::Drones); }
  void SelectTrailTab() { SelectTab(CustomsKind::Trail); }
  void SelectClanCardTab() { SelectTab(CustomsKind::ClanCard); }
  void SelectClanCardTabFlag() { SelectTab(CustomsKind::ClanCardFlag); }
  // Selects the item with this id in the list of the open tab.
  void SetCurSelect(UniqueId id);
  // Names the pattern or decal that is selected when its tab is shown next.
  void TakeAdvise(const Def<TankCustomsData>& advised);

  // The troop slot whose tank is being decorated.
  int GetCurTankIndex() const { return _currentIndex; }
  void ClickSlot(int index);
  // These step to the previous and to the next slot with a tank.
  void LeftClick() { Step(-1); }
  void RightClick() { Step(1); }
  // Moves the camera close to what the open tab decorates.
  void TryCameraChangeFocus();
  void ChangeCameraPos(Vector3 pos);

  // Has the tank try the selected custom on again, after it has been dressed anew.
  void ResetEquippedItem() { RefreshList(); }
  // These redraw the open tab's list, the tabs' badges and the drone's skill.
  void RefreshList();
  void RefreshCustomsAlert();
  void CheckDroneSkill();
  // Each is true if the player owns such a custom and no tank wears it.
  static bool HasPatternNotEquipped();
  static bool HasDecalNotEquipped();

  // The controls can be hidden to give a free view of the tank.
  bool ShowHideState() const { return _showHideState; }
  void SetShowHideState(bool state);
  void ClickToShowDecorateView();
  void ShowAndHideDecorateView(bool isShow);

  // Shows the drone's skill, or hides the skill's box for null or for a drone without one.
  void ShowDrone(const DroneItem* drone);
  void ShowSkillPop();
  void ShowSkillContent(bool show);
  void ShowAttributesTips(std::string_view msg);
  void HideAttributesTips();

 private:
  struct Tab {
    Ref<Button> button;
    Ref<SceneObject> on, alertNew;
    Ref<ui::RedDot> alert;
    FIELDS(button, on, alertNew, alert)
  };
  // The camera's yaw, pitch and field of view, and how far it slides along its own axes.
  struct CloseUp {
    Vector3 pos{0}, offset{0};
    FIELDS(pos, offset)
  };

  void Defaults() override;
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnDisabled() override;
  // Shows the tank of this slot, and selects the custom that it wears.
  void SlotSelected(int index);
  void ShowTank(int index);
  void ShowTroop();
  void Step(int direction);
  int NextSlot(int direction) const;
  void OnCustomsChanged();
  int GetCurrentTankPower() const;
  Routine CountPower(int from, int to);
  std::shared_ptr<DroneItem> ShownDrone() const;
  bool HasNotEquipped(CustomsKind kind) const;
  bool HasNew(CustomsKind kind) const;

  CustomsKind _activeTab = CustomsKind::Null;
  int _currentIndex = 0, _oldPower = 0;
  bool _showHideState = true;
  Ref<GarageCamera> _camera;

  std::vector<Ref<PatternDecalItemSelectTank>> _tankList;  // By slot.
  std::vector<Tab> _tabs;                                  // By `CustomsKind`.
  Ref<::PatternsListWindow> _patternsListWindow;
  Ref<::DecalsListWindow> _decalsListWindow;
  Ref<::DronesListWindow> _dronesListWindow;
  Ref<::TrailsListWindow> _trailsListWindow;
  Ref<::ClanCardsListWindow> _clanCardListWindow;
  Ref<::ClanFlagsListWindow> _clanCardListWindowFlag;
  Ref<Button> _leftButton, _rightButton, _eyeButton, _skillButton;
  Ref<SceneObject> _controls, _eyeShowState, _eyeHideState;
  Ref<SceneObject> _attributesTipsPanel, _powerContent, _droneSkillContent;
  Ref<Text> _attributesTipsText, _powerText, _skillTitle;
  Ref<Image> _skillIcon;
  LocalizationKey _nullSlotTipKey = "customs.noTank";
  float _powerDuration = 1, _powerDelay = 1;
  std::vector<CloseUp> _closeUps;  // By `CustomsKind`.
  // The camera's pose behind the tank, where the trail can be seen.
  Vector3 _trailsPagingBackCameraPos{100, 30, 40};
  FIELDS_AND(GameScreen::Window, _tankList, _tabs, _patternsListWindow, _decalsListWindow,
             _dronesListWindow, _trailsListWindow, _clanCardListWindow, _clanCardListWindowFlag,
             _leftButton, _rightButton, _eyeButton, _skillButton, _controls, _eyeShowState,
             _eyeHideState, _attributesTipsPanel, _powerContent, _droneSkillContent,
             _attributesTipsText, _powerText, _skillTitle, _skillIcon, _nullSlotTipKey,
             _powerDuration, _powerDelay, _closeUps, _trailsPagingBackCameraPos)
};

namespace Screens {
inline const ui::ScreenKey DecorateScreen{"DecorateScreen",
                                          ui::Windows<DecorateWindow>(Windows::BuyDecorateWindow),
                                          {.title = "customs.title"}};
}
