/*
 * Fills two popups of the conjoined offers. The box popup turns a box's own goods and the contents
 * of its chest into reward cells, sorted by chance into a certain and a possible group, and then
 * shows the card counts by rarity. Setup drives this and must store the type first, because the
 * cells' jump handlers copy it. The tip popup picks its text from the tank's offer or from the
 * theme of the running event.
 */
#include "commerce/offers/conjoined/box_popups.h"

#include "app/catalogue.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/offers/remote/remote_offers_manager.h"
#include "commerce/store/offers/store_offers.h"
#include "data/chests/chest_medals.h"
#include "data/chests/chest_rules.h"
#include "data/customs/tank_customs_data.h"
#include "data/gear/ammo_data.h"
#include "data/gear/unlimited_energy_data.h"
#include "data/packs/item_factories.h"
#include "data/packs/remote_offer_data.h"
#include "data/tanks/tank_data.h"
#include "data/themes/conjoined_offer_box_tank_ui_data.h"
#include "data/tokens/token_kinds.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "garage/chests/chest_contents.h"
#include "garage/customs/decorate_window.h"
#include "garage/rewards/cells/reward_item_base.h"
#include "garage/rewards/cells/reward_item_tips_popup.h"
#include "garage/rewards/items/reward_looks.h"
#include "garage/top_bar/top_bar.h"
#include "profile/local_profile.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ConjoinedOffersChristmasBoxPopup);
REGISTER_COMPONENT(ConjoinedOffersTankTipPop);

namespace {

using RewardChance = HandlerResponses::Metagame::ChestRewardChance;

void ShowCustomOnTank(const Def<TankCustomsData>& custom) {
  // The page is given the custom before its screen is shown, and the tab is chosen afterwards by
  // whether the custom is a decal; anything else opens the patterns tab.
  const auto page = ui::Get<DecorateWindow>();
  page->TakeAdvise(custom);
  App::ScreenManager()->ShowScreen(Screens::DecorateScreen);
  custom.As<TankDecalData>() ? page->SelectDecalsTab() : page->SelectPatternsTab();
}

// The usual shells first.
int AmmoPlace(const RewardChance& entry) {
  const Def<AmmoData> ammo = Catalogue::Current().ammo.Get(entry.id);
  const std::string name = ammo ? ammo->Acronym() : "";
  return name == "AP" ? 1 : name == "HE" ? 2 : name == "ROCKET" ? 3 : 0;
}

}  // namespace

void ConjoinedOffersChristmasBoxPopup::Wire(Wiring& w) {
  const auto tip = [](ItemType type, const Ref<Button>& target) {
    RewardItemTipsPopup::Get()->ShowItem(type, &RectOf(*target), 0, 10);
  };
  w.Click(_commonQuantityObj, [this, tip] { tip(ItemType::NormalProps, _commonQuantityObj); });
  w.Click(_rareQuantityObj, [this, tip] { tip(ItemType::RareProps, _rareQuantityObj); });
  w.Click(_epicsQuantityObj, [this, tip] { tip(ItemType::EpicProps, _epicsQuantityObj); });
}

void ConjoinedOffersChristmasBoxPopup::Setup(const Def<RemoteOfferData>& box,
                                             HandlerResponses::ConjoinedType type,
                                             std::string title, Asset<Sprite> picture) {
  _type = type;
  _chestTitleText->SetText(std::move(title));
  _chestBackground->SetSprite(std::move(picture));
  const auto factory = box->FirstFactory<ChestFactoryData>();
  // Stays null for a box without a chest. ShowRewards and ShowCards both accept that: the box's
  // other goods are still listed, and the card counts become zero.
  const ChestData* chest = factory ? factory->ChestData().get() : nullptr;
  ShowRewards(*box, chest);
  ShowCards(chest);
}

void ConjoinedOffersChristmasBoxPopup::Add(RewardItemData reward, double chance) {
  // A chance of 1 or more puts the reward among the certain ones, anything below among the
  // possible ones.
  SceneObject& parent = chance >= 1 ? *_itemParentOne : *_itemParentTwo;
  const auto& cell = _cells.emplace_back(&Instantiate(_itemTemplateOne, &parent));
  cell->SetActive(true);
  cell->Setup(reward);
  // Just the customs get a jump button. Its handler holds copies of the custom and the type, so it
  // does not read the popup's fields, which a later Setup may have changed.
  if (const auto custom = reward.Data().As<TankCustomsData>())
    cell->AddSeeJumpToFunc([custom, type = _type] {
      ShowCustomOnTank(custom);
      // Marks that the player came from the Activity offer; for any other type the mark is
      // cleared. The Activity window clears it again when it is shown.
      ui::Get<TopBar>()->IsFromCojoinView = type == HandlerResponses::ConjoinedType::Activity;
    });
}

