/*
 * Decides whether the ribbon shows, and with which text, by trying the discount on a sample price.
 */
#include "commerce/store/cards/discount_tag.h"

#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(DiscountTag);

namespace {

constexpr int kSamplePrice = 1000;

}  // namespace

void DiscountTag::SetUpByFreeKey(const IDiscount* discount) {
  Show(discount, discount && discount->Apply(kSamplePrice) == 0 ? _freeKey : _offKey);
}

void DiscountTag::Show(const IDiscount* discount, const LocalizationKey& key) {
  // A missing discount, or one that leaves 1000 at 1000, hides the ribbon; the label then keeps
  // its old text.
  const bool shown = discount && discount->Apply(kSamplePrice) != kSamplePrice;
  _cloth->SetActive(shown);
  if (shown) _label->SetText(discount->Format(key));
}
