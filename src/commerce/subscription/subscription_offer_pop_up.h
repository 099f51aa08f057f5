#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "ui/screens/back_key.h"
#include "ui/screens/keys.h"
#include "ui/window.h"

class PremiumPopupController;
class SubscriptionOfferController;

// Sells the VIP membership. It is the one window of `Screens::PremiumScreen`.
class SubscriptionOfferPopUp final : public GameScreen::Window, public GameScreen::IBackKeyHandler {
 public:
  // What the player has met that only VIPs may use.
  enum class PopUpType { Tanks, Maps, Chests, Other };

  // Optional, before or after showing it. `source` names the opener in analytics.
  void Init(PopUpType popUpType, std::string source, Def<PlayerLevelData> playerLevelData = {});
  void Show() override;
  void Dismiss() override;
  void DeclineOffer();
  void OnBackKey() override { DeclineOffer(); }

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnFrame() override;
  // Shows the view of the player's test group.
  void ChooseView();
  Routine HoldFirstOpening();
  void Buy(Def<PackItemData> pack);

  std::string _source;
  int _group = 0;
  Ref<Text> _reason;
  Ref<Button> _closeButton;
  Ref<PremiumPopupController> _plansView;
  Ref<SubscriptionOfferController> _offerView;
  FIELDS_AND(GameScreen::Window, _reason, _closeButton, _plansView, _offerView)
};

namespace Screens {
inline const ui::ScreenKey PremiumScreen{
    "PremiumScreen", ui::Windows<SubscriptionOfferPopUp>(), {.appended = true}};
}  // namespace Screens
