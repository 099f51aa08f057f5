/*
 * Exercises the definitions of decals, drones, ammunition, skills, cards and flags against a small
 * catalogue written as JSON. The fixture installs that catalogue, looks definitions up by name,
 * and can make an owned piece with its own private copy of a decal. Tests change definitions or
 * the host's items and then read the result back, so much of what they check is whether a change
 * reaches objects created before it. Expected values depend on the numbers in the JSON, and
 * changing one there can break several tests.
 */
#include "core/device/build_info.h"
#include "core/server_clock.h"
#include "data/customs/customs_showcase.h"
#include "data/gear/ammo_data.h"
#include "data/gear/drone_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/gear/skill_data.h"
#include "data/progress/flag_data.h"
#include "support/data/definitions_test.h"

using testing::AllOf;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;
using namespace DataItemExtensions;

namespace {

struct GearTest : DefinitionsTest {
  // Names double as keys for Get and TestId. The offer of Past ended in 2020 while that of Sale
  // runs to 2090, which the sale and showcase tests rely on.
  Catalogue& catalogue = InstallDefinitions({
      {"RankData", R"([{"name": "General", "_scoreNeeded": 500}])"},
      {"TankDecalData", R"([
        {"name": "Star", "_duration": "3.00:00:00", "_rarity": "rare", "_availableInChests": true, "accessChannels": "Gashapon",
         "_storeInfo": {"_hardCurrencyCost": 30}},
        {"name": "Past", "_limitedTimeOffer": {"_startDate": "2020-01-01", "_endDate": "2020-02-01"}, "_storeInfo": {"_hardCurrencyCost": 1}},
        {"name": "Sale", "_limitedTimeOffer": {"_startDate": "2020-01-01", "_endDate": "2090-01-01"}, "_storeInfo": {"_hardCurrencyCost": 90}},
        {"name": "Locked", "_unlockedRank": "General", "_storeInfo": {"_hardCurrencyCost": 2}},
        {"name": "Cheap", "_storeInfo": {"_hardCurrencyCost": 20}},
        {"name": "Gift", "_storeInfo": {"_hardCurrencyCost": 50}}, {"name": "Pass"}, {"name": "Clan"}, {"name": "Hidden"}])"},
      {"DronePowerUpData",
       R"([{"name": "Wasp", "_vipFree": true, "_requiresPremium": true, "_droneSkill": "Burning"}])"},
      {"SkillData",
       R"([{"name": "Burning", "_radius": 2, "_powerUps": ["Wall"], "_protection": {"_chance": 0.5}}, {"name": "Frost"}])"},
      {"AmmoData", R"([{"name": "Plain", "_standard": true},
        {"name": "Heavy", "_limit": 50, "_skill": "Burning", "_damageMultiplier": {"_scale": 2, "_bias": 5}}])"},
      {"PowerUpCardData",
       R"([{"name": "Wall", "_type": "Defense", "_coolingTime": 40}, {"name": "Strike", "_coolingTime": 40}])"},
  });

  Def<TankDecalData> Decal(std::string_view name) { return Get<TankDecalData>(name); }
  static JsonOverride Override(std::string_view text) {
    return JsonOverride(Json::Parse(text).value());
  }

  // Gives the host a piece whose data is a private copy with a fresh id, and then gives the piece
  // that same id. The copy is taken at the time of the call, so the order of this call and of
  // changes to the shared definition matters.
  std::shared_ptr<TankDecalItem> Own(std::string_view name) {
    const Def<TankDecalData> copy = PrivateCopyOf(Decal(name));
    copy->SetId(UniqueId::Generate());
    const auto piece = host.Give(copy->CreateDecalItem());
    piece->SetId(copy->Id());
    return piece;
  }
};

