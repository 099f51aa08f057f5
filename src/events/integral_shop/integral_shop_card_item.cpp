/*
 * Turns packs and entries of the lottery's pool into rewards that can be shown, and shows them on
 * tiles, as lines of odds and in a popup. An entry is reduced to its first reward, converted to
 * RewardItemData and then given a look, a title or a picture. Each view that takes an entry gives
 * up when it has no reward. A tile keeps its reward, quality and drawn state, and is painted anew
 * from them when they change.
 */
#include "events/integral_shop/integral_shop_card_item.h"

#include "app/services.h"
#include "core/text/format.h"
#include "data/chests/chest_data.h"
#include "data/customs/tank_customs_data.h"
#include "data/customs/tank_trail_data.h"
#include "data/gear/ammo_data.h"
#include "data/gear/drone_data.h"
#include "data/gear/unlimited_energy_data.h"
#include "data/packs/change_factories.h"
#include "data/packs/item_factories.h"
#include "data/packs/pack_item_data.h"
#include "data/rewards/annexes.h"
#include "data/tokens/token_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/destinations.h"
#include "garage/rewards/cells/reward_item_tips_popup.h"
#include "garage/rewards/items/reward_looks.h"
#include "metagame/records/events/integral_shop.h"
#include "ui/kit/animate.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(IntegralShopCardItem);
REGISTER_COMPONENT(IntegralShopRuleCardItem);
REGISTER_COMPONENT(IntegralShopGetAwardPopup);

using HandlerResponses::IntegralRewardPool;

namespace {

// The quality is clamped before it becomes an index: 3 gives Epic, 0 gives Uncommon and 9 gives
// Legendary, so an unexpected value can't read outside the array.
ui::Rarity RarityOfQuality(int quality) {
  constexpr ui::Rarity kRarities[] = {ui::Rarity::Uncommon, ui::Rarity::Rare, ui::Rarity::Epic,
                                      ui::Rarity::Legendary};
  return kRarities[std::clamp(quality, 1, 4) - 1];
}

bool IsGear(const RewardItemData& data) {
  return static_cast<bool>(data.Data().As<TimedGearData>());
}

}  // namespace

// Walks the pack's factories and adds one reward for each usable content; missing definitions and
// counts below 1 are left out. Ammunition is gathered aside because its form depends on how many
// kinds there are, so it comes last wherever it stood in the pack.
std::vector<RewardItemData> ContentsOf(const PackItemData& pack) {
  std::vector<RewardItemData> contents, ammunition;
  const auto add = [&](const Def<IdentifiedDefinition>& data, ItemType type, int count) {
    if (data && count > 0) contents.emplace_back(data, type, count);
  };
  // Currencies and grouped ammunition have no definition of their own, so users of the list must
  // expect null data and go by the type.
  const auto addAmount = [&](ItemType type, int count) {
    if (count > 0) contents.emplace_back(nullptr, type, count);
  };
  for (const Def<ClaimableFactoryData>& factory : pack.ClaimablesFactories()) {
    if (const auto token = factory.As<TokenFactoryData>()) {
      add(token->TokenData(), Rewards::TypeOfToken(token->TokenData()), token->Amount());
    } else if (const auto customs = factory.As<TankCustomsFactoryData>()) {
      add(customs->TankCustomsData(), ItemType::Painting, 1);
    } else if (const auto drone = factory.As<DronePowerUpFactoryData>()) {
      add(drone->DronePowerUpData(), ItemType::Drone, 1);
    } else if (const auto trail = factory.As<TrailFactoryData>()) {
      add(trail->TrailData(), ItemType::Trail, 1);
    } else if (const auto chest = factory.As<ChestFactoryData>()) {
      // The item type has no meaning for a chest, which is recognised by its definition.
      add(chest->ChestData(), ItemType::SoftCurrency, 1);
    } else if (const auto ammo = factory.As<AmmoFactoryData>()) {
      if (ammo->Ammo()) ammunition.emplace_back(ammo->Ammo(), ItemType::Ammo, ammo->Amount());
    } else if (const auto currency = factory.As<CurrencyFactoryData>()) {
      addAmount(ItemType::SoftCurrency, currency->SoftCurrency());
      addAmount(ItemType::HardCurrency, currency->HardCurrency());
      addAmount(ItemType::TankShredCurrency, currency->TankShredCurrency());
    }
  }
  // A single kind keeps its definition. Two kinds with counts of 20 and 30 become one AmmoGroup
  // entry of 50, which no longer tells the kinds apart.
  if (ammunition.size() == 1) contents.push_back(ammunition[0]);
  if (ammunition.size() > 1) {
    int sum = 0;
    for (const RewardItemData& ammo : ammunition) sum += ammo.MinCount();
    addAmount(ItemType::AmmoGroup, sum);
  }
  return contents;
}

std::optional<PassportUtil::RewardEntry> FirstRewardOf(const IntegralRewardPool& entry) {
  const auto rewards = PassportUtil::GetList(Utils::ConvertLocalAnnex(entry.rewards), true);
  if (rewards.empty()) return std::nullopt;
  return rewards.front();
}

