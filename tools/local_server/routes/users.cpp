// Signing in, and what can be asked about a player.
#include "engine/fields/mapping.h"
#include "local_server/content.h"
#include "local_server/economy/ledger.h"
#include "local_server/features/clans/clans.h"
#include "local_server/features/squads/squads.h"
#include "local_server/features/teams/teams.h"
#include "local_server/players/made_up_players.h"
#include "local_server/players/names.h"
#include "local_server/players/new_player.h"
#include "local_server/players/standings.h"
#include "local_server/world/hooks.h"

namespace LocalServer {
namespace {

Json CreateUser(Call& call) {
  const UniqueId id = UniqueId::Generate();
  CreatePlayer(call, id);
  return Json::Object{{"userId", id}};
}

// How long a player's record still lists what has run out, after his client has first been told.
// The client may need more than one sign-in to tell the player.
constexpr int kDaysListed = 7;

// All that had run out before `time` has been listed at a sign-in since then.
struct ListedExpiry {
  static constexpr char kKey[] = "listedExpiry";
  DateTime time;
  FIELDS(time)
};

bool HasExpired(const Json& thing, DateTime now) {
  const DateTime end = FromJson<DateTime>(thing["expiresAt"]).value_or(DateTime());
  return end.IsSet() && end < now;
}

constexpr std::pair<const char*, const char*> kLists[] = {{"decals", "expiredDecals"},
                                                          {"patterns", "expiredPatterns"},
                                                          {"drones", "expiredDrones"},
                                                          {"trails", "expiredTrails"}};

// What ran out while the player was away. His client would go on wearing a piece that is still
// listed as owned, and learns of the loss only from the lists of the expired.
void RetireExpired(Json& player, DateTime now) {
  const auto expired = [now](const Json& thing) { return HasExpired(thing, now); };
  for (const auto& [owned, retired] : kLists) {
    if (std::ranges::none_of(player[owned].Items(), expired)) continue;
    const Json pieces = std::exchange(player.Member(owned), Json::Array{});
    for (const Json& piece : pieces.Items())
      player.Member(expired(piece) ? retired : owned).Add(piece);
  }
  if (!player["inventoryItems"].IsArray()) return;
  for (Json& entry : player.Member("inventoryItems").MakeArray()) {
    if (expired(entry)) entry.Set("valid", false);
  }
}

void ForgetExpired(Json& player, ListedExpiry& listed, DateTime now) {
  if (now < listed.time.AddDays(kDaysListed)) return;
  const auto isOld = [&](const Json& thing) { return HasExpired(thing, listed.time); };
  const auto clean = [&](const char* list) {
    if (std::ranges::any_of(player[list].Items(), isOld))
      std::erase_if(player.Member(list).MakeArray(), isOld);
  };
  for (const auto& [owned, retired] : kLists) clean(retired);
  clean("inventoryItems");
  listed.time = now;
}

// This is the sign-in: from now on the connection acts for the player whose private id it has
// shown.
Json GetUser(Call& call) {
  const UniqueId id = IdIn(call.body["userId"]);
  if (id.IsEmpty() || IsMadeUp(id)) return Refusal{"missing user id", 449};
  call.caller.player = id;
  call.mayWait = true;
  RetireExpired(call.Player(), call.now);
  ForgetExpired(call.Player(), call.State<ListedExpiry>(id), call.now);
  // The mail is asked for in the language that the player has chosen, and corrects this.
  if (!call.Player()["locale"].IsString()) call.Player().Set("locale", call.caller.locale);
  OnSignIn::Run(call.PlayerLedger());

  Json answer = Json::Object{{"user", call.Player()}};
  answer.Member("user").Set("serverTime", call.now);
  OnUserAnswer::Run(call.PlayerLedger(), answer);
  return answer;
}

Json GetUserPublicProfile(Call& call) {
  const UniqueId player = call.PlayerWith(IdIn(call.body["publicUid"]));
  if (player.IsEmpty()) return Refusal{"no such player"};
  return Json::Object{{"user", PublicCardOf(call, player)}};
}

// The pages of his clan, his party and his team show his new name or flag at once.
void ShowToMates(Ledger& ledger) {
  Transaction& transaction = ledger.transaction;
  const UniqueId player = ledger.user.id;
  if (!ledger.user.clanId.IsEmpty())
    PushToClan(transaction, OwnClan(ledger), "clan.update", Json::Object{}, player);
  ShowToSquad(transaction, player);
  if (Team* team = TeamOfPlayer(transaction, player)) TellOfTeam(transaction, *team);
}

std::vector<std::string> NamesOfOthers(Transaction& transaction, UniqueId player) {
  std::vector<std::string> names;
  for (const UniqueId other : transaction.AllPlayers())
    if (other != player) names.push_back(transaction.Peek(other)["name"].AsString());
  return names;
}

Json SetUserNickname(Ledger& ledger, const Json& body) {
  std::string name =
      AcceptName(body["name"].AsString(), NamesOfOthers(ledger.transaction, ledger.user.id));
  Ledger::Take(ledger.user.availableNicknameChanges, 1);
  ledger.user.name = std::move(name);
  ShowToMates(ledger);
  return {};
}

Json SetUserCountryFlag(Ledger& ledger, const Json& body) {
  ledger.user.countryFlagId = IdIn(body["flagId"]);
  ShowToMates(ledger);
  return {};
}

Json SetExtraTag(Call& call) {
  call.Player().Member("extraTag").Set(call.body["key"].AsString(), call.body["value"]);
  return {};
}

// Pays for each visit to a promoted application once.
void StoreVisits(Ledger& ledger, const Json& visits) {
  auto& stored = ledger.user.extendRecord.quellarn;
  for (const Json& visit : visits.Items()) {
    const std::string& url = visit["itemId"].AsString();
    if (url.empty() || std::ranges::count(stored, url, &UserQuellarnRequest::itemId) > 0) continue;
    stored.push_back({url});
    ledger.Apply(CurrencyChange(0, Catalogue::Current().userProfileData->QuellarnRewardHard()));
  }
}

Json SetExtendRecord(Call& call) {
  const std::string& category = call.body["category"].AsString();
  if (category == "quellarn") {
    StoreVisits(call.PlayerLedger(), call.body["content"]);
    return {};
  }
  if (category == "leagueReport") {
    for (const Json& week : call.body["content"].Items())
      NoteReadWeek(call, call.PlayerId(), week.AsString());
    return {};
  }
  Json& stored = call.Player().Member("extendRecord").Member(category);
  if (category == "triggerOffer" || category == "smallRankOffers") {
    for (const Json& offer : call.body["content"].Items()) stored.Add(offer);
  } else {
    stored = call.body["content"];
  }
  return {};
}

Json GetMetadataHash(Call& call) { return Json::Object{{"shasum", call.host.content.Hash()}}; }

const Routes kUserRoutes("metagame.userHandler",
                         {
                             {"createUser", CreateUser},
                             {"getUser", GetUser},
                             {"setUserNickname", Booked(SetUserNickname)},
                             {"setExtraTag", SetExtraTag},
                             {"setExtendRecord", Once(SetExtendRecord)},
                             {"getUserPublicProfile", GetUserPublicProfile},
                             {"setUserCountryFlag", Booked(SetUserCountryFlag)},
                         });

const Routes kMetagameRoutes("metagame.metagameHandler",
                             {
                                 {"getMetadataHash", GetMetadataHash},
                                 {"clearBotFlag", Always(R"({"valid": true, "banned": false})")},
                             });

}  // namespace
}  // namespace LocalServer
