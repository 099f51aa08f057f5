#pragma once

#include "engine/canvas/scrolling/scroll_view.h"
#include "ui/widget.h"

// Knows which item of a row is chosen, by a click or by a drag, and brings it to the selector.
class ScrollViewSelection final : public ui::Widget {
 public:
  // Raised in the frame after each choice.
  Event<int> EventTankSelected;

  // Starts at this item without a glide. If there is no such item, the first is chosen. The first
  // call reports the item twice: as chosen, and as reached.
  void SetUp(std::vector<Ref<RectTransform>> items, int currentItem);
  void SelectedOnClick(int index);
  void ScrollTo(const RectTransform& item);
  // Doesn't report that the item was reached.
  void InstantScrollTo(const RectTransform& item);
  void SetScrollRectEnabled(bool enabled) { View().SetEnabled(enabled); }

  // A drag goes on to the next item in its direction, not back to the nearest.
  bool _momentum = false;
  // Otherwise a drag only looks around, and the choice stays.
  bool _dragChooses = true;

 private:
  void Wire(ui::Wiring& w) override;
  void OnFrame() override;

  ScrollView& View() const { return Object().GetOrAddComponent<ScrollView>(); }
  // The middle of the view where there is no selector.
  float SelectorX() const;
  void DragStarted();
  void DragReleased();
  int ItemAfterDrag() const;
  void ReportNextFrame();

  Optional<RectTransform> _selector;
  float _finishThresholdOnClick = 50, _finishThresholdOnDrag = 20;

  std::vector<Ref<RectTransform>> _listItemsRects;
  int _currentItem = 0;
  std::optional<float> _targetX;  // The content's goal, while it glides.
  float _finishThreshold = 0, _prevDragX = 0, _dragSpeed = 0, _glideSpeed = 0;
  bool _select = true;  // The arrival is still to be reported.
  FIELDS(_selector, _momentum, _dragChooses, _finishThresholdOnClick, _finishThresholdOnDrag)
};
