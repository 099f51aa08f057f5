#include "match/results/unseen_battle_popup.h"

#include "app/services.h"
#include "core/text/amount_texts.h"
#include "garage/rewards/items/reward_looks.h"
#include "social/profiles/battle_history.h"
#include "ui/kit/reward_tile.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(UnseenBattlePopup);

void UnseenBattlePopup::Wire(Wiring& w) {
  w.Click(_okButton, [this] { App::ScreenManager()->Close(this); });
}

void UnseenBattlePopup::Enqueue(HandlerResponses::PastBattle battle, std::function<void()> seen) {
  const auto popup = ui::Get<UnseenBattlePopup>();
  GameScreen::ScreenManager& screens = *App::ScreenManager();
  screens.DequeueWindow(popup);
  screens.EnqueueWindow(popup, GameScreen::WindowPriority::High,
                        [popup, battle = std::move(battle), seen](GameScreen::UIScreen&) {
                          popup->Setup(battle);
                          seen();
                        });
}

void UnseenBattlePopup::Setup(const HandlerResponses::PastBattle& battle) {
  const std::vector<UserBattleInfo> known = BattlesIn({{battle}});
  _battle->SetActive(!known.empty());
  if (!known.empty()) _battle->Setup(known.front());
  const std::pair<ItemType, int> pay[] = {{ItemType::SoftCurrency, battle.softCurrency},
                                          {ItemType::Technology_Public, battle.techTreePoints},
                                          {ItemType::HardCurrency, battle.hardCurrency},
                                          {ItemType::Integral, battle.score}};
  for (size_t i = 0; i < _pay.size(); ++i) {
    const auto [type, amount] = pay[i];
    _pay[i]->SetActive(amount > 0);
    if (amount <= 0) continue;
    ui::RewardLook look = Rewards::LookOf(RewardItemData({}, type, amount));
    look.text = Utils::MinifyLong(amount);  // Also shown for an amount of 1.
    _pay[i]->Show(look);
  }
}
