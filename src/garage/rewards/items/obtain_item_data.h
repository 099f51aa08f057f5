// The collection of rewards that the reveal popup deals to its cards, and the entries that are
// added to it:
//   data.Add(CommonData(ItemType::HardCurrency, 50));
//   data.Add(ObtainAmmoData(ammo, 20));
//   data.Add(pattern);
#pragma once

#include "garage/rewards/items/reward_item_data.h"

class DiscountCouponData;

// One card of the reveal popup.
struct ObtainEntry {
  // In the order in which they are dealt.
  enum class Kind {
    PointCurrency,
    ChampionshipMedal,
    Drone,
    TankShred,
    Token,
    IntegralToken,
    Lottery,
    Coupon,
    CashCoupon,
    Trail,
    Painting,
    UnlimitedEnergy,
    FullEnergy,
    Energy,
    Chest,
    PowerUpCard,
    AmmoGroup,
    Ammo,
    Common,
    SocialCard
  };

  ItemType Type() const { return type; }
  int Num() const { return num; }
  void AddValue(int amount);
  RewardItemData AsItem() const { return {data, type, num}; }

  Kind kind = Kind::Common;
  ItemType type{};
  int num = 1;  // The amount; for a championship medal, its tier.
  Def<IdentifiedDefinition> data;
  std::shared_ptr<SocialCardItem> socialCard;
  bool dealt = false;
};

// An amount that needs no definition.
template <ObtainEntry::Kind kKind>
struct ObtainAmount : ObtainEntry {
  ObtainAmount(ItemType type, int num) : ObtainEntry{kKind, type, num} {}
};
using CommonData = ObtainAmount<ObtainEntry::Kind::Common>;
using TankShredData = ObtainAmount<ObtainEntry::Kind::TankShred>;
using LotteryData = ObtainAmount<ObtainEntry::Kind::Lottery>;
using FuilFull = ObtainAmount<ObtainEntry::Kind::FullEnergy>;
using FuilPoint = ObtainAmount<ObtainEntry::Kind::Energy>;
using PointCurrencyData = ObtainAmount<ObtainEntry::Kind::PointCurrency>;

// These make the entries that have a definition. An empty definition gives an entry that `Add`
// ignores.
ObtainEntry ObtainAmmoData(const Def<AmmoData>& ammo, int num);
ObtainEntry ObtainAmmoGroupData(int num);
ObtainEntry ObtainPowerUpCardData(const Def<PowerUpCardData>& card, int num);
ObtainEntry ObtainChestData(const Def<ChestData>& chest, int num);
ObtainEntry ObtainChampionshipMedalData(const Def<ChampionshipMedalData>& medal, int tier);
ObtainEntry ObtainCashCouponData(const Def<PackCouponData>& coupon);
ObtainEntry ObtainTokenData(const Def<TokenData>& token, int num);
inline constexpr auto ObtainCommanderTokenData = ObtainTokenData;
ObtainEntry ObtainIntegralTokenData(const Def<TokenData>& token, int num);
// The card shows its effect with the number of its buyers in the player's clan.
ObtainEntry ObtainSocialCardData(const Def<SocialCardItemData>& card, int num);

class ObtainItemData {
 public:
  // Dealing does not lower this count.
  int ItemCount() const { return static_cast<int>(_entries.size()); }
  int PendingCount() const;
  // In the order in which they were added.
  const std::vector<ObtainEntry>& Entries() const { return _entries; }

  // Each call adds a card. Amounts of money and groups of ammunition are added to the card that is
  // already waiting, if there is one. Empty definitions are ignored.
  void Add(ObtainEntry entry);
  void Add(const Def<TankCustomsData>& custom);
  void Add(const Def<DronePowerUpData>& drone);
  void Add(const Def<TankTrailData>& trail);
  void Add(const Def<UnlimitedEnergyData>& energy, int num = 1);
  void Add(const Def<DiscountCouponData>& coupon);
  // Adds the amount only if it is above 0.
  template <class Amount = CommonData>
  void AddPositive(ItemType type, int amount) {
    if (amount > 0) Add(Amount(type, amount));
  }
  // Adds all entries of each kind of which `other` still has one to deal.
  void AddRange(const ObtainItemData& other);
  void Clear() { _entries.clear(); }
  // The entries keep their order: only their kind decides when they are dealt.
  void SortItems() {}

  // Takes the first waiting entry of the earliest kind.
  std::optional<ObtainEntry> DealNext();

 private:
  std::vector<ObtainEntry> _entries;
};
