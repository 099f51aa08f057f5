/*
 * Writes a card's rarity as a localized word, tinted with the colour that LookOfRarity finds
 * through the reward rules.
 */
#include "commerce/store/powerups/powerup_rarity_label.h"

#include "data/gear/power_up_card_data.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/rewards/items/reward_looks.h"

REGISTER_COMPONENT(PowerupRarityLabel);

void PowerupRarityLabel::SetUp(const PowerUpCardData& data) {
  using enum PowerUpCardData::Rarity;
  const PowerUpCardData::Rarity rarity = data.CardRarity();
  // Whatever is neither Common nor Rare reads as epic, so a further rarity would need its own
  // case.
  const LocalizationKey key = rarity == Common ? "store.common"
                              : rarity == Rare ? "store.rare"
                                               : "store.epic";
  _label->SetText(key.GetLocalized());
  // The colour goes 55% of the way to white: a channel of 0.2 becomes 0.2 + 0.8 * 0.55 = 0.64.
  _label->SetColor(LerpUnclamped(ui::ColorOf(LookOfRarity(data)), Color::White(), 0.55f));
}

ui::Rarity LookOfRarity(const PowerUpCardData& data) {
  return Rewards::RarityOf({const_cast<PowerUpCardData*>(&data), ItemType::Props, 1});
}
