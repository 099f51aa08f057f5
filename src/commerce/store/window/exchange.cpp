/*
 * Picks the packs that trade in the special currencies and opens the store at them. ShowExchange
 * gives the window its target first and only then brings up the screen.
 */
#include "commerce/store/window/exchange.h"

#include "app/catalogue.h"
#include "app/services.h"
#include "commerce/store/window/store_window.h"
#include "data/tokens/currency_tokens.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"

StoreRow::Packs ExchangePacks() {
  StoreRow::Packs items;
  for (const Def<PackItemData>& pack : App::Packs()) {
    // Packs with a real-money product are left out, even if they give such a currency.
    if (pack->Category() == PackCategory::Packages && !pack->BaseStoreInfo().IapId() &&
        TradesCurrency(*pack))
      items.push_back(pack->CreatePackItem());
  }
  return items;
}

void App::ShowExchange() {
  const Ref store = ui::Get<StoreWindow>();
  const StoreRow::Packs packs = ExchangePacks();
  // The window looks for the target among all of its packs.
  if (!packs.empty()) store->ShowChest(packs.front()->UniqueId());
  store->ShowSoft();
  // If the store is already in front, moving to the target is enough; the sound and the screen
  // change are skipped.
  if (ScreenManager()->IsActiveScreen(Screens::Store)) return;
  ui::Sounds().PlayOpenStore();
  ScreenManager()->ShowScreen(Screens::Store);
}
