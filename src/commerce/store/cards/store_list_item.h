#pragma once

#include "data/packs/pack_item_data.h"
#include "data/store/order.h"
#include "engine/canvas/scrolling/list_view.h"
#include "ui/widget.h"

// The card of one pack: its title, picture and price, and the purchase.
class StoreListItem : public ui::Cell {
 public:
  virtual void Setup(std::shared_ptr<PackItem> item, const LocalizationKey& headerKey = {});
  const std::shared_ptr<PackItem>& Item() const { return _item; }

  virtual void Buy();
  // Buys without the question that a free product has.
  void ConfirmFree();

  // Runs when the display of a successful purchase has ended.
  std::function<void()> OnFinished;

 protected:
  std::shared_ptr<PackItem> _item;
};