TEST_F(GearTest, SwitchesCannotBeTurnedOffNorTextsEmptied) {
  const auto star = Decal("Star");
  star->SetAvailableInChests(false);
  star->SetRarity("epic");
  EXPECT_TRUE(star->AvailableInChests());
  EXPECT_EQ(star->Rarity(), "epic");
  // An empty text brings back the authored rare, not the epic that was set just before.
  star->SetRarity("");
  EXPECT_EQ(star->Rarity(), "rare");

  const auto factory = MakeDefinition<TankCustomsFactoryData>();
  factory->SetTankCustomsData(star);
  EXPECT_EQ(dynamic_cast<TankDecalItem&>(*factory->GetClaimables().at(0)).Data(), star);
}

TEST_F(GearTest, AnOwnedPieceHasAFrozenCopyThatLivesAsLongAsItDoes) {
  const auto star = Decal("Star");
  // The duration is changed on both sides of the copy: the piece must keep the 7 days in force
  // when it was made and not see the later 1 day.
  star->SetDuration(TimeSpan::FromDays(7));
  auto piece = Own("Star");
  star->SetDuration(TimeSpan::FromDays(1));

  // The copy got a new Id in Own, yet its UniqueId is still that of the shared definition, which
  // ties the piece to its kind.
  EXPECT_EQ(piece->UniqueId(), star->UniqueId());
  EXPECT_EQ(piece->Duration(), TimeSpan::FromDays(7));
  EXPECT_EQ(piece->Data()->AccessChannels(), TankCustomsData::ExclusiveActiveLabel::Null);
  EXPECT_TRUE(piece->Bought());
  EXPECT_FALSE(star->Bought());
  // Lookup goes by the definition object, not by the shared UniqueId. The copy finds the piece,
  // while the shared star finds nothing and has an item created for it.
  EXPECT_EQ(FirstOrCreate(host.items, piece->Data()), piece);
  EXPECT_EQ(FirstOrDefault(host.items, star), nullptr);
  EXPECT_EQ(FirstOrCreate(host.items, star)->Data(), star);

  // The weak pointer watches the copy without keeping it alive. Both the host's list and the local
  // pointer hold the piece, so both must let go before the copy can expire.
  const std::weak_ptr<DefinitionAsset> copy = piece->Data()->weak_from_this();
  host.items.clear();
  piece.reset();
  EXPECT_TRUE(copy.expired());
}

TEST_F(GearTest, ABoughtCustomOutlastsItsSale) {
  EXPECT_FALSE(Decal("Past")->IsValid());
  host.Give(Decal("Past")->CreateItem());
  EXPECT_TRUE(Decal("Past")->IsValid());
  // Sale is left out although its offer is still running, while Star, which has no time limit, is
  // in.
  EXPECT_THAT(catalogue.AllRankUnlockablesData(),
              AllOf(Contains(Decal("Star").get()), Not(Contains(Decal("Sale").get()))));
}

TEST_F(GearTest, TheShowcaseSortsByActivityOfferStateAndPrice) {
  host.Give(Decal("Gift")->CreateItem())->SetId(TestId("piece"));  // As a sign-in brings it.
  CustomsShowcase showcase{
      .activityDecals = {TestId("Pass"), TestId("Clan")},
      .activities = {{ActityCustomsType::Passport, {TestId("Pass"), TestId("Clan")}},
                     {ActityCustomsType::ClanMission, {TestId("Clan")}}},
      .equippedPieces = {Own("Star")->Id()}};

  std::vector<std::string> names;
  for (const auto& decal : showcase.TankDecalsSlot()) names.push_back(decal->Name());
  // Pass and Clan lead as activity decals, then come the running offer, the equipped Star and the
  // owned Gift. Locked costs just 2 but follows Cheap at 20, because its rank has not been
  // reached. Past, whose offer is over, and Hidden, which has neither price nor activity, do not
  // appear.
  EXPECT_THAT(names, ElementsAre("Pass", "Clan", "Sale", "Star", "Gift", "Cheap", "Locked"));
}

