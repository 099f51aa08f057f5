/*
 * Builds the small game and the player that profile tests start from. The definitions are JSON
 * texts in which a <name> stands for an id; InstallProfileDefinitions fills the ids in and
 * installs the catalogue. SignInTestPlayer then reads that catalogue, so it has to come second.
 * FakeProfileHost keeps the expired items in a plain list, and the fixture's constructor provides
 * the hosts once its members have been built.
 */
#include "support/profile/profile_test.h"

#include "data/chests/user_chest_slots.h"
#include "data/gear/ammo_data.h"
#include "data/tanks/tank_item.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/base/strings.h"
#include "metagame/records/user/owned.h"
#include "profile/profile_definition_host.h"
#include "profile/profile_player_source.h"

namespace {

// Puts `TestId` of a name in the place of each <name>.
std::string WithIds(std::string_view text) {
  std::string result;
  // Each piece after the first starts with a name: `{"Id": <Mine>, "Amount": 3}` splits into
  // `{"Id": ` and `Mine>, "Amount": 3}`. The first is copied, and in the second everything up to
  // the > becomes a quoted id. The texts can therefore use angle brackets for nothing but names.
  for (const std::string_view piece : Split(text, '<')) {
    const size_t end = piece.find('>');
    result += end == piece.npos
                  ? std::string(piece)
                  : fmt::format("\"{}\"{}", TestId(piece.substr(0, end)), piece.substr(end + 1));
  }
  return result;
}

std::vector<DefinitionFile> SmallGame() {
  return {
      {"UserLocalProfileData", R"([{"name": "Rules",
        "_maxEnergyNormalPlayer": 10, "_maxEnergyPayingPlayer": 15, "_timePerNextEnergy": "00:10:00",
        "_globalTechPointsRewardMultiplier": 0.25, "_adsPlacements": ["Video"], "_chestSlots": 4,
        "_chestsOrder": ["Wood", "Iron"], "_chestsRigged": [{"Number": 15, "Data": "Wood"}],
        "_chestCycles": [{"Cycle": 5, "Data": "Silver"}, {"Cycle": 10, "Data": "Gold"}],
        "_tutorialCards": [{"Id": <Mine>, "Amount": 3}, {"Id": <Unknown>, "Amount": 1}],
        "_tutorialChestSoftAmount": 40, "_tutorialChestTechTreePoints": 7,
        "_tutorialCurrencyRewards": {"_softCurrency": 500}, "_droneUnlockLevel": "Level2",
        "_ammosUnlockLevel": [{"Ammo": "Piercing", "PlayerLevel": "Level2"}],
        "_commander": {"Enable": true, "Roles": ["Ada", "Bo"]}}])"},
      {"RankData", R"([{"name": "Recruit", "_majorRank": true},
        {"name": "Recruit2", "_scoreNeeded": 100}, {"name": "Recruit3", "_scoreNeeded": 200},
        {"name": "Corporal", "_scoreNeeded": 300, "_majorRank": true}])"},
      {"PlayerLevelData", R"([{"name": "Level1", "_level": 1},
        {"name": "Level2", "_level": 2, "_battlesNeeded": 3}, {"name": "Level3", "_level": 3, "_battlesNeeded": 10}])"},
      {"LeagueData", R"([{"name": "Bronze", "_level": 1}, {"name": "Steel", "_level": 2}])"},
      {"VipLevelData", R"([{"name": "Vip1", "_vipLevel": 1, "_customBonusTime": 1.5,
          "_chestSpeedMultiplier": 2, "_upgradeSpeedMultiplier": 2, "_purchaseVipDiscount": 0.65},
        {"name": "Vip2", "_vipLevel": 2, "_vipPointsNeeded": 100, "_packReward": <Coins>},
        {"name": "Vip3", "_vipLevel": 3, "_vipPointsNeeded": 200, "_packReward": <Coins>}])"},
      {"FlagData", R"([{"name": "World"}, {"name": "Isle"}])"},
      {"MedalData", R"([{"name": "Winner"}, {"name": "Finalist", "_parentMedals": ["Winner"]}])"},
      {"ModeData", R"([{"name": "Teams", "_gameMode": "TeamMatch", "_unlockedLevel": "Level2"},
        {"name": "Brawl", "_gameMode": "FreeForAll"}])"},
      {"SkillData",
       R"([{"name": "Fire"}, {"name": "Pocket", "_additionPowerUpSlot": {"_unlock4thSlot": true}}])"},
      {"TechTreeNodeTypeData", R"([{"name": "FireNode", "_skill": "Fire"}])"},
      {"TankData", R"([{"name": "Scout", "_tier": 1, "_mass": 10,
          "_baseAttributes": {"_force": 900, "_forwardFriction": 3, "_roundsPerMinute": 20, "_totalEnergy": 600, "_baseDamage": 100},
          "_parts": {"_muzzle": {"_upgrades": [{"_uniqueId": <Muzzle1>}]}, "_turret": {"_upgrades": [{"_uniqueId": <Turret1>}]}},
          "_techTree": {"_nodes": [{"_uniqueId": <Node>, "_name": "Node", "_type": "FireNode"}]}},
        {"name": "Medium", "_tier": 3, "_storeInfo": {"_softCurrencyCost": 1000}},
        {"name": "Heavy", "_tier": 5, "_unlockedRank": "Corporal", "_storeInfo": {"_softCurrencyCost": 2000}}])"},
      {"TankDecalData", R"([{"name": "Star", "_duration": "2.00:00:00", "_affectedByVIP": true},
        {"name": "Skull", "_duration": "2.00:00:00", "_unlockedRank": "Corporal"}])"},
      {"TankPatternData",
       R"([{"name": "Forest", "_duration": "1.00:00:00"}, {"name": "Festive", "_rarity": "ActivityItem"}])"},
      {"DronePowerUpData",
       R"([{"name": "Wasp", "_duration": "1.00:00:00", "_storeInfo": {"_tankShredsCost": 50}},
        {"name": "Gnat", "_storeInfo": {"_tankShredsCost": 20}}])"},
      {"TankTrailData", R"([{"name": "Sparks", "_duration": "1.00:00:00"}])"},
      {"AmmoData", R"([{"name": "Plain", "_standard": true}, {"name": "Piercing", "_limit": 10},
        {"name": "Blast", "_limit": 10}, {"name": "Golden", "_limit": 10, "_rarity": "Vip"},
        {"name": "Platinum", "_limit": 10, "_rarity": "Vip"}])"},
      {"PowerUpCardData", R"([{"name": "Mine", "_tier": 1}, {"name": "Strike", "_tier": 6}])"},
      {"UnlimitedEnergyData", R"([{"name": "Hour", "_duration": "01:00:00"}])"},
      {"TokenData", R"([{"name": "Badge", "type": "TankTokenData"},
        {"name": "AdaPiece", "type": "CommanderFragmentData", "_roleFragmentType": "CommanderAaronFragment"},
        {"name": "AnyPiece", "type": "CommanderFragmentData", "_roleFragmentType": "CommanderCommonFragment"}])"},
      {"CommanderData", R"([{"name": "Ada", "_specailCardCd": {"type": "DefenseCard"}, "_stars": [
          {"_uniqueId": <Ada1>, "_level": 1, "_levelDatas": [{"_uniqueId": <Ada10>, "_attributesChange": {"_movement": {"_scale": 1.125}}}]},
          {"_uniqueId": <Ada2>, "_level": 2, "_skillData": "Pocket", "_levelDatas": [
            {"_uniqueId": <Ada20>, "_attributesChange": {"_cardCdForDefense": {"_scale": 0.5}}}]}]},
        {"name": "Bo", "_stars": [
          {"_uniqueId": <Bo1>, "_level": 1, "_levelDatas": [{"_uniqueId": <Bo10>, "_attributesChange": {"_movement": {"_scale": 1.25}}}]}]}])"},
      {"ChestData",
       R"([{"name": "Wood", "_storeInfo": {"_deliveryTime": "08:00:00"}}, {"name": "Iron"},
        {"name": "Silver"}, {"name": "Gold"}, {"name": "First", "_tutorial": true}])"},
      {"PackCouponData", R"([{"name": "Tenth", "_expirationHours": 2}])"},
      {"HcRewardCouponData", R"([{"name": "Gems", "_expirationHours": 2}])"},
      {"PackItemData", R"([
        {"name": "Coins", "_claimablesFactories": [{"type": "CurrencyFactoryData", "_softCurrency": 100, "_tankShredCurrency": 5}]},
        {"name": "Monthly", "_category": "Subscription", "_claimablesFactories": [
          {"type": "VipFactoryData", "_vipChange": {"_duration": "30.00:00:00"}}, {"type": "CurrencyFactoryData", "_hardCurrency": 9}]}])"},
      {"AdsPlacementData", R"([{"name": "Video", "_currencyReward": {"_hardCurrency": 1},
        "_ammos": [{"data": "Piercing", "amount": 2}, {"data": "Blast", "amount": 3}]}])"},
  };
}

}  // namespace

