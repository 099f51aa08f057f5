#include "commerce/store/cards/discount_tag.h"

#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(DiscountTag);

void DiscountTag::Show(const IDiscount* discount, const LocalizationKey& key) {
  constexpr int kSamplePrice = 1000;
  const bool shown = discount && discount->Apply(kSamplePrice) != kSamplePrice;
  _cloth->SetActive(shown);
  if (shown) _label->SetText(discount->Format(key));
}
