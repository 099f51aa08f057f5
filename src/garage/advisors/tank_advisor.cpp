/*
 * Builds the graph of suggestions once and feeds it with current data. Each server sync refreshes
 * the expected tank values, the cheapest packs and the counter's player. The graph's functions
 * read this state only when `AdviseBeforeBattle` asks them, so the graph needs no rebuilding.
 * Ended battles count the pause down, and the player's answers set its next length.
 */
#include "garage/advisors/tank_advisor.h"

#include <limits>

#include "app/catalogue.h"
#include "app/session.h"
#include "commerce/store/store.h"
#include "core/types/convert_all.h"
#include "data/catalogue.h"
#include "data/customs/tank_customs_data.h"
#include "data/packs/change_factories.h"
#include "data/packs/pack_item_data.h"
#include "data/progress/rank_data.h"
#include "data/tanks/tank_item.h"
#include "data/tanks/ui_attributes.h"
#include "engine/base/enum_names.h"
#include "garage/advisors/advise_suggestion.h"
#include "profile/local_profile.h"

LIVES_WITH_APPLICATION(TankAdvisor);

namespace {

constexpr int kBattlesBeforeAdvice = 4;

User::LocalProfile& Player() { return App::UserProfile(); }

int MaxPowerOf(const TankItem& tank) { return UIAttributes::MaxTankPower(tank.Mass(), tank); }

template <class Item>
bool IsOwned(const Item& item) {
  return Player().Inventory().template Find<Item>(item.UniqueId()) != nullptr;
}

// A tank that the player owns never passes.
bool MorePowerfulThanAllUserTanks(const TankItem& tank) {
  // True for a player without tanks, as there is nothing to compare with.
  return std::ranges::all_of(Player().Inventory().Items<TankItem>(), [&](const auto& owned) {
    return MaxPowerOf(*owned) < MaxPowerOf(tank);
  });
}

bool NotOwnedPremiumTank(const TankItem& tank) {
  // The rank must be unlocked as well, but whether the player can pay is not asked here.
  return tank.Data()->RequiresPremium() && !IsOwned(tank) && Player().IsRankUnlocked(&tank);
}

// Whether the custom makes the equipped tank more powerful. A pattern is judged together with the
// decal that the tank wears, and a decal together with its pattern.
bool MorePowerfulCustom(const TankCustomsItem& custom) {
  const auto tank = Player().EquippedTank();
  if (!tank) return false;
  // Both sides of the final comparison contain the upgrades and the custom of the other kind, so
  // only the change from `custom` decides. A worn custom of the same kind is left out, since the
  // new one would take its place.
  TankAttributes current = tank->UpgradedAttributes();
  if (dynamic_cast<const TankPatternItem*>(&custom)) {
    if (const auto decal = Player().EquippedDecal()) current = current * decal->AttributesChange();
  } else if (const auto pattern = Player().EquippedPattern()) {
    current = current * pattern->AttributesChange();
  }
  return UIAttributes::TankPower(tank->Mass(), current * custom.AttributesChange()) >
         UIAttributes::TankPower(tank->Mass(), current);
}

// An item whose order is on its way counts as well.
template <class Item>
bool CanBuyOrOwned(const Item& item) {
  // Checked first, so an item above the player's rank fails even if it is owned.
  if (!Player().IsRankUnlocked(&item)) return false;
  const Store::Verdict verdict = App::Store().CanBuy(const_cast<Item&>(item));
  return verdict || verdict.error == OrderError::ClaimablePending || IsOwned(item);
}

// Cheapest means the smallest amount of currency in the pack; its price is not looked at. Packs
// without a currency factory are passed over, and among equal amounts the first stays. The result
// is null if none fits, which `NeedCheapestIAP` checks for.
Def<CurrencyFactoryData> CheapestPack(PackCategory category,
                                      int (CurrencyFactoryData::*amount)() const) {
  Def<CurrencyFactoryData> cheapest;
  int least = std::numeric_limits<int>::max();
  for (const Def<PackItemData>& pack : App::Packs()) {
    if (pack->Category() != category) continue;
    const auto content = pack->FirstFactory<CurrencyFactoryData>();
    if (!content || ((*content).*amount)() >= least) continue;
    least = ((*content).*amount)();
    cheapest = content;
  }
  if (!cheapest)
    Log::Warning("Should have at least one {} pack with a valid currency factory!",
                 EnumName(category));
  return cheapest;
}

template <class Item>
std::vector<std::shared_ptr<Item>> ItemsOf(const auto& definitions) {
  return ConvertAll(definitions, [](const auto& definition) -> std::shared_ptr<Item> {
    return definition->CreateItem();
  });
}

}  // namespace

