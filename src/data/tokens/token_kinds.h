/*
 * Gives each kind of token a class of its own, so that code can tell them apart by type and not by
 * id. Most derive from `TokenKind` with themselves as the argument, which supplies an item class
 * whose `Data` returns that kind. A kind adds only the fields it needs, and those marked
 * `Overridable` have setters that replace the shipped value. None of these tokens passes
 * `IsCurrency`, since that accepts the base class alone.
 */
#pragma once

#include "data/tokens/token_data.h"

// Exchanged for tank shreds.
class TankTokenData final : public TokenKind<TankTokenData> {};

// Adds no data; the type itself is the distinction.
class RaffleTicketsData final : public TokenKind<RaffleTicketsData> {};

// The token of a points war.
class IntegralTokenData final : public TokenKind<IntegralTokenData> {
 public:
  // The one that the shipped content has.
  static constexpr ::UniqueId kWarPoints = "b9b3c3cf-335f-8839-b0b9-1ea30edf1b40"_id;

  // Always the same one.
  std::shared_ptr<TokenItem> CreateItem() override {
    // The first call creates the item and stores it, and later calls return the same pointer, so
    // all holders see one item.
    return _item ? _item : _item = TokenKind::CreateItem();
  }
  const LocalizationKey& ActivityKey() const { return _activityKey; }
  // The activity's text is put into the description.
  std::string GetDescription() const { return DescriptionKey().GetLocalized(_activityKey); }

 private:
  LocalizationKey _activityKey;
  // Made at run time, hence not among the `FIELDS`.
  std::shared_ptr<TokenItem> _item;
  FIELDS_AND(TokenData, _activityKey)
};

// The cards that act on a part upgrade: `PartUpgradeItemManager::UsePartItemType`.
enum class UsePartItemType {
  // The numbers are explicit and have gaps, so do not use them as positions.
  Null = 0,
  PartUpgradeDiscount50Card = 10,
  PartFinishUpgradeCard = 50,
  PartReduceWaitTime6hCard = 100,
  PartReduceWaitTime3hCard = 150
};
// Must span the smallest and largest value above; a card numbered over 150 needs a wider range.
template <>
inline constexpr engine::EnumRange engine::kEnumRange<UsePartItemType>{0, 150};

class PartUpgradeDiscountCard final : public TokenKind<PartUpgradeDiscountCard> {
 public:
  ::UsePartItemType UsePartItemType() const { return _usePartItemType; }
  // The share that it takes off.
  float Discount() const { return _discount; }
  void SetDiscount(float discount) { _discount.Override(discount); }
  // The description, with the figure in it.
  std::string DiscountPercentage() const {
    // The share becomes a percentage: 0.5 is shown as 50 with a percent sign.
    return DescriptionKey().GetLocalized(Format("{0}%", Discount() * 100));
  }

  void Check(ContentCheck& check) const override;

 private:
  Overridable<float> _discount;
  ::UsePartItemType _usePartItemType{};
  FIELDS_AND(TokenData, _discount, _usePartItemType)
};

// A card that takes time off an upgrade in delivery.
template <class Kind>
class PartTimeCard : public TokenKind<Kind> {
 public:
  ::UsePartItemType UsePartItemType() const { return _usePartItemType; }
  // The time taken off, in seconds.
  int Sconeds() const { return _sconeds; }
  void SetSconeds(int seconds) { _sconeds.Override(seconds); }

 private:
  Overridable<int> _sconeds;
  ::UsePartItemType _usePartItemType{};
  FIELDS_AND(TokenData, _sconeds, _usePartItemType)
};

class PartReduceWaitTimeCard final : public PartTimeCard<PartReduceWaitTimeCard> {
 public:
  // Whole hours, rounded down: 21600 seconds give 6, and 5400 give 1.
  int ReduceHours() const { return Sconeds() / 3600; }
};

// Has the same fields as the card above but is a separate type, so a search for one does not find
// the other.
class PartFinishUpgradeCard final : public PartTimeCard<PartFinishUpgradeCard> {};

// Lends a commander for a time.
class ExperienceCard final : public TokenKind<ExperienceCard> {
 public:
  // The title is a pattern that takes the commander's name.
  std::string Title() const override { return KeyTitle().GetLocalized(CommanderName()); }
  std::string CommanderName() const { return _commanderName.GetLocalized(); }

  ::UniqueId RoleId() const { return _roleId; }
  // This and the setters below change the loan itself; the name in the title is a separate field
  // and does not follow a new role.
  void SetRoleId(::UniqueId id) { _roleId.Override(id); }
  int Star() const { return _star; }
  void SetStar(int star) { _star.Override(star); }
  int Level() const { return _level; }
  void SetLevel(int level) { _level.Override(level); }
  int DurationHours() const { return _durationHours; }
  void SetDurationHours(int hours) { _durationHours.Override(hours); }

 private:
  LocalizationKey _commanderName;
  Overridable<::UniqueId> _roleId;
  Overridable<int> _star, _level, _durationHours;
  FIELDS_AND(TokenData, _commanderName, _roleId, _star, _level, _durationHours)
};

// Two independent classifications: this one only separates exclusive from common, while
// `FragmentType` also says whose fragment it is.
enum class CommanderFragmentType { Exclusive, Common };
enum class FragmentType {
  Null,
  CommanderSoyalaFragment,
  CommanderAaronFragment,
  CommanderAleahFragment,
  CommanderDragonLuFragment,
  CommanderCommonFragment
};

// What commanders and their stars are paid in.
class CommanderFragmentData final : public TokenKind<CommanderFragmentData> {
 public:
  // Returns the concrete item type, where `CreateItem` returns the base. Each call makes a new
  // item.
  std::shared_ptr<Item> CreateFragmentItem() { return std::make_shared<Item>(this); }
  // With the commander's name in it, unless it is a common fragment.
  std::string Title() const override;
  std::string CommanderName() const { return _commanderName.GetLocalized(); }
  // `Title` does not look at this field; it decides by `RoleFragmentType`.
  CommanderFragmentType FragmentType() const { return _fragmentType; }
  ::FragmentType RoleFragmentType() const { return _roleFragmentType; }

 private:
  LocalizationKey _commanderName;
  CommanderFragmentType _fragmentType{};
  ::FragmentType _roleFragmentType{};
  FIELDS_AND(TokenData, _commanderName, _fragmentType, _roleFragmentType)
};

class CommanderMedalData final : public TokenKind<CommanderMedalData> {
 public:
  // As with fragments, a new item of the concrete type.
  std::shared_ptr<Item> CreateMedalItem() { return std::make_shared<Item>(this); }
};

// A place where tank tokens can be had.
class TankTokenChannelData final : public DefinitionAsset, public ITitled, public IDescripted {
 public:
  // `Store` is 0 and thus the value of a channel that sets none. The class is no token itself: it
  // has no item and is never held in the inventory.
  enum class Channel { Store, AccRecharge, Mission, Passport, Championship, Gashapon, TeamWar };

  Channel GetChannel() const { return _channel; }
  const Asset<Sprite>& Icon() const { return _sprite; }
  std::string Title() const override { return TextOrEmpty(_titleKey); }
  std::string Description() const override { return TextOrEmpty(_descriptionKey); }
  std::string Tips() const { return TextOrEmpty(_tipKey); }

 private:
  Channel _channel{};
  Asset<Sprite> _sprite;
  LocalizationKey _titleKey, _descriptionKey, _tipKey;
  FIELDS(_channel, _sprite, _titleKey, _descriptionKey, _tipKey)
};
