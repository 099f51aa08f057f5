/*
 * Describes an offer built from server data and the item through which it is sold. The data object
 * owns the terms of sale and the presentation, and has to be initialized before its getters mean
 * anything. The item stores nothing of its own here: it forwards each question to the data and
 * fits the answers to the interfaces for date ranges and purchase limits.
 */
#pragma once

#include "core/assets/asset_id.h"
#include "data/packs/buyable_pack_data.h"
#include "engine/math/color.h"
#include "metagame/records/store/special_offer.h"

class RemoteOfferItem;

// A pack that the server defines at run time. Whoever makes one sets its price and contents as
// overrides.
class RemoteOfferData final : public BuyablePackData {
 public:
  using Item = RemoteOfferItem;
  using TemplateId = std::optional<AssetSystem::ObjectTemplateId>;
  // The store card that the game ships with. Any other one comes with a bundle.
  static constexpr char kShippedStoreCard[] = "1bbfbeec41d7c0741bd8842bdb41a1bb";

  // What every offer has.
  struct Sale {
    std::string name;
    ::UniqueId id;
    DateTime start, end;
    int maxUses = 0, totalQuantity = 0, priority = 0;
    bool autoShow = false;
    // Unlike the other terms, this can change after initialization, through `SetViews`.
    int views = 0;
    HandlerResponses::Metagame::Pack pack;
    float bonusValue = 0;
    bool isStreakOffer = false;
  };

  // What one with a button and a popup of its own adds.
  struct Presentation {
    // Assets stay as the server's ids here and become templates only when a getter asks for them.
    HandlerResponses::RemoteOfferAssets assets;
    LocalizationKey title;
    std::string popupDisplayName, buttonDisplayName, buttonIconKey, buttonBgColor;
  };

  // None for an asset that the server left out.
  static TemplateId GetObjectTemplateId(const HandlerResponses::AssetId& asset);

  // Sets the terms of sale first, then the looks, and resolves the button's icon. Call it again if
  // the icon key changes, as the icon is not looked up later.
  void Initialize(Sale sale, Presentation presentation);
  // Leaves the looks untouched, so a new offer set up this way has an empty title, no button
  // colour and no templates.
  void InitializeWithoutPopupInfos(Sale sale);

  std::shared_ptr<BuyablePackItem> CreateItem() override;
  std::shared_ptr<RemoteOfferItem> CreateRemoteOfferItem();

  DateTime Start() const { return _sale.start; }
  DateTime End() const { return _sale.end; }
  int MaxUses() const { return _sale.maxUses; }
  int TotalQuantity() const { return _sale.totalQuantity; }
  int Priority() const { return _sale.priority; }
  bool AutoShow() const { return _sale.autoShow; }
  float BonusValue() const { return _sale.bonusValue; }
  bool IsStreakEventOffer() const { return _sale.isStreakOffer; }
  const HandlerResponses::Metagame::Pack& Pack() const { return _sale.pack; }
  int Views() const { return _sale.views; }
  void SetViews(int views) { _sale.views = views; }
  // Kept apart from the sale, so initializing does not set it. It stays `NONE` until
  // `SetOfferType` is called.
  HandlerResponses::SpecialOfferType OfferType() const { return _offerType; }
  void SetOfferType(HandlerResponses::SpecialOfferType type) { _offerType = type; }

  // An unset key gives an empty string, which `TitleForButton` relies on to choose its fallback.
  std::string Title() const override { return _shown.title ? _shown.title.GetLocalized() : ""; }
  // Falls back to the button's display name when the key is unset, and also when its localized
  // text is empty.
  std::string TitleForButton() const { return Title().empty() ? ButtonDisplayName() : Title(); }
  const std::string& PopupDisplayName() const { return _shown.popupDisplayName; }
  const std::string& ButtonDisplayName() const { return _shown.buttonDisplayName; }
  std::optional<Color> ButtonBgColor() const;
  const Asset<Sprite>& ButtonIcon() const { return _buttonIcon; }
  // These three templates are worked out from the asset ids on each call, so they follow a new
  // presentation without further steps.
  TemplateId ButtonTemplate() const { return GetObjectTemplateId(_shown.assets.button); }
  TemplateId PopUpTemplate() const { return GetObjectTemplateId(_shown.assets.popUp); }
  TemplateId StoreCardTemplate() const { return GetObjectTemplateId(_shown.assets.storeCard); }
  std::vector<AssetSystem::AssetId> AssetsToDownload() const;

 private:
  Sale _sale;
  Presentation _shown;
  Asset<Sprite> _buttonIcon;
  HandlerResponses::SpecialOfferType _offerType = HandlerResponses::SpecialOfferType::NONE;
};

// Sells one remote offer, within its dates and up to its number of uses.
class RemoteOfferItem final : public BuyablePackItem,
                              public IBuyableDateRange,
                              public IBuyableLimit {
 public:
  explicit RemoteOfferItem(const Def<RemoteOfferData>& data) : BuyablePackItem(data) {}

  Def<RemoteOfferData> Data() const { return DataAs<RemoteOfferData>(); }

  // The interface allows for no date, but an offer's start and end are plain values, so both are
  // present even if they were never set.
  std::optional<DateTime> Start() const override { return Data()->Start(); }
  std::optional<DateTime> End() const override { return Data()->End(); }
  ::UniqueId PurchaseId() const override { return UniqueId(); }
  int MaxPurchases() const override { return Data()->MaxUses(); }

  int Views() const { return Data()->Views(); }
  // Writes to the offer's data, not to this item, so another item made from the same data sees the
  // new count and its `Seen` changes too.
  void SetViews(int views) { Data()->SetViews(views); }
  bool Seen() const { return Views() > 0; }

  int TotalQuantity() const { return Data()->TotalQuantity(); }
  int Priority() const { return Data()->Priority(); }
  bool AutoShow() const { return Data()->AutoShow(); }
  float BonusValue() const { return Data()->BonusValue(); }
  // Refers into the data's sale. Initializing the offer again changes what this reference shows,
  // so copy the pack if the old contents are still needed.
  const HandlerResponses::Metagame::Pack& Pack() const { return Data()->Pack(); }
  const std::string& PopupDisplayName() const { return Data()->PopupDisplayName(); }
  const std::string& ButtonDisplayName() const { return Data()->ButtonDisplayName(); }
  RemoteOfferData::TemplateId ButtonTemplate() const { return Data()->ButtonTemplate(); }
  RemoteOfferData::TemplateId PopUpTemplate() const { return Data()->PopUpTemplate(); }
  RemoteOfferData::TemplateId StoreCardTemplate() const { return Data()->StoreCardTemplate(); }
};