std::string TankAdvisor::ExpectedPowerWrapper::ToString() const {
  return fmt::format("ExpectedPowerWrapper [Rank={}, ExpectedPower={}, ExpectedTier={}]",
                     Rank ? Rank->AssetName() : "", ExpectedPower, ExpectedTier);
}

// Asked anew in each search. A player with 3 battles gets no suggestion at all, not even a claim,
// and one with 4 does.
TankAdvisor::TankAdvisor()
    : _adviseGraph([] { return Player().Stats().Battles < kBattlesBeforeAdvice; }) {}

void TankAdvisor::OnCreated() {
  const Catalogue& all = Catalogue::Current();
  // The caches must be filled before `OnServerSync` runs, because it looks up the first tank of
  // each rank in them.
  _tankItemsCache = ItemsOf<TankItem>(all.tanks);
  _patternItemsCache = ItemsOf<TankCustomsItem>(all.tankPatterns);
  _decalItemsCache = ItemsOf<TankCustomsItem>(all.tankDecals);
  BuildGraph();
  App::ServerSyncDone().Bind(this, &TankAdvisor::OnServerSync);
  // Fills the values once now, without waiting for the next sync.
  OnServerSync();
}

void TankAdvisor::OnServerSync() {
  // Syncs repeat, so the old entries have to go or each rank would be listed again.
  _expectedTankValues.clear();
  for (const Def<RankData>& rank : App::Ranks()) {
    const auto first = std::ranges::find_if(
        _tankItemsCache, [&](const auto& tank) { return tank->Data()->UnlockedRank() == rank; });
    // A rank that unlocks no tank gets no entry; `ExpectedValues` then falls back to an earlier
    // one.
    if (first != _tankItemsCache.end())
      _expectedTankValues.push_back(
          {rank, UIAttributes::BaseTankPower((*first)->Mass(), **first), (*first)->Data()->Tier()});
  }
  _cheapestHardPack = CheapestPack(PackCategory::HardCurrency, &CurrencyFactoryData::HardCurrency);
  _cheapestSoftPack = CheapestPack(PackCategory::SoftCurrency, &CurrencyFactoryData::SoftCurrency);
  // Loads the stored numbers again at each sync. No count is lost by this, since the counter
  // stores every change at once.
  _adviseCounter.SetUserPublicId(Player().PublicId().ToString());
}

// The count may fall below zero while no suggestion is answered. The graph treats zero and less
// alike as due.
void TankAdvisor::InjectBattleStats() {
  _adviseCounter.SetBattlesTillNextAdvise(_adviseCounter.BattlesTillNextAdvise() - 1);
}

TankAdvisor::ExpectedPowerWrapper TankAdvisor::ExpectedValues() const {
  const Def<RankData> rank = Player().Rank();
  // Walks from the last entry back and takes the first one within the player's score, which is the
  // highest if ranks are listed in rising order. With entries at 0, 100 and 500, a rank that needs
  // 300 gets the one at 100. Without a match the result has a null `Rank`.
  for (const ExpectedPowerWrapper& expected : _expectedTankValues | std::views::reverse) {
    if (rank && expected.Rank->ScoreNeeded() <= rank->ScoreNeeded()) return expected;
  }
  return {};
}

bool TankAdvisor::PowerlessAndTierless(bool (*test)(int tiersBelow)) const {
  const ExpectedPowerWrapper expected = ExpectedValues();
  const auto tank = Player().EquippedTank();
  // The tank must fall short in power as well as pass the tier test. With tier 5 expected and tier
  // 3 equipped, `test` receives 2. A null rank or no equipped tank gives false.
  return expected.Rank && tank &&
         UIAttributes::BaseTankPower(tank->Mass(), *tank) < expected.ExpectedPower &&
         test(expected.ExpectedTier - tank->Data()->Tier());
}

// Whether one purchase of the cheapest pack would make up for what the player lacks.
template <class Item>
bool TankAdvisor::NeedCheapestIAP(const Item& item) const {
  if (!Player().IsRankUnlocked(&item) || IsOwned(item)) return false;
  const Currency currency = App::Store().GetBestCurrencyForBuyable(item);
  // Packs are cached only for these two currencies.
  if (currency != Currency::Soft && currency != Currency::Hard) return false;
  const bool soft = currency == Currency::Soft;
  const Def<CurrencyFactoryData>& pack = soft ? _cheapestSoftPack : _cheapestHardPack;
  // Computed in 64 bits so that the subtraction cannot overflow.
  const int64_t lacking = int64_t{App::Store().GetCostForBuyable(item)} -
                          (soft ? Player().SoftCurrency() : Player().HardCurrency());
  // At a cost of 500 and a balance of 300, 200 is lacking: a pack of 250 covers it and one of 150
  // does not. A player who can already pay lacks nothing and gets false.
  return pack && lacking > 0 && lacking <= (soft ? pack->SoftCurrency() : pack->HardCurrency());
}

