// The store: one list that scrolls sideways, with a tab for each of its sections.
// See docs/store.md.
#pragma once

#include "commerce/popups/buy_mode_ui_controller.h"
#include "data/packs/pack_item_data.h"
#include "ui/screens/keys.h"
#include "ui/window.h"

class StoreListItem;

class StoreWindow final : public GameScreen::Window {
 public:
  // The entry points. A caller shows `Screens::Store` before or after the call.
  void GotoTab(PackCategory category);
  void ShowOffers() { GotoTab(PackCategory::Offers); }
  void ShowHard();
  void ShowSoft() { GotoTab(PackCategory::SoftCurrency); }
  void ShowAmmo() { GotoTab(PackCategory::Ammo); }
  void ShowAmmo(const AmmoData& ammo);
  void ShowChests() { GotoTab(PackCategory::ChestPack); }
  void ShowSubscriptions() { GotoTab(PackCategory::Subscription); }
  void ShowPremiumFromCoins() { ShowSubscriptions(); }
  void ShowPremiumFromDiamonds() { ShowSubscriptions(); }
  void ShowPremium() { GotoTab(PackCategory::Premium); }
  void ShowBundles() { GotoTab(PackCategory::Bundle); }
  // These two only name the target of the next jump.
  void ShowOffer(UniqueId id);
  void ShowChest(UniqueId id);

  void RefreshPacks();
  void ReloadDate();
  void RefreshFreeTag();

  // What the garage's marks ask. None of these needs the window to be built.
  // True until the player has entered the store.
  static bool IsNew();
  static bool HasDailyDealAlert();
  // The chest packs that are marked as new until the player has seen them.
  static std::vector<Def<PackItemData>> NewTipPackItems();
  static bool HasUnseenChestPack();
  bool HasFreeReward() const { return _hasBattlePack; }
  void UpdateBattlePack(bool hasReward) { _hasBattlePack = hasReward; }

  // A mission sets one of these to have a hand point at the free item or at the video's item.
  bool AdsMissionTipAcice = false, FreeChestMissionTipAcice = false;

 private:
  bool _hasBattlePack = false;
};

namespace Screens {
inline const ui::ScreenKey Store{"Store",
                                 ui::Windows<StoreWindow>(),
                                 {.title = "store.title",
                                  .fullScreen = true,
                                  .opensFor = {GameScreen::MenusScreen::PremiumStore,
                                               GameScreen::MenusScreen::SubscriptionStore}}};
}  // namespace Screens
