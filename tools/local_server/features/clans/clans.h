// The clans, with their roles, applications and log. Other features of clans build on this:
//   Clan& clan = OwnClan(ledger);                 // Refuses a player without a clan.
//   clan.MemberWith(ledger.user.id).contribution += 5;
//   WriteNotice(ledger.transaction, clan, {.type = "allMissionFinished"});
// What belongs to one clan and is large or seldom used gets a state of its own, with the clan as
// its owner: `transaction.State<ClanGifts>(clan.id)`.
#pragma once

#include "core/types/clan_badge_info.h"
#include "local_server/economy/ledger.h"
#include "metagame/records/chat/message.h"
#include "metagame/records/clans/clan.h"
#include "metagame/records/clans/clan_lists.h"

namespace LocalServer {

class Call;

enum ClanRole { kRecruit = 1, kMember, kOfficer, kDeputy, kLeader };

struct ClanMember {
  UniqueId player;
  int level = kRecruit;
  // How much the member has contributed: in total, and towards the clan's chests.
  int64_t contribution = 0, chestScore = 0;
  std::vector<int> claimedChests;
  DateTime joined;  // Unset for founding members.
  FIELDS(player, level, contribution, chestScore, claimedChests, joined)
};

// Players are named by their private ids.
struct Clan {
  static constexpr char kKey[] = "clan";

  // Somebody who was turned away, and may apply again after this date.
  struct Barred {
    UniqueId player;
    DateTime until;
    FIELDS(player, until)
  };

  ClanMember* Find(UniqueId player);
  // Refuses a player who is no member.
  ClanMember& MemberWith(UniqueId player);
  UniqueId Leader() const;
  // The clan's level, which follows from the score that its members have contributed.
  int Level() const;
  bool IsFull() const;

  UniqueId id;
  std::string name, description;
  int clanType = 0;
  UniqueId minimumRank;
  ClanBadgeInfo badge;
  int64_t totalScore = 0;
  DateTime matesUntil;  // The work of the made-up members is counted up to here.
  // A clan without members has been dissolved.
  std::vector<ClanMember> members;
  std::vector<UniqueId> applicants, invited;
  std::vector<Barred> barred;
  std::vector<HandlerResponses::Clans::ClanLogNotice> notices;  // The newest comes first.
  FIELDS(id, name, description, clanType, minimumRank, badge, totalScore, matesUntil, members,
         applicants, invited, barred, notices)
};

// The clans that a player without one has to do with.
struct ClanDealings {
  static constexpr char kKey[] = "clanDealings";
  std::vector<UniqueId> applied, invited;
  FIELDS(applied, invited)
};

// Refuses an unknown id, and that of a dissolved clan.
Clan& ClanWith(Transaction& transaction, UniqueId id);
// Both refuse a player without a clan.
Clan& OwnClan(Ledger& ledger);
ClanMember& OwnMembership(Ledger& ledger);
std::vector<Clan*> AllClans(Transaction& transaction);

// The sum of its members' scores in the leagues.
int64_t ScoreOf(Transaction& transaction, const Clan& clan);
// What the asker reads about the clan. Made-up clans describe themselves in his language.
HandlerResponses::Clans::Metadata MetadataOf(Call& call, const Clan& clan);
// What clan members learn of each other. It never has a private id.
HandlerResponses::Clans::Player CardOf(Transaction& transaction, UniqueId player);
std::string NameOf(Transaction& transaction, UniqueId player);

// These also write the log, keep the players' records, and tell the other members.
Clan& FoundClan(Ledger& founder, Clan clan);
// `by` is the member who has let him in, or the player himself if he was invited. `time` is when he
// came, if that was not just now. Then the chat says nothing about it.
void Join(Transaction& transaction, Clan& clan, UniqueId player, UniqueId by = {},
          DateTime time = {});
// If the leader leaves, the best of the others takes over; if the last member leaves, the clan is
// dissolved. `by` is the member who has removed the player.
void Leave(Transaction& transaction, Clan& clan, UniqueId player, UniqueId by = {});
void SetRole(Transaction& transaction, Clan& clan, UniqueId player, int level);
// Takes a former member's requests for help off the others' pages.
void EndHelpRequestsOf(Transaction& transaction, const Clan& clan, UniqueId player);
// Writes into the members' records what others read there of the clan.
void KeepInRecords(Transaction& transaction, const Clan& clan);
// Adds to what a member has done for the clan, which may raise the clan's level.
void Contribute(Ledger& ledger, int64_t points);
// Made-up members also contribute something each day. This adds their work up to now.
void LetMatesContribute(Transaction& transaction, Clan& clan);

// Says in the clan's chat what has happened to a player, and has the members' clients load the clan
// anew. `by` is who has caused it; by default the player himself.
void TellClan(Transaction& transaction, const Clan& clan, ChatMessageType what, UniqueId player,
              UniqueId by = {});
// Puts the notice into the log, with the present time unless it is dated already. What has happened
// just now is also pushed to the members, and so is older news that their clients act on.
void WriteNotice(Transaction& transaction, Clan& clan,
                 HandlerResponses::Clans::ClanLogNotice notice, bool isNews = false);
void PushToClan(Transaction& transaction, const Clan& clan, std::string_view route,
                const Json& data, UniqueId except = {});
// Has the player's client load its clan anew.
void PushClanUpdate(Transaction& transaction, UniqueId player);

// Opens or ends an application to the clan, or an invitation by it.
enum class Dealing { Application, Invitation };
void SetDealing(Transaction& transaction, Clan& clan, UniqueId player, Dealing dealing, bool open);
// The lists of the player's clan, applications and invitations.
HandlerResponses::Clans::UserClansList ClanListsOf(Transaction& transaction, UniqueId player);

}  // namespace LocalServer
