/*
 * Fills the card of a power-up reward and starts the background effect that cards can have. SetUp
 * writes the picture, number and title, passes on to ShowRarity if the common rarity has a name,
 * and ends with the colours of the card's type. ActivateParticleEffects does not depend on SetUp.
 */
#include "garage/rewards/cells/special_card_item.h"

#include "data/gear/power_up_card_data.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/graphics/mesh_effects.h"
#include "engine/canvas/text/text.h"
#include "engine/storage/object_template.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"

REGISTER_COMPONENT(SpecialCardItem);
REGISTER_COMPONENT(PowerUpCardRewardItem);

// Each call sets the sorting order again, but the effect is not created a second time while
// _startedEffect still holds the first.
void SpecialCardItem::ActivateParticleEffects() {
  constexpr int kOrder = 21;
  if (auto* canvas = Object().GetComponentInChildren<Canvas>()) canvas->SetSortingOrder(kOrder);
  const auto effect = _backgroundEffect.Get();
  if (!effect || _startedEffect) return;
  _startedEffect = &Instantiate(effect->Root(), &Object());
  _startedEffect->SetActive(true);
}

void PowerUpCardRewardItem::SetUp(const Def<PowerUpCardData>& card, int amount) {
  _thumb->SetSprite(card->Thumbnail());
  _amount->SetText(Format("x{0}", amount));
  _title->SetText(card->Title());
  if (_TierKey) ShowRarity(*card);

  using Type = PowerUpCardData::Type;
  const Type type = card->CardType();
  // An armor card keeps the background colours it already has. Below, any type other than attack
  // and support takes the defense colour.
  if (type == Type::Armor) return;
  const Color color = type == Type::Attack    ? _bgAttack
                      : type == Type::Support ? _bgSupport
                                              : _bgDefense;
  _bg->SetColor(color);
  _countBg->SetColor(color);
}

void PowerUpCardRewardItem::ShowRarity(const PowerUpCardData& card) {
  // The rarity's numeric value is the index into this table, so the rows must stay in the order of
  // the enum: 0 picks the common style, 3 the golden one.
  const std::pair<Color, LocalizationKey> styles[] = {{_outlineCommon, _TierKey},
                                                      {_outlineRare, _rareKey},
                                                      {_outlineLegendary, _legendaryKey},
                                                      {_outlineGoldLegendary, _goldLegendaryKey}};
  const auto rarity = static_cast<size_t>(card.CardRarity());
  // A value beyond the table leaves the card's rarity and outline untouched. A negative one
  // becomes a huge number in the cast and is caught here too.
  if (rarity >= std::size(styles)) return;
  const auto& [color, key] = styles[rarity];
  if (_cardRarity) {
    _cardRarity->SetActive(true);
    _cardRarityText->SetColor(color);
    _cardRarityText->SetText(key.GetLocalized());
    _cardRarityOutline->SetColor(color);
  }
  // The outline is darkened, so that the white number stays readable.
  if (auto* outline = _amount->GetComponent<Outline>())
    outline->SetEffectColor(color * Color{0.3f, 0.3f, 0.3f, 1});
}
