#pragma once

#include <memory>

#include "data/fwd.h"
#include "ui/widget.h"

class ScrollViewSelection;
class TankItemList;

// A row of tanks that scrolls sideways and always has one of them selected.
class TankStrip final : public ui::Widget {
 public:
  using TankPtr = std::shared_ptr<TankItem>;

  // The player has chosen a tank. It may be raised twice for one choice.
  Event<const TankPtr&> Selected;

  // Replaces the tanks, and starts on `current` or else on the first one.
  void Show(const std::vector<TankPtr>& tanks, const TankPtr& current);
  // False if the row lacks this tank.
  bool Select(const TankData& tank);

  int Count() const { return static_cast<int>(_items.size()); }
  // Null while the row is empty.
  TankPtr Current() const;
  TankItemList* CurrentItem() const;

 private:
  void Wire(Wiring& w) override;
  void OnSelected(int index);
  int IndexOf(const TankData& tank) const;

  int _current = 0;
  std::vector<Ref<TankItemList>> _items;

  Ref<ScrollViewSelection> _scrollSelection;
  Ref<SceneObject> _content;
  Template<TankItemList> _listItem;
  FIELDS(_scrollSelection, _content, _listItem)
};

// The player's tank of this tier, or a fresh one: the first that he owns, or with `last` the last.
// Null for a tier without tanks.
std::shared_ptr<TankItem> TankOfTier(int tier, bool last);
