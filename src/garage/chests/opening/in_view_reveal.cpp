// The cards that `ChestOpeningView` lays out itself: when a crate cannot be loaded, and for gifts.
#include "app/session.h"
#include "data/catalogue.h"
#include "data/customs/tank_customs_data.h"
#include "data/gear/ammo_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/gear/unlimited_energy_data.h"
#include "data/packs/coupon_data.h"
#include "data/progress/medal_data.h"
#include "engine/canvas/canvas_group.h"
#include "engine/canvas/text/text.h"
#include "engine/time/clock.h"
#include "engine/world/instantiate.h"
#include "garage/chests/opening/chest_opening_bg_view.h"
#include "garage/chests/opening/chest_opening_view.h"
#include "garage/rewards/cells/card_grid.h"
#include "garage/rewards/cells/special_card_item.h"
#include "garage/rewards/items/reward_looks.h"
#include "garage/rewards/reveal/prize_customs.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/kit/price_button.h"

namespace {

// The first two set the length of a special prize's presentation and of the fade that follows the
// last one. The third is the lower limit for the pause between two cards.
constexpr float kPresentationSeconds = 2.5f, kFadeOutSeconds = 0.8f, kShortestCardDelay = 0.05f;

// In the order in which they are presented. Ids without a definition are left out.
std::vector<RewardItemData> SpecialPrizesOf(const HandlerResponses::ChestRewards& rewards) {
  const Catalogue& catalogue = Catalogue::Current();
  std::vector<RewardItemData> prizes;
  // Both an id the catalogue does not know and an amount of zero or less are dropped here, so the
  // callers below need no checks of their own.
  const auto add = [&](Def<IdentifiedDefinition> data, ItemType type, int amount = 1) {
    if (data && amount > 0) prizes.emplace_back(std::move(data), type, amount);
  };
  // The tier travels in the place of the amount, so a medal of tier 0 gets no card. `FaceOf` reads
  // it back as the count.
  if (const auto& medal = rewards.championshipMedal)
    add(catalogue.championshipMedals.Get(medal->medalId), ItemType::ChampionshipMedal, medal->tier);
  // The reward gives this energy as a number of hours, not as an id, so the pass is found by its
  // length in whole hours: one of 90 minutes counts as 1. The first match wins. Without the test
  // for zero, a reward of 0 hours would match a pass shorter than an hour.
  for (const Def<UnlimitedEnergyData>& pass : catalogue.unlimitedEnergyPacks) {
    const int hours = TruncateToInt(pass->Duration().TotalHours());
    if (hours <= 0 || hours != rewards.unlimitedEnergyTime) continue;
    add(pass, ItemType::Fuel_Infinite);
    break;
  }
  for (const UniqueId id : rewards.specialPrizes.unlimitedEnergy)
    add(catalogue.unlimitedEnergyPacks.Get(id), ItemType::Fuel_Infinite);
  for (const auto& custom : rewards.specialPrizes.patternDecal)
    add(Rewards::CustomOf(custom), ItemType::Painting);
  for (const auto& [id, amount] : rewards.specialPrizes.ammo)
    add(catalogue.ammo.Get(id), ItemType::Ammo, amount);
  return prizes;
}

std::vector<RewardItemData> CardsRarestFirst(const HandlerResponses::ChestRewards& rewards) {
  std::vector<RewardItemData> cards;
  for (const auto& [id, amount] : rewards.cards) {
    if (const auto card = Catalogue::Current().powerUpCards.Get(id))
      cards.emplace_back(card, ItemType::Props, amount);
  }
  // The sort is stable, so cards of equal rarity keep the order of `rewards.cards`: rarities 1, 3,
  // 1 become 3, 1, 1. The cast relies on the loop above, which takes its definitions from
  // `powerUpCards` alone.
  std::ranges::stable_sort(cards, std::greater(), [](const RewardItemData& card) {
    return card.Data().As<PowerUpCardData>()->CardRarity();
  });
  return cards;
}

// The number of a medal is its tier.
ui::RewardLook FaceOf(const RewardItemData& prize) {
  ui::RewardLook face = Rewards::LookOf(prize);
  if (prize.Type() == ItemType::ChampionshipMedal)
    face.text = LocalizationKey("championship.tier").GetLocalized(prize.MinCount());
  return face;
}

// A card without a `SpecialCardItem` has no effect to start and is passed over.
void StartEffect(SceneObject& card) {
  if (auto* special = card.GetComponent<SpecialCardItem>()) special->ActivateParticleEffects();
}

}  // namespace

// The id is kept even when no coupon is found for it, and then the discount text is empty.
// `ShowCurrencies` decides by this id whether the panel appears.
void ChestOpeningView::SetHasCouponsId(UniqueId id) {
  const Def<PackCouponData> coupon = Catalogue::Current().iapDiscountCoupons.Get(id);
  _couponsPanel->Show("ui/icons/sale", coupon ? coupon->Discount() : "");
  _hasCouponsId = id;
}

void ChestOpeningView::HidePrizes() {
  // The list is emptied before the cards go, so nothing can reach them through `_rewards` any
  // more. A card may already have been destroyed elsewhere, hence the test.
  for (const Ref<SceneObject>& card : std::exchange(_rewards, {})) {
    if (card) card->SetActive(false), card->Destroy();
  }
  _prizesPanel->SetActive(false);
  _specialPanel->SetActive(false);
  _lastPanel->SetActive(false);
}

