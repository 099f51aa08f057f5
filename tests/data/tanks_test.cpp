/*
 * Checks how a tank's attributes, parts, tech tree and equipment work together, mostly on one
 * tank, T1, that the fixture defines and turns into an item. Upgrades, gain steps and equipment
 * change the attributes in that order, with rounding in between, so the expected numbers depend on
 * the sequence. The item and the objects taken from it read the shared definition, which is why
 * overrides reach them later. The remaining tests cover purchase order, clamping, stored effect
 * flags and the problems reported for bad definitions.
 */
#include "data/customs/tank_customs_data.h"
#include "data/gear/drone_data.h"
#include "data/gear/skill_data.h"
#include "data/tanks/tank_upgrades.h"
#include "data/tanks/ui_attributes.h"
#include "engine/base/strings.h"
#include "engine/storage/settings.h"
#include "support/data/definitions_test.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::IsSupersetOf;

namespace {

constexpr auto Muzzle = TankPartName::Muzzle, Engine = TankPartName::Engine,
               Track = TankPartName::Track;

// "@a" in a text stands for the id that `TestId("a")` gives.
std::string WithIds(std::string text) {
  // Each mark is replaced by the whole pair, key and value, so it stands where a field would. An @
  // before a lower-case letter is replaced anywhere in the text.
  for (char name = 'a'; name <= 'z'; ++name) {
    text = Replace(text, std::string{'@', name},
                   fmt::format(R"("_uniqueId": "{}")", TestId(std::string(1, name))));
  }
  return text;
}

TankAttributesChange Damage(float scale, float bias) {
  TankAttributesChange change;
  change._baseDamage = {scale, bias};
  return change;
}

struct TanksTest : DefinitionsTest {
  // Numbers used below: damage 101, two muzzle upgrades and one for each other part. "_needLevel"
  // and the unlock level count from 1, whereas the stored part levels count from 0, so a needed 2
  // is a stored 1.
  Catalogue& catalogue = InstallDefinitions({
      {"RankData", R"([{"name": "Private"}])"},
      {"SkillData", R"([{"name": "Burning", "_title": "burning"}])"},
      {"TechTreeNodeTypeData",
       R"([{"name": "Plain"}, {"name": "Fire", "_skill": "Burning", "_title": "own"}])"},
      {"TankDecalData",
       R"([{"name": "Star", "_attributesChange": {"_baseDamage": {"_scale": 1.5}}}])"},
      {"TankPatternData",
       R"([{"name": "Sand", "_attributesChange": {"_baseDamage": {"_scale": 1.5}}}])"},
      {"DronePowerUpData",
       R"([{"name": "Wasp", "_attributesChange": {"_baseDamage": {"_scale": 1.25, "_bias": 3}},
         "_baseAttributesChange": {"_attackIncrease": 1.2, "_powerIncrease": 1}}])"},
      {"TankData", WithIds(R"([{"name": "T1", "_tier": 2, "_unlockedRank": "Private",
        "_storeInfo": {"_softCurrencyCost": 1000},
        "_baseAttributes": {"_force": 900, "_forwardFriction": 3, "_totalEnergy": 600, "_baseDamage": 101},
        "_accessoryWeaponType": "MachineGun", "_accessoryWeaponUnlockLevelInfo": {"_muzzle": 3},
        "_baseAccessoryWeaponAttributes": {"_damage": 12.5, "_bulletCapacity": 0.5, "_bulletReplacementTime": 8},
        "_parts": {
          "_muzzle": {"_upgrades": [
            {@a, "_attributesChange": {"_baseDamage": {"_scale": 1.5}}, "_storeInfo": {"_softCurrencyCost": 100}},
            {@b, "_attributesChange": {"_baseDamage": {"_scale": 2, "_bias": 0.5}}}]},
          "_turret": {"_upgrades": [{@c}]}, "_chassis": {"_upgrades": [{@d}]},
          "_track": {"_upgrades": [{@e}]}, "_engine": {"_upgrades": [{@f}]},
          "_accessoryWeapon": {"_upgrades": [
            {@g, "_accessoryWeaponAttributes": {"_bulletReplacementTime": {"_scale": 0.5, "_bias": 1}}}]}},
        "_upgradeAttributeGain": {"_attributeGainList": [
          {"_needLevel": 2, "_attributesChange": {"_baseDamage": {"_scale": 1.5, "_bias": 10}}},
          {"_needLevel": 9, "_attributesChange": {"_baseDamage": {"_scale": 1.75, "_bias": 14}}}]},
        "_techTree": {"_nodes": [
          {@m, "_name": "M", "_type": "Plain"}, {@n, "_name": "N", "_depth": 1, "_type": "Plain"},
          {@o, "_name": "O", "_depth": 2, "_type": "Fire"}, {@p, "_name": "P", "_depth": 1, "_type": "Fire"},
          {@q, "_name": "Q", "_type": "Plain"}, {@r, "_name": "R", "_depth": 2, "_type": "Plain"}]}}])")},
  });
  // Members are initialised in the order they are declared: the definitions must be installed
  // before T1 can be looked up, and the item is made from T1.
  Def<TankData> data = Get<TankData>("T1");
  std::shared_ptr<TankItem> tank = data->CreateItem();

  const TechTreeNode* Node(std::string_view name) {
    return data->TechTreeInfo().AllNodes()[TestId(name)];
  }
};

