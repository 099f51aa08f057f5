// The injection as a whole, with the document of the shipped definitions.
#include <fmt/ranges.h>

#include "data/activity/activity.h"
#include "data/clans/clan_data.h"
#include "data/clans/palace_data.h"
#include "data/customs/tank_customs_data.h"
#include "data/customs/tank_trail_data.h"
#include "data/gear/ammo_data.h"
#include "data/gear/drone_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/packs/pack_item_data.h"
#include "data/tanks/tank_data.h"
#include "data/tokens/commander_data.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/base/strings.h"
#include "injection_test.h"
#include "support/metagame/server_test.h"

namespace {

using HandlerResponses::Metagame::Document;
using testing::IsEmpty;

// The game data, and what the definitions hold in a richer form than it can say.
Json Answers() {
  const Catalogue& catalogue = Catalogue::Current();
  Json answers = Json::Object{{"document", CurrentGameData()}};
  const auto note = [&](const DefinitionAsset& of, const auto& value) {
    // A definition that is noted more than once, as a tank is, gathers its values in one list.
    // They stand in the order of the calls, so two results can be compared entry by entry.
    answers.Member(of.AssetName()).Add(WriteJson(value));
  };
  const auto noteGear = [&](const auto& list) {
    for (const auto& gear : list) note(*gear, gear->AttributesChange());
  };
  noteGear(catalogue.tankDecals);
  noteGear(catalogue.tankPatterns);
  noteGear(catalogue.tankTrailDatas);
  noteGear(catalogue.dronePowerUps);
  for (const auto& tank : catalogue.tanks) {
    note(*tank, tank->BaseAttributes());
    for (const TankPartName name : kTankParts) {
      const TankPart& part = tank->Parts()[name];
      // The argument is the part's whole count of upgrades, so the answer does not depend on how
      // far a player has come.
      note(*tank, part.GetAttributesChange(part.Count()));
      note(*tank, part.GetAccessoryWeaponAttributes(part.Count()));
    }
  }
  for (const auto& commander : catalogue.userProfileData->CommanderDatas())
    note(*commander, commander->MaxAttributesChange());
  for (const auto& pack : catalogue.packs) {
    note(*pack, pack->BaseStoreInfo());
    // Only the number of claimables is noted, so a pack that gains or loses one shows up here.
    note(*pack, pack->NewClaimables().size());
  }
  return answers;
}

// Gives every number of a document but 0 another value of its own, and switches every switch on.
void ChangeAll(Json& json, int& count, const std::string& path = "") {
  // These say which thing is meant, are capped, or are not read.
  static constexpr std::string_view kKept[] = {
      "numberOfLevels",       "muzzle.level",       "turret.level",          "chassis.level",
      "engine.level",         "track.level",        "accessoryWeapon.level", "techTree.level",
      "stars.level",          "stars.levels.level", "scoreRank.rank",        ".energy",
      "isSubscriptionWindow", "tutorialRewards",    "chestsRewards.death"};
  // A match leaves the whole subtree as it is. Items of an array add nothing to the path, so
  // "stars.levels.level" covers the level of each entry in the list.
  if (std::ranges::any_of(kKept, [&](auto end) { return path.ends_with(end); })) return;

  if (json.IsBool()) json = true;
  if (json.AsDouble() != 0) {
    // The step runs from 1 to 97 and is never 0, so each number that gets here changes. Neighbours
    // get different steps, which reveals two fields that were mixed up: as the first two numbers,
    // 10 and 10 become 12 and 13.
    const int step = ++count % 97 + 1;
    // Whole numbers have to stay whole, or fields that hold integers would get a fraction.
    json = json.IsInteger() ? Json(json.AsInt() + step) : Json(json.AsDouble() + step);
  }
  if (json.IsObject()) {
    for (auto& [key, value] : json.MakeObject()) ChangeAll(value, count, path + "." + key);
  } else if (json.IsArray()) {
    for (Json& item : json.MakeArray()) ChangeAll(item, count, path);
  }
}

Json ChangedGameData() {
  Json json = CurrentGameData();
  // The count starts anew in each call, so the same definitions give the same changed document
  // again.
  int count = 0;
  ChangeAll(json, count);
  return json;
}

Document Read(const Json& json) {
  Document document;
  // A document without a required member has to pass here as well: its absence is reported by
  // InjectMetagame, not by the reading.
  const Expected<> read = HandlerResponses::ReadGameData(document, json);
  EXPECT_TRUE(read) << read.error();
  return document;
}

TEST_F(InjectionTest, TheShippedDocumentLeavesEveryAnswerAsAuthored) {
  const Json authored = Answers();
  // The document goes through JSON here instead of coming straight from the fixture, so a value
  // lost in writing or reading is found too.
  document = Read(CurrentGameData());
  Inject();
  EXPECT_THAT(Differences(authored, Answers()), IsEmpty());
  EXPECT_THAT(log.Lines(Log::Level::Warning), IsEmpty());
  EXPECT_EQ(log.Count("Metagame injected"), 1);
}

TEST_F(InjectionTest, EveryNumberReachesItsDefinition) {
  // Taken before the injection, since it is derived from the definitions that are current at the
  // time of the call.
  const Json changed = ChangedGameData();
  document = Read(changed);
  Inject();
  // The definitions are written out again and must give the very document that was injected. A
  // number that is not read, not applied or not written back is listed with its path.
  EXPECT_THAT(Differences(changed, CurrentGameData()), IsEmpty());
}

TEST_F(InjectionTest, SectionsRunInTheirOrderTwiceWithTheSameResult) {
  document = Read(ChangedGameData());
  // A tier that a tank of the store really has, so that the free upgrade parts compared below have
  // something to refer to.
  document.game.tankTierFreeSpeed = {document.store.tank.begin()->second.tier};
  Inject();
  const auto first =
      std::tuple(Answers().ToString(), reported, catalogue.userProfileData->TankFreeUpgradeParts());
  // The second run starts from definitions that are already changed. A section that appended to a
  // list or added to a number, instead of replacing it, would give another result. The reported
  // pointers are compared too, so the same objects must be written in the same order.
  Inject();
  EXPECT_TRUE(first == std::tuple(Answers().ToString(), reported,
                                  catalogue.userProfileData->TankFreeUpgradeParts()));

  // The classes in the order in which the last of each is reported.
  std::vector<std::string> classes;
  for (IOverridable* written : reported) {
    std::string name = TypeName(typeid(*written));
    // Cards and packs may be of derived classes; each counts under the name of its base.
    if (dynamic_cast<PowerUpCardData*>(written)) name = "PowerUpCardData";
    if (dynamic_cast<PackItemData*>(written)) name = "PackItemData";
    // Erasing the earlier entry moves a class to its latest place: reports of A, B, A leave "B A".
    std::erase(classes, name);
    // These have many classes, which depend on the content.
    if (!name.ends_with("FactoryData") && !dynamic_cast<TokenData*>(written))
      classes.push_back(name);
  }
  EXPECT_EQ(
      fmt::format("{}", fmt::join(classes, " ")),
      "CommanderLevelData CommanderQualityData UserLocalProfileData TournamentRewardData "
      "TournamentData ChampionshipMedalData TeamRewardData MedalData SkipDeliveryData VipLevelData "
      "LeagueStepRewardData PackCouponData HcRewardCouponData RankData PlayerLevelData LeagueData "
      "ModeData MapSceneData SkillData TeamTierData BotTierData TankDecalData TankPatternData "
      "DronePowerUpData TankTrailData TankPartUpgrade TechTreeNode TankData AmmoData ChestData "
      "PackItemData PiggyBankData ClanMissionData MissionData NewMissionData "
      "Clan9PalaceMissionData Clan9PalaceRewardData Clan9PalaceData ClanData ClanRecruitData "
      "ClanWarData PowerUpShopData PowerUpCardData BattlePackData User.Activity");
}

TEST_F(InjectionTest, ADocumentThatLacksARequiredMemberChangesNothing) {
  // The incomplete documents are made from the changed one. Had a section been applied before the
  // lack was noticed, its new numbers would show in the comparison at the end.
  const Json authored = CurrentGameData(), changed = ChangedGameData();
  for (const std::string path :
       {"activity", "game.maxEnergy", "game.offers.battlesForOthers", "chests.order",
        "battle.ranks", "store.pack", "store.piggyBank.periodsBanks", "clanMissions.metadata",
        "clan.types", "powerUpCards.cards"}) {
    Json lacking = changed, *member = &lacking;
    // Each path must exist in the full document, because the member found last is overwritten
    // through the pointer. It becomes a JSON null, which counts as lacking just as an absent
    // member does.
    for (const auto& key : Split(path, '.')) member = member->Find(key);
    *member = nullptr;
    // The error repeats the path as it is spelt in the list above.
    EXPECT_EQ(App::InjectMetagame(Read(lacking)), std::unexpected("The game data lacks " + path));
  }
  document = Read(changed);
  // Here no member is absent, but the list of levels is one shorter than the definitions expect.
  // This too must be refused before anything is written.
  document.game.vipInfo.vipLevels.pop_back();
  EXPECT_FALSE(App::InjectMetagame(document));
  EXPECT_THAT(Differences(authored, CurrentGameData()), IsEmpty());
}

TEST_F(InjectionTest, OptionalSectionsMayBeLeftOut) {
  const Json authored = CurrentGameData();
  Json json = authored;
  for (const char* key : {"commander", "newMissions", "clan", "clanRecruit", "clanWars",
                          "powerupShop", "powerUpCards", "battlePacks"})
    json.Remove(key);
  json.Member("store").Remove("piggyBank");
  json.Member("game").Remove("ads");
  json.Member("battle").Remove("botTierRankArea");
  json.Member("battle").Remove("revengePrice");
  // The reward is optional for each level by itself, so it is taken out of every one.
  for (JsonMember& level : json.Member("battle").Member("playerLevels").MakeObject())
    level.value.Remove("reward");
  document = Read(json);
  Inject();
  // A section left out keeps what the definitions hold; it does not empty them.
  EXPECT_THAT(Differences(authored, CurrentGameData()), IsEmpty());
  EXPECT_EQ(TimesReported(*catalogue.userProfileData), 1);
}

// Takes the game data from a server, as a connect does, instead of handing a document to the
// injection. What was authored is noted before the first Sync, as the measure for what a return to
// the built-in data must restore.
class PublishedGameDataTest : public ConnectedTest {
 public:
  // What a connect does about the game data.
  void Sync() {
    // A failed ASSERT ends only Sync, and the test that called it runs on.
    ASSERT_EQ(Connect(), ConnectionResult::Success);
    const auto fetch = Await(client.GetMetagameInfo(Env()));
    ASSERT_FALSE(fetch->IsFaulted()) << fetch->Exception().ToString();
    ASSERT_TRUE(App::AdoptGameData(fetch->Result()));
  }

