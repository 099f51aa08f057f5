// The rows of the store that hold several cards.
#pragma once

#include "commerce/store/cards/ammo_store_list_item.h"
#include "commerce/store/cards/soft_hard_store_list_item.h"

class PackGrid : public ui::Cell {
 public:
  void Setup(const std::vector<std::shared_ptr<PackItem>>& packs, const LocalizationKey& headerKey);
  float GetWidth(int packCount) const;
  const std::vector<Ref<StoreListItem>>& Cards() const { return _children; }

 protected:
  virtual StoreListItem& NewCard() = 0;

  Ref<SceneObject> _grid;

 private:
  std::vector<Ref<StoreListItem>> _children;
  Ref<Text> _headerText;
  float _cardWidth = 196, _spacing = 12;  // Those of the layout's grid.
  int _lines = 1;
  FIELDS_AND(ui::Cell, _grid, _headerText, _cardWidth, _spacing, _lines)
};

class CurrencyMultipleListItem final : public PackGrid {
  StoreListItem& NewCard() override;

  Template<SoftHardStoreListItem> _itemTemplate;
  FIELDS_AND(PackGrid, _itemTemplate)
};

class AmmoMultipleListItem final : public PackGrid {
 public:
  // Raised when one of the cards raises its own.
  Event<> RefreshNewShellsAction;

 private:
  StoreListItem& NewCard() override;

  Template<AmmoStoreListItem> _itemTemplate;
  FIELDS_AND(PackGrid, _itemTemplate)
};