TEST(TankAttributesTest, ChangesCombineByTheirOwnRules) {
  TankAttributes attributes;
  attributes._baseDamage = 7;
  attributes._force = 7;
  EXPECT_EQ(attributes * TankAttributesChange::One, attributes);
  // Results are cut to whole numbers: 10.5 gives 10, and 6.5 below gives 6.
  EXPECT_EQ((attributes * Damage(1.5f, 0)).BaseDamage(), 10);
  EXPECT_EQ((attributes * Damage(1, -0.5f)).BaseDamage(), 6);
  // Combining multiplies the scales and merely adds the biases, 1 + 4 = 5. It is not one change
  // applied after the other, which would give 1 * 3 + 4 = 7.
  EXPECT_EQ(Damage(2, 1) * Damage(3, 4), Damage(6, 5));
  EXPECT_EQ((Damage(2, 1) * 3).BaseDamage(), ScaleBias(6, 1));

  // Multiplicative scales are multiplied, 1.5 * 2 = 3. Additive ones then add what they have above
  // 1, 0.25 and 0, which makes 3.25. All biases are summed: 0 + 1 + 5 + 3 = 9.
  TankData::AttributesChangeCalculator stack;
  EXPECT_EQ(stack.Calculate(), TankAttributesChange::One);
  stack.Multiplicative(Damage(1.5f, 0));
  stack.Multiplicative(Damage(2, 1));
  stack.Additive(Damage(1.25f, 5));
  stack.Additive(Damage(1, 3));
  EXPECT_EQ(stack.Calculate(), Damage(3.25f, 9));

  // Accessory weapon changes have a rule of their own: two scales of 0.25 make 1 here, not 0.5,
  // while the biases add up to 2.
  const AccessoryWeaponAttributes reload{._bulletReplacementTime = {0.25f, 1}};
  EXPECT_EQ((reload + reload).BulletReplacementTime(), ScaleBias(1, 2));
  // An increase grows by the scale's excess over 1: 0.25 + 0.5 = 0.75, where a plain product would
  // be 0.375.
  EXPECT_EQ((DroneAttributes{._attackIncrease = 0.25f} *
             DroneAttributesChange{._attackIncrease = {1.5f, 0}})
                .AttackIncrease(),
            0.75f);
}

