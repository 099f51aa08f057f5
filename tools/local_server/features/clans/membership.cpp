// Founding, joining and leaving a clan, and what its members may do to each other. A client names
// other players by their public ids.
#include "core/text/player_texts.h"
#include "core/types/convert_all.h"
#include "data/clans/clan_data.h"
#include "data/clans/clan_recruit_data.h"
#include "data/progress/rank_data.h"
#include "engine/base/strings.h"
#include "engine/canvas/text/unicode.h"
#include "engine/fields/mapping.h"
#include "local_server/features/clans/clans.h"
#include "local_server/features/clans/mates.h"
#include "local_server/features/clans/war.h"
#include "local_server/features/mail/mailbox.h"
#include "local_server/players/made_up_players.h"
#include "local_server/players/names.h"
#include "local_server/players/standings.h"
#include "local_server/world/calendar.h"
#include "local_server/world/hooks.h"

namespace LocalServer {
namespace {

using HandlerResponses::Clans::Membership;
using HandlerResponses::Clans::Memberships;

// The limit is compared with the decoded text and not with its bytes in UTF-8, so 300 letters that
// take two or three bytes each still fit.
constexpr size_t kLongestDescription = 300;

// Asked of the current catalogue at each use, so no handler keeps a copy of the rules.
const ClanData& Rules() { return *Catalogue::Current().clan; }

// Throws instead of returning an empty id, so the handlers below can use the result without
// checking it again.
UniqueId PlayerNamed(Ledger& asker, const Json& publicId) {
  const UniqueId player = asker.transaction.PlayerWith(IdIn(publicId));
  if (player.IsEmpty()) throw Refusal{"no such player"};
  return player;
}

// The asker's clan, which the request has to name.
Clan& ClanToManage(Ledger& ledger, const Json& body) {
  // The clan is found through the asker; the id in the request is only compared with it. So a
  // request made for a clan that the player has left meanwhile is refused and does not touch his
  // new one.
  Clan& clan = OwnClan(ledger);
  if (IdIn(body["clanId"]) != clan.id) throw Refusal{"another clan"};
  return clan;
}

// Takes over what a leader can set. Founding and updating both go through here, so a rule added
// here holds for both.
void Describe(Clan& clan, const Json& body) {
  const Json& metadata = body["metadata"];
  const int type = body["clanType"].AsInt();
  // An unknown type must not get into the clan, since joining, visits and invitations later look
  // up the rules of its type by this key.
  if (std::ranges::count(Rules().Types(), type, &ClanData::Type::key) == 0)
    throw Refusal{"no such type of clan"};
  clan.clanType = type;
  clan.minimumRank = IdIn(metadata["minimumRank"]);
  // Cleaned before it is measured, so the limit applies to the text that is kept.
  clan.description = Utils::CleanText(metadata["description"].AsString());
  if (DecodeUtf8(clan.description).size() > kLongestDescription)
    throw Refusal{"too long a description"};
  // A badge that is missing or can't be read becomes the default one; it is no reason to refuse
  // the request.
  clan.badge = FromJson<ClanBadgeInfo>(metadata["badgeInfo"]).value_or(ClanBadgeInfo());
}

// The clan is put together as a local value and handed to FoundClan only when its name and
// description have been accepted, so a refusal leaves no half-made clan behind.
Json CreateClan(Ledger& ledger, const Json& body) {
  if (!ledger.user.clanId.IsEmpty()) throw Refusal{"in a clan already"};
  if (ledger.PlayerLevel() < Rules().MinLevelToCreateClan()) throw Refusal{"the level is too low"};
  const auto nameOf = [](const Clan* clan) { return clan->name; };
  Clan clan{.name = AcceptName(body["name"].AsString(),
                               ConvertAll(AllClans(ledger.transaction), nameOf))};
  Describe(clan, body);
  const Clan& founded = FoundClan(ledger, std::move(clan));
  // Starts a chain of timers: the first visit is due after 20 seconds, and each visit plans the
  // next one, until made-up members and applicants together number nine.
  ExpectVisitors(ledger.transaction, founded);
  return Json::Object{{"clanId", founded.id}};
}

// A minimum rank that the catalogue doesn't know sets no limit. Otherwise the player's total score
// has to reach what the rank needs; exactly that much is enough.
bool HasRankFor(Transaction& transaction, const Clan& clan, UniqueId player) {
  const Def<RankData> rank = Catalogue::Current().ranks.Get(clan.minimumRank);
  return !rank || TotalScoreOf(transaction, player) >= rank->ScoreNeeded();
}

// Ends the application but does not bar the applicant. Only AnswerApplication adds a bar, so those
// whom AnswerWhoWaits turns down may ask again at once.
void TurnDown(Ledger& officer, Clan& clan, UniqueId applicant) {
  SetDealing(officer.transaction, clan, applicant, Dealing::Application, false);
  TellClan(officer.transaction, clan, ChatMessageType::MembershipDenied, applicant,
           officer.user.id);
  PushClanUpdate(officer.transaction, applicant);
}

// Nobody is asked about those who come to an open clan, so whoever waits is let in or told no.
void AnswerWhoWaits(Ledger& leader, Clan& clan) {
  // The loop runs over a copy, since answering an applicant changes the clan's own list. Whether
  // the clan is full is asked anew for each: with two free places and three applicants of
  // sufficient rank, the first two get in and the third is turned down.
  for (const UniqueId applicant : std::vector(clan.applicants)) {
    if (!clan.IsFull() && HasRankFor(leader.transaction, clan, applicant))
      Join(leader.transaction, clan, applicant, leader.user.id);
    else
      TurnDown(leader, clan, applicant);
  }
}

Json UpdateClan(Ledger& ledger, const Json& body) {
  Clan& clan = ClanToManage(ledger, body);
  if (OwnMembership(ledger).level != kLeader) throw Refusal{"only the leader may do this"};
  Describe(clan, body["clan"]);
  // This looks at the type and the minimum rank that were just set, not the former ones. A leader
  // who opens the clan and raises the rank in one request turns away those who are now below it.
  if (Rules().GetType(clan.clanType).autoJoin) AnswerWhoWaits(ledger, clan);
  KeepInRecords(ledger.transaction, clan);
  PushToClan(ledger.transaction, clan, "clan.update", Json::Object{}, ledger.user.id);
  return {};
}

// The reward for the first clan comes with the application, or when an invitation is accepted.
void PayRecruit(Ledger& ledger, const Json& body) {
  // The flag belongs to the player, not to the clan, so he is paid once, however many clans he
  // joins later. Without "recruit" in the request nothing is paid and the flag stays unset.
  if (!body["recruit"].AsBool() || ledger.user.extendRecord.isClaimClanRecruit) return;
  ledger.user.extendRecord.isClaimClanRecruit = true;
  ledger.Grant(Catalogue::Current().clanRecruitData->Rewards());
}

// Whoever fits may ask; whether he is let in at once depends on the type of the clan.
Json ApplyForMembership(Ledger& ledger, const Json& body) {
  Transaction& transaction = ledger.transaction;
  Clan& clan = ClanWith(transaction, IdIn(body["clanId"]));
  const UniqueId player = ledger.user.id;
  const ClanData::Type type = Rules().GetType(clan.clanType);
  // Only the time of the entry matters here, since it stays in the list when the time is over.
  // Made-up visitors and inviting clans go by the mere entry, so for them it has no end.
  const auto barred = std::ranges::find(clan.barred, player, &Clan::Barred::player);
  if (!ledger.user.clanId.IsEmpty()) throw Refusal{"in a clan already"};
  if (ledger.PlayerLevel() < Rules().MinLevelToJoinClan()) throw Refusal{"the level is too low"};
  if (!HasRankFor(transaction, clan, player)) throw Refusal{"the rank is too low"};
  if (!type.allowApplication) throw Refusal{"the clan is closed"};
  if (clan.IsFull()) throw Refusal{"the clan is full"};
  if (barred != clan.barred.end() && barred->until > ledger.now) throw Refusal{"turned away"};

  // Comes after all the refusals above, so that a request which leads to nothing neither pays the
  // reward nor uses up the flag.
  PayRecruit(ledger, body);
  if (type.autoJoin) {
    Join(transaction, clan, player);
    return {};
  }
  // Asking twice is said once.
  if (std::ranges::count(clan.applicants, player) == 0)
    TellClan(transaction, clan, ChatMessageType::MembershipCreated, player);
  SetDealing(transaction, clan, player, Dealing::Application, true);
  // The timer that this may set looks for the application again when it fires, so an officer can
  // answer first and nothing happens twice.
  ExpectAnswer(transaction, clan, player);
  return {};
}

// The player may apply to this clan again only after `until`.
void Bar(Clan& clan, UniqueId player, DateTime until) {
  // Keeps one entry for each player. ApplyForMembership takes the first it finds, so an older
  // entry left in place would hide the new time.
  std::erase_if(clan.barred, [&](const Clan::Barred& entry) { return entry.player == player; });
  clan.barred.push_back({player, until});
}

// Any action but "approve" counts as a denial. The application has to be there still, so an
// officer can't bring in a player who never asked, and the second of two officers to answer is
// refused.
Json AnswerApplication(Ledger& ledger, const Json& body) {
  Clan& clan = ClanToManage(ledger, body);
  const UniqueId applicant = PlayerNamed(ledger, body["applicantId"]);
  if (OwnMembership(ledger).level < Rules().MinLevelToAcceptApplication())
    throw Refusal{"the member's rank is too low"};
  if (std::ranges::count(clan.applicants, applicant) == 0) throw Refusal{"no such application"};
  if (body["action"].AsString() == "approve") {
    Join(ledger.transaction, clan, applicant, ledger.user.id);
  } else {
    TurnDown(ledger, clan, applicant);
    // The wait is given in minutes and starts with the denial.
    Bar(clan, applicant, ledger.now.AddMinutes(Rules().CooldownAfterDeny()));
  }
  return {};
}

Json InviteForMembership(Ledger& ledger, const Json& body) {
  Clan& clan = ClanToManage(ledger, body);
  const UniqueId invitee = PlayerNamed(ledger, body["inviteeId"]);
  if (OwnMembership(ledger).level < Rules().MinLevelToCreateInvitation())
    throw Refusal{"the member's rank is too low"};
  // The invitee may be offline, so this looks into his record without opening a ledger for him. A
  // bar is not checked: it holds back applications, not invitations.
  if (!IdIn(ledger.transaction.Peek(invitee)["clanId"]).IsEmpty())
    throw Refusal{"in a clan already"};
  if (clan.IsFull()) throw Refusal{"the clan is full"};
  SetDealing(ledger.transaction, clan, invitee, Dealing::Invitation, true);
  PushClanUpdate(ledger.transaction, invitee);
  // Does nothing for a real player, who answers through AnswerInvitation.
  ExpectAcceptance(ledger.transaction, clan, invitee);
  return {};
}

Json AnswerInvitation(Ledger& ledger, const Json& body) {
  // The player isn't a member yet, so ClanToManage would not do. What allows the request is his
  // entry among the invited.
  Clan& clan = ClanWith(ledger.transaction, IdIn(body["clanId"]));
  if (std::ranges::count(clan.invited, ledger.user.id) == 0) throw Refusal{"no such invitation"};
  if (body["action"].AsString() == "approve") {
    Join(ledger.transaction, clan, ledger.user.id, ledger.user.id);
    PayRecruit(ledger, body);
  } else {
    SetDealing(ledger.transaction, clan, ledger.user.id, Dealing::Invitation, false);
    // A bar that ends at once: he may still apply whenever he likes. But the entry stays, and
    // InviteNewcomer passes over a clan that has one for him, so the clan does not invite him
    // again by itself.
    Bar(clan, ledger.user.id, ledger.now);
    // An officer may invite him again.
    PushToClan(ledger.transaction, clan, "clan.update", Json::Object{});
  }
  return {};
}

// The margins are the client's own, by which it shows the buttons; the leader may do everything.
Json ChangeRole(Ledger& ledger, const Json& body) {
  Clan& clan = ClanToManage(ledger, body);
  const UniqueId player = PlayerNamed(ledger, body["playerId"]);
  const int own = OwnMembership(ledger).level, level = clan.MemberWith(player).level;
  const bool promotes = body["action"].AsString() == "promote";
  const int margin =
      promotes ? Rules().MinLevelOffsetToPromoteMember() : Rules().MinLevelOffsetToDemoteMember();
  // The new level has to stay below the asker's own, so nobody can raise a member to his own
  // level, whatever the margin is. At level 3 he can't promote a member of level 2, since that
  // would make 3; and a recruit can't go any lower.
  const int next = level + (promotes ? 1 : -1);
  if (player == ledger.user.id || own - level < margin || next < kRecruit || next >= own)
    throw Refusal{"the member's rank does not allow this"};
  SetRole(ledger.transaction, clan, player, next);
  // The log keeps the names as text, as they are at this moment, and the new level as a number in
  // text.
  WriteNotice(ledger.transaction, clan,
              {.type = promotes ? "promote" : "demote",
               .triggerName = ledger.user.name,
               .targetName = NameOf(ledger.transaction, player),
               .targetValue = std::to_string(next)});
  TellClan(ledger.transaction, clan,
           promotes ? ChatMessageType::MemberPromoted : ChatMessageType::MemberDemoted, player,
           ledger.user.id);
  return {};
}

Json KickMember(Ledger& ledger, const Json& body) {
  Clan& clan = ClanToManage(ledger, body);
  const UniqueId player = PlayerNamed(ledger, body["playerId"]);
  const int own = OwnMembership(ledger).level, level = clan.MemberWith(player).level;
  // Nobody removes himself this way; LeaveClan is there for that. The asker needs both a
  // sufficient level and enough distance to the member's.
  if (player == ledger.user.id || own < Rules().MinLevelToRemoveMember() ||
      own - level < Rules().MinLevelOffsetToRemoveMember())
    throw Refusal{"the member's rank does not allow this"};
  Leave(ledger.transaction, clan, player, ledger.user.id);
  Bar(clan, player, ledger.now.AddMinutes(Rules().CooldownAfterDelete()));
  WriteNotice(ledger.transaction, clan,
              {.type = "kickMember", .targetName = NameOf(ledger.transaction, player)});
  PushClanUpdate(ledger.transaction, player);
  // A player who is online learns of it by the update just pushed. One who is away gets a letter,
  // and made-up players need none.
  if (!IsMadeUp(player) && !ledger.transaction.host.isOnline(player))
    SendLetter(ledger.transaction.LedgerOf(player), "expelled");
  return {};
}

Json LeaveClan(Ledger& ledger, const Json& body) {
  Clan& clan = ClanToManage(ledger, body);
  Leave(ledger.transaction, clan, ledger.user.id);
  // Whoever leaves by himself waits as long as one who was removed before he may apply here again.
  Bar(clan, ledger.user.id, ledger.now.AddMinutes(Rules().CooldownAfterDelete()));
  WriteNotice(ledger.transaction, clan, {.type = "leaveClan", .triggerName = ledger.user.name});
  return {};
}

Json GetUserClans(Call& call) {
  return Json::Object{{"clans", WriteJson(ClanListsOf(call, call.PlayerId()))}};
}

// Fills in only the card of each player; the other fields of an entry keep their defaults. It
// serves applications and invitations alike.
std::vector<Membership> Entries(Transaction& transaction, const std::vector<UniqueId>& players) {
  return ConvertAll(
      players, [&](UniqueId player) { return Membership{.user = CardOf(transaction, player)}; });
}

// Only members see the log.
Json GetClan(Call& call) {
  Clan& clan = ClanWith(call, IdIn(call.body["clanId"]));
  // Has to come before the answer is put together, so that the answer shows the clan with these
  // contributions.
  LetMatesContribute(call, clan);
  HandlerResponses::Clans::Clan answer{.clanId = clan.id,
                                       .name = clan.name,
                                       .metadata = MetadataOf(call, clan),
                                       .clanType = clan.clanType,
                                       .membershipCount = static_cast<int>(clan.members.size()),
                                       .owner = CardOf(call, clan.Leader())};
  // The leader is sent as the owner and left out of the roster, though membershipCount includes
  // him: a clan of 12 has a roster of 11.
  for (const ClanMember& member : clan.members) {
    if (member.level != kLeader)
      answer.roster.push_back({.level = member.level, .user = CardOf(call, member.player)});
  }
  answer.memberships = Memberships{.pendingApplications = Entries(call, clan.applicants),
                                   .pendingInvites = Entries(call, clan.invited)};
  const UniqueId asker = call.caller.player;
  if (std::ranges::count(clan.members, asker, &ClanMember::player) > 0) {
    answer.clanWar = ParticipationOf(call, clan);  // This may add a notice.
    answer.notices = clan.notices;
  }
  return WriteJson(answer);
}

// The client learns at its sign-in whether it has a clan to load, and who has invited the player.
void AddClans(Ledger& ledger, Json& answer) {
  // With no clan, application or invitation the answer gets no "clans" at all, not an empty list.
  const ClanDealings& dealings = ledger.State<ClanDealings>();
  if (ledger.user.clanId.IsEmpty() && dealings.applied.empty() && dealings.invited.empty()) return;
  answer.Member("user").Set("clans", WriteJson(ClanListsOf(ledger.transaction, ledger.user.id)));
}

// The handlers that act for a member or applicant take a ledger and are wrapped in Booked. The
// last two take the call itself.
const Routes kMembershipRoutes("metagame.clanHandler",
                               {{"createClan", Booked(CreateClan)},
                                {"updateClan", Booked(UpdateClan)},
                                {"applyForMembership", Booked(ApplyForMembership)},
                                {"approveOrDenyMembershipApplication", Booked(AnswerApplication)},
                                {"inviteForMembership", Booked(InviteForMembership)},
                                {"approveOrDenyMembershipInvitation", Booked(AnswerInvitation)},
                                {"promoteOrDemoteMember", Booked(ChangeRole)},
                                {"kickMember", Booked(KickMember)},
                                {"leaveClan", Booked(LeaveClan)},
                                {"getUserClans", GetUserClans},
                                {"getClan", GetClan}});
const OnUserAnswer kAddClans(AddClans);

}  // namespace
}  // namespace LocalServer
