#pragma once

#include "engine/canvas/scrolling/list_view.h"
#include "ui/widget.h"

// A row of the store that knows by itself what it shows, such as the free item. The store gives it
// the list's height (504 units) and the width of its layout.
class StoreItem : public ui::Cell {
 public:
  // Runs whenever the row scrolls into view.
  virtual void Setup() {}
};