TEST_F(TanksTest, PartsThenTheGainThenTheEquipmentEachRoundDown) {
  EXPECT_EQ(tank->CurrentAttributes(), data->BaseAttributes());
  // The engine, fifth in the list, stays at 0 and so holds back the gain step, which needs all
  // five parts. The damage is 101 * 1.5 = 151.5, cut to 151.
  tank->PartsUpgrades().SetFromInfo({1, 1, 1, 1, 0});
  EXPECT_EQ(tank->BaseDamage(), 151);
  EXPECT_EQ(tank->GetAttributesForPartUpgrade(Engine, 1).BaseDamage(), 151)
      << "a preview reaches no new gain step";
  tank->PartsUpgrades().Set(Engine, 1);
  // With the engine raised the first gain step applies to the already rounded value: 151 * 1.5 +
  // 10 = 236.5, cut to 236.
  EXPECT_EQ(tank->BaseDamage(), 236);

  tank->SetEquippedDecal(Get<TankDecalData>("Star")->CreateDecalItem());
  tank->SetEquippedPattern(Get<TankPatternData>("Sand")->CreatePatternItem());
  tank->SetEquippedDrone(Get<DronePowerUpData>("Wasp")->CreateItem());
  EXPECT_EQ(tank->BaseDamage(), 593) << "236 * (1.5 * 1.5 + 0.25) + 3";
  // Without decal and pattern the drone alone remains: 236 * 1.25 + 3 = 298. Without the drone it
  // is 236 * 2.25 = 531.
  EXPECT_EQ(tank->GetAttributesForCustoms(nullptr, nullptr).BaseDamage(), 298);
  EXPECT_EQ(tank->GetAttributesForDrones(nullptr).BaseDamage(), 531);
  // The two muzzle upgrades build on each other, 101 * 1.5 * 2 + 0.5, cut to 303. This preview
  // leaves out the gain but keeps the equipment: 303 * 2.5 + 3 = 760.5, cut to 760.
  EXPECT_EQ(tank->GetBaseAttributesForPartUpgrade(Muzzle, 2).BaseDamage(), 760);
  EXPECT_EQ(tank->MaxedAttributes().BaseDamage(), 303);

  // The 600 is the tank's "_totalEnergy" and 593 its damage with all equipment. The maximum below
  // uses the maxed damage of 303 and so can be lower than the current power.
  EXPECT_EQ(UIAttributes::CurrentTankPower(30, *tank), 600 + 593 + 47 + 12);
  EXPECT_EQ(UIAttributes::MaxTankPower(30, *tank), 600 + 303) << "the parts alone";
  EXPECT_FLOAT_EQ(UIAttributes::FromTankAttributes(30, tank->CurrentAttributes()).Movement,
                  65.47619f);
}

TEST_F(TanksTest, OverridesReachItemsAtOnceAndLeaveTheAuthoredValues) {
  const Json authored = WriteJson(*data);
  // Taken at muzzle level 0, so it stands for level 1 and keeps doing so after the muzzle rises.
  // Both objects are fetched before the overrides to show that they read the definition anew.
  const auto upgrade = tank->GetBuyablePartUpgrade(Muzzle);
  const auto node = tank->GetBuyableTechTreeUpgrade(TestId("m"));
  tank->PartsUpgrades().Set(Muzzle, 1);
  EXPECT_THAT(Get<RankData>("Private")->UnlockedTanks(), ElementsAre(data));

  TankAttributes stronger = data->BaseAttributes();
  stronger._baseDamage = 200;
  data->SetBaseAttributes(stronger);
  data->SetTier(5);
  // Null is a value of its own here: the tank then has no rank, instead of falling back to
  // Private.
  data->SetUnlockedRank(nullptr);
  data->SetBaseStoreInfo({._hardCurrencyCost = 40});
  // Index 1 is the upgrade that leads to level 1, so the damage becomes 200 + 7 = 207.
  data->Parts()[Muzzle][1].SetAttributesChange(Damage(1, 7));
  data->Parts()[Muzzle][1].SetBaseStoreInfo({._softCurrencyCost = 60});
  data->TechTreeInfo().Find(TestId("m"))->SetBaseStoreInfo({._techPointsCost = 9});
  host.discount = std::make_shared<SimpleDiscount>(0.5f);

  EXPECT_EQ(tank->BaseDamage(), 207);
  EXPECT_EQ(tank->Tier(), 5);
  EXPECT_EQ(tank->UnlockedRank(), nullptr);
  // StoreInfo includes the 50 % discount, 40 becoming 20, whereas the BaseStoreInfo values below
  // stay whole.
  EXPECT_EQ(tank->StoreInfo().HardCurrency().Value(), 20);
  EXPECT_EQ(upgrade->BaseStoreInfo().SoftCurrency().Value(), 60);
  EXPECT_EQ(node->BaseStoreInfo().TechPoints().Value(), 9);
  // Overrides are not written out, so the JSON equals what was saved before them.
  EXPECT_EQ(WriteJson(*data), authored);
}

