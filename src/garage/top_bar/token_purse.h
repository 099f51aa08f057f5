#pragma once

#include "ui/widget.h"

class NumberCounter;
class TokenData;

// The balance of a currency that is a token, beside those of coins and gems. A tap opens the part
// of the store that trades in it.
class TokenPurse final : public ui::Widget {
 public:
  void Show(const TokenData& token);

 private:
  void Wire(Wiring& w) override;

  Ref<Button> _button;
  Ref<Image> _picture;
  Ref<NumberCounter> _amount;
  FIELDS(_button, _picture, _amount)
};
