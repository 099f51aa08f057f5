#pragma once

#include "data/item.h"
#include "data/overridable.h"

// Something that the inventory only counts: tickets, cards for upgrades, commanders and their
// fragments.
class TokenData : public IdentifiedDefinition,
                  public ITitled,
                  public IDescripted,
                  public IOverridable {
 public:
  using Item = TokenItem;

  virtual std::shared_ptr<TokenItem> CreateItem();
  // The item in the player's inventory, or a new one if he has none.
  std::shared_ptr<TokenItem> GetItem();

  const LocalizationKey& KeyTitle() const { return _title; }
  std::string Title() const override { return _title.GetLocalized(); }
  const LocalizationKey& DescriptionKey() const { return _description; }
  std::string Description() const override { return _description.GetLocalized(); }
  const Asset<Sprite>& Thumbnail() const { return _thumbnail; }

  // What the token can be exchanged for, such as "tankShredCurrency", and how many tokens one of
  // that costs.
  const std::string& ConversionType() const { return _conversionType; }
  void SetConversionType(std::string type) { _conversionType.Override(std::move(type)); }
  int ConversionRates() const { return _conversionRates; }
  void SetConversionRates(int rate) { _conversionRates.Override(rate); }
  // When the holdings are reset; unset when the text is no date.
  const std::string& ResetTimestr() const { return _resetTime; }
  void SetResetTimestr(std::string date) { _resetTime.Override(std::move(date)); }
  DateTime ResetTime() const;
  // The features respect this limit; the inventory itself accepts any amount.
  int Limit() const { return _limit; }
  void SetLimit(int limit) { _limit.Override(limit); }

  void Check(ContentCheck& check) const override;

 private:
  LocalizationKey _title, _description;
  Asset<Sprite> _thumbnail;
  OverridableUnlessEmpty<std::string> _conversionType, _resetTime;
  Overridable<int> _conversionRates = 1, _limit;
  FIELDS_AND(IdentifiedDefinition, _title, _description, _thumbnail, _conversionType, _resetTime,
             _conversionRates, _limit)
};

class TokenItem : public InventoryItem, public ITitled {
 public:
  explicit TokenItem(Def<TokenData> data) : InventoryItem(data) {}

  Def<TokenData> Data() const { return DataAs<TokenData>(); }
  int Limit() const override { return kUnlimited; }
  std::string Title() const override { return Data()->Title(); }
  std::string Description() const { return Data()->Description(); }
};

template <class Kind>
class TokenItemOf final : public TokenItem {
 public:
  using TokenItem::TokenItem;
  Def<Kind> Data() const { return DataAs<Kind>(); }
};

// The base of a kind of token whose items differ only in their class.
template <class Kind>
class TokenKind : public TokenData {
 public:
  using Item = TokenItemOf<Kind>;

  std::shared_ptr<TokenItem> CreateItem() override { return std::make_shared<Item>(this); }
};
