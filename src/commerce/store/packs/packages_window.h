#pragma once

#include "commerce/store/packs/pack_list_item.h"
#include "commerce/store/window/store_item.h"
#include "ui/window.h"

// Lists bundles and offer packs. An offer leaves the list when it expires or has been bought.
class PackagesWindow final : public GameScreen::Window {
 public:
  using Packs = std::vector<std::shared_ptr<PackItem>>;

  // The offer packs that the player could buy and has not seen.
  static std::vector<Def<PackItemData>> CheckNewOffer();

  // Builds the list, unless it has been built.
  void Setup(const Packs& packs);
  void Refresh(const Packs& packs);
  int Count() const { return static_cast<int>(_instantiatedItems.size()); }
  // Marks the listed offers as seen.
  void SetAsShown();

 private:
  void OnEnabled() override;
  StoreListItem& AddCard(const std::shared_ptr<PackItem>& pack);
  void RemoveFromList(UniqueId id);
  void CheckLastExpired();

  bool _setUp = false;
  std::vector<Ref<StoreListItem>> _instantiatedItems;
  Template<BundleListItem> _listItem;
  Template<PackListItem> _offerListItem;
  Ref<SceneObject> _content, _emptyText;
  Ref<PackListItem> _lastExpired;
  FIELDS_AND(GameScreen::Window, _listItem, _offerListItem, _content, _emptyText, _lastExpired)
};

// The store's row that opens that window with the bundles.
class BundlesListItem final : public StoreItem {
  void Wire(Wiring& w) override;
};