void ConjoinedOffersChristmasBoxPopup::ShowRewards(const RemoteOfferData& box,
                                                   const ChestData* chest) {
  // The popup is reused, so the cells of the previous box are destroyed before new ones are added.
  // The titles at the end depend on the child counts of both parents, and leftover cells would
  // keep an empty group's title visible.
  for (const auto& cell : std::exchange(_cells, {}))
    if (cell) cell->Object().DestroyNow();

  LocalAnnex goods = StoreOffer{.pack = &const_cast<RemoteOfferData&>(box)}.Goods();
  // The chest itself gets no cell, since its contents are listed one by one below.
  goods.chests.clear();
  for (const auto& entry : Rewards::EntriesOf(goods)) Add(Rewards::ItemOf(entry), 1);
  if (chest) {
    const auto range = [this](ItemType type, Utils::Range amount) {
      // An amount whose upper bound is zero gets no cell. A range such as 0 to 5 is still shown as
      // certain.
      if (amount.Max > 0) Add({{}, type, TruncateToInt(amount.Min), TruncateToInt(amount.Max)}, 1);
    };
    const Catalogue& all = Catalogue::Current();
    range(ItemType::TankShredCurrency, chest->TankShred());
    if (const int medals = ServiceMedalsIn(*chest); medals > 0)
      Add({all.Find<CommanderMedalData>("CommanderMedal"), ItemType::CommanderMedal, medals}, 1);
    for (const RewardChance& entry : chest->FixedPatternDecals()) {
      const Def<TankCustomsData> pattern = all.tankPatterns.Get(entry.id);
      // The id does not tell which kind it is, so the patterns are tried first and then the
      // decals. An id found in neither is skipped.
      const Def<TankCustomsData> custom = pattern ? pattern : all.tankDecals.Get(entry.id);
      // Both chances must come true, so they are multiplied: an entry with chance 1 in a chest
      // whose customs chance is 0.5 gives 0.5 and lands among the possible rewards.
      if (custom) Add({custom, ItemType::Painting, 1}, entry.chance * chest->ChanceCustoms());
    }
    for (const RewardChance& entry : chest->FixedUnlimitedEnergys()) {
      if (const auto energy = all.unlimitedEnergyPacks.Get(entry.id))
        Add({energy, ItemType::Fuel_Infinite, 1}, entry.chance * chest->ChanceEnergy());
    }
    // The shells depend on the player's profile and level, so the same box can list different ones
    // for different players.
    std::vector<RewardChance> shells =
        ShellsFor(User::Profile::Data(), *chest, App::UserProfile().Level());
    // The sort is stable, so shells of equal place keep the order in which they were returned.
    std::ranges::stable_sort(shells, {}, AmmoPlace);
    for (const RewardChance& entry : shells) {
      if (const auto ammo = all.ammo.Get(entry.id))
        Add({ammo, ItemType::Ammo, entry.min, entry.max}, entry.chance * chest->ChanceAmmo());
    }
    range(ItemType::HardCurrency, chest->HardReward());
    range(ItemType::SoftCurrency, chest->SoftReward());
  }
  _certainTitle->SetActive(_itemParentOne->ChildCount() > 0);
  _possibleTitle->SetActive(_itemParentTwo->ChildCount() > 0);
}

void ConjoinedOffersChristmasBoxPopup::ShowCards(const ChestData* chest) {
  const int rare = chest ? chest->MinRareCards() : 0;
  const int epic = chest ? chest->MinLegendaryCards() : 0;
  const int golden = chest ? chest->MinGoldenLegendCards() : 0;
  const auto show = [](Text& text, Button& place, int count) {
    place.SetActive(count > 0);
    text.SetText(fmt::format("x{}", count));
  };
  show(*_commonQuantityText, *_commonQuantityObj,
       (chest ? chest->NCards() : 0) - rare - epic - golden);
  show(*_rareQuantityText, *_rareQuantityObj, rare);
  show(*_epicsQuantityText, *_epicsQuantityObj, epic);
  ShowChestRow(*_goldensQuantityText, fmt::format("x{}", golden), golden > 0);
}

void ConjoinedOffersTankTipPop::SetUp(bool isTankOffer, const Def<TankData>& tank) {
  // May be null when no such event is known. The tip then keeps its previous text, unless it is
  // for the tank's offer, which does not need the event.
  const auto* event =
      App::RemoteOffersManager().TryGetValueDate(HandlerResponses::ConjoinedType::Activity);
  if (isTankOffer)
    _tipText->SetText(_tankOfferTip.GetLocalized(tank ? tank->Title() : ""));
  else if (const auto theme = event ? App::BuyThreeGetOneFree(event->theme) : nullptr)
    _tipText->SetText(theme->doubtKey.GetLocalized(event->Title()));
}
