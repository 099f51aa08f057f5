// What a card of the reveal popup shows for each kind of entry.
#include "app/session.h"
#include "core/text/amount_texts.h"
#include "data/customs/tank_customs_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/gear/unlimited_energy_data.h"
#include "data/packs/coupon_data.h"
#include "data/tokens/token_kinds.h"
#include "garage/rewards/items/reward_looks.h"
#include "garage/rewards/reveal/obtain_card_reward_item.h"
#include "profile/local_profile.h"
#include "ui/texts/effect_texts.h"

namespace {

// A type without a case of its own, such as hard currency, gets the golden back. For power-up
// cards, `AddCardRarity` replaces this choice afterwards.
RewarderType BackOfKind(ItemType type) {
  using enum ItemType;
  switch (type) {
    case SoftCurrency:
    case Technology_Public:
    case Ammo:
    case Fuel_Full:
      return RewarderType::Silver;
    case Integral:
    case Technology_Private:
    case Fuel_Point:
    case VipPoint:
      return RewarderType::Copper;
    default:
      return RewarderType::Golden;
  }
}

// Overwrites the back that `FaceOf` took from the item type, since a power-up card is classed by
// its own rarity. Any rarity other than `Common` and `Rare` gives gold.
void AddCardRarity(ObtainCardRewardItem::Face& face, const PowerUpCardData& card) {
  using Rarity = PowerUpCardData::Rarity;
  face.tier = Utils::IntToRoman(card.Tier());
  face.rarity = Rewards::RarityNameOf(card);
  face.back = card.CardRarity() == Rarity::Common ? RewarderType::Copper
              : card.CardRarity() == Rarity::Rare ? RewarderType::Silver
                                                  : RewarderType::Golden;
}

}  // namespace

// Fills the face with defaults from the entry's type, number and data, and then lets the switch on
// the kind replace what does not suit. A label left empty here is hidden by `DisplayLabel`.
ObtainCardRewardItem::Face ObtainCardRewardItem::FaceOf(const ObtainEntry& entry) {
  using Kind = ObtainEntry::Kind;
  Face face{.picture = Rewards::PictureOf(entry.AsItem()),
            .title = Rewards::TitleOf(entry.AsItem()),
            .amount = "x" + Utils::MinifyLong(entry.num),
            .isForVip = Rewards::IsForVip(entry.data),
            .back = BackOfKind(entry.type)};
  const std::string label = RewardItemBaseUtil::RecordOf(entry.type).Key().GetLocalized();
  const auto gear = entry.data.As<TimedGearData>();
  // Stays empty for an entry without `TimedGearData`. A painting or drone then shows no amount at
  // all, because this text replaces its count.
  const std::string hours = gear ? Rewards::HoursText(Rewards::WholeHoursOf(*gear)) : "";
  switch (entry.kind) {
    case Kind::ChampionshipMedal:
      // For a medal the number is its tier and goes into the title, so it must not appear as a
      // count as well.
      face.title = LocalizationKey("prize.medal.ofTier").GetLocalized(entry.num);
      face.amount.clear();
      break;
    case Kind::Painting:
      face.effect = Utils::CustomsEffectText(*entry.data.As<TankCustomsData>());
      // A painting's amount is its duration too, so it shares the drone's step.
      [[fallthrough]];
    case Kind::Drone:
      face.amount = hours;
      break;
    case Kind::Trail:
      face.title += Format(" <color=#F5BF41>({0})</color>", hours);
      face.amount.clear();
      break;
    case Kind::Token:
      if (const auto card = entry.data.As<PartReduceWaitTimeCard>())
        face.title += Format(" ({0})", Rewards::HoursText(card->ReduceHours()));
      [[fallthrough]];
    case Kind::Chest:
      face.amount = Format("x{0:N0}", entry.num);
      break;
    case Kind::IntegralToken:
      face.title = label;
      face.amount = Format("x{0:N0}", entry.num);
      break;
    case Kind::CashCoupon:
      // A cash coupon differs from a plain one just in having no amount. Both take their title
      // from the next case.
      face.amount.clear();
      [[fallthrough]];
    case Kind::Coupon:
      face.title = Format("{0} {1}", entry.data.As<DiscountCouponData>()->Discount(), label);
      break;
    case Kind::UnlimitedEnergy: {
      const TimeSpan duration = entry.data.As<UnlimitedEnergyData>()->Duration();
      // Takes the whole span in hours, so a duration of one and a half days passes 36 to
      // `HoursText`.
      face.title = Format("{0} ({1})", label, Rewards::HoursText(duration.TotalHours()));
      break;
    }
    case Kind::FullEnergy:
      face.amount = "x1";
      break;
    case Kind::Energy:
      // Whatever no longer fits into the bar waits in the mailbox.
      if (App::UserProfile().IsEnergyFull())
        face.effect = LocalizationKey("prize.energyFull").GetLocalized();
      break;
    case Kind::PowerUpCard:
      AddCardRarity(face, *entry.data.As<PowerUpCardData>());
      break;
    case Kind::SocialCard:
      face.effect = Utils::ClanCardEffectText(*entry.socialCard);
      face.amount.clear();
      break;
    default:
      break;
  }
  return face;
}
