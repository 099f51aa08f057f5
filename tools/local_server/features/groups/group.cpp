/*
 * Keeps a group as a plain list of mates whose order matters, and takes it from gathering to
 * battle. The first functions search or change the list alone; the later ones read the players'
 * ledgers to limit what made-up mates bring, show a mate to clients, test entries and hand out
 * seats. ChooseTanks leaves its limits in the mates themselves, where MemberOf and SeatGroup find
 * them, so it has to run before either for the limits to count. The room id that SendGroupToBattle
 * returns is what FollowGroup needs later to bring a straggler into the same battle.
 */
#include "local_server/features/groups/group.h"

#include "data/catalogue.h"
#include "data/modes/play_data.h"
#include "data/tanks/tank_data.h"
#include "engine/base/scope_exit.h"
#include "local_server/economy/battle_pay.h"
#include "local_server/economy/entries.h"
#include "local_server/options.h"
#include "local_server/players/made_up_players.h"
#include "local_server/players/standings.h"

namespace LocalServer {
namespace {

constexpr int kSide = 1;  // A group fights on one side.

// The definitions behind the copies that the player's tanks wear, in the order of his slots.
template <class Custom>
std::vector<std::optional<UniqueId>> WornCustoms(const std::vector<UniqueId>& worn,
                                                 const std::vector<Custom>& owned,
                                                 UniqueId Custom::* definition, size_t slots) {
  // The result has one entry for each slot. Slots past the end of the worn list, or whose copy the
  // player does not own, stay empty.
  std::vector<std::optional<UniqueId>> customs(slots);
  for (size_t slot = 0; slot < std::min(slots, worn.size()); ++slot) {
    const auto custom = std::ranges::find(owned, worn[slot], &Custom::id);
    if (custom != owned.end()) customs[slot] = (*custom).*definition;
  }
  return customs;
}

int TierOf(UniqueId tank) {
  // A tank without a definition counts as tier 0, so ChooseTanks, whose limit is at least 1,
  // leaves its slot alone.
  const Def<TankData> data = Catalogue::Current().tanks.Get(tank);
  return data ? data->Tier() : 0;
}

// The tanks that the player owns, as he brings them.
std::vector<HandlerResponses::UserTank> TanksOf(const HandlerResponses::UserProfile& user,
                                                const Mate& mate) {
  std::vector<HandlerResponses::UserTank> tanks = user.tanks;
  // Without chosen tanks bestPart may still be its default 0, and the cap below would cut every
  // part to 0.
  if (mate.tanks.empty()) return tanks;
  for (HandlerResponses::UserTank& tank : tanks) {
    auto& [track, engine, muzzle, turret, chassis, accessory] = tank.partsLevels;
    for (int* part : {&track, &engine, &muzzle, &turret, &chassis, &accessory})
      *part = std::min(*part, mate.bestPart);
  }
  return tanks;
}

}  // namespace

Mate* FindMate(Mates& mates, UniqueId player) {
  const auto mate = std::ranges::find(mates, player, &Mate::player);
  // The pointer leads into the list itself, so it must not be used after mates are added or
  // removed.
  return mate == mates.end() ? nullptr : &*mate;
}

bool IsMate(const Mates& mates, UniqueId player) {
  return std::ranges::count(mates, player, &Mate::player) > 0;
}

const Mate* LeaderOf(const Mates& mates) {
  const auto leader = std::ranges::find(mates, true, &Mate::leader);
  return leader == mates.end() ? nullptr : &*leader;
}

// An empty group counts as ready.
bool AllReady(const Mates& mates) { return std::ranges::all_of(mates, &Mate::ready); }

bool HasRealMate(const Mates& mates) {
  return std::ranges::any_of(mates, [](const Mate& mate) { return !IsMadeUp(mate.player); });
}

void RemoveMate(Mates& mates, UniqueId player) {
  std::erase_if(mates, [player](const Mate& mate) { return mate.player == player; });
  if (mates.empty() || LeaderOf(mates)) return;
  // The next leader comes first, since lists of groups name the first member.
  const auto real =
      std::ranges::find_if(mates, [](const Mate& mate) { return !IsMadeUp(mate.player); });
  // Only the new leader moves; the rest keep their order, which MakeRoom relies on to find the
  // newest. From bot, bot, Ann, Ben comes Ann, bot, bot, Ben. With no real player left, the first
  // made-up one leads.
  if (real != mates.end()) std::rotate(mates.begin(), real, real + 1);
  mates.front().leader = mates.front().ready = true;
}

bool MakeRoom(Mates& mates) {
  if (mates.size() < kMostMates) return true;
  // Newcomers stand at the end, so the search runs backwards.
  const auto newest = std::ranges::find_if(mates.rbegin(), mates.rend(), IsMadeUp, &Mate::player);
  if (newest == mates.rend()) return false;
  RemoveMate(mates, newest->player);
  return true;
}

Mates SeenByOthers(Mates mates) {
  // The list is a copy, so the group itself loses nobody. Three real mates and a made-up one are
  // shown as three; four real ones stay four.
  MakeRoom(mates);
  return mates;
}

// Works in two passes: the first averages the equipped tanks of the real mates in all the groups
// together, the second holds every made-up mate to that. Opposing groups given in one call thus
// get the same limits.
void ChooseTanks(Transaction& transaction, std::initializer_list<Mates*> groups) {
  float tanks = 0, tiers = 0, parts = 0;
  const auto isReal = [](const Mate& mate) { return !IsMadeUp(mate.player); };
  for (const Mates* mates : groups) {
    for (const Mate& mate : *mates | std::views::filter(isReal)) {
      const HandlerResponses::UserProfile& user = transaction.LedgerOf(mate.player).user;
      for (const HandlerResponses::UserTank& tank : user.tanks) {
        if (std::ranges::count(user.equippedTanks, tank.tankId) == 0) continue;
        const auto& [track, engine, muzzle, turret, chassis, accessory] = tank.partsLevels;
        ++tanks;
        tiers += static_cast<float>(TierOf(tank.tankId));
        // The accessory is left out of this average, yet TanksOf caps it by the result as well.
        // Levels 3, 3, 4, 4 and 5 add 3.8.
        parts += static_cast<float>(track + engine + muzzle + turret + chassis) / 5;
      }
    }
  }
  // With no real tank to measure by, the mates stay as they were, and nothing is divided by zero.
  if (tanks == 0) return;
  // Tiers 4, 5 and 5 average 4.67, which gives a limit of 5.
  const int tier = std::max(RoundToInt(tiers / tanks), 1), bestPart = RoundToInt(parts / tanks);
  for (Mates* mates : groups) {
    for (Mate& mate : *mates | std::views::filter(std::not_fn(isReal))) {
      const HandlerResponses::UserProfile& user = transaction.LedgerOf(mate.player).user;
      mate.bestPart = bestPart;
      mate.tanks = user.equippedTanks;
      // One search serves all slots and never starts over: a tank that it has passed is too heavy
      // or already in the troop, and remains so.
      auto owned = user.tanks.begin();
      for (UniqueId& tank : mate.tanks) {
        if (TierOf(tank) <= tier) continue;
        owned = std::find_if(owned, user.tanks.end(), [&](const HandlerResponses::UserTank& each) {
          return TierOf(each.tankId) <= tier && std::ranges::count(mate.tanks, each.tankId) == 0;
        });
        // With nothing light enough left, the slot stays in place with an empty id, which MemberOf
        // shows as an empty slot.
        tank = owned == user.tanks.end() ? UniqueId() : owned->tankId;
      }
    }
  }
}

TeamBattleParty::PartyMember MemberOf(Transaction& transaction, const Mate& mate) {
  const HandlerResponses::UserProfile& user = transaction.LedgerOf(mate.player).user;
  TeamBattleParty::PartyMember member;
  member.publicId = member.uid = transaction.PublicIdOf(mate.player);
  member.name = user.name;
  member.countryFlagId = user.countryFlagId;
  member.rankId = RankOf(transaction, mate.player);
  member.levelId = user.levelId;
  member.ready = mate.ready;
  member.leader = mate.leader;
  const auto& levels = Catalogue::Current().playerLevels;
  // A level that the catalogue does not know counts as the first one.
  const int level = levels.IndexOf(levels.Get(user.levelId, levels[0]));
  member.isAllMapsUnlocked = std::ranges::all_of(
      Catalogue::Current().maps,
      [&](const Def<MapSceneData>& map) { return levels.IndexOf(map->UnlockedLevel()) <= level; });
  const std::vector<UniqueId>& troop = mate.tanks.empty() ? user.equippedTanks : mate.tanks;
  const std::vector<HandlerResponses::UserTank> tanks = TanksOf(user, mate);
  const size_t slots = troop.size();
  for (const UniqueId tank : troop) {
    member.equippedTanks.push_back(tank.IsEmpty() ? std::nullopt : std::optional(tank));
    const auto owned = std::ranges::find(tanks, tank, &HandlerResponses::UserTank::tankId);
    // Empty slots and tanks that he does not own get no entry here, so this list can be shorter
    // than equippedTanks; its entries are matched by tank id, not by position.
    if (owned == tanks.end()) continue;
    const auto& levels = owned->partsLevels;
    member.equippedTanksInfo.push_back(
        {tank, {levels.track, levels.engine, levels.muzzle, levels.turret, levels.chassis}});
  }
  // Customs go by slot: a tank that ChooseTanks has put in shows the decal and pattern of the one
  // it replaced.
  member.equippedDecals =
      WornCustoms(user.equippedDecals, user.decals, &HandlerResponses::UserDecal::decalId, slots);
  member.equippedPatterns = WornCustoms(user.equippedPatterns, user.patterns,
                                        &HandlerResponses::UserPattern::patternId, slots);
  return member;
}

void CheckEntry(Ledger& ledger, const ModeData& mode) {
  // The entry is really paid and then taken back, also when PayEntry throws, so the test follows
  // the same rules as the payment. The copy covers ledger.user and nothing else.
  const ScopeExit undo([&ledger, before = ledger.user] { ledger.user = before; });
  PayEntry(ledger, mode);
}

bool CanPayEntry(Transaction& transaction, const Mate& mate, const ModeData& mode) {
  if (IsMadeUp(mate.player)) return true;
  try {
    CheckEntry(transaction.LedgerOf(mate.player), mode);
    return true;
  } catch (const Refusal&) {
    return false;
  }
}

bool WithdrawWhoCannotPay(Transaction& transaction, Mates& mates, UniqueId modeId) {
  const Def<ModeData> mode = Catalogue::Current().modes.Get(modeId);
  bool canAllPay = true;
  for (Mate& mate : mates) {
    // The loop goes on after the first who cannot pay, so that all of them lose their readiness at
    // once.
    if (!CanPayEntry(transaction, mate, *mode)) canAllPay = mate.ready = false;
  }
  return canAllPay;
}

void SeatGroup(Transaction& transaction, const Mates& mates, const Plays& plays, Seating seating,
               std::string_view push) {
  const auto isReal = [](const Mate& mate) { return !IsMadeUp(mate.player); };
  for (const Mate& mate : mates | std::views::filter(isReal))
    SendToBattle(transaction.LedgerOf(mate.player), plays, seating, push);
  // Set only after the real players have been sent, since both loops share this one seating.
  seating.isDriven = true;
  for (const Mate& mate : mates | std::views::filter(std::not_fn(isReal))) {
    Ledger& ledger = transaction.LedgerOf(mate.player);
    // The made-up player's record is changed just while he is seated, so that SeatPlayer finds the
    // limited troop in it. Each round puts it back before the next mate's turn.
    const ScopeExit undo([&ledger, rank = ledger.user.rankId, troop = ledger.user.equippedTanks,
                          tanks = ledger.user.tanks] {
      ledger.user.rankId = rank;
      ledger.user.equippedTanks = troop;
      ledger.user.tanks = tanks;
    });
    ledger.user.rankId = RankOf(transaction, mate.player);
    ledger.user.tanks = TanksOf(ledger.user, mate);
    if (!mate.tanks.empty()) ledger.user.equippedTanks = mate.tanks;
    SeatPlayer(ledger, plays, seating);
  }
}

UniqueId SendGroupToBattle(Transaction& transaction, const Mates& mates, UniqueId modeId,
                           UniqueId mapId) {
  const UniqueId room = UniqueId::Generate();
  std::vector<UniqueId> players;
  // Made-up players are left out, so what they have unlocked does not narrow the choice of maps.
  for (const Mate& mate : mates)
    if (!IsMadeUp(mate.player)) players.push_back(mate.player);
  SeatGroup(transaction, mates, PlaysForAll(transaction, players, modeId, mapId),
            {.side = kSide, .privateRoom = room});
  return room;
}

bool FollowGroup(Ledger& ledger, UniqueId room, UniqueId modeId) {
  const auto& rooms = ledger.transaction.host.options.rooms;
  if (!rooms || room.IsEmpty() || !rooms->Awaits(room, ledger.user.id)) return false;
  // The others may fight on a map that he has not unlocked.
  Plays plays = Catalogue::Current().playDatas.Items();
  std::erase_if(plays, [modeId](const Def<PlayData>& play) { return play->ModeId() != modeId; });
  SendToBattle(ledger, plays, {.side = kSide, .privateRoom = room});
  return true;
}

void GiveUpSeat(Call& call) {
  if (const auto& rooms = call.host.options.rooms) rooms->GiveUpSeat(call.PlayerId());
}

}  // namespace LocalServer
