#pragma once

#include "commerce/store/cards/chest_facts.h"
#include "commerce/store/cards/store_list_item.h"

// The card of a chest pack. Its price opens the popup in which the player chooses how many to buy.
class ChestStoreListItem final : public StoreListItem {
 public:
  static constexpr int kMostChests = 10;

  void Setup(std::shared_ptr<PackItem> item, const LocalizationKey& headerKey = {}) override;
  // Buys 1 to 10 of a chest pack and opens them. It needs no card, since a list reuses its cards.
  static void BuyChests(std::shared_ptr<PackItem> pack, int count);
  // Buys as many as `SetBuyNumber` has said since the last set-up or purchase.
  void Buy() override { BuyChests(_item, std::exchange(_buyNumber, 1)); }
  void SetBuyNumber(int number) { _buyNumber = std::clamp(number, 1, kMostChests); }

  void OpenChestPopup();
  void ActiveChestPop();
  void ShowNewTip();

 private:
  void Wire(Wiring& w) override;
  void OnDisabled() override;
  void OnPriceTapped() override { OpenChestPopup(); }
  bool HasDiscount() const override;
  bool IsNewPack() const;

  Def<ChestData> _chestData;
  int _buyNumber = 1;
  bool isAlreadyShow = false;

  Ref<ChestFacts> _contents;
  Ref<SceneObject> _newTip;
  FIELDS_AND(StoreListItem, _contents, _newTip)
};
