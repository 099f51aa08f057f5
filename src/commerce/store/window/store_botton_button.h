#pragma once

#include "data/store/discount.h"
#include "engine/canvas/controls/button.h"
#include "ui/kit/marks.h"

// One of the store's tabs, with its marks.
class StoreBottonButton : public ui::Wired<Button> {
 public:
  virtual void Select() { ShowSelected(true); }
  virtual void Deselect() { ShowSelected(false); }
  bool IsSelected() const { return _selectedFace->ActiveSelf(); }
  // Shows a promotion's bonus, such as "+100%"; null hides it.
  void SetupDiscountTag(const IDiscount* discount);
  // The dot for something that is new or free.
  void SetAlert(bool alert) { _dot->Show(alert); }

 protected:
  void SetLabelSize(int size);

 private:
  void ShowSelected(bool selected);

  Ref<SceneObject> _selectedFace, _discountTag;
  Ref<Image> _icon;
  Ref<Text> _buttonText, _discountText;
  Ref<ui::RedDot> _dot;
  FIELDS_AND(ui::Wired<Button>, _selectedFace, _discountTag, _icon, _buttonText, _discountText,
             _dot)
};
