/*
 * Registers the theme definitions and picks texts and sprites for the conjoined offers. Both
 * lookups return references and answer an unknown value with a fallback.
 */
#include "core/definitions/definition_class.h"
#include "data/themes/conjoined_offer_box_tank_ui_data.h"
#include "data/themes/gashapon_window_ui_data.h"
#include "data/themes/pass_port_ui_data.h"

REGISTER_DEFINITION(ConjoinedOfferBoxTankUIData);
REGISTER_DEFINITION(GashaponWindowUIData);
REGISTER_DEFINITION(PassPortUIData);

const LocalizationKey& ConjoinedOfferBoxTankUIData::GetKey(KeyType type) const {
  // Static, because the reference returned must outlive the call.
  static const LocalizationKey kNone;
  // Must keep the order of `KeyType`, whose value is the index.
  const LocalizationKey* keys[] = {&buyChestTipKey, &claimChestTipKey, &describeKey, &doubtKey};
  const auto index = static_cast<size_t>(type);
  return index < std::size(keys) ? *keys[index] : kNone;
}

const Asset<Sprite>& ConjoinedOfferBoxTankUIData::BuyChestSprite(int box) const {
  // Boxes count from 0: 1 gives the second sprite, 2 the third, and 0, 3 or -1 the first.
  return box == 1 ? _buyChestSpriteTwo : box == 2 ? _buyChestSpriteThree : _buyChestSpriteOne;
}
