#pragma once

#include "events/bounty_war/suit_item.h"
#include "garage/top_bar/top_bar_page.h"
#include "ui/screens/keys.h"
#include "ui/widgets/scrolling/bound_list.h"
#include "ui/window.h"

class BountyWarLoadoutPanel;
namespace Game::Scripts::Util {
class TabController;
}

// The store of a bounty war. What the player buys goes into the slot that he has chosen beside it.
class BountyWarStoreWindow final : public GameScreen::Window, public ITopBarPage {
 public:
  enum class StoreTab { Drone, Decorate, PowerUps, Ammo };

  // Without a tab, it opens on the last one. The slot is that of a tank, or of a card.
  static void Open(std::optional<StoreTab> tab = {}, std::optional<int> slot = {});

  void Show() override;
  void Refresh();
  int CurrentSlot() const;
  // The pieces go into the slot that is chosen now. False while another purchase is running.
  bool BuySuit(const ChampionshipData& war, const BountyWar::Suit& suit);

  std::optional<bool> HasRules() override { return true; }
  void ShowRules() override;

 private:
  // A suit that is being bought, and the slot that will get it.
  struct BuyCompletedEquip {
    BountyWar::Suit suit;
    int slot = 0;
    std::vector<UniqueId> held;  // The stock before, without cards that were used up.
  };

  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnFrame() override;
  HandlerResponses::BountyItemType ShownType() const;
  void ShowCurrentTab();
  void SetActiveTab(StoreTab tab);
  void BuySuitSuccess(UniqueId suitId);
  void BuySuitFailed(UniqueId suitId);

  StoreTab _currentTab = StoreTab::Drone;
  std::optional<BuyCompletedEquip> _buyCompletedEquip;
  ui::BoundList<BountyWar::Suit> _suits;

  Ref<Game::Scripts::Util::TabController> _tabs;
  Ref<BountyWarLoadoutPanel> _loadout;
  Ref<ListView> _scroller;
  Template<SuitItem> _cellView;
  FIELDS_AND(GameScreen::Window, _tabs, _loadout, _scroller, _cellView)
};

namespace Screens {
inline const ui::ScreenKey BountyWarStoreScreen{
    "BountyWarStoreScreen", ui::Windows<BountyWarStoreWindow>(), {.title = "bountyWar.store"}};
}
