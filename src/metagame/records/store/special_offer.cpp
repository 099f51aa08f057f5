#include "metagame/records/store/special_offer.h"

namespace HandlerResponses {

const LocalizationKey& OfferInterstitial::TitleKey() const {
  if (!_titleKey) _titleKey = LocalizationKey::Create("SpecialOfferTitleKey", title);
  return _titleKey;
}

const LocalizationKey& OfferInterstitial::DescriptionKey() const {
  if (!_descriptionKey)
    _descriptionKey = LocalizationKey::Create("SpecialOfferDescriptionKey", description);
  return _descriptionKey;
}

SpecialOfferType SpecialRemoteOffer::Type() const {
  using enum SpecialOfferType;
  static constexpr std::pair<std::string_view, SpecialOfferType> kTypes[] = {
      {"upgrade", UPGRADE},
      {"xspeed", UPGRADECLAIM},
      {"vipPack", VIPPACK},
      {"tank", TANK},
      {"recharge", RECHARGE},
      {"specialOffer", SPECIALOFFER},
      {"tankOffer", TANKOFFER},
      {"offerGift", OFFERGIFT},
      {"offerGiftTank", OFFERGIFTTANK},
      {"storeHard", STOREHARD},
      {"storeSoft", STORESOFT},
      {"storeAmmo", STOREAMMO},
      {"storeChest", STORECHEST},
      {"storeTankShred", STORETANKSHRED}};
  for (const auto& [text, value] : kTypes) {
    if (text == type) return value;
  }
  return NONE;
}

std::string SpecialRemoteOffer::Title() const {
  return title.empty() ? ""
                       : LocalizationKey::Create("CumulaticeRechargeTank", title).GetLocalized();
}

bool SpecialRemoteOffer::GetDyData() const {
  return Type() != OfferType::VIPPACK || (dyData && dyData->vipPack && dyData->vipPack->reach);
}

}  // namespace HandlerResponses
