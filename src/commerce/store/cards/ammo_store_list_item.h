#pragma once

#include "commerce/store/cards/store_list_item.h"
#include "ui/kit/progress_track.h"

class SocialLimitItemData;
namespace HandlerResponses::Clans {
struct StoreItemInfo;
}

// The card of an ammunition pack, with the player's stock. The clan's ammunition is bought from the
// clan's store instead, a few times for each member.
class AmmoStoreListItem final : public StoreListItem {
 public:
  using ItemInfo = HandlerResponses::Clans::StoreItemInfo;

  void Setup(std::shared_ptr<PackItem> item, const LocalizationKey& headerKey = {}) override;
  // Opens the popup in which the player chooses how many packs to buy.
  void Buy() override;
  void BuyClanAmmo();
  void GoToClanScreen();

  // Raised when the card has cleared the mark of new ammunition.
  Event<> RefreshNewShellsAction;

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  bool HasDiscount() const override;
  void ShowPrice() override;
  void RefreshItem();
  bool HasRoom() const;
  void ShowNoRoom();

  bool IsClanAmmo() const;
  void SetupForClan();
  void SetupForClanAmmo(const SocialLimitItemData& limitData, const ItemInfo* info);
  Def<SocialLimitItemData> GetStorePackStaticDataForAmmo() const;
  void ClanUpdated();
  void OnClanItemBought() { RefreshItem(); }

  Def<AmmoData> _ammoData;
  Ref<ui::Meter> _storage;
  Ref<Text> _packAmount, _descriptionText, _buyLimitInfo;
  // During the promotion: what is bought, and as much again for free.
  Ref<SceneObject> _ammoBuyOneFreeOneContent;
  Ref<Image> _ammoBuyOneIcon, _ammoFreeOneIcon;
  Ref<Text> _ammoBuyOneText, _ammoFreeOneText;
  Ref<SceneObject> _newShellsObj;
  Ref<Button> _goToClanScrrenButton;
  FIELDS_AND(StoreListItem, _storage, _packAmount, _descriptionText, _buyLimitInfo,
             _ammoBuyOneFreeOneContent, _ammoBuyOneIcon, _ammoFreeOneIcon, _ammoBuyOneText,
             _ammoFreeOneText, _newShellsObj, _goToClanScrrenButton)
};
