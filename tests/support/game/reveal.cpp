#include "support/game/reveal.h"

#include "engine/canvas/text/text.h"
#include "events/passport/passport_obtain_item_popup.h"
#include "support/game/game_test.h"
#include "support/ui/ui_driver.h"
#include "ui/screens/keys.h"

namespace {

// The battle pass has a popup of its own.
Ref<ObtainItemPopupView> RevealingPopup() {
  if (const auto pass = ui::Find<PassportObtainItemPopup>(); pass && pass->IsRevealing())
    return pass.Get();
  return ui::Get<ObtainItemPopupView>();
}

}  // namespace

std::vector<std::string> CollectRewards(AppTest& test) {
  const auto isReady = [] {
    return RevealingPopup()->IsRevealing() && RevealingPopup()->CanClose();
  };
  if (!test.PlayUntil(isReady, 20)) {
    ADD_FAILURE() << "The reveal popup did not come";
    return {};
  }
  const Ref<ObtainItemPopupView> popup = RevealingPopup();
  ui::Driver driver(test.world);
  std::vector<std::string> cards;
  for (const Ref<ObtainCardRewardItem>& card : popup->Cards()) {
    const std::string amount = driver.Get<Text>(card, "_amount").GetText();
    cards.push_back(driver.TextOf(card, "_title") + (amount.empty() ? "" : " " + amount));
  }
  driver.Tap(popup, "_closeButton");
  driver.Settle();
  return cards;
}
