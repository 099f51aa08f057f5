// What teams and squads have in common: mates, one of whom leads, and who go into a battle on one
// side of a room of their own.
#pragma once

#include <initializer_list>
#include <vector>

#include "core/definitions/def.h"
#include "local_server/battles.h"
#include "local_server/routes.h"
#include "metagame/records/parties/team_party.h"

namespace LocalServer {

inline constexpr size_t kMostMates = 4;

// Made-up players are mates like all others, and bots drive for them.
struct Mate {
  UniqueId player;
  bool ready = false, leader = false;
  // What a made-up player brings in place of his own troop; empty for that.
  std::vector<UniqueId> tanks;
  // No part of these is better than this.
  int bestPart = 0;
  FIELDS(player, ready, leader, tanks, bestPart)
};
using Mates = std::vector<Mate>;

Mate* FindMate(Mates& mates, UniqueId player);
bool IsMate(const Mates& mates, UniqueId player);
const Mate* LeaderOf(const Mates& mates);
bool AllReady(const Mates& mates);
// False when only made-up players are left.
bool HasRealMate(const Mates& mates);
// If the leader goes, the first real player takes over.
void RemoveMate(Mates& mates, UniqueId player);
// Frees a place in a full group: the made-up player who came last gives up his. False if all are
// real.
bool MakeRoom(Mates& mates);
// A group as others see it, with the place that they would get.
Mates SeenByOthers(Mates mates);
// Made-up players may own far better tanks than the real ones, and would decide a battle alone. So
// they bring none that is heavier, or has better parts, than the average of the real players'
// tanks.
void ChooseTanks(Transaction& transaction, std::initializer_list<Mates*> groups);
// A mate as all may see him. Where clients expect a private id, they get the public one.
TeamBattleParty::PartyMember MemberOf(Transaction& transaction, const Mate& mate);

// Refuses if the player cannot pay the mode's entry now.
void CheckEntry(Ledger& ledger, const ModeData& mode);
// True for every made-up player.
bool CanPayEntry(Transaction& transaction, const Mate& mate, const ModeData& mode);
// A player who can no longer pay is not ready any more. Returns false if there was such a player.
bool WithdrawWhoCannotPay(Transaction& transaction, Mates& mates, UniqueId modeId);
// Everybody pays and gets a seat. The push tells real players the way; bots drive for the others.
void SeatGroup(Transaction& transaction, const Mates& mates,
               const std::vector<Def<PlayData>>& plays, Seating seating,
               std::string_view push = "battle.start");
// The same in a room of their own, on a map that all real players have unlocked. Returns the room.
UniqueId SendGroupToBattle(Transaction& transaction, const Mates& mates, UniqueId modeId,
                           UniqueId mapId = {});
// For who has not reached the battle of his group: he gets a new seat in its room, and pays for
// that one alone. False if he has been there, or if the room takes nobody any more.
bool FollowGroup(Ledger& ledger, UniqueId room, UniqueId modeId);

// For who leaves a group that has just gone into a battle: he stays behind, and gets his entry
// back.
void GiveUpSeat(Call& call);

}  // namespace LocalServer
