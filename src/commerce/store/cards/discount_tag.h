#pragma once

#include "data/store/discount.h"
#include "platform/localization/localization_key.h"
#include "ui/widget.h"

// The ribbon on something that is cheaper now, or that comes with a bonus.
class DiscountTag final : public ui::Widget {
 public:
  // Each hides the ribbon when there is no discount. The first two read "-30%" and "+100%".
  void SetUp(const IDiscount* discount) { Show(discount, _offKey); }
  void SetUpBonus(const IDiscount* discount) { Show(discount, _bonusKey); }
  // "-30%", but "Free" for a discount that leaves nothing to pay.
  void SetUpByFreeKey(const IDiscount* discount);
  bool IsShown() const { return _cloth->ActiveSelf(); }

 private:
  void Show(const IDiscount* discount, const LocalizationKey& key);

  Ref<SceneObject> _cloth;
  Ref<Text> _label;
  LocalizationKey _offKey = "store.off", _bonusKey = "store.bonus", _freeKey = "kit.free";
  FIELDS(_cloth, _label, _offKey, _bonusKey, _freeKey)
};
