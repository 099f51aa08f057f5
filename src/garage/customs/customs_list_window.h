#pragma once

#include "garage/customs/customs_kind.h"
#include "garage/customs/customs_list_item.h"
#include "ui/kit/list_status.h"
#include "ui/widgets/scrolling/bound_list.h"
#include "ui/window.h"

class GarageTankSelectController;

// A tab of the `DecorateWindow`: the customs of one kind in a row. The tank in the hall wears the
// selected one until the tab is left, so that the player sees it before he pays.
class CustomsListWindow : public GameScreen::Window {
 public:
  void Show() override;
  void Dismiss() override;

  CustomsKind Kind() const { return _kind; }
  // Null for an empty list.
  const CustomPtr& Current() const { return _current; }

  // Builds the list again, and keeps what is selected. The second does so in the next frame.
  void Refresh();
  void RefreshSoon() { _isStale = true; }
  // Selects what the slot's tank wears, or the first custom if it wears none.
  void ResetEquippedItem();
  // Forgets what is selected, since another tank is shown now.
  void SelectWorn() { _current = nullptr; }
  // Selects the custom of this definition one frame later. One that the list lacks is only tried
  // on.
  void SetCurSelect(UniqueId id);
  // Scrolls to the custom of this definition. Null, and nothing happens, when it is not listed.
  CustomsListItem* Select(UniqueId id);
  // The next opening selects this one in place of the worn one.
  void SetAdvised(UniqueId id) { _advised = id; }

  // Marks all customs of this kind as seen, even if the player has not opened the tab.
  void MarkAllSeen() const;
  // Whether the tab has a mark because the player has just unlocked this kind. Opening the tab
  // removes it.
  bool HasNewTip() const;
  void SaveNewTipKey() const;

 protected:
  explicit CustomsListWindow(CustomsKind kind) : _kind(kind) {}
  void Wire(Wiring& w) override;
  void OnAssembled() override;
  void OnCreated() override;

  // In the order in which they are shown.
  virtual std::vector<CustomPtr> Customs() const = 0;
  // A new item of the definition, or null.
  virtual CustomPtr CreateCustom(UniqueId id) const = 0;
  // Puts the custom on the tank in the hall, or takes that kind off for null.
  virtual void TryOn(GarageTankSelectController& garage, const CustomPtr& custom) const = 0;

 private:
  void OnFrame() override;
  void SetupCell(CustomsListItem& cell, const CustomPtr& custom);
  void OnSelected(CustomsListItem& cell);
  void Choose(CustomPtr custom);
  void ScrollToCurrent();
  void AnnounceBonus() const;
  void PlayPaintEffect();
  Routine PlayPaintEffectTask();
  bool WearsCurrent() const;
  void TakeOffUntilPainted();
  void OnPainted(GarageTankSelectController& tank);
  // Drones and trails open at levels of their own.
  bool IsUnlocked() const;
  void MarkSeen(const DataItem& custom) const;
  std::string NewTipKey() const;
  CustomPtr FindListed(UniqueId definition) const;
  Routine SelectLater(UniqueId id);

  CustomsKind _kind;
  ui::BoundList<CustomPtr> _customs;
  CustomPtr _current;
  UniqueId _advised;
  bool _isStale = false;
  // The tank along which the light passes now.
  Ref<GarageTankSelectController> _painted;

  Ref<ListView> _scroller;
  Template<CustomsListItem> _template;
  Ref<ui::ListStatus> _emptyPanel;
  LocalizationKey _emptyKey = "customs.none";
  float _playPaintEffectSeconds = 0.8f;
  FIELDS_AND(GameScreen::Window, _scroller, _template, _emptyPanel, _emptyKey,
             _playPaintEffectSeconds)
};