Advice TankAdvisor::Tank(std::initializer_list<std::function<bool(const TankItem&)>> tests) const {
  const auto tank = AdviseSuggestion::ItemData<TankItem>(_tankItemsCache, tests);
  if (!tank) return {};
  // The tank is marked as soon as it is picked, before anything is shown. A second search
  // therefore passes over it, because the tests from `BuildGraph` include `CanOfferTank`.
  AdviseSuggestion::SetTankWasOffered(*tank);
  return tank->Data();
}

// Suggests nothing if the tank already wears a custom of this kind.
Advice TankAdvisor::Custom(AdviseType type,
                           const std::function<bool(const TankCustomsItem&)>& target) const {
  const bool isPattern = type == AdviseType::Pattern;
  if (isPattern ? Player().EquippedPattern() != nullptr : Player().EquippedDecal() != nullptr)
    return {};
  // Both tests must pass, and the search starts from the end of the catalogue's list.
  const auto custom = AdviseSuggestion::ItemData<TankCustomsItem>(
      isPattern ? _patternItemsCache : _decalItemsCache, {MorePowerfulCustom, target});
  return custom ? Advice(custom->Data()) : Advice();
}

// Children are asked in the order they are added here, so the order of these statements is the
// priority of the suggestions. The nodes copy the local lambdas, since the graph calls them long
// after this method has returned.
void TankAdvisor::BuildGraph() {
  using enum AdviseType;
  using AdviseSuggestion::CanOfferTank;
  const auto needsTankPack = [this](const TankItem& tank) { return NeedCheapestIAP(tank); };
  const auto needsPack = [this](const TankCustomsItem& item) { return NeedCheapestIAP(item); };
  const auto canBuy = CanBuyOrOwned<TankCustomsItem>;
  const auto ofExpectedTier = [this](const TankItem& tank) {
    return tank.Data()->Tier() >= ExpectedValues().ExpectedTier;
  };

  // Has no `prune`, so a claim is suggested even while the counter still holds back everything
  // below.
  AdviseGraphNode& claim =
      _adviseGraph.Root.Add(UpgradeClaim, {.suggest = AdviseSuggestion::ClaimUpgrade});
  AdviseGraphNode& due =
      claim.Add(None, {.prune = [this] { return _adviseCounter.BattlesTillNextAdvise() > 0; }});

  // Suggestions that cost real money follow only after several refusals.
  AdviseGraphNode& refused =
      due.Add(None, {.prune = [this] { return !_adviseCounter.GiveBuySuggestion(); },
                     .notify = [this] { ResetRefusalRecords(); }});
  // Each `Add` hangs the next node under the previous one: first the gate, then premium tanks,
  // then tanks that one pack would pay for if no premium tank fits.
  refused
      .Add(None, {.prune = [this] { return !PowerlessAndTierless([](int t) { return t > 1; }); }})
      .Add(NewTank,
           {.suggest =
                [=, this] {
                  return Tank({MorePowerfulThanAllUserTanks, NotOwnedPremiumTank, CanOfferTank});
                }})
      .Add(NewTank, {.suggest = [=, this] {
             return Tank(
                 {MorePowerfulThanAllUserTanks, ofExpectedTier, needsTankPack, CanOfferTank});
           }});
  // Opens at exactly one tier below, so it never overlaps with the gate above; at the expected
  // tier or higher both stay shut. Customs that need a pack come before those the player can
  // already get, and patterns before decals.
  refused
      .Add(None, {.prune = [this] { return !PowerlessAndTierless([](int t) { return t == 1; }); }})
      .Add(Pattern, {.suggest = [=, this] { return Custom(Pattern, needsPack); }})
      .Add(Decal, {.suggest = [=, this] { return Custom(Decal, needsPack); }})
      .Add(Pattern, {.suggest = [=, this] { return Custom(Pattern, canBuy); }})
      .Add(Decal, {.suggest = [=, this] { return Custom(Decal, canBuy); }});

  // Reached when the refusal branch is closed or finds nothing. An upgrade is looked for only if
  // no tank fits, so `BuyUpgrade` doesn't record one needlessly.
  due.Add(NewTank,
          {.suggest =
               [=, this] {
                 return Tank({MorePowerfulThanAllUserTanks, CanBuyOrOwned<TankItem>, CanOfferTank});
               }})
      .Add(UpgradeBuy, {.suggest = AdviseSuggestion::BuyUpgrade});
}
