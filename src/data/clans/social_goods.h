// What the clan store sells beside cards.
#pragma once

#include "data/identified_definition.h"
#include "data/overridable.h"
#include "data/store/currency.h"
#include "metagame/records/common/local_annex.h"
#include "platform/localization/localization_key.h"

// Only named here, since Def<PackItemData> is just held and handed on; code that looks into the
// pack needs its full definition.
class PackItemData;

enum class ClanPackType { COMMOM = 100, ASSISTANCE = 200 };
// The range has to span both values, 100 and 200, so a value added outside it needs these bounds
// moved as well.
template <>
inline constexpr engine::EnumRange engine::kEnumRange<ClanPackType>{100, 200};

// The discount for the score of the player's clan store; null without a clan.
std::shared_ptr<const IDiscount> ClanStoreDiscount();

// Something that each member may buy a few times.
class SocialLimitItemData final : public IdentifiedDefinition, public IOverridable {
 public:
  const LocalAnnex& Reward() const { return _reward; }
  // Takes an optional, unlike the number setters, so a caller can pass no reward at all as well as
  // a reward without content.
  void SetReward(std::optional<LocalAnnex> value) { _reward.Override(std::move(value)); }
  int Price() const { return _price; }
  void SetPrice(int value) { _price.Override(value); }
  int BuyLimit() const { return _buyLimit; }
  void SetBuyLimit(int value) { _buyLimit.Override(value); }
  int TankTierPriceMultiplier() const { return _tankTierPriceMultiplier; }
  void SetTankTierPriceMultiplier(int value) { _tankTierPriceMultiplier.Override(value); }
  // Nothing is stored for this: each call asks ClanStoreDiscount, so the result follows the score
  // of the clan's store. Callers have to expect null, as a player without a clan gets no discount.
  std::shared_ptr<const IDiscount> Discount() const { return ClanStoreDiscount(); }
  CurrencyValue HardCurrency() const;

 private:
  Overridable<LocalAnnex> _reward;
  Overridable<int> _price, _buyLimit, _tankTierPriceMultiplier;
  // Names the base first and then the fields of this class. A new field has to be added here too,
  // or it stays out of the field mapping.
  FIELDS_AND(IdentifiedDefinition, _reward, _price, _buyLimit, _tankTierPriceMultiplier)
};

// A gift that its buyer shares with the clan.
class SocialMemberItemData final : public IdentifiedDefinition, public IOverridable {
 public:
  // Inside the class this method hides the enum of the same name, so the type needs its leading ::
  // here and at the field. There is no setter, so the pack type cannot be overridden as the limits
  // can.
  const ::ClanPackType& ClanPackType() const { return _clanPackType; }
  const LocalAnnex& Reward() const { return _reward; }
  void SetReward(std::optional<LocalAnnex> value) { _reward.Override(std::move(value)); }
  int ClaimLimit() const { return _claimLimit; }
  void SetClaimLimit(int value) { _claimLimit.Override(value); }
  int ContributionLimit() const { return _contributionLimit; }
  void SetContributionLimit(int value) { _contributionLimit.Override(value); }
  TimeSpan Duration() const { return _duration; }
  void SetDuration(TimeSpan value) { _duration.Override(value); }

 private:
  ::ClanPackType _clanPackType = ::ClanPackType::COMMOM;
  Overridable<LocalAnnex> _reward;
  Overridable<int> _claimLimit, _contributionLimit;
  Overridable<TimeSpan> _duration;
  FIELDS_AND(IdentifiedDefinition, _clanPackType, _reward, _claimLimit, _contributionLimit,
             _duration)
};

// A store pack that also brings the clan a gift, and the clan's store some score.
class SocialPackItemData final : public IdentifiedDefinition,
                                 public ITitled,
                                 public IThumbnail,
                                 public IOverridable {
 public:
  // The key is looked up at each call and the text is returned by value, so callers should not
  // keep it across a change of language.
  std::string Title() const override { return _title.GetLocalized(); }
  std::string Banner() const { return _banner.GetLocalized(); }
  std::string BuyItemName() const { return _buyItemNameKey.GetLocalized(); }
  std::string SharePackTitle() const { return _sharePackTitleKey.GetLocalized(); }
  Asset<Sprite> Thumbnail() const override { return _thumbnail; }
  const Asset<Sprite>& RewardChestIcon() const { return _rewardChestIcon; }

  const ::ClanPackType& ClanPackType() const { return _clanPackType; }
  int ResetNum() const { return resetNum; }
  int Score() const { return _score; }
  void SetScore(int value) { _score.Override(value); }
  const Def<PackItemData>& BuyPack() const { return _buyPack; }
  // The pack and the member gift are set separately, so code that swaps one has to see to it that
  // the other still fits.
  void SetBuyPack(Def<PackItemData> value) { _buyPack.Override(std::move(value)); }
  const Def<SocialMemberItemData>& MemberPack() const { return _memberPack; }
  void SetMemberPack(Def<SocialMemberItemData> value) { _memberPack.Override(std::move(value)); }

 private:
  LocalizationKey _title, _banner, _buyItemNameKey, _sharePackTitleKey;
  Asset<Sprite> _thumbnail, _rewardChestIcon;
  ::ClanPackType _clanPackType = ::ClanPackType::COMMOM;
  // Mapped under this name, without the underscore of its neighbours; renaming it would change the
  // name that stored definitions are read by.
  int resetNum = 0;
  Overridable<int> _score;
  // Both references use the UnlessEmpty wrapper while the score uses the plain one, so an empty
  // reference and a score of 0 go through different override rules.
  OverridableUnlessEmpty<Def<PackItemData>> _buyPack;
  OverridableUnlessEmpty<Def<SocialMemberItemData>> _memberPack;
  FIELDS_AND(IdentifiedDefinition, _title, _banner, _buyItemNameKey, _sharePackTitleKey, _thumbnail,
             _rewardChestIcon, _clanPackType, resetNum, _score, _buyPack, _memberPack)
};
