/*
 * Reads what a reward shows on the screen, as a popup with cards or as a small badge, and plays
 * until it has been dealt with. Both functions wait first, and if nothing comes they fail the test
 * and return an empty list, so the caller goes on.
 */
#include "support/game/reveal.h"

#include "engine/canvas/text/text.h"
#include "events/passport/passport_obtain_item_popup.h"
#include "garage/rewards/popups/daily_mission_reward.h"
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
  // The popup is looked up anew at each check, since either of the two may be the one that
  // reveals.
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
    // A card without an amount gives its title alone, with no space after it.
    cards.push_back(driver.TextOf(card, "_title") + (amount.empty() ? "" : " " + amount));
  }
  driver.Tap(popup, "_closeButton");
  driver.Settle();
  return cards;
}

std::vector<std::string> WatchBadge(AppTest& test) {
  // Null means that no badge is showing.
  const auto shown = [] {
    const auto badges =
        App::ScreenManager()->Object().GetComponentsInChildren<DailyMissionReward>();
    const auto badge = std::ranges::find_if(badges, &DailyMissionReward::IsShowing);
    return badge == badges.end() ? nullptr : *badge;
  };
  if (!test.PlayUntil([&] { return shown() != nullptr; }, 20)) {
    ADD_FAILURE() << "No badge came";
    return {};
  }
  ui::Driver driver(test.world);
  const Ref<DailyMissionReward> badge = shown();
  // The first amount is already on the badge before the callback is bound, so it is read directly;
  // the callback adds those that follow.
  std::vector<std::string> amounts{driver.TextOf(badge, "_NumText")};
  badge->ShowReward.Bind(badge.Get(), [&] {
    if (badge->IsShowing()) amounts.push_back(driver.TextOf(badge, "_NumText"));
  });
  // The badge may be destroyed while the game plays, so the reference is tested before each use.
  EXPECT_TRUE(test.PlayUntil([&] { return !badge || !badge->IsShowing(); }));
  // The callback refers to local variables and must be gone before they are.
  if (badge) badge->ShowReward.RemoveAll(badge.Get());
  driver.Settle();
  return amounts;
}
