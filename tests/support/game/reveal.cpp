#include "support/game/reveal.h"

#include "engine/canvas/text/text.h"
#include "garage/rewards/reveal/obtain_item_popup_view.h"
#include "support/game/game_test.h"
#include "support/ui/ui_driver.h"
#include "ui/screens/keys.h"

std::vector<std::string> CollectRewards(AppTest& test) {
  const auto popup = ui::Get<ObtainItemPopupView>();
  if (!test.PlayUntil([&] { return popup->IsRevealing() && popup->CanClose(); }, 20)) {
    ADD_FAILURE() << "The reveal popup did not come";
    return {};
  }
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