TEST_F(GearTest, ADroneIsFreeForAVipUnlessItIsPricedOrRented) {
  const auto wasp = Get<DronePowerUpData>("Wasp");
  EXPECT_EQ(PrivateCopyOf(wasp)->DroneSkill(), Get<SkillData>("Burning"));
  const auto owned = host.Give(wasp->CreateItem());
  owned->SetId(TestId("piece"));
  owned->SetExpireTime(ServerClock::Now().AddDays(30));
  // An owned drone that runs out in 30 days counts as rented and ends the free use, while one with
  // 4000 days left does not.
  EXPECT_FALSE(wasp->CreateItem()->VIPFree());
  owned->SetExpireTime(ServerClock::Now().AddDays(4000));
  EXPECT_TRUE(wasp->CreateItem()->VIPFree());
  // A price in currency points alone is enough to end the free use, even with a hard currency cost
  // of 0.
  wasp->SetBaseStoreInfo({._hardCurrencyCost = 0, ._currencyPointsCost = 1});
  EXPECT_FALSE(wasp->VIPFree());
}

TEST_F(GearTest, DamageFollowsTheDistance) {
  using enum AmmoData::DistanceBias::RangeType;
  // At distance 60 the gap to 40 is 20, and 0.001 times 20 squared is 0.4, so Long gives 1.4 and
  // Short 0.6. At distance 0 the drop would be 1.6 but is held at the lower bound of -0.2, giving
  // 0.8. With exponent 0 the change is 0.125 even at a gap of 0, and 1.125 comes out as 1.12. None
  // ignores the distance, so even NAN gives 1.
  const std::tuple<AmmoData::DistanceBias, float, float> cases[] = {
      {{Long, -1, 1, 40, 0.001f, 2}, 60, 1.4f},   {{Long, -1, 1, 40, 0.001f, 2}, 20, 0.6f},
      {{Short, -1, 1, 40, 0.001f, 2}, 60, 0.6f},  {{Short, -1, 1, 40, 0.001f, 2}, 20, 1.4f},
      {{Long, -0.2f, 1, 40, 0.001f, 2}, 0, 0.8f}, {{Long, -1, 1, 40, 0.125f, 0}, 40, 1.12f},
      {{None, -1, 1, 40, 0.125f, 0}, NAN, 1},
  };
  for (const auto& [bias, distance, scale] : cases)
    EXPECT_FLOAT_EQ(bias.From(distance).Scale(), scale) << distance;
  EXPECT_EQ(Get<AmmoData>("Heavy")->CalculateChanges(10).BaseDamage(), ScaleBias(2, 5));
}

TEST_F(GearTest, OverwriteChangesOnlyWhatItNamesAndNeverTheId) {
  const auto heavy = Get<AmmoData>("Heavy");
  const auto item = heavy->CreateItem();
  // The override mixes fields that may change with an id, a name and a key that no definition
  // knows. Doubled braces are literal ones for fmt, and {0} puts the id of Frost in two places.
  heavy->Overwrite(Override(fmt::format(
      R"({{"_limit": 70, "_damageMultiplier": {{"_scale": 3}}, "_skill": "{0}", "_uniqueId": "{0}",
    "_standard": true, "name": "Light", "_newInTheNextVersion": 1}})",
      TestId("Frost"))));

  EXPECT_EQ(item->Limit(), 70);
  // The override names just the scale, so the bias keeps its authored 5.
  EXPECT_EQ(heavy->DamageMultiplier(), ScaleBias(3, 5));
  EXPECT_EQ(heavy->Skill(), Get<SkillData>("Frost"));
  EXPECT_EQ(item->UniqueId(), TestId("Heavy"));
  // Marking Heavy as standard in an override does not make it the catalogue's standard shell.
  EXPECT_EQ(catalogue.StandardAmmo(), Get<AmmoData>("Plain"));
  EXPECT_EQ(log.Count("Heavy overwritten with "), 1);
}

