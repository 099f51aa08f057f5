#pragma once

#include "commerce/billing/local_billing.h"
#include "ui/screens/dismiss_guard.h"
#include "ui/widget.h"

class IapId;

// The pay sheet of `LocalBilling`. It lies over the whole game, also during a reconnect, and
// destroys itself at the player's choice. The back key cancels.
class BillingSheet final : public ui::Widget {
 public:
  void Setup(const IapId& product, const std::string& price);
  void Choose(LocalBilling::Choice choice);

  Event<LocalBilling::Choice> Chosen;

 private:
  void Wire(Wiring& w) override;
  void OnFrame() override;

  GameScreen::DismissGuard _guard;
  bool _chosen = false;

  Ref<Image> _picture;
  Ref<Text> _productName, _price, _trialNote;
  Ref<SceneObject> _subscriptionNote;
  Ref<Button> _payButton, _trialButton, _cancelButton, _refuseButton;
  FIELDS(_picture, _productName, _price, _trialNote, _subscriptionNote, _payButton, _trialButton,
         _cancelButton, _refuseButton)
};