  Catalogue& catalogue = InstallShippedContent();
  // Declared after `catalogue` because members are initialised in this order, and Answers reads
  // the current catalogue.
  const Json authored = Answers();
};

TEST_F(PublishedGameDataTest, IsFetchedCachedAndInjectedOnce) {
  server->PublishDefinitions();
  Sync();
  // Nothing was published in between, so the second pass takes the saved file and injects nothing.
  // The counts in the log tell the two passes apart.
  Sync();
  EXPECT_EQ(log.Count("download required"), 1);
  EXPECT_EQ(log.Count("returning last saved file"), 1);
  EXPECT_EQ(log.Count("Metagame injected (new hash)"), 1);
  // The server adds what content never says: the dates.
  EXPECT_EQ(catalogue.clan->ClanMissionData()[0]->StarTime(), "2026-01-05T00:00:00Z");
}

TEST_F(PublishedGameDataTest, IsDroppedWhenTheServerReturnsToTheBuiltInHash) {
  const Def<TankData> tank = catalogue.tanks[0];
  const Def<AmmoData> shell = catalogue.StandardAmmo();
  const Def<PackItemData> pack = catalogue.packs[0];
  // The definitions and this node are held across all injections and restarts below. Values are
  // written into the same objects, so reading through these references shows the current state.
  const TechTreeNode* node = tank->TechTreeInfo().AllNodes()[0];
  const auto before = std::tuple(shell->ArmorPenetration(), pack->Category(),
                                 pack->ClaimablesFactories(), node->BaseStoreInfo().ToStr());

  Document changed = Read(ChangedGameData());
  // ChangeAll only alters numbers that are there already. These lines also set an override, a list
  // of offers and an entry of merit, which must vanish again afterwards.
  changed.game.maxEnergy = {77, 88};
  changed.battle.ammo[shell->UniqueId()] = JsonOverride(Json::Object{{"_armorPenetration", 0.75}});
  changed.store.pack[pack->UniqueId()].nicknameChanges = 1;
  // Being listed under "WarAid" gives the pack that category, which is checked after the sync.
  changed.activity->offerPacks = {{"WarAid", pack->UniqueId()}};
  changed.militaryMerit = {{{.round = 3}}};
  const std::string text = HandlerResponses::WriteGameData(changed).ToString();

  // The second round publishes the same text again: after the return to the built-in data it must
  // be adopted anew, not taken for known.
  for (int round = 0; round < 2; ++round) {
    server->Publish(text);
    Sync();
    EXPECT_EQ(catalogue.userProfileData->MaxEnergyNormalPlayer(), 77);
    EXPECT_EQ(shell->ArmorPenetration(), 0.75f);
    EXPECT_EQ(pack->Category(), PackCategory::WarAid);
    EXPECT_EQ(User::Activity::Current()._militaryMerit.size(), 1u);

    Restart();
    Sync();
    // `authored` dates from before the first injection, so a remnant of either round would be
    // listed.
    EXPECT_THAT(Differences(authored, Answers()), IsEmpty());
    EXPECT_EQ(std::tuple(shell->ArmorPenetration(), pack->Category(), pack->ClaimablesFactories(),
                         node->BaseStoreInfo().ToStr()),
              before);
    EXPECT_THAT(User::Activity::Current()._militaryMerit, IsEmpty());
    EXPECT_THAT(User::Activity::Current().OfferPackLocalDatas, IsEmpty());
  }
}

}  // namespace
