#pragma once

#include "app/clock.h"
#include "app/services.h"
#include "commerce/store/cards/store_list_item.h"
#include "commerce/store/window/store_window.h"
#include "support/game/buyer_test.h"
#include "support/ui/ui_driver.h"
#include "ui/screen_manager.h"

// The veteran in the garage, with ways to get about the store.
class ShopperTest : public BuyerTest {
 public:
  ShopperTest() { SignInAs(LocalServer::ReadyPlayer::Veteran()); }

  GameScreen::ScreenManager& Menus() { return *App::ScreenManager(); }
  void Wait(double seconds) {
    (void)PlayUntil([] { return false; }, seconds);
  }

  // Opens the store if it is closed, taps the section's tab, and waits for the jump.
  StoreWindow& OpenTab(StoreSection section) {
    StoreWindow& store = *ui::Get<StoreWindow>();
    if (!store.ActiveInHierarchy()) Menus().ShowScreen(Screens::Store);
    ui.Settle();
    ui.Tap(store, fmt::format("_tabs[{}]", std::to_underlying(section)));
    Wait(0.7);
    return store;
  }

  // Scrolls to the first such row. Rows further down have no cards.
  template <class Found>
  void ScrollTo(Found found) {
    const auto& rows = ui::Get<StoreWindow>()->Rows();
    const auto row = std::ranges::find_if(rows, found);
    ASSERT_NE(row, rows.end());
    ui.Get<ListView>(ui::Get<StoreWindow>(), "_scroller")
        .JumpTo(static_cast<int>(row - rows.begin()));
    Wait(0.2);
  }

  // The visible components of a class below the store.
  template <class T>
  std::vector<T*> Shown() {
    return ui::Get<StoreWindow>()->Object().GetComponentsInChildren<T>();
  }

  // Scrolls to the card if it is out of sight.
  StoreListItem& CardOf(std::string_view pack) {
    const auto isWanted = [pack](const auto& item) { return item->Data()->AssetName() == pack; };
    for (bool scrolled : {false, true}) {
      if (scrolled)
        ScrollTo([&](const StoreRow& row) { return std::ranges::any_of(row.packs, isWanted); });
      for (StoreListItem* card : Shown<StoreListItem>())
        if (card->Item() && isWanted(card->Item())) return *card;
    }
    throw ArgumentError(fmt::format("No card shows {}", pack));
  }

  ui::Driver ui{world};
};
