/*
 * Shows a pack's amount of the one currency that the label's type selects, in one of two number
 * formats.
 */
#include "commerce/offers/popups/offer_get_amount_label.h"

#include "commerce/offer_buttons/special_offer_utils.h"
#include "core/text/amount_texts.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "metagame/records/game_data/pack.h"

REGISTER_COMPONENT(OfferGetAmountLabel);

int OfferGetAmountLabel::GetAmount(const HandlerResponses::Metagame::Pack& pack) const {
  const std::optional<int>& amount = _type == Type::HARD   ? pack.hard
                                     : _type == Type::SOFT ? pack.soft
                                                           : pack.techPoints;
  return amount.value_or(-1);
}

void OfferGetAmountLabel::Setup(const HandlerResponses::Metagame::Pack& pack) {
  constexpr int kWrittenShort = 1'000'000;
  // 999,999 still goes through SpecialOfferUtils; 1,000,000 is the first amount for the other
  // format. Check GetAmount before calling this, since a missing currency arrives here as -1.
  const int amount = GetAmount(pack);
  _amount->SetText(amount >= kWrittenShort ? Utils::FormatNumber(amount)
                                           : SpecialOfferUtils::FormatNumber(amount));
}
