/*
 * Builds clan cards and works out how long they last and how strongly they change a tank. The
 * CreateItem overloads pass through each other: the first reads the records, the second caps the
 * buyers and computes the attributes, and the plain one makes the item. The end of the clan
 * store's period cuts both the duration of a new card and the expiry of one that the player holds.
 */
#include "data/clans/social_card_item_data.h"

#include "core/definitions/definition_class.h"
#include "core/server_clock.h"
#include "data/clans/player_clan_data.h"
#include "data/clans/social_goods.h"
#include "data/definition_host.h"

REGISTER_DEFINITION(SocialCardItemData);

namespace {

float ScaleOf(const TankAttributesChange& change, UIAttrType type) {
  switch (type) {
    case UIAttrType::Attack:
      return change.BaseDamage().Scale();
    case UIAttrType::Armor:
      return change.TotalEnergy().Scale();
    case UIAttrType::FireSpeed:
      return change.RoundsPerMinute().Scale();
    case UIAttrType::Movement:
      return change.Force().Scale();
    // A scale of 1 means no change, so AddAttributeValue yields 0 for the other types.
    default:
      return 1;
  }
}

}  // namespace

std::shared_ptr<SocialCardItem> SocialCardItemData::CreateItem() {
  return std::make_shared<SocialCardItem>(this);
}

std::shared_ptr<SocialCardItem> SocialCardItemData::CreateItem(
    const ClanUserCard* cardInfo, const HandlerResponses::Clans::StoreCardInfo* buyerInfo) {
  // Starts without a slot; without buyerInfo the card counts as having no buyers.
  const auto item =
      CreateItem(SocialCardItem::kNoSlot, buyerInfo ? static_cast<int>(buyerInfo->uids.size()) : 0);
  if (!cardInfo) return item;
  item->CardInfo = *cardInfo;
  // Must come before IsActive, which compares the expiry set here with the clock.
  item->InitExpireTime();
  // A card that has expired stays at kNoSlot even if its record still names a slot.
  if (item->IsActive()) item->Slot = cardInfo->slot.value_or(SocialCardItem::kNoSlot);
  return item;
}

std::shared_ptr<SocialCardItem> SocialCardItemData::CreateItem(int slot, int buyer) {
  const auto item = CreateItem();
  item->Slot = slot;
  // With a limit of 10, 14 buyers count as 10.
  item->BuyPeople = std::min(buyer, BuyerLimit());
  item->CalculateAttribute(item->BuyPeople);
  return item;
}

void SocialCardItemData::SetType(std::string_view text) {
  // A temporary card is made just to use its CardType() for reading the text.
  if (const auto type = ClanUserCard{.cardType = std::string(text)}.CardType()) SetType(*type);
}

TimeSpan SocialCardItemData::DurationFromNow() const {
  const PlayerClan* clan = DefinitionHost::Current().Clan();
  if (!clan || !clan->store) return Duration();
  const TimeSpan left = clan->store->expire - ServerClock::Now();
  // A card of 72 hours with 10 hours of the store left gives 10; once the period is over, the full
  // 72 are returned.
  return left > TimeSpan::Zero() ? std::min(Duration(), left) : Duration();
}

std::shared_ptr<const IDiscount> SocialCardItemData::Discount() const {
  return ClanStoreDiscount();
}

bool SocialCardItem::IsUnlock() const { return DefinitionHost::Current().Clan() != nullptr; }

// The comparison is strict, so a card is inactive from the very moment it expires.
bool SocialCardItem::IsActive() const { return CardInfo && _expireTime > ServerClock::Now(); }

void SocialCardItem::InitExpireTime() {
  if (!CardInfo) return;
  const PlayerClan* clan = DefinitionHost::Current().Clan();
  _expireTime =
      clan && clan->store ? std::min(CardInfo->expire, clan->store->expire) : CardInfo->expire;
}

void SocialCardItem::CalculateAttribute(int buyNumber) {
  const TankAttributesChange& one = TankAttributesChange::One;
  // Buyers add up instead of compounding: the step is the distance of the change from One, taken
  // buyNumber times. The number is used as given, without the cap, and BuyPeople stays as it was.
  CurrentAttribute =
      Data()->BaseAttributesChange().Addition(one + (Data()->AttributesChange() - one) * buyNumber);
  Log::Debug("{} with {} buyers: {}", Name(), buyNumber, CurrentAttribute.ToString());
}

float SocialCardItem::BaseAttributeValue(UIAttrType type) const {
  return ScaleOf(Data()->BaseAttributesChange(), type);
}

float SocialCardItem::AddAttributeValue(UIAttrType type) const {
  // A scale of 1.02 with 3 buyers gives (1.02 - 1) * 3 = 0.06.
  return (ScaleOf(Data()->AttributesChange(), type) - 1) * BuyPeople;
}