TEST_F(GearTest, OverwriteIsAllOrNothingButKeepsReferencesThatItCannotFollow) {
  const auto skill = Get<SkillData>("Burning");
  const Json before = WriteJson(*skill);
  // The radius is valid but the chance is a text, so the whole override is refused. Comparing the
  // full JSON shows that the radius was not applied either.
  skill->Overwrite(Override(R"({"_radius": 9, "_protection": {"_chance": "often"}})"));
  EXPECT_EQ(WriteJson(*skill), before);
  EXPECT_THAT(log.Errors(), ElementsAre(HasSubstr("_protection._chance")));

  // One entry of the list is an object that cannot be resolved, so the list stays as it was and
  // Strike is not added, while the radius still changes.
  skill->Overwrite(Override(R"({"_radius": 9, "_powerUps": ["Strike", {"instanceID": 4}]})"));
  EXPECT_EQ(skill->Radius(), 9);
  EXPECT_THAT(skill->PowerUps(), ElementsAre(Get<PowerUpCardData>("Wall")));
}

TEST_F(GearTest, AShellIsNewInItsVersionUntilItIsSeen) {
  const auto heavy = Get<AmmoData>("Heavy");
  EXPECT_FALSE(heavy->NewShells());
  heavy->Overwrite(JsonOverride(Json::Object{{"_addVersion", ZRV::Core::BuildInfo::AppVersion()}}));
  EXPECT_TRUE(heavy->NewShells());
  heavy->SetNewShells(false);
  // Seen is final: setting the flag to true again does not make the shell new once more.
  heavy->SetNewShells(true);
  EXPECT_FALSE(heavy->NewShells());
}

TEST_F(GearTest, ACommandersRuleShortensACoolDownAtMostOnce) {
  using enum User::ReduceCdType;
  const auto wall = Get<PowerUpCardData>("Wall"), strike = Get<PowerUpCardData>("Strike");
  const ScaleBias half = ScaleBias::Scaled(1.5f);
  // The base of 40 drops by a quarter to 30, and a rule that applies halves that to 15. Wall
  // matches by type or by the first list, and matching both ways still halves once. The second
  // list exempts it unless the first names it too. In the last case the named list narrows AllCard
  // to Strike, whose 30 less 99 stops at 0.
  const std::tuple<User::ReduceCdClass, float, float> cases[] = {
      {{DefenseCard, {}, {}, half}, 15, 30},     {{DefenseCard, {wall}, {}, half}, 15, 30},
      {{DefenseCard, {}, {wall}, half}, 30, 30}, {{DefenseCard, {wall}, {wall}, half}, 15, 30},
      {{AllCard, {strike}, {}, {1, 99}}, 30, 0},
  };
  for (const auto& [rule, ofWall, ofStrike] : cases) {
    EXPECT_EQ(wall->GetCoolingTime(ScaleBias::Scaled(1.25f), &rule), ofWall);
    EXPECT_EQ(strike->GetCoolingTime(ScaleBias::Scaled(1.25f), &rule), ofStrike);
  }
  EXPECT_EQ(wall->GetCoolingTime(ScaleBias::Biased(5), nullptr), 35);
}

TEST_F(GearTest, FlagsAreListedInAlphabeticalOrderAndFoundInEitherCase) {
  SetTexts({"Polen", "Österreich"});
  // This replaces the fixture's definitions, and the local reference hides the member of the same
  // name.
  const Catalogue& catalogue = InstallDefinitions(
      {{"FlagData", R"([{"name": "PL", "_countryName": "Polen", "_countryCode": "PL"},
    {"name": "AT", "_countryName": "Österreich"}, {"name": "UN", "_continent": "Other"}])"}});
  // Österreich must come before Polen, which a plain byte comparison would reverse. The two flags
  // give no continent and are still found under Europe, while UN is under Other.
  EXPECT_THAT(FlagDataExtensions::OfContinent(catalogue.flags, FlagData::Continent::Europe),
              ElementsAre(Get<FlagData>("AT"), Get<FlagData>("PL")));
  EXPECT_EQ(FlagDataExtensions::Get(catalogue.flags, "pl"), Get<FlagData>("PL"));
  EXPECT_EQ(FlagDataExtensions::Get(catalogue.flags, "xx"), nullptr);
}

}  // namespace
