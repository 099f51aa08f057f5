// A grid of any length in a scroll view. Only the items in view have cells; the others' are reused.
#pragma once

#include "engine/canvas/scrolling/scroll_view.h"
#include "ui/widget.h"

class ScrollRectEx;

class ScrollRectItemEx : public ui::Widget {
 public:
  // Cells with the same one can stand in for each other.
  std::string Identifier;
  FIELDS(Identifier)
};

class IScrollRectExDelegate {
 public:
  virtual ~IScrollRectExDelegate() = default;
  virtual int GetNumber() = 0;
  // A title takes a whole row, or a whole column of a list that scrolls sideways.
  virtual Vector2 GetCellSize(int index, bool& isTitle) = 0;
  // As a rule one from the list's `GetScrollRectItemEx`, filled in.
  virtual ScrollRectItemEx* GetScrollRectItemEx(ScrollRectEx& scrollRect, int index) = 0;
};

class ScrollRectEx final : public ui::Widget {
 public:
  bool isRuning() const { return static_cast<bool>(Delegate); }
  // Cells in a row, or in a column of a list that scrolls sideways.
  void SetCount(int count) { _count = count; }

  // Asks the delegate anew for everything. The list stays where the player has scrolled it.
  void LoadData();
  // For other content, such as another tab, before it is loaded.
  void GoToStart();
  // A cell that is free, or a new copy.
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
