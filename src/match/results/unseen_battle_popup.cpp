/*
 * Queues and fills two popups for a player who missed the end of a battle: one with the result and
 * the pay, one for a battle that paid nothing. Each public Enqueue wraps its data in a setup
 * function and passes it to the shared template, which runs it when the screen manager opens the
 * window. Both fill their tiles through ShowAmounts.
 */
#include "match/results/unseen_battle_popup.h"

#include "app/services.h"
#include "core/text/amount_texts.h"
#include "garage/rewards/items/reward_looks.h"
#include "social/profiles/battle_history.h"
#include "ui/kit/reward_tile.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(UnseenBattlePopup);
REGISTER_COMPONENT(LostBattlePopup);

namespace {

// Hides the tiles for which there is nothing to show.
void ShowAmounts(const std::vector<Ref<ui::RewardTile>>& tiles,
                 std::initializer_list<std::pair<ItemType, int>> amounts) {
  // Tiles and amounts are matched by position, so there must be at least as many tiles as amounts.
  // Defaults makes 4 for the pay and 2 for the returned entry.
  auto tile = tiles.begin();
  for (const auto [type, amount] : amounts) {
    (*tile)->SetActive(amount > 0);
    if (amount > 0) {
      ui::RewardLook look = Rewards::LookOf(RewardItemData({}, type, amount));
      look.text = Utils::MinifyLong(amount);  // Also shown for an amount of 1.
      (*tile)->Show(look);
    }
    ++tile;
  }
}

// When the player rests at home.
template <class Popup>
void Enqueue(std::function<void(Popup&)> setup, std::function<void()> seen) {
  const auto popup = ui::Get<Popup>();
  GameScreen::ScreenManager& screens = *App::ScreenManager();
  // Taking the popup out first keeps it from standing in the queue twice. If it was still waiting,
  // the newer setup replaces the older one.
  screens.DequeueWindow(popup);
  screens.EnqueueWindow(popup, GameScreen::WindowPriority::High, [=](GameScreen::UIScreen&) {
    // This runs only when the window opens, so the lambda holds its own copies of both functions.
    // A battle is reported as seen only after the popup has been filled.
    setup(*popup);
    seen();
  });
}

}  // namespace

void UnseenBattlePopup::Wire(Wiring& w) {
  w.Click(_okButton, [this] { App::ScreenManager()->Close(this); });
}

void UnseenBattlePopup::Enqueue(HandlerResponses::PastBattle battle, std::function<void()> seen) {
  ::Enqueue<UnseenBattlePopup>([battle = std::move(battle)](auto& popup) { popup.Setup(battle); },
                               std::move(seen));
}

void UnseenBattlePopup::Setup(const HandlerResponses::PastBattle& battle) {
  const std::vector<UserBattleInfo> known = BattlesIn({{battle}});
  _battle->SetActive(!known.empty());
  // The list is empty if the battle cannot be turned into a summary. The pay is shown even then.
  if (!known.empty()) _battle->Setup(known.front());
  ShowAmounts(_pay, {{ItemType::SoftCurrency, battle.softCurrency},
                     {ItemType::Technology_Public, battle.techTreePoints},
                     {ItemType::HardCurrency, battle.hardCurrency},
                     {ItemType::Integral, battle.score}});
}

void LostBattlePopup::Wire(Wiring& w) {
  w.Click(_okButton, [this] { App::ScreenManager()->Close(this); });
}

void LostBattlePopup::Enqueue(std::optional<HandlerResponses::ReturnedEntry> entry,
                              std::function<void()> seen) {
  ::Enqueue<LostBattlePopup>([entry](auto& popup) { popup.Setup(entry); }, std::move(seen));
}

void LostBattlePopup::Setup(const std::optional<HandlerResponses::ReturnedEntry>& entry) {
  const int energy = entry ? entry->energy : 0, gems = entry ? entry->hardCurrency : 0;
  const bool isAnythingBack = energy + gems > 0;
  // There are three stories. No entry gives "endedWithout", an entry with 5 energy and 0 gems
  // gives "entryBack", and an entry with 0 of both gives "brokenOff", with the tiles hidden.
  _story->SetText(LocalizationKey(!entry           ? "wayBack.endedWithout"
                                  : isAnythingBack ? "wayBack.entryBack"
                                                   : "wayBack.brokenOff")
                      .GetLocalized());
  _tiles->SetActive(isAnythingBack);
  ShowAmounts(_returned, {{ItemType::Fuel_Point, energy}, {ItemType::HardCurrency, gems}});
}
