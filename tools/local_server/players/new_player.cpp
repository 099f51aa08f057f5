/*
 * Puts together the record that a player starts with and enters it into the transaction.
 * `NewPlayerRecord` takes the common part from the catalogue. `CreatePlayer` adds the name, the
 * date, the state of the tutorials and, for a ready-made player, a career, and then runs the hooks
 * on the stored record. A record that has lost its id goes the same way, with its remaining
 * members laid over the result.
 */
#include "local_server/players/new_player.h"

#include "data/gear/ammo_data.h"
#include "data/progress/flag_data.h"
#include "data/tanks/tank_data.h"
#include "data/tunables/user_local_profile_data.h"
#include "local_server/economy/ledger.h"
#include "local_server/options.h"
#include "local_server/players/career.h"
#include "local_server/players/names.h"
#include "local_server/world/hooks.h"

namespace LocalServer {
namespace {

constexpr int kTroopSlots = 3, kDeckSlots = 4, kAmmoSlots = 3;
constexpr int kFirstCoins = 500;
constexpr int kSoftCurrency = 5000, kHardCurrency = 100, kShells = 20;

// An empty list gives an empty id, so a record can also be made from a catalogue without entries.
UniqueId FirstId(const auto& list) { return list.Count() > 0 ? IdOf(list[0]) : UniqueId(); }

void AddTroop(Json& record, const Catalogue& catalogue) {
  std::vector<UniqueId> slots(kTroopSlots);
  // These lists are written while `slots` is still empty. Only `equippedTanks`, set further down,
  // gets the first tank.
  for (const char* key : {"equippedDecals", "equippedPatterns", "equippedDrones", "equippedTrails"})
    record.Set(key, slots);
  if (catalogue.tanks.Count() > 0) {
    // This is the tank of the lowest tier, and the first in the catalogue if several share that
    // tier.
    slots[0] = IdOf(std::ranges::min(catalogue.tanks.Items(), {}, &TankData::Tier));
    record.Member("tanks").Add(Json::Object{{"tankId", slots[0]}, {"partsLevels", Json::Object{}}});
  }
  record.Set("equippedTanks", slots);
  record.Set("equippedTankIndex", 0);
}

void AddSupplies(Json& record, const UserLocalProfileData& rules) {
  record.Set("energy", rules.MaxEnergyNormalPlayer());
  record.Set("chestSlots", Json::Array(rules.ChestSlots()));
  for (const TutorialCard& card : rules.TutorialCards())
    record.Member("cardCollection").Set(card.Id.ToString(), card.Amount);
  // The first three unlocks fill the slots, whatever their levels, and bring 20 shells each. Fewer
  // unlocks leave a shorter list.
  for (const AmmosUnlockLevel& unlock : rules.AmmosUnlockLevel() | std::views::take(kAmmoSlots)) {
    record.Member("equippedAmmos").Add(IdOf(unlock.Ammo));
    record.Member("ammoCollection").Set(IdOf(unlock.Ammo).ToString(), kShells);
  }
}

void SkipTutorials(Json& record) {
  record.Member("tutorials").Set("skipTutorials", Json::Array{});
  for (const char* key :
       {"finishedTutorial", "finishedChestsTutorial", "finishedDailyCheckInTutorial"})
    record.Set(key, true);
// The included list expands this macro for its entries, so a flag added there is set here as well.
#define TUTORIAL_FLAG(Name, key, ...) record.Set(#key, true);
#include "metagame/session/tutorial_flags.def"
}

// When the stored line that made a player was damaged, only what has changed later is left of him.
// This runs first, since everybody else expects whole players.
const OnServerStart kMakeWhole(
    [](Transaction& start) {
      // A missing id is the sign of a damaged record. The check is also needed because
      // `CreatePlayer` throws for a player who has one.
      for (const UniqueId player : start.RealPlayers())
        if (!start.Peek(player).Contains("id")) CreatePlayer(start, player);
    },
    -1);

}  // namespace

Json NewPlayerRecord(UniqueId id, UniqueId publicId) {
  const Catalogue& catalogue = Catalogue::Current();
  Json record = Json::Object{{"id", id},
                             {"publicId", publicId},
                             {"availableNicknameChanges", 1},
                             {"countryFlagId", FirstId(catalogue.flags)},
                             {"rankId", FirstId(catalogue.ranks)},
                             {"levelId", FirstId(catalogue.playerLevels)},
                             {"leagueId", FirstId(catalogue.leagues)},
                             {"softCurrency", kSoftCurrency},
                             {"hardCurrency", kHardCurrency},
                             {"battleDeck", Json::Array(kDeckSlots)}};
  // These members are in every new record, even if nothing is put into them.
  for (const char* list :
       {"tanks", "decals", "patterns", "drones", "trails", "pendingOrders", "inventoryItems"})
    record.Member(list).MakeArray();
  for (const char* map : {"cardCollection", "extendRecord"}) record.Member(map).MakeObject();
  AddTroop(record, catalogue);
  if (catalogue.userProfileData) AddSupplies(record, *catalogue.userProfileData);
  return record;
}

void CreatePlayer(Transaction& transaction, UniqueId id, std::optional<ReadyPlayer> ready) {
  // This has to be read before `AddRecord` puts the new record under the same id, as its members
  // are needed again at the end.
  const Json kept = transaction.Peek(id);
  if (kept.Contains("id")) throw InvalidOperationError("This player exists already");
  // What the caller passes comes before what the id implies.
  if (!ready) ready = ReadyPlayerWith(id);
  Json record = NewPlayerRecord(id, UniqueId::Generate());
  record.Set("name", NameForRookie(transaction, id));
  record.Set("createdAt", transaction.now);
  // A ready-made player decides this for himself, and the server's option counts for all others.
  const bool playsTutorials = ready ? ready->playsTutorials : transaction.host.options.tutorials;
  // A ready-made player has the onboarding behind him. All others report its end themselves.
  if (!playsTutorials) SkipTutorials(record);
  // Whoever begins at the beginning earns his second tank.
  else
    record.Set("softCurrency", kFirstCoins);
  if (ready) record.Member("tutorials").Set("TutorialRewards", Json::Array{1});
  // The career adds to the money set above, so it has to come later: 5,000 coins and 10 battles
  // make 9,000. With the fixed seed, ready-made players with equally many battles get the same
  // career.
  if (Random random(1); ready) WriteCareer(record, ready->battles, 1, random);
  transaction.AddRecord(id, std::move(record));

  // The hooks reach the player through his ledger, so the record must be in the transaction first.
  // Those for veterans find the work of the others done.
  OnNewPlayer::Run(transaction.LedgerOf(id));
  if (ready && ready->isVeteran) OnVeteran::Run(transaction.LedgerOf(id));
  // The kept members go last, so they win over the defaults, the career and the hooks. A name that
  // was kept, for example, replaces the rookie's name.
  for (const auto& [key, value] : kept.Members()) transaction.Record(id).Set(key, value);
}

void EnsurePlayer(Transaction& transaction, UniqueId id) {
  if (!transaction.Exists(id)) CreatePlayer(transaction, id);
}

}  // namespace LocalServer
