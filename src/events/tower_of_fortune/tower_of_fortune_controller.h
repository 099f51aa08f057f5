#pragma once

#include "app/managers.h"
#include "core/assets/bundles_load_task.h"

class TowerOfFortuneEntryPopupWindow;
class TowerOfFortuneRightBarButton;
class TowerOfFortuneWindow;

// The tower of fortune in the garage: the button of the right panel, the popup behind it, and the
// window of a run. They are built anew after every connect and every run, because the server may
// name other templates for them. A run that was cut short thus goes on from the popup.
class TowerOfFortuneController final : public Component {
 public:
  static constexpr int MinBattlesToShowTowerOfFortune = 0;

  void Refresh();
  // Does the same as a tap on the button. If the tower is closed, a message says when it opens.
  void ShowPlayPopup();

  // Null while the tower is closed.
  TowerOfFortuneEntryPopupWindow* Entrypopupwindow() const;
  TowerOfFortuneRightBarButton* EntryButton() const;
  // Null until the first run has started.
  TowerOfFortuneWindow* PlayWindow() const;

 private:
  void OnCreated() override;
  void OnDestroyed() override;

  void Clear();
  Routine Load();
  template <class T>
  T& Make(std::string_view name, SceneObject& parent);
  const SceneObject* TemplateOf(std::string_view name) const;
  void OpenPlayWindow();
  Routine OpenEntryWhenFree();

  // Keeps the event's own templates loaded; null for the shipped ones.
  AssetSystem::BundlesLoadTaskPtr _bundles;
  Ref<TowerOfFortuneRightBarButton> _button;
  Ref<TowerOfFortuneEntryPopupWindow> _entryPopup;
  Ref<TowerOfFortuneWindow> _window;
  RoutineHandle _loading, _opening;
  // True when the player has just finished a run. The popup then opens as soon as the next button
  // has been created.
  bool _showPlayPopup = false;
};
