/*
 * Requests rankings from the server and turns the answers into the rows of a Leaderboard. Load
 * starts a routine, one for players and one for clans, which fills the rows, looks for the
 * player's or clan's own row and, if it is not among them, asks for it separately. Each Load
 * raises the board's load number, and a routine gives up after a wait if that number has changed
 * or its owner is gone. LoadTop is the short way: one request, no own place, and no change to the
 * loading flags.
 */
#include "social/leagues/leaderboards.h"

#include "app/catalogue.h"
#include "app/requests/rankings.h"
#include "app/session.h"
#include "data/clans/clan_badge_data.h"
#include "data/clans/player_clan_data.h"
#include "data/progress/flag_data.h"
#include "data/progress/vip_level_data.h"
#include "engine/base/strings.h"
#include "metagame/records/competition/rankings.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/local_profile.h"

namespace {

using HandlerResponses::Leaderboards;
using HandlerResponses::LegionInfoInRank;
using HandlerResponses::LegionInfos;
using HandlerResponses::UserInRank;

constexpr int kRows = 100;

// The range counts from 0 and includes its last index, so 100 rows are 0 to 99. The default branch
// would also take BestLegions, but Load and LoadTop send that tab to the clan request.
Reply<Leaderboards> AskForRows(LeaderboardTabs tab, int count = kRows) {
  const User::LocalProfile& player = App::UserProfile();
  switch (tab) {
    case LeaderboardTabs::League:
      return App::GetPlayerLeague(player.SubLeague(), 0, count - 1);
    case LeaderboardTabs::Weekly:
      return App::GetWeeklyTournament(0, count - 1, player.CurrentLeagueWeek());
    case LeaderboardTabs::BestPlayersByLocale:
      return App::GetBestPlayersLocale(IdOf(player.CountryFlag()), 0, count - 1);
    default:
      return App::GetBestPlayers(0, count - 1);
  }
}

Reply<UserInRank> AskForPlace(LeaderboardTabs tab) {
  const User::LocalProfile& player = App::UserProfile();
  switch (tab) {
    case LeaderboardTabs::League:
      return App::GetPlayerInLeague(player.SubLeague());
    case LeaderboardTabs::Weekly:
      return App::GetPlayerInWeeklyTournament(player.CurrentLeagueWeek());
    case LeaderboardTabs::BestPlayersByLocale:
      return App::GetPlayerInBestPlayersByLocale();
    default:
      return App::GetPlayerInBestPlayers();
  }
}

// An unknown id falls back to the first flag. The count is tested so that an empty catalogue gives
// null and is not indexed.
Def<FlagData> FlagOrFirst(UniqueId id) {
  const Def<FlagData> flag = App::Flags().Get(id);
  return flag || App::Flags().Count() == 0 ? flag : App::Flags()[0];
}

void KeepRows(Leaderboard& board, const Leaderboards& answer) {
  const UniqueId self = App::UserProfile().PublicId();
  board.rows.clear();
  for (const auto& [key, entry] : answer.ranking) {
    // The place comes from the order of the answer: the size is read before the row is added, so
    // the first row gets "1".
    board.rows.push_back({.publicId = entry.userId,
                          .position = std::to_string(board.rows.size() + 1),
                          .name = entry.name,
                          .score = entry.score,
                          .flag = FlagOrFirst(entry.countryFlagId),
                          .rank = App::Ranks().Get(entry.rankId),
                          .isPlayer = entry.userId == self,
                          .isPrime = entry.isPrime,
                          .vipinfor = entry.vipInfo});
    // This must be a copy, because the vector can move its rows when it grows.
    if (entry.userId == self) board.own = board.rows.back();
  }
}

// The banner of the best goes by the score, and not by the order of the answer.
void SortByScore(std::vector<PlayerLeaderboardInfo>& rows) {
  const auto score = [](const PlayerLeaderboardInfo& row) {
    return ParseNumber<int64_t>(row.score.value_or("")).value_or(0);
  };
  // A missing or unreadable score counts as 0. Equal scores keep their order but get different
  // places: 50, 80, 80 becomes 80, 80, 50 with the places 1, 2 and 3.
  std::ranges::stable_sort(rows, std::greater(), score);
  for (size_t i = 0; i < rows.size(); ++i) rows[i].position = std::to_string(i + 1);
}

// Builds the row from the local profile; only the position and the score come from the server. An
// empty score stays unset, so that readers can tell it from 0.
PlayerLeaderboardInfo OwnRow(LeaderboardTabs tab, const UserInRank& place) {
  const User::LocalProfile& player = App::UserProfile();
  PlayerLeaderboardInfo row{.publicId = player.PublicId(),
                            .position = place.position,
                            .name = player.Nickname(),
                            .flag = player.CountryFlag(),
                            .rank = player.Rank(),
                            .isPlayer = true,
                            .isPrime = player.IsPrime()};
  if (!place.score.empty()) row.score = place.score;
  // In the weekly ranking a position of "-1" sets the message flag; a normal one such as "12" does
  // not.
  row.showTournamentMessage =
      tab == LeaderboardTabs::Weekly && place.position.find("-1") != std::string::npos;
  // The VIP data is left out for the ranking by locale. A VIP level that is not known counts as 1.
  if (tab != LeaderboardTabs::BestPlayersByLocale)
    row.vipinfor = {.isVip = player.HasVip(),
                    .vipLevel = player.VipLevel() ? player.VipLevel()->VipLevel() : 1};
  return row;
}

// A clan without a badge of its own gets the one that its id stands for.
ClanBadgeInfo BadgeOf(UniqueId clan, const std::optional<ClanBadgeInfo>& badge) {
  return badge ? *badge : DefaultClanBadge(clan);
}

void KeepClans(Leaderboard& board, const LegionInfos& answer) {
  // Null without a clan, and then no row is marked as the player's.
  const PlayerClan* own =
      App::UserProfile().HasClan() ? App::UserProfile().PlayerClan()->Clan.get() : nullptr;
  board.rows.clear();
  for (const LegionInfoInRank& entry : answer.clans) {
    board.rows.push_back({.publicId = entry.clanId,
                          .position = std::to_string(entry.rank),
                          .name = entry.name,
                          .score = std::to_string(entry.score),
                          .badge = BadgeOf(entry.clanId, entry.metadata.badgeInfo),
                          .standing = ClanStanding{entry.membershipCount, entry.currentRank,
                                                   entry.previousRank, entry.metadata.minimumRank},
                          .isPlayer = own && own->publicId == entry.clanId});
    if (board.rows.back().isPlayer) board.own = board.rows.back();
  }
}

Routine LoadPlayers(Ref<Tracked> owner, LeaderboardTabs tab, Leaderboard& board,
                    std::function<void()> ended) {
  // The number is noted before the first wait. Init in LeaderboardsWindow or another Load raises
  // it, and this routine then ends without touching the board or calling `ended`.
  const int load = board.load;
  const auto rows = AskForRows(tab);
  co_await rows;
  // The owner is tested first: a board that is part of its owner is gone with it, and its number
  // could not be read.
  if (!owner || board.load != load) co_return;
  const auto answer = rows->ResultOr(nullptr);
  board.failed = !answer;
  // The own row is dropped even if the request has failed, while the old rows stay. It is then
  // asked for below.
  board.own.reset();
  if (answer) KeepRows(board, *answer);
  // True if the player is not among the rows that came, or if none came. A player at place 250 of
  // a ranking with 100 rows gets his row from this second request.
  if (!board.own) {
    const auto place = AskForPlace(tab);
    co_await place;
    // The wait above may have outlasted the owner or this load, so both are tested again.
    if (!owner || board.load != load) co_return;
    const auto own = place->ResultOr(nullptr);
    // The two world rankings list nobody without a score.
    const bool isSeason = tab == LeaderboardTabs::League || tab == LeaderboardTabs::Weekly;
    if (own && (isSeason || (!own->position.empty() && !own->score.empty())))
      board.own = OwnRow(tab, *own);
  }
  // Set after a failure as well, and before `ended`: the window picks the next board to load by
  // this flag and would otherwise ask for the same one again.
  board.loaded = true;
  ended();
}

Routine LoadClans(Ref<Tracked> owner, Leaderboard& board, std::function<void()> ended) {
  const int load = board.load;
  const auto request = App::GetTopLegions(kRows);
  co_await request;
  if (!owner || board.load != load) co_return;
  const auto answer = request->ResultOr(nullptr);
  const PlayerClan* clan =
      App::UserProfile().HasClan() ? App::UserProfile().PlayerClan()->Clan.get() : nullptr;
  board.failed = !answer;
  board.own.reset();
  if (answer) KeepClans(board, *answer);
  // Unlike for players, the place is only asked for when the list itself has arrived.
  if (answer && !board.own && clan) {
    // Copied from the clan before the wait, so that nothing after it reads the clan pointer. The
    // ranks in the standing that are not named here keep their defaults.
    PlayerLeaderboardInfo own{.publicId = clan->publicId,
                              .name = clan->name,
                              .badge = BadgeOf(clan->publicId, clan->badgeInfo),
                              .standing = ClanStanding{.members = clan->membershipCount,
                                                       .minimumRank = clan->minimumRank},
                              .isPlayer = true};
    const auto place = App::GetPlayerLegionInBestLegions(clan->publicId);
    co_await place;
    if (!owner || board.load != load) co_return;
    // If this request fails, the board has no own row, rather than one without a place.
    if (const auto found = place->ResultOr(nullptr)) {
      own.position = std::to_string(found->rank);
      own.score = std::to_string(found->score);
      board.own = own;
    }
  }
  board.loaded = true;
  ended();
}

}  // namespace

