#pragma once

#include "metagame/records/fwd.h"
#include "ui/widget.h"

// Shows how much of one currency an offer brings.
class OfferGetAmountLabel final : public ui::Widget {
 public:
  enum class Type { HARD, SOFT, TECH_POINTS };

  void Setup(const HandlerResponses::Metagame::Pack& pack);
  // -1 for a pack without this currency.
  int GetAmount(const HandlerResponses::Metagame::Pack& pack) const;

 private:
  Ref<Text> _amount;
  Type _type = Type::HARD;
  FIELDS(_amount, _type)
};