TEST_F(TanksTest, APartRisesOneStepAtATime) {
  std::vector<TankPartName> changed;
  tank->PartsUpgrades().Changed.Bind(&Add(), [&](TankPartName name) { changed.push_back(name); });

  const auto second = tank->GetBuyablePartUpgrade(TestId("b"));
  EXPECT_EQ(second->Name(), "T1Muzzle02");
  EXPECT_EQ(second->UniqueId(), data->UniqueId());
  EXPECT_THAT(second->Claimables(), ElementsAre(second));
  // This is the upgrade to level 2 and the muzzle is still at 0, so it is refused until the first
  // one is bought.
  EXPECT_FALSE(second->Upgrade());
  EXPECT_TRUE(tank->GetBuyablePartUpgrade(Muzzle)->Upgrade());
  EXPECT_TRUE(second->Upgrade());
  EXPECT_TRUE(second->Upgrade()) << "at the maximum, without an event";
  // Levels are clamped to the upgrades there are: 7 becomes 1 and raises an event, while -1
  // becomes 0, which changes nothing and raises none.
  tank->PartsUpgrades().Set(TankPartName::AccessoryWeapon, 7);
  tank->PartsUpgrades().Set(Track, -1);

  EXPECT_THAT(changed, ElementsAre(Muzzle, Muzzle, TankPartName::AccessoryWeapon));
  // Only the muzzle's 2 are counted; the accessory weapon's level is left out.
  EXPECT_EQ(tank->PartsUpgrades().TotalUpgrades(), 2);
  // Asking for the step beyond the last is allowed. Reading its upgrade is what throws.
  EXPECT_THROW(tank->GetBuyablePartUpgrade(Muzzle)->PartUpgrade(), RangeError);
  EXPECT_THROW(tank->PartsUpgrades().Set(TankPartName{6}, 1), ArgumentError);
  // The time is 8 * 0.5 + 1 = 5. The second getter gives 7 from the same upgrade, so the two can't
  // be swapped.
  EXPECT_EQ(tank->UpgradedAccessoryWeaponAttributes().BulletReplacementTime(), 5);
  EXPECT_EQ(tank->UpgradedAccessoryWeaponAttributesForAbs().BulletReplacementTime(), 7);
}

TEST_F(TanksTest, TheAccessoryWeaponNeedsAllFiveParts) {
  // The muzzle must show level 3, a stored 2, so the first case fails on it. The second fails on
  // the engine at 0, which the accessory weapon's own level does not make up for.
  for (auto [levels, open] : {std::pair{TankPartLevelsInfo{1, 1, 1, 1, 1}, false},
                              {{2, 1, 1, 1, 0, 1}, false},
                              {{2, 1, 1, 1, 1}, true}}) {
    EXPECT_EQ((TankFactoryInfo{data, levels}.CreateItem()->AccessoryWeaponUnlock()), open);
  }
}

TEST_F(TanksTest, AGainStepsEffectsAreEachShownOnce) {
  const AttributeGains& gains = data->UpgradeAttributeGain();
  const auto &low = gains.AttributeGainList()[0], &high = gains.AttributeGainList()[1];
  const UniqueId id = data->UniqueId();
  const std::string key = fmt::format("player_UpgradeAttributeGainUE_{}", id);
  TankPartLevels& levels = tank->PartsUpgrades();
  // The change is what high adds to low: 1 + (1.75 - 1.5) = 1.25 and 14 - 10 = 4.
  EXPECT_EQ(gains.GetCurrentAttributesChange(high), Damage(1.25f, 4));
  EXPECT_FALSE(gains.NeedPlayEffect(id, levels, low));

  levels.SetFromInfo({1, 1, 1, 1, 1});
  // Text that can't be parsed must count as nothing played yet, not as an error.
  Service<Settings>().SetString(key, "damaged");
  EXPECT_TRUE(gains.NeedPlayEffectFirst(id, levels, low));
  // Having played the first effect of the higher step settles it for the lower one too. The
  // ordinary effect is tracked apart and is still due.
  gains.SavePlayEffect(id, high, true);
  EXPECT_FALSE(gains.NeedPlayEffectFirst(id, levels, low));
  EXPECT_TRUE(gains.NeedPlayEffect(id, levels, low));
  gains.SavePlayEffect(id, low, false);
  EXPECT_EQ(
      Service<Settings>().GetString(key),
      R"([{"Index":1,"FirstPlayed":true,"Played":false},{"Index":0,"FirstPlayed":true,"Played":true}])");
}