void Leaderboard::Load(Tracked& owner, LeaderboardTabs tab, Leaderboard& board,
                       std::function<void()> ended) {
  board.loaded = false;
  // Must come before the routine starts, since that notes the number as its own.
  ++board.load;
  // The routines run on the app and not on the owner, so they go on when the owner is destroyed.
  // That is why they hold a Ref to it and test it after each wait.
  Component& runner = App::GetInstance();
  if (tab == LeaderboardTabs::BestLegions)
    runner.Start(LoadClans(&owner, board, std::move(ended)));
  else
    runner.Start(LoadPlayers(&owner, tab, board, std::move(ended)));
}

void Leaderboard::LoadTop(Tracked& owner, LeaderboardTabs tab, Leaderboard& board, int count) {
  if (tab == LeaderboardTabs::BestLegions) {
    const auto request = App::GetTopLegions(count);
    // The board is captured by reference, so it must still exist when the answer comes. After a
    // failure its rows stay as they were.
    request->OnFinished(&owner, [&board](const auto& ended) {
      if (const auto answer = ended.ResultOr(nullptr)) KeepClans(board, *answer);
    });
  } else {
    const auto request = AskForRows(tab, count);
    request->OnFinished(&owner, [&board](const auto& ended) {
      const auto answer = ended.ResultOr(nullptr);
      if (!answer) return;
      KeepRows(board, *answer);
      // Sorting also numbers the places again, which KeepRows has taken from the order of the
      // answer. Clans keep the server's ranks.
      SortByScore(board.rows);
    });
  }
}
