/*
 * Runs the clan wars from the calendar and from stored records, without a timer that opens or
 * closes them: LatestWarOf settles the newest war when its end has passed, and then either lets a
 * made-up officer sign the clan up or starts the war that is due. A WarBook per clan holds medals,
 * the last decision and the ids of its wars, while both sides share one ClanWar record. Functions
 * that answer for a clan call LatestWarOf before they read the book. Kills of made-up fighters are
 * computed from the war's id and the time, so scores need no updates in between.
 */
#include "local_server/features/clans/war.h"

#include <set>

#include "data/catalogue.h"
#include "data/clans/clan_war_data.h"
#include "data/clans/clan_war_week.h"
#include "engine/math/random.h"
#include "local_server/features/chat/broker.h"
#include "local_server/features/chat/chat.h"
#include "local_server/features/clans/made_up_clans.h"
#include "local_server/features/mail/mailbox.h"
#include "local_server/players/made_up_players.h"
#include "local_server/world/calendar.h"
#include "local_server/world/content_file.h"
#include "local_server/world/timers.h"

namespace LocalServer {
namespace {

using namespace HandlerResponses::Clans;

constexpr size_t kLastingWars = 10;
// With two wars a week, ten wars fill five weeks: 10 / 2 * 7 = 35 days.
constexpr int kLastingDays = kLastingWars / 2 * 7;
// A made-up leader or deputy signs the clan up so long after that has become possible.
constexpr double kHoursToSignUp = 2;

struct ClanWarContent {
  static constexpr char kFile[] = "clan_war.json";
  int64_t medalsOfFirst = 0, medalsApart = 0;
  int medalsForVictory = 0, medalsForDraw = 0, medalsForDefeat = 0;
  TextMap<std::vector<std::string>> greetings;  // By language.
  FIELDS(medalsOfFirst, medalsApart, medalsForVictory, medalsForDraw, medalsForDefeat, greetings)
};

// What a clan keeps of its wars.
struct WarBook {
  static constexpr char kKey[] = "clanWars";
  // Below zero means that BookOf has not filled the book yet. Later changes stop at 0, so the mark
  // does not come back.
  int64_t medals = -1;
  // The start of the war that its officers have decided about, and how.
  DateTime decidedFor;
  // Counts only while decidedFor equals the start of the war in question, so nothing has to reset
  // it between wars.
  bool takesPart = false;
  std::vector<UniqueId> wars;  // The newest comes first.
  FIELDS(medals, decidedFor, takesPart, wars)
};

// The made-up clans are listed from the weakest to the best.
WarBook& BookOf(Transaction& transaction, UniqueId clan) {
  WarBook& book = transaction.State<WarBook>(clan);
  if (book.medals >= 0) return book;
  const std::vector<UniqueId> madeUp = MadeUpClanIds();
  const auto found = std::ranges::find(madeUp, clan);
  const ClanWarContent& content = ContentOf<ClanWarContent>();
  // With medalsOfFirst 1000 and medalsApart 50, the fourth made-up clan has index 3 and begins
  // with 1150. A clan that is not on the list begins with 0.
  book.medals = found == madeUp.end()
                    ? 0
                    : content.medalsOfFirst + content.medalsApart * (found - madeUp.begin());
  return book;
}

// The made-up member of the highest rank who may sign the clan up; nobody when there is none.
UniqueId MadeUpOfficerOf(const Clan& clan) {
  // The leader goes before the deputies, and among those the first in the member list is taken, so
  // the same clan gives the same officer until its members change.
  if (IsMadeUp(clan.Leader())) return clan.Leader();
  const auto deputy = std::ranges::find_if(clan.members, [](const ClanMember& member) {
    return member.level == kDeputy && IsMadeUp(member.player);
  });
  return deputy == clan.members.end() ? UniqueId() : deputy->player;
}

bool TakesPart(Transaction& transaction, const Clan& clan, DateTime warStart) {
  const WarBook& book = BookOf(transaction, clan.id);
  // A decision counts for exactly one war. Without one, a clan with a made-up officer takes part
  // and a clan with only real officers stays out, so real players have to sign up anew for each
  // war.
  return book.decidedFor == warStart ? book.takesPart : !MadeUpOfficerOf(clan).IsEmpty();
}

ClanWar* NewestIn(Transaction& transaction, const WarBook& book) {
  return book.wars.empty() ? nullptr : &transaction.State<ClanWar>(book.wars.front());
}

int64_t VictoriesOf(const ClanWar& war, UniqueId clan) {
  return std::ranges::count(war.victories, clan, &ClanWar::Victory::clan);
}

// The chests follow the clan's share of the score, as the bar of the war shows it.
std::vector<UniqueId> ChestsFor(const ClanWar& war, const ClanWarSide& side) {
  // Both scores are taken at the war's end and not at the present time, so a war that is settled
  // days late gives the same chests.
  const int64_t own = RaisedScoreIn(war, side, war.end),
                other = RaisedScoreIn(war, war.Against(side.clan), war.end);
  // There is no tier when the score has not reached one, and then the share does not matter: the
  // list stays empty.
  const auto* tier = Catalogue::Current().clanWarData->ReachedTier(own, side.medals);
  const float share = ClanWarData::ShareOf(own, other);
  std::vector<UniqueId> chests;
  // The limits add up and must be exceeded. A share of 0.6 gives a small and a big chest, exactly
  // 0.5 only the small one, and 0.8 a second small one as well.
  if (tier && share > 0.25f) chests.push_back(tier->smallChestId);
  if (tier && share > 0.5f) chests.push_back(tier->bigChestId);
  if (tier && share > 0.75f) chests.push_back(tier->smallChestId);
  return chests;
}

// Sends the player's unopened chests by mail, if he has won them for another clan than this one.
void SendOldChests(Transaction& transaction, UniqueId player, UniqueId clan) {
  ClanWarPrizes& prizes = transaction.State<ClanWarPrizes>(player);
  // A player without a clan passes an empty id here, which differs from the clan of his prizes, so
  // his chests are mailed too.
  if (prizes.chests.empty() || prizes.clan.IsEmpty() || prizes.clan == clan) return;
  LocalAnnex gift;
  // The exchange empties the stored list before the letter is written, so a later call finds
  // nothing to send again. An id that the catalogue does not know is dropped.
  for (const UniqueId id : std::exchange(prizes.chests, {}))
    if (const Def<ChestData> chest = Catalogue::Current().chests.Get(id))
      gift.chests.push_back(chest);
  SendGiftsLeft(transaction.LedgerOf(player), {gift}, "clanWar", "clanWar");
}

void SettleSide(Transaction& transaction, const ClanWar& war, ClanWarSide& side) {
  const ClanWarContent& content = ContentOf<ClanWarContent>();
  const int64_t own = RaisedScoreIn(war, side, war.end),
                other = RaisedScoreIn(war, war.Against(side.clan), war.end);
  const int medals = own > other   ? content.medalsForVictory
                     : own < other ? content.medalsForDefeat
                                   : content.medalsForDraw;
  // A side cannot lose more than it had before the war: with 10 medals and -30 for a defeat,
  // medalsWon becomes -10.
  side.medalsWon = static_cast<int>(std::max<int64_t>(medals, -side.medals));
  WarBook& book = BookOf(transaction, side.clan);
  // An opponent that fights twice at the same time does not list the second war, so that war
  // changes neither its medals nor its notices.
  if (std::ranges::count(book.wars, war.id) > 0) {
    // Bounded once more, because the book may have changed since the side copied its medals, for
    // example by the penalty for signing off.
    book.medals = std::max<int64_t>(book.medals + side.medalsWon, 0);
    // Members who are there hear of it at once, but not of a war that is long over.
    const bool isNews = transaction.now - war.end < Minutes(10);
    WriteNotice(transaction, transaction.State<Clan>(side.clan),
                {.type = own > other   ? "warVictory"
                         : own < other ? "warDefeat"
                                       : "warDraw",
                 .targetName = war.Against(side.clan).name,
                 .createTime = war.end},
                isNews);
  }
  const std::vector<UniqueId> chests = ChestsFor(war, side);
  for (const ClanWarSide::Fighter& fighter : side.fighters) {
    if (IsMadeUp(fighter.player) || fighter.kills == 0) continue;
    // This has to happen before prizes.clan is overwritten. Otherwise chests from another clan
    // would pass for this clan's and no longer be mailed.
    SendOldChests(transaction, fighter.player, side.clan);
    ClanWarPrizes& prizes = transaction.State<ClanWarPrizes>(fighter.player);
    prizes.clan = side.clan;
    // Added to what is there, so unopened chests from earlier wars for the same clan are kept.
    prizes.chests.insert(prizes.chests.end(), chests.begin(), chests.end());
  }
}

void SettleIfOver(Transaction& transaction, ClanWar* war) {
  if (!war || war->settled || transaction.now < war->end) return;
  // Set before the sides are paid, and checked above, so that medals and chests are given once
  // however many callers look at the war.
  war->settled = true;
  for (ClanWarSide& side : war->sides) SettleSide(transaction, *war, side);
}

// Takes a copy of the clan as it is now. Later changes of name, badge, medals or members do not
// reach the war, and whoever joins afterwards is not among its fighters.
ClanWarSide SideFor(Transaction& transaction, const Clan& clan) {
  ClanWarSide side{.clan = clan.id,
                   .name = clan.name,
                   .badge = clan.badge,
                   .medals = BookOf(transaction, clan.id).medals};
  for (const ClanMember& member : clan.members) side.fighters.push_back({member.player});
  return side;
}

bool Fights(Transaction& transaction, UniqueId clan, DateTime start) {
  // Looking at the newest war is enough, since KeepWar puts each new one in front.
  const ClanWar* war = NewestIn(transaction, BookOf(transaction, clan));
  return war && war->start == start;
}

// Whoever is nearest in medals, but not the same one twice in a row. When all others have an
// opponent already, one of them fights twice, which only this clan gets to see.
Clan* OpponentOf(Transaction& transaction, const Clan& clan, DateTime start) {
  const WarBook& book = BookOf(transaction, clan.id);
  const ClanWar* last = NewestIn(transaction, book);
  // Stays empty for a clan without wars, and then no candidate counts as a repeated opponent.
  const UniqueId lastOpponent = last ? last->Against(clan.id).clan : UniqueId();
  Clan* best = nullptr;
  std::tuple<bool, bool, int64_t> leastDistance;
  for (Clan* other : AllClans(transaction)) {
    if (other->id == clan.id || !TakesPart(transaction, *other, start)) continue;
    // Tuples compare from left to right and false is less than true: a free clan beats a busy one,
    // then a new opponent beats the last one, and only then the gap in medals decides. For a clan
    // with 500 medals, a free clan with 600 wins over last time's opponent with 520, although the
    // gap is 100 against 20.
    const std::tuple distance(Fights(transaction, other->id, start), other->id == lastOpponent,
                              std::abs(BookOf(transaction, other->id).medals - book.medals));
    // On a tie the earlier clan in the list stays. The first candidate is taken whatever its
    // distance, since leastDistance means nothing until best is set.
    if (best && distance >= leastDistance) continue;
    best = other;
    leastDistance = distance;
  }
  return best;
}

void KeepWar(Transaction& transaction, UniqueId clan, UniqueId war) {
  std::vector<UniqueId>& wars = BookOf(transaction, clan).wars;
  wars.insert(wars.begin(), war);
  // This cuts only the clan's list. The record of the war stays until kForgetWars finds that
  // nobody wants it.
  if (wars.size() > kLastingWars) wars.resize(kLastingWars);
}

// A war is forgotten when no clan lists it any more and no player is owed its chests. The made-up
// clans list their old wars without storing them.
const Tick kForgetWars(kWeekly, [](Transaction& tick) {
  const std::vector<UniqueId> wars = tick.OwnersOf<ClanWar>();
  if (wars.empty()) return;
  std::set<UniqueId> wanted;
  const auto want = [&](const std::vector<UniqueId>& some) {
    wanted.insert(some.begin(), some.end());
  };
  const std::vector<UniqueId> madeUp = MadeUpClanIds();
  for (const UniqueId clan : tick.OwnersOf<WarBook>()) {
    std::vector<UniqueId>& listed = tick.State<WarBook>(clan).wars;
    // Real clans keep their wars by number alone, made-up ones also by age. What drops out here is
    // replaced in the history by the calculated wars of OldWarOf.
    if (std::ranges::count(madeUp, clan) > 0)
      std::erase_if(listed, [&](UniqueId war) {
        return tick.State<ClanWar>(war).end.AddDays(kLastingDays) < tick.now;
      });
    // Collected after the old entries are gone, or they would keep their own wars alive for
    // another week.
    want(listed);
  }
  for (const UniqueId player : tick.OwnersOf<ClanWarPrizes>())
    want(tick.State<ClanWarPrizes>(player).wars);
  // Only wars that no book and no prizes name are removed, so an id that is still listed keeps its
  // record.
  for (const UniqueId war : wars)
    if (!wanted.contains(war)) tick.Forget<ClanWar>(war);
});

void StartWar(Transaction& transaction, Clan& clan, const ClanWarWeek& week) {
  Clan* opponent = OpponentOf(transaction, clan, week.warStart);
  // Nothing is stored in this case, so the next look at the clan's war tries again.
  if (!opponent) return;
  // The opponent's previous war must be settled first. SideFor would otherwise copy medals without
  // its outcome, and once KeepWar has put a new war in front, LatestWarOf would no longer reach
  // the old one. The clan itself has been settled by LatestWarOf.
  SettleIfOver(transaction, NewestIn(transaction, BookOf(transaction, opponent->id)));
  const UniqueId id = UniqueId::Generate();
  ClanWar& war = transaction.State<ClanWar>(id);
  war = {.id = id,
         .start = week.warStart,
         .end = week.resultsStart,
         .sides = {SideFor(transaction, clan), SideFor(transaction, *opponent)}};
  // Checked before the war enters any book. An opponent that already fights at this time keeps its
  // own war, and only the clan that asked lists this one.
  if (!Fights(transaction, opponent->id, week.warStart)) KeepWar(transaction, opponent->id, id);
  KeepWar(transaction, clan.id, id);
  // When the first look comes after the end, the war is over as soon as it is made. This must
  // follow KeepWar, because SettleSide gives medals only to a clan whose book lists the war.
  SettleIfOver(transaction, &war);
}

// Round after round, each of the made-up clans has met every other. Both tell the same result.
std::optional<ClanWarResult> OldWarOf(Transaction& transaction, UniqueId clan,
                                      const ClanWarWeek& week) {
  const std::vector<UniqueId> all = MadeUpClanIds();
  const int own = static_cast<int>(std::ranges::find(all, clan) - all.begin());
  const int last = static_cast<int>(all.size()) - 1;
  // A clan that is not made up is not found, which makes own one greater than last. With fewer
  // than two clans there is no opponent, and the remainder below would divide by zero.
  if (own > last || last < 1) return {};
  const int64_t weeks = week.warStart.Ticks() / Days(7).Ticks();
  // Gives the two wars of a week neighbouring numbers: week 100 has 200 and 201.
  const int64_t number = weeks * 2 + week.inCycleTwo;
  const int round = static_cast<int>(number % last);
  // The last clan is the answer when the loop finds no other partner, which is the case for the
  // clan whose sum with itself gives the round.
  int other = last;
  for (int i = 0; i < last; ++i) {
    if (own == last ? 2 * i % last == round : i != own && (i + own) % last == round) other = i;
  }
  // The id follows from the number alone. KillsIn draws from it, so both clans get the same scores
  // each time they ask.
  ClanWar war{.id = UniqueId::GenerateName(UniqueId::NamespaceOID, fmt::format("war {}", number)),
              .start = week.warStart,
              .end = week.resultsStart,
              .settled = true};
  // The sides are built from the clans as they are today. Nobody settles this war, so its
  // medalsWon stays 0.
  for (const int index : {own, other})
    war.sides.push_back(SideFor(transaction, ClanWith(transaction, all[index])));
  return Told(transaction, war, clan);
}

// The clan's size at the start of the war: members who come later must not change what was scored.
double SizeAtStart(const ClanWarSide& side) {
  return static_cast<double>(
      std::ranges::count(side.fighters, false, &ClanWarSide::Fighter::cameLater));
}

// Remembers one war, as a short cut for repeated calls. When several wars take turns, the room's
// history still prevents a second greeting.
struct GreetedWar {
  UniqueId id;
};

}  // namespace

void Greet(Transaction& transaction, const ClanWar& war) {
  if (std::exchange(Service<GreetedWar>().id, war.id) == war.id) return;
  const std::string room = ChatRoom::ClanWarTopic(war.id.ToString());
  if (!ChatBroker() || !ChatBroker()->History(room).empty()) return;
  std::vector<UniqueId> readers;
  for (const ClanWarSide& side : war.sides)
    for (const ClanWarSide::Fighter& fighter : side.fighters) readers.push_back(fighter.player);
  const auto& greetings = SaidTo(transaction, readers, ContentOf<ClanWarContent>().greetings);
  // The seed is the war's id, so the same war with the same fighters draws the same speakers.
  Random random(war.id.GetHashCode());
  for (size_t line = 0; line < greetings.size(); ++line) {
    // The sides take turns: even lines come from the first side, odd lines from the second.
    const ClanWarSide& side = war.sides[line % 2];
    const UniqueId speaker =
        side.fighters[random.Range(0, static_cast<int>(side.fighters.size()))].player;
    // When a real player is drawn, the line is left out, since nobody may speak in his name.
    if (!IsMadeUp(speaker)) continue;
    TellRoom(transaction, room,
             {.clan = ChatClanInfo{.publicID = side.clan,
                                   .name = side.name,
                                   .metadata =
                                       HandlerResponses::Clans::Metadata{.badgeInfo = side.badge}},
              .requestor = ChatUserOf(transaction, speaker),
              .message = greetings[line]});
  }
}

// Clans of different sizes meet, so the members of the smaller one fight more. Two friends with a
// clan of their own must stand a chance, too.
int KillsIn(const ClanWar& war, const ClanWarSide& side, const ClanWarSide::Fighter& fighter,
            DateTime now) {
  if (!IsMadeUp(fighter.player)) return fighter.kills;
  // The seed makes each call draw the same numbers, so a score does not jump between two looks.
  // The order of the draws is part of this: another draw in between would change the scores of
  // running and stored wars.
  Random random(war.id.GetHashCode() ^ fighter.player.GetHashCode());
  const int battles = random.Range(8, 30);
  const double kills = random.Range(40, 120) * (0.5 + ExperienceOf(fighter.player));
  const double elapsed = (now - war.start).TotalSeconds() / (war.end - war.start).TotalSeconds();
  // Of 50 against 10 members, each of the 50 fights at 10 / 50 = 0.2 of the usual pace, and each
  // of the 10 at 1.5, since 5 is over the limit.
  const double pace = std::clamp(SizeAtStart(war.Against(side.clan)) / SizeAtStart(side), 0.1, 1.5);
  // They end their battles at different times, and not all in the war's last second.
  const int fought =
      FloorToInt(std::clamp(elapsed, 0.0, 1.0) * battles + random.Range(0.0f, 0.99f));
  // At the start fought is 0, and at the end it equals battles, because the random part stays
  // below 1. With 80 kills, pace 0.5 and 10 of 20 battles fought, this gives 80 * 0.5 * 10 / 20 =
  // 20. Kills from battles with real players come on top.
  return FloorToInt(kills * pace * fought / battles) + fighter.kills;
}

int ScoreIn(const ClanWar& war, const ClanWarSide& side, DateTime now) {
  int score = 0;
  for (const ClanWarSide::Fighter& fighter : side.fighters)
    score += KillsIn(war, side, fighter, now);
  return score;
}

int64_t RaisedScoreIn(const ClanWar& war, const ClanWarSide& side, DateTime now) {
  // Builds a result only to use its formula for the bonus, so that the server decides by the same
  // sum that the record offers.
  return ClanWarResult{.clanScore = ScoreIn(war, side, now),
                       .clanSyncBattleWins = VictoriesOf(war, side.clan)}
      .ClanModifiedScore(Catalogue::Current().clanWarData->SyncBattleWinBonusPercentage());
}

ClanWar* LatestWarOf(Transaction& transaction, Clan& clan) {
  // This reference is held while StartWar changes the book through BookOf. The last line relies on
  // both being the same record.
  WarBook& book = BookOf(transaction, clan.id);
  const ClanWarWeek week = ClanWarWeek::At(transaction.now);
  // Comes first, so that the medals of the last war are in the book before a new side copies them.
  SettleIfOver(transaction, NewestIn(transaction, book));
  if (week.stage == ClanWarStage::Participation) {
    const DateTime time = week.start.AddHours(kHoursToSignUp);
    const UniqueId officer = MadeUpOfficerOf(clan);
    // A decision that an officer has already made for this war stands, even a refusal. The notice
    // bears the time at which signing up was due, not that of this call, which may come hours
    // later.
    if (transaction.now >= time && book.decidedFor != week.warStart && !officer.IsEmpty())
      SetParticipation(transaction, clan, officer, true, time);
  } else if (!Fights(transaction, clan.id, week.warStart) &&
             TakesPart(transaction, clan, week.warStart)) {
    // Reached in the battle stage and also after it, so a clan that nobody looked at during the
    // battle still gets its war.
    StartWar(transaction, clan, week);
  }
  return NewestIn(transaction, book);
}

ClanWarPrizes& PrizesOf(Transaction& transaction, UniqueId player) {
  ClanWarPrizes& prizes = transaction.State<ClanWarPrizes>(player);
  // The filter settles wars as it goes, and SettleSide may add chests to this same record. It must
  // not touch the list of wars, which is being filtered here.
  std::erase_if(prizes.wars, [&](UniqueId id) {
    ClanWar& war = transaction.State<ClanWar>(id);
    SettleIfOver(transaction, &war);
    return war.settled;
  });
  // Follows the settling, so that chests just won for a former clan go by mail as well and those
  // returned belong to the present one.
  SendOldChests(transaction, player, transaction.LedgerOf(player).user.clanId);
  return prizes;
}

std::vector<int> KillsInWars(Transaction& transaction, Clan& clan, UniqueId player) {
  LatestWarOf(transaction, clan);
  std::vector<int> kills;
  for (const UniqueId id : BookOf(transaction, clan.id).wars) {
    const ClanWar& war = transaction.State<ClanWar>(id);
    const ClanWarSide& side = war.SideOf(clan.id);
    const auto fighter = std::ranges::find(side.fighters, player, &ClanWarSide::Fighter::player);
    // A war in which he was no fighter gives 0 instead of being skipped, so the positions match
    // those in the clan's list.
    kills.push_back(fighter == side.fighters.end() ? 0
                                                   : KillsIn(war, side, *fighter, transaction.now));
  }
  return kills;
}

ClanWarSyncBattleState ToldSyncBattle(Transaction& transaction, const ClanWar& war, UniqueId clan) {
  const size_t fewest = Catalogue::Current().clanWarData->SyncBattleMinPlayersPerTeam();
  ClanWarSyncBattleState state{.lobby = SyncBattleLobby()};
  for (const ClanWarSide& side : war.sides) {
    state.joinStates.push_back({side.clan, side.lobby.size() >= fewest});
    for (const Mate& mate : side.lobby)
      state.lobby->players.push_back({transaction.PublicIdOf(mate.player), side.clan});
  }
  // Written from the asker's view, in the order of the battles won: for victories of A, B and A,
  // clan A reads WLW and clan B reads LWL.
  for (const ClanWar::Victory& victory : war.victories)
    state.results += victory.clan == clan ? 'W' : 'L';
  return state;
}

ClanWarResult Told(Transaction& transaction, const ClanWar& war, UniqueId clan) {
  const DateTime now = transaction.now;
  // The clan has to be one of the two. For any other, these would answer as if it were the first
  // side.
  const ClanWarSide &own = war.SideOf(clan), &other = war.Against(clan);
  // The scores go out without the bonus, beside the victories from which it is calculated. The
  // medals include the outcome: 100 before the war and -10 won are told as 90 with a change of
  // -10, and until the war is settled the change is 0.
  return {.id = war.id,
          .clanId = own.clan,
          .opponentId = other.clan,
          .clanBadgeShape = own.badge.Shape,
          .clanBadgeShapeColor = own.badge.ShapeColor,
          .clanBadgeOverlay = own.badge.Overlay,
          .clanBadgeOverlayColor = own.badge.OverlayColor,
          .clanBadgeSymbol = own.badge.Symbol,
          .clanBadgeSymbolColor = own.badge.SymbolColor,
          .opponentBadgeShape = other.badge.Shape,
          .opponentBadgeShapeColor = other.badge.ShapeColor,
          .opponentBadgeOverlay = other.badge.Overlay,
          .opponentBadgeOverlayColor = other.badge.OverlayColor,
          .opponentBadgeSymbol = other.badge.Symbol,
          .opponentBadgeSymbolColor = other.badge.SymbolColor,
          .clanScore = ScoreIn(war, own, now),
          .opponentScore = ScoreIn(war, other, now),
          .clanMedals = own.medals + own.medalsWon,
          .clanDeltaMedals = own.medalsWon,
          .opponentMedals = other.medals + other.medalsWon,
          .opponentDeltaMedals = other.medalsWon,
          .startDate = war.start,
          .endDate = war.end,
          .createdAt = war.start,
          .updatedAt = now,
          .clanName = own.name,
          .opponentName = other.name,
          .valid = now < war.end,
          .clanSyncBattleWins = VictoriesOf(war, own.clan),
          .opponentSyncBattleWins = VictoriesOf(war, other.clan),
          .syncBattle = ToldSyncBattle(transaction, war, clan),
          .chatId = war.id};
}

std::vector<UniqueId> AudienceOf(Transaction& transaction, const ClanWar& war) {
  std::vector<UniqueId> audience;
  for (const ClanWarSide& side : war.sides) {
    const std::vector<UniqueId>& wars = BookOf(transaction, side.clan).wars;
    if (wars.empty() || wars.front() != war.id) continue;
    // These are the present members, not the fighters, so those who have joined since the start
    // hear of the war too.
    for (const ClanMember& member : transaction.State<Clan>(side.clan).members)
      if (!IsMadeUp(member.player)) audience.push_back(member.player);
  }
  return audience;
}

std::vector<ClanWarResult> WarHistoryOf(Transaction& transaction, Clan& clan) {
  const ClanWar* latest = LatestWarOf(transaction, clan);
  std::vector<ClanWarResult> history;
  for (const UniqueId id : BookOf(transaction, clan.id).wars)
    history.push_back(Told(transaction, transaction.State<ClanWar>(id), clan.id));
  // Goes on from the oldest stored war, or from the present week when there is none. A latest war
  // means that the history has at least one entry, so back() is valid.
  ClanWarWeek week = ClanWarWeek::At(latest ? history.back().startDate.value() : transaction.now);
  while (history.size() < kLastingWars) {
    // One second before a week's start lies in the week before it, so each round goes back by one
    // war.
    week = ClanWarWeek::At(week.start.AddSeconds(-1));
    std::optional<ClanWarResult> old = OldWarOf(transaction, clan.id, week);
    // Ends at once for a clan of real players, whose history is then only as long as its stored
    // wars.
    if (!old) break;
    history.push_back(std::move(*old));
  }
  return history;
}

HandlerResponses::Clans::ClanWarParticipation ParticipationOf(Transaction& transaction,
                                                              Clan& clan) {
  LatestWarOf(transaction, clan);
  const ClanWarWeek week = ClanWarWeek::At(transaction.now);
  const WarBook& book = BookOf(transaction, clan.id);
  // Without a decision, the answer is whether the clan in fact fights. This covers clans that take
  // part by default, which read as not participating until their war exists.
  return {.participating = book.decidedFor == week.warStart
                               ? book.takesPart
                               : Fights(transaction, clan.id, week.warStart),
          .isBattleDay = week.stage == ClanWarStage::InBattle,
          .isDefinitionDay = week.stage == ClanWarStage::Participation};
}

void SetParticipation(Transaction& transaction, Clan& clan, UniqueId player, bool takesPart,
                      DateTime time) {
  const ClanWarWeek week = ClanWarWeek::At(transaction.now);
  WarBook& book = BookOf(transaction, clan.id);
  // A decision for an earlier war counts as not taking part, so the first yes for a new war is a
  // change.
  const bool tookPart = book.decidedFor == week.warStart && book.takesPart;
  // Only taking back a yes costs medals. Saying no at the start is free, and the balance stops at
  // 0.
  if (tookPart && !takesPart)
    book.medals =
        std::max<int64_t>(book.medals - Catalogue::Current().clanWarData->LeavePenalty(), 0);
  // Stored before the early return, so that a first no is kept too and a made-up officer does not
  // sign the clan up against it.
  book.decidedFor = week.warStart;
  book.takesPart = takesPart;
  if (tookPart == takesPart) return;
  PushToClan(transaction, clan, "clanwar.setParticipation",
             Json::Object{{"participating", takesPart}}, player);
  // Signing up leaves a notice in the clan. Signing off is only pushed.
  if (takesPart)
    WriteNotice(transaction, clan,
                {.type = "warParticipation",
                 .triggerName = NameOf(transaction, player),
                 .targetValue = std::to_string(clan.MemberWith(player).level),
                 .createTime = time},
                true);
}

}  // namespace LocalServer