void IntegralShopCardItem::Wire(Wiring& w) {
  w.Click(_tile->AsButton(), &IntegralShopCardItem::ClickShowTips);
  w.Click(_seeButton, &IntegralShopCardItem::RewardJump);
  w.StartsHidden(_light1, _light2, _seeButton, _luckyInfo);
}

// Forgets the quality of an earlier pool entry, so a reused tile doesn't keep its colour. The eye
// needs both the caller's consent and a piece of timed gear. SetDrawn comes last because it paints
// the tile from the new data.
void IntegralShopCardItem::Setup(const RewardItemData& data, bool hasEye) {
  _data = data;
  _quality.reset();
  if (_seeButton) _seeButton->SetActive(hasEye && IsGear(data));
  SetDrawn(false);
}

// An entry without a reward returns false and leaves the tile as it was. Setup clears the quality,
// so it has to be set afterwards and the tile painted a second time.
bool IntegralShopCardItem::SetUp(const IntegralRewardPool& entry) {
  const auto reward = FirstRewardOf(entry);
  if (!reward) return false;
  Setup(Rewards::ItemOf(*reward));
  _quality = RarityOfQuality(entry.rarity);
  ShowTile();
  return true;
}

void IntegralShopCardItem::SetLuckyInfo(bool show, int current, int needed) {
  if (!_luckyInfo) return;
  _luckyInfo->SetActive(show);
  _luckyInfo->SetText(fmt::format("{}/{}", current, needed));
}

// The pool's quality overrides the rarity that the reward's own look brings; without one, that
// rarity stays.
void IntegralShopCardItem::ShowTile() {
  ui::RewardLook look =
      Rewards::LookOf(_data, _isDrawn ? ui::RewardState::Claimed : ui::RewardState::Plain);
  if (_quality) look.rarity = *_quality;
  _tile->Show(look);
}

// Each change of the drawn state puts out both lights, so a light meant to stay on must be lit
// after this call.
void IntegralShopCardItem::SetDrawn(bool drawn) {
  _isDrawn = drawn;
  ShowLight(false);
  _light2->SetActive(false);
  ShowTile();
}

void IntegralShopCardItem::ShowLight(bool shown) { _light1->SetActive(shown); }

// The light of the passing draw gives way to the one for the prize, so the two are not lit
// together.
void IntegralShopCardItem::ShowCardGetRewardLight() {
  ShowLight(false);
  _light2->SetActive(true);
  ui::Animate(_tile->Object(), "bump");
}

void IntegralShopCardItem::PlayCheckReward() {
  SetDrawn(true);
  ui::Animate(_tile->Object(), "bump");
}

void IntegralShopCardItem::ClickShowTips() {
  constexpr int kTipOrder = 10;
  RewardItemTipsPopup::Get()->ShowItem(_data, &RectOf(*this), 0, kTipOrder);
}

void IntegralShopCardItem::RewardJump() { Destinations::ShowInWorkshop(_data.Data()); }

// Writes the line in the colour of the entry's quality. The chance is expected in percent already:
// 2.5 is shown as 2.50%, not multiplied by 100.
bool IntegralShopRuleCardItem::SetUp(const IntegralRewardPool& entry, float chance) {
  const auto reward = FirstRewardOf(entry);
  if (!reward) return false;
  const RewardItemData data = Rewards::ItemOf(*reward);
  const std::string title = Rewards::TitleOf(data);
  const auto hours = [](double count) {
    return LocalizationKey("prize.hoursShort").GetLocalized(count);
  };
  // The label depends on what the reward is measured by: timed gear shows its hours and no count,
  // unlimited energy shows hours and count, and the rest only a count.
  if (const auto gear = data.Data().As<TimedGearData>())
    _content->SetText(fmt::format("{} ({}):", title, hours(Rewards::WholeHoursOf(*gear))));
  else if (const auto energy = data.Data().As<UnlimitedEnergyData>())
    _content->SetText(
        fmt::format("{} ({})x{}:", title, hours(energy->Duration().TotalHours()), data.MinCount()));
  else
    _content->SetText(fmt::format("{}x{}:", title, data.MinCount()));
  _content->SetColor(ui::ColorOf(RarityOfQuality(entry.rarity)));
  _percent->SetText(Format("{0:F2}%", chance));
  _picture->SetSprite(Rewards::PictureOf(data));
  return true;
}

void IntegralShopGetAwardPopup::Wire(Wiring& w) {
  w.Control("Collect", &IntegralShopGetAwardPopup::Back);
}

// The tile is filled first, since the name is read back from its data. An entry without a reward
// opens no popup.
void IntegralShopGetAwardPopup::ShowReward(const IntegralRewardPool& entry) {
  if (!_cardItem->SetUp(entry)) return;
  _name->SetText(Rewards::TitleOf(_cardItem->Data()));
  App::ScreenManager()->AppendWindow(this);
}
