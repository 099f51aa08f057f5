// The panel beside the bounty war's store and inventory. It shows the tanks that the war lends, or
// the slots for cards or ammunition. A new item goes into the selected slot.
#pragma once

#include "events/championship/championship_data.h"
#include "ui/widget.h"

class EquipAmmoCardItem;
class EquipCardItem;

// A lent tank, with what it wears.
class BountyWarTankSlot final : public ui::Widget {
 public:
  Event<> Tapped;

  // An empty slot hides.
  void Show(const std::shared_ptr<TankItem>& tank);
  void SetSelected(bool selected) { _selectObj->SetActive(selected); }

 private:
  void Wire(Wiring& w) override;

  Ref<Image> _picture, _drone, _pattern, _decal;
  Ref<Text> _title;
  Ref<SceneObject> _selectObj;
  FIELDS(_picture, _drone, _pattern, _decal, _title, _selectObj)
};

class BountyWarLoadoutPanel final : public ui::Widget {
 public:
  using BountyItemType = HandlerResponses::BountyItemType;

  Event<> SlotSelected;

  // Shows the slots for pieces of this type, as they are now.
  void ShowFor(BountyItemType type);
  void Refresh() { ShowFor(_type); }
  int CurrentSlot() const {
    return _type == BountyItemType::Card ? _currentCardSlot : _currentTankSlot;
  }
  void SelectSlot(BountyItemType type, int slot);
  // Goes on to an empty slot for cards, if there is one.
  void TryChangedCardEmptySlot();

 private:
  void Defaults() override;
  void Wire(Wiring& w) override;

  BountyItemType _type{};
  int _currentTankSlot = 0, _currentCardSlot = 0;

  Ref<SceneObject> _tanksPanel, _cardContext, _ammoContext;
  std::vector<Ref<BountyWarTankSlot>> _tankItems;
  std::vector<Ref<EquipCardItem>> _cardItems;
  std::vector<Ref<EquipAmmoCardItem>> _ammoItems;
  FIELDS(_tanksPanel, _cardContext, _ammoContext, _tankItems, _cardItems, _ammoItems)
};
