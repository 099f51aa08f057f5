// The popups in which the player spends a card on a part's upgrade.
#pragma once

#include <memory>
#include <vector>

#include "data/fwd.h"
#include "data/store/order.h"
#include "garage/action_panel/buy_region.h"
#include "ui/kit/price_button.h"
#include "ui/window.h"

class BuyablePartUpgrade;
class ClanHelpButtons;
enum class UsePartItemType;

// A card, how many the player holds, and what using it saves.
class UsePartUpgradeItemPopupItem final : public ui::Widget {
 public:
  void Setup(const std::shared_ptr<BuyablePartUpgrade>& selected, Def<TokenData> card,
             const OrderPtr& order, BuyRegionStates state);
  // The use button, and the one that leads to where more can be had.
  void UsePartItem();
  void GotoGetItemOnClick();

 private:
  void Wire(Wiring& w) override;
  void OnFrame() override;
  void ShowPrice();

  std::shared_ptr<BuyablePartUpgrade> _selected;
  Def<TokenData> localData;
  OrderPtr _order;
  BuyRegionStates currentState = BuyRegionStates::Buy;

  Ref<Text> _titleText, _describeText, hasNumberText;
  Ref<Image> _icon;
  Ref<ui::PriceButton> _useItemButton;
  Ref<Button> _notPartItemButton;
  FIELDS(_titleText, _describeText, hasNumberText, _icon, _useItemButton, _notPartItemButton)
};

// The cards that make the next upgrade cheaper.
class UsePartUpgradeItemPopup : public GameScreen::Window {
 public:
  // The action panel calls this whenever it has a new selection.
  void Setup(const std::shared_ptr<IBuyable>& selected, const std::shared_ptr<IBuyable>& equipped,
             BuyRegionVeding vending);
  void RefreshPartItem();
  void RequestHelpForClan();

  void Show() override;

 protected:
  // The cards to list, in their order.
  virtual std::vector<Def<TokenData>> GetTokenDataList() const;

 private:
  void OnCreated() override;
  void OnDisabled() override;
  void OnFrame() override;
  BuyRegionStates State() const;

  std::shared_ptr<BuyablePartUpgrade> localSelected;
  OrderPtr _order;
  BuyRegionStates _shownState = BuyRegionStates::None;
  std::vector<Ref<UsePartUpgradeItemPopupItem>> itemList;

  Ref<SceneObject> ClonePanel;
  Template<UsePartUpgradeItemPopupItem> item;
  Ref<ClanHelpButtons> _clanHelp;
  Ref<Text> _emptyText;
  FIELDS_AND(GameScreen::Window, ClonePanel, item, _clanHelp, _emptyText)
};

// The cards that shorten an upgrade under way.
class UsePartSpeedupItemPopup final : public UsePartUpgradeItemPopup {
  std::vector<Def<TokenData>> GetTokenDataList() const override;
};
