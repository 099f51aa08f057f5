// A grid of any length in a scroll view. Only the items in view have cells; the others' are reused.
#pragma once

#include "engine/canvas/scrolling/scroll_view.h"
#include "ui/widget.h"

class ScrollRectEx;

class ScrollRectItemEx : public ui::Widget {
 public:
  // A cell can be reused for any item with the same identifier.
  std::string Identifier;
  FIELDS(Identifier)
};

class IScrollRectExDelegate {
 public:
  virtual ~IScrollRectExDelegate() = default;
  virtual int GetNumber() = 0;
  // A title takes a whole row, or a whole column of a list that scrolls sideways.
  virtual Vector2 GetCellSize(int index, bool& isTitle) = 0;
  // Returns the filled cell for this item, usually one from the list's `GetScrollRectItemEx`.
  virtual ScrollRectItemEx* GetScrollRectItemEx(ScrollRectEx& scrollRect, int index) = 0;
};

class ScrollRectEx final : public ui::Widget {
 public:
  bool isRuning() const { return static_cast<bool>(Delegate); }
  // Cells in a row, or in a column of a list that scrolls sideways.
  void SetCount(int count) { _count = count; }

  // Asks the delegate for everything again. The list stays where the player has scrolled it.
  void LoadData();
  // Goes back to the start. Call it before `LoadData` if the content is a different one, as on
  // another tab.
  void GoToStart();
  // Brings this item into the middle, as far as the list reaches.
  void GoTo(int index);
  // Returns an unused cell, or a new copy of the template.
  ScrollRectItemEx& GetScrollRectItemEx(const ScrollRectItemEx& cellTemplate);
  void ClarActiveItems();

  Ref<IScrollRectExDelegate> Delegate;
  std::vector<Ref<ScrollRectItemEx>> ActiveItems;
  Padding _padding;
  Vector2 _spacing{0};

 private:
  struct Item {
    Rect rect;  // From the content's upper left corner, so y is negative.
    Ref<ScrollRectItemEx> cellView;
  };

  void Wire(ui::Wiring& w) override;
  void OnDisabled() override { ClarActiveItems(); }
  void OnDestroyed() override;

  ScrollView& View() const { return Object().GetOrAddComponent<ScrollView>(); }
  void InitRect();
  void OnValueChanged();
  void Recycle(const Ref<ScrollRectItemEx>& cell);
  void UpdateCellInfo(Item& item);

  int _count = 1;
  std::vector<Item> _items;
  std::vector<Ref<ScrollRectItemEx>> _itemPool;
  FIELDS(_padding, _spacing, _count)
};