// Runs the whole reveal: it waits for the rewards, presents the special prizes one by one, fades
// their panel out, shows the currencies and then deals the ordinary cards.
Routine ChestOpeningView::AnimateCards() {
  DisableChest();
  HidePrizes();
  _background->Show();
  _background->ShowSkipButton(false);
  _loadingBlock->SetActive(true);
  // The routine may start before the rewards have arrived. Everything below dereferences
  // `_rewardsReceived`, so it has to stay behind this wait.
  co_await WaitUntil([this] { return _rewardsReceived.has_value(); });
  _loadingBlock->SetActive(false);

  const std::vector<RewardItemData> prizes = SpecialPrizesOf(*_rewardsReceived),
                                    cards = CardsRarestFirst(*_rewardsReceived);
  // Counting at least one card avoids a division by zero when there are only special prizes.
  const auto count = static_cast<float>(std::max<size_t>(cards.size(), 1));
  // The dealing time is shared among the ordinary cards, down to the shortest delay. If
  // `_dealSeconds` were 2, 10 cards would follow each other every 0.2 s, while 50 would get 0.05 s
  // instead of 0.04.
  const float delay = std::max(_cardGrid->_dealSeconds / count, kShortestCardDelay);
  _prizesPanel->SetActive(true);
  // The grid is fitted to the final number of cards before the first is placed.
  _cardGrid->AdaptGrid(static_cast<int>(prizes.size() + cards.size()));
  if (const auto& medal = _rewardsReceived->championshipMedal)
    App::UserProfile().SetChampionshipMedal(*medal);

  for (const RewardItemData& prize : prizes) co_await PlaceSpecialPrize(prize, delay);
  // `HidePrizes` emptied `_rewards` at the start, so it holds just the special prizes here. Their
  // effects begin together, once the last of them lies in the grid.
  for (const Ref<SceneObject>& card : _rewards) StartEffect(*card);
  // The panel is on only if at least one presentation was played. When all were skipped there is
  // nothing to fade.
  if (_specialPanel->ActiveSelf()) {
    CanvasGroup& fade = _specialPanel->GetOrAddComponent<CanvasGroup>();
    for (float left = kFadeOutSeconds; left > 0; left -= Time::DeltaTime()) {
      // Alpha follows the time left: with 0.4 of the 0.8 seconds to go it is 0.5.
      fade.SetAlpha(left / kFadeOutSeconds);
      co_await NextFrame{};
    }
    _specialPanel->SetActive(false);
  }
  ShowCurrencies();
  for (const RewardItemData& card : cards) {
    PlaceCard(card);
    // `PlaceCard` appends to `_rewards`, so the last entry is the card just dealt.
    StartEffect(*_rewards.back());
    ui::Sounds().PlayChestOpeningSimpleCard();
    co_await Seconds{delay};
  }
  _allowEscape = false;
}

Routine ChestOpeningView::PlaceSpecialPrize(RewardItemData prize, float delay) {
  // Skipping leaves out the presentation only; the prize still gets its card in the grid.
  if (!_skip) co_await PlaySpecialAnimation(prize);
  PlaceCard(prize);
  // The two pauses add up to `delay`, with the sound in between: for 0.1 s it plays after 0.04 s.
  co_await Seconds{0.4f * delay};
  ui::Sounds().PlayChestOpeningSpecialCard();
  co_await Seconds{0.6f * delay};
}

Routine ChestOpeningView::PlaySpecialAnimation(RewardItemData prize) {
  // Patterns and decals share the type `Painting`, so the last two captions are told apart by the
  // class of the definition.
  const LocalizationKey& caption = prize.Type() == ItemType::Ammo                ? _newAmmoKey
                                   : prize.Type() == ItemType::Fuel_Infinite     ? _newEnergyKey
                                   : prize.Type() == ItemType::ChampionshipMedal ? _newMedalKey
                                   : prize.Data().As<TankPatternData>()          ? _newPatternKey
                                                                                 : _newDecalKey;
  _newItemText->SetText(caption.GetLocalized(Rewards::TitleOf(prize)));
  _specialPanel->SetActive(true);
  _specialCard->SetActive(true);
  _specialCard->Show(FaceOf(prize));
  _specialCard->Reveal(0);
  ui::Sounds().PlayChestOpeningSpecialCardAnimation();
  // `_skip` is not looked at during this wait, only before the next prize.
  co_await Seconds{kPresentationSeconds};
  // Only the card is hidden. The panel stays on for the next prize, until `AnimateCards` fades it.
  _specialCard->SetActive(false);
}

// Adds a copy of `_cardItem` to the grid and records it in `_rewards`, through which `HidePrizes`
// later destroys it.
void ChestOpeningView::PlaceCard(const RewardItemData& reward) {
  ui::RewardTile& card = Instantiate(*_cardItem, &_cardGrid->Object());
  card.SetActive(true);
  card.Show(FaceOf(reward));
  card.Reveal(0);
  _rewards.emplace_back(&card.Object());
}

void ChestOpeningView::ShowCurrencies() {
  const auto show = [](ui::CurrencyPill& pill, Currency currency, int amount) {
    pill.SetActive(amount > 0);
    pill.Show(currency, amount);
  };
  // Without received rewards a default record stands in, so the method can also be called before
  // they arrive.
  const ChestRewards rewards = _rewardsReceived.value_or(ChestRewards());
  show(*_hardCurrencyPanel, Currency::Hard, rewards.hardCurrency);
  show(*_softCurrencyPanel, Currency::Soft, rewards.softCurrency);
  show(*_techTreePointsPanel, Currency::GlobalTechPoints, rewards.techTreePoints);
  _couponsPanel->SetActive(!_hasCouponsId.IsEmpty());
  _lastPanel->SetActive(true);
  _confirmButton->SetActive(true);
}
