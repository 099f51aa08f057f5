// The clan wars. There are two each week, at the times of `ClanWarWeek`: clans sign up, then they
// fight for two days, then the members who have scored are rewarded. A war is made when somebody
// first looks for it, and settled in the same way.
#pragma once

#include "local_server/features/clans/clans.h"
#include "local_server/features/groups/group.h"
#include "metagame/records/clans/clan_war.h"

namespace LocalServer {

struct ClanWarSide {
  struct Fighter {
    UniqueId player;
    // Of a made-up player only what he has destroyed in battles with real ones. The rest is
    // calculated from the time.
    int kills = 0;
    bool cameLater = false;
    FIELDS(player, kills, cameLater)
  };

  UniqueId clan;
  std::string name;
  ClanBadgeInfo badge;
  int64_t medals = 0;  // Before the war.
  int medalsWon = 0;   // Known at its end, and negative after a defeat.
  std::vector<Fighter> fighters;
  Mates lobby;      // Players waiting for a synchronised battle.
  DateTime called;  // When the clan's chat last called its members there.
  FIELDS(clan, name, badge, medals, medalsWon, fighters, lobby, called)
};

struct ClanWar {
  static constexpr char kKey[] = "clanWar";

  // A synchronised battle that a clan has won, by its room.
  struct Victory {
    UniqueId battle, clan;
    FIELDS(battle, clan)
  };

  UniqueId id;
  DateTime start, end;
  std::vector<ClanWarSide> sides;  // The two clans.
  bool settled = false;
  std::vector<Victory> victories;
  std::vector<UniqueId> battlesOfMates;  // Those whose made-up players have been counted.
  int lobbyPlan = 0;  // Counts what the lobby has planned. Only the last plan holds.
  FIELDS(id, start, end, sides, settled, victories, battlesOfMates, lobbyPlan)

  // The side of this clan comes first in what its members are sent.
  const ClanWarSide& SideOf(UniqueId clan) const { return sides[sides[1].clan == clan]; }
  ClanWarSide& SideOf(UniqueId clan) { return sides[sides[1].clan == clan]; }
  const ClanWarSide& Against(UniqueId clan) const { return sides[sides[1].clan != clan]; }
};

// Brings the clan's wars up to now, and answers with the one that is running, or else the last one;
// null for a clan that has never fought.
ClanWar* LatestWarOf(Transaction& transaction, Clan& clan);
int ScoreIn(const ClanWar& war, const ClanWarSide& side, DateTime now);
// The clan's score with the bonus for its synchronised victories. This decides the war.
int64_t RaisedScoreIn(const ClanWar& war, const ClanWarSide& side, DateTime now);
int KillsIn(const ClanWar& war, const ClanWarSide& side, const ClanWarSide::Fighter& fighter,
            DateTime now);
// What a member has destroyed in the clan's stored wars, the newest first.
std::vector<int> KillsInWars(Transaction& transaction, Clan& clan, UniqueId player);
HandlerResponses::Clans::ClanWarResult Told(Transaction& transaction, const ClanWar& war,
                                            UniqueId clan);
HandlerResponses::Clans::ClanWarSyncBattleState ToldSyncBattle(Transaction& transaction,
                                                               const ClanWar& war, UniqueId clan);
// The war beside its dates, as "getUser" and the push "clan.match" bring them.
Json WarNews(Transaction& transaction, UniqueId player);
// The real members of both clans, but for a clan that has another war of its own.
std::vector<UniqueId> AudienceOf(Transaction& transaction, const ClanWar& war);
// Members of both clans open the war's chat, unless somebody has spoken there.
void Greet(Transaction& transaction, const ClanWar& war);
// The last ten, the newest first. Made-up clans have fought before this server's first day.
std::vector<HandlerResponses::Clans::ClanWarResult> WarHistoryOf(Transaction& transaction,
                                                                 Clan& clan);

// Whether the clan takes part in the war that can be signed up for, or that is on.
HandlerResponses::Clans::ClanWarParticipation ParticipationOf(Transaction& transaction, Clan& clan);
// Signs the clan up, or off, which costs it medals. It tells the members.
void SetParticipation(Transaction& transaction, Clan& clan, UniqueId player, bool takesPart,
                      DateTime time = {});

// The chests that a player has won and not opened yet, and the wars that still owe him some: he may
// have left the clan for which he has scored.
struct ClanWarPrizes {
  static constexpr char kKey[] = "clanWarPrizes";
  std::vector<UniqueId> chests, wars;
  UniqueId clan;  // For which he has won the chests.
  FIELDS(chests, wars, clan)
};
// The player's prizes, including those of wars that have ended since the last call. If he is no
// longer in the clan for which he has scored, he gets them by mail, since the page with the chests
// shows only the war of his present clan.
ClanWarPrizes& PrizesOf(Transaction& transaction, UniqueId player);

}  // namespace LocalServer