TEST_F(TanksTest, DepthsMakeTheTechTree) {
  SetTexts({"burning"});
  // A node belongs to the nearest preceding node one level up, so the order of the list matters. R
  // has depth 2 but follows Q at depth 0, and with no depth 1 in between it becomes a root.
  EXPECT_THAT(data->TechTreeInfo().Roots(), ElementsAre(Node("m"), Node("q"), Node("r")));
  EXPECT_THAT(Node("m")->Children(), ElementsAre(Node("n"), Node("p")));
  EXPECT_THAT(Node("m")->Leafs(), ElementsAre(Node("o"), Node("p")));
  EXPECT_EQ(Node("o")->Root(), Node("m"));
  // The title of the skill takes precedence over the type's own, "own".
  EXPECT_EQ(Node("o")->Type()->Title(), "burning");
}

TEST_F(TanksTest, NodesAreBoughtFromTheTopAndOnlyThenGiveTheirSkill) {
  TankTechState& state = tank->TechTreeState();
  int bought = 0;
  state.NodeStateChanged.Bind(&Add(), [&] { ++bought; });

  EXPECT_FALSE(state.Upgrade(*Node("n")));
  EXPECT_TRUE(tank->GetBuyableTechTreeUpgrade(*Node("m"))->Upgrade());
  EXPECT_FALSE(state.Upgrade(*Node("m")));
  // M is listed although it is already bought. O is absent because its parent N is not.
  EXPECT_THAT(state.UpgradableNodes(),
              testing::UnorderedElementsAre(Node("m"), Node("n"), Node("p"), Node("q"), Node("r")));
  EXPECT_EQ(state.UpgradeDepth(*Node("o")), 0);
  EXPECT_THAT([&] { tank->SetEquippedTechNode(Node("o")); },
              testing::ThrowsMessage<InvalidOperationError>("Node not upgraded"));
  EXPECT_THAT([&] { tank->SetEquippedTechNode(Node("m")); },
              testing::ThrowsMessage<InvalidOperationError>("Node must contain a skill"));

  // Injecting skips the check of the parents: N is still not bought. An unknown id in the
  // injection below leaves the equipped node as it was.
  state.InjectNodeUpgraded(TestId("o"));
  tank->SetEquippedTechNode(Node("o"));
  state.InjectTechSkillNode(TestId("unknown"));
  EXPECT_EQ(tank->EquippedTechSkill(), Get<SkillData>("Burning"));
  state.InjectAllNodeUpgraded();
  // This fits one event for buying M and one each for N, P, Q and R, with none for the injected O.
  EXPECT_EQ(bought, 5);
  EXPECT_THAT(state.MissingNodes(), IsEmpty());
  // Still true with no node missing, just as the list above contained the bought M.
  EXPECT_TRUE(state.CanUpgrade());
}

TEST_F(TanksTest, TechPointsStayWithinTheirRange) {
  tank->SetTechPoints(-5);
  EXPECT_EQ(tank->TechPoints(), 0);
  tank->SetTechPoints(10);
  // Adding the tank's 10 would overflow, so the total stops at INT_MAX.
  host.techPoints = INT_MAX;
  EXPECT_EQ(tank->TotalTechPoints(), INT_MAX);
}

TEST_F(TanksTest, TheCheckLooksInsideATank) {
  // The line breaks in this text matter, since each problem starts with its line in the JSON. The
  // id @a is used in two parts, which shows that ids must differ across the whole tank, and the
  // problem is reported at the second use.
  const std::vector<DefinitionFile> files{{"TankData.json", WithIds(R"([{"name": "T2", "_tier": 9,
    "_parts": {"_muzzle": {"_upgrades": [{@a}]},
               "_engine": {"_upgrades": [{@b}, {@a, "_storeInfo": {"_softCurrencyCost": -1}}]}}}])")}};
  EXPECT_THAT(
      LoadCatalogue(files, ContentBounds::Check).problems,
      IsSupersetOf(
          {HasSubstr(":1: T2._tier: is 9"),
           HasSubstr(":3: T2._parts._engine._upgrades[1]._uniqueId"),
           HasSubstr(":3: T2._parts._engine._upgrades[1]._storeInfo._softCurrencyCost: is -1")}));
}

}  // namespace
