/*
 * Defines a clan card and the item that stands for one such card. The definition holds the price,
 * the duration, the buyer limit and two sets of attribute changes; the item adds the slot, the
 * number of buyers and the expiry. An item's attributes are a computed copy, so after a change to
 * the definition they stay as they were until CalculateAttribute runs again.
 */
#pragma once

#include "data/item.h"
#include "data/overridable.h"
#include "data/tanks/tank_attributes.h"
#include "data/tanks/ui_attributes.h"
#include "engine/storage/object_template.h"
#include "metagame/records/clans/clan_store.h"
#include "platform/localization/localization_key.h"

namespace engine {
// Only Asset handles to it are used here, so the full type is not needed.
class Material;
}
class SocialCardItem;

// A clan card: it changes a tank's attributes for a time, the more the more members have bought it.
class SocialCardItemData final : public IdentifiedDefinition,
                                 public ITitled,
                                 public IThumbnail,
                                 public IOverridable {
 public:
  using Item = SocialCardItem;
  using ClanItemType = HandlerResponses::ClanItemType;
  using ClanUserCard = HandlerResponses::Clans::ClanUserCard;

  // Gives an item with the base attributes and without slot, buyers or card info, so it is not
  // active.
  std::shared_ptr<SocialCardItem> CreateItem();
  // Either may be null.
  std::shared_ptr<SocialCardItem> CreateItem(
      const ClanUserCard* cardInfo, const HandlerResponses::Clans::StoreCardInfo* buyerInfo);
  // The number of buyers is cut to BuyerLimit, but the slot is taken as it is.
  std::shared_ptr<SocialCardItem> CreateItem(int slot, int buyer);

  std::string Title() const override { return _title.GetLocalized(); }
  Asset<Sprite> Thumbnail() const override { return _thumbnail; }
  const Asset<ObjectTemplate>& Template() const { return _template; }
  const Asset<Material>& OtherMaterial() const { return _otherMaterial; }

  ClanItemType Type() const { return _type; }
  void SetType(ClanItemType value) { _type.Override(value); }
  // "flag" or "decorate"; any other text changes nothing.
  void SetType(std::string_view text);
  // Applied when an item is made with its buyers; a later change does not reach the BuyPeople of
  // existing items.
  int BuyerLimit() const { return _buyerLimit; }
  void SetBuyerLimit(int value) { _buyerLimit.Override(value); }
  TimeSpan Duration() const { return _duration; }
  // How long a card that is bought now will last: until the end of the store's period at the
  // latest.
  TimeSpan DurationFromNow() const;
  void SetDuration(TimeSpan value) { _duration.Override(value); }
  // The changes without any buyer, and what each buyer adds.
  const TankAttributesChange& BaseAttributesChange() const { return _baseAttributesChange; }
  void SetBaseAttributesChange(TankAttributesChange value) {
    _baseAttributesChange.Override(std::move(value));
  }
  const TankAttributesChange& AttributesChange() const { return _attributesChange; }
  void SetAttributesChange(TankAttributesChange value) {
    _attributesChange.Override(std::move(value));
  }

  int Price() const { return _price; }
  void SetPrice(int value) { _price.Override(value); }
  // Worked out anew on each call, as it depends on the current clan and its store's score. Null
  // without a clan or without the clan rules.
  std::shared_ptr<const IDiscount> Discount() const;
  // The price goes in undiscounted, with the discount beside it.
  CurrencyValue HardCurrency() const { return CurrencyValue(Price(), Discount()); }

 private:
  LocalizationKey _title;
  Asset<Sprite> _thumbnail, _icon;
  Asset<ObjectTemplate> _template;
  Asset<Material> _otherMaterial;
  Overridable<ClanItemType> _type;
  Overridable<int> _buyerLimit;
  Overridable<TimeSpan> _duration;
  Overridable<TankAttributesChange> _baseAttributesChange, _attributesChange;
  Overridable<int> _price;
  FIELDS_AND(IdentifiedDefinition, _title, _thumbnail, _icon, _template, _otherMaterial, _type,
             _buyerLimit, _duration, _baseAttributesChange, _attributesChange, _price)
};

class SocialCardItem final : public DataItem, public IExpirable {
 public:
  static constexpr int kNoSlot = -1;

  // The handle must not be null, since the base changes are read through it at once. It is not
  // moved into DataItem because the second initialiser still needs it.
  explicit SocialCardItem(const Def<SocialCardItemData>& data)
      : DataItem(data), CurrentAttribute(data->BaseAttributesChange()) {}

  Def<SocialCardItemData> Data() const { return DataAs<SocialCardItemData>(); }
  const Asset<Material>& OtherMaterial() const { return Data()->OtherMaterial(); }

  // Being in a clan is enough; which card it is does not matter.
  bool IsUnlock() const;
  bool IsActive() const;
  // Ownership ends when the card expires, and a card without CardInfo is never owned.
  bool IsOwner() const { return IsActive(); }

  DateTime ExpireTime() const override { return _expireTime; }
  // Stores the time as given, without the cut at the store's end that InitExpireTime makes.
  void SetExpireTime(DateTime time) override { _expireTime = time; }
  // The full length from the definition; the definition's DurationFromNow gives the one cut by the
  // store's period.
  TimeSpan Duration() const override { return Data()->Duration(); }
  // A card ends with the store's period at the latest.
  void InitExpireTime();

  // Changes only CurrentAttribute. BuyPeople has to be set to the same number for
  // AddAttributeValue to agree with it.
  void CalculateAttribute(int buyNumber);
  // Gives a scale, where 1 is no change, while AddAttributeValue gives the amount that the buyers
  // add to it.
  float BaseAttributeValue(UIAttrType type) const;
  float AddAttributeValue(UIAttrType type) const;

  TankAttributesChange CurrentAttribute;
  // CreateItem fills this only from a ClanUserCard. While it is empty, IsActive is false whatever
  // the expiry says.
  std::optional<SocialCardItemData::ClanUserCard> CardInfo;
  int Slot = kNoSlot, BuyPeople = 0;

 private:
  // Means nothing until InitExpireTime or SetExpireTime has run.
  DateTime _expireTime;
};
