/*
 * Finds shared texts by a type, level, attribute or region. Each lookup has its own answer for an
 * unknown value: an empty key, the first entry, an empty text, or the id itself.
 */
#include "ui/texts/localized_texts_common.h"

#include "data/tanks/ui_attributes.h"
#include "engine/world/world.h"

LocalizationKey ClanLogLocalizationKeys::Get(std::string_view type) const {
  const LocalizationKey key = fmt::format("clanLog.{}", type);
  // A key without translations is swapped for an empty one, so the caller can tell that there is
  // no text.
  return key.Translations().empty() ? LocalizationKey() : key;
}

std::string ClanMembershispsLocalizationKeys::Get(int membershipLevel) const {
  const auto found = std::ranges::find(membership, membershipLevel, &ClanMembershipKey::level);
  // The list must not be empty, because front() is the fallback: with the initial entries, level 9
  // reads as "clanLevel.recruit".
  return (found != membership.end() ? *found : membership.front()).key.GetLocalized();
}

AttrLocalizationKeys::AttrLocalizationKeys(const std::string& prefix)
    : attack(prefix + ".attack"),
      firespeed(prefix + ".firespeed"),
      armor(prefix + ".armor"),
      movement(prefix + ".movement") {}

std::string AttrLocalizationKeys::Get(UIAttrType attrType) const {
  switch (attrType) {
    case UIAttrType::Armor:
      return armor.GetLocalized();
    case UIAttrType::Attack:
      return attack.GetLocalized();
    case UIAttrType::FireSpeed:
      return firespeed.GetLocalized();
    case UIAttrType::Movement:
      return movement.GetLocalized();
    // Takes in UIAttrType::no, the kind that a default EffectValue has.
    default:
      return {};
  }
}

LocalizedTextsCommon& LocalizedTextsCommon::Instance() { return Service<LocalizedTextsCommon>(); }

std::string LocalizedTextsCommon::RegionName(std::string_view region) const {
  const auto found = std::ranges::find(Regions, region, &RegionLocalizationKey::region);
  return found != Regions.end() ? found->key.GetLocalized() : std::string(region);
}
