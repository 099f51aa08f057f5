/*
 * Gathers what the garage displays about a tank from its data, its item and the player's profile.
 * IsObtainable is the shared test of rank and medals, on which Standing builds.
 */
#include "garage/tank_list/tank_facts.h"

#include "app/session.h"
#include "core/text/amount_texts.h"
#include "data/tanks/tank_item.h"
#include "data/tanks/ui_attributes.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"

namespace {

// Tier 7 doesn't count as high; tier 8 does, unless the tank is premium.
constexpr int kFirstHighTier = 8;

}  // namespace

bool IsObtainable(const TankData& tank) {
  const User::LocalProfile& profile = App::UserProfile();
  return profile.IsRankUnlocked(&tank) && profile.HasMedalRequirements(tank.MedalsRequirements());
}

TankStanding Standing(const Def<TankData>& tank) {
  if (App::UserProfile().HasTank(tank)) return TankStanding::Owned;
  // Ownership has been ruled out above. A special acquisition tank is never buyable here, even
  // when rank and medals suffice.
  return IsObtainable(*tank) && !tank->SpecialAcquisitionTank() ? TankStanding::Buyable
                                                                : TankStanding::NotObtained;
}

// The tank must not be null, as it is read at once. The tier is written in Roman numerals, so 8
// appears as VIII.
TankFacts DescribeTank(const std::shared_ptr<TankItem>& tank) {
  const TankData& data = *tank->Data();
  const LocalizationKey tier = "tankList.tier";
  return {.title = tank->Title(),
          .tier = tier.GetLocalized(Utils::IntToRoman(tank->Tier())),
          .type = data.TypeDescription(),
          .power = CurrentTankPower(*tank),
          .picture = tank->GarageTumbnail(),
          .typeIcon = TankTypeIcon(data),
          .tierColor = data.TierColor(),
          .topColor = data.TopColor(),
          .bgColor = data.BgColor(),
          .isPremium = data.RequiresPremium(),
          .isHighTier = tank->Tier() >= kFirstHighTier && !data.RequiresPremium()};
}

std::shared_ptr<TankItem> FirstOrCreate(const Def<TankData>& tank) {
  // An owned tank comes with the player's own state. A fresh item is only returned; this function
  // doesn't put it into the inventory.
  auto owned = App::UserProfile().Inventory().Find<TankItem>(tank->UniqueId());
  return owned ? owned : tank->CreateItem();
}

int CurrentTankPower(const TankItem& tank) {
  return UIAttributes::CurrentTankPower(tank.Mass(), tank);
}

Asset<Sprite> TankTypeIcon(const TankData& tank) {
  constexpr std::pair<std::string_view, std::string_view> kIcons[] = {
      {"tank.role.Light", "ui/icons/speed"},
      {"tank.role.Medium", "ui/icons/swords"},
      {"tank.role.Heavy", "ui/icons/shield"},
      {"tank.role.Hunter", "ui/icons/target"}};
  for (const auto& [role, icon] : kIcons) {
    // Compares the key's name and not the translated text, so the icon doesn't depend on the
    // language.
    if (tank.TypeDescriptionKey().Name() == role) return Asset<Sprite>(std::string(icon));
  }
  return {};
}