Catalogue& InstallProfileDefinitions(std::vector<DefinitionFile> more) {
  std::vector<DefinitionFile> files = SmallGame();
  // Runs before `more` is appended, so a <name> in the caller's files is not replaced; those need
  // their ids written out.
  for (DefinitionFile& file : files) file.text = WithIds(file.text);
  std::ranges::move(more, std::back_inserter(files));
  return InstallDefinitions(std::move(files));
}

// Needs an installed catalogue. Both ids derive from the tag alone: "2" gives the ids of "private
// id2" and "public id2", and a second call with the same tag gives a player with the same ids.
std::shared_ptr<User::LocalProfile> SignInTestPlayer(int tanks, std::string_view tag) {
  constexpr int kSlots = User::Profile::EquippedTanksCount;
  const Catalogue& catalogue = Catalogue::Current();
  const auto player = std::make_shared<User::LocalProfile>(TestId(fmt::format("private id{}", tag)),
                                                           TestId(fmt::format("public id{}", tag)));
  player->SetNickname("Tester");
  player->SetAvaiableNicknameChanges(1);
  player->SetCountryFlag(nullptr);
  player->SetSoftCurrency(1000);
  player->SetHardCurrency(50);
  // Takes the player's own limit instead of a number, so the energy is full under other rules as
  // well.
  player->SetEnergy(player->MaxEnergy());
  player->SetVipPoints(0);
  player->SetVipLevel(nullptr);

  // The lists get their full length before anything is put in, since the loop below assigns by
  // index. Slots beyond the chosen tanks stay empty.
  player->EquippedTanks().resize(kSlots);
  player->EquippedDecals().resize(kSlots);
  player->EquippedPatterns().resize(kSlots);
  player->EquippedDrones().resize(kSlots);
  player->EquippedTrails().resize(kSlots);
  // The smallest of the three limits wins: asking for 5 tanks in the small game gives no more than
  // its 3, and 0 leaves the troop empty.
  for (int slot = 0; slot < std::min({tanks, kSlots, catalogue.tanks.Count()}); ++slot) {
    const auto tank = catalogue.tanks[slot]->CreateItem();
    // Links the tank to this player's commander modifier before it reaches the inventory. The same
    // item then goes into the inventory and into the slot.
    tank->SetCommanderModifier(player->CommanderModifier());
    player->Inventory().Add(tank, true);
    player->EquippedTanks()[slot] = tank;
  }
  // The first slot exists even when `tanks` is 0; the equipped tank is then empty.
  player->SetEquippedTank(player->EquippedTanks()[0]);
  // A catalogue with fewer than three kinds gives just those. Unlike the tanks, this ammunition is
  // equipped without being added to the inventory here.
  for (const auto& ammo : catalogue.ammo.Items() | std::views::take(3))
    player->EquippedAmmos().push_back(ammo->CreateItem());
  player->BattleDeck().resize(3);
  // Four slots without a chest, the number that the small game's _chestSlots names. A catalogue
  // with another number does not change it.
  player->ChestSlots().InitializeChestSlots(
      std::vector<std::optional<HandlerResponses::UserChestSlot>>(4));

  // The monitor starts only after the starting gear is in place, and the player becomes current
  // only when it is complete.
  player->StartInventoryMonitor();
  User::LocalProfile::SetCurrent(player);
  return player;
}

bool FakeProfileHost::TryGetExpiredValue(InventoryTab tab, UniqueId id) const {
  // Tab and id must both match, so an id noted under one tab does not count as seen under another.
  // AddExpired may store a pair twice without changing the answer.
  return std::ranges::count(seenExpiring, std::pair(tab, id)) > 0;
}

void FakeProfileHost::AddExpired(InventoryTab tab, const std::vector<UniqueId>& ids) {
  for (const UniqueId id : ids) seenExpiring.emplace_back(tab, id);
}

// The members are initialised before this body runs, in the order of their declaration: first the
// catalogue, then the player who reads it. Signing in therefore happens before these hosts are
// provided and cannot count on them.
ProfileTest::ProfileTest() {
  world.Provide<ProfileHost>(host);
  world.Provide<DefinitionHost>(std::make_shared<ProfileDefinitionHost>());
  world.Provide<Analytics::PlayerSource>(std::make_shared<ProfilePlayerSource>());
}
