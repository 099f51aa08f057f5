// Signing in, and what can be asked about a player.
#include "local_server/economy/ledger.h"

namespace LocalServer {
namespace {

Json CreateUser(Call& call) {
  return Json::Object{{"userId", call.players.Get(UniqueId::Generate(), call.now)["id"]}};
}

Json GetUser(Call& call) {
  Json user = call.Player();
  user.Set("serverTime", call.now);
  return Json::Object{{"user", std::move(user)}};
}

Json GetUserPublicProfile(Call& call) {
  const Json* found = call.players.Find("publicId", call.body["publicUid"]);
  if (!found) return Refusal{"no such player"};
  Json card = *found;
  card.Remove("id");
  return Json::Object{{"user", std::move(card)}};
}

Json SetUserNickname(Ledger& ledger, const Json& body) {
  ledger.user.name = body["name"].AsString();
  ledger.user.availableNicknameChanges = std::max(ledger.user.availableNicknameChanges - 1, 0);
  return {};
}

Json SetExtraTag(Call& call) {
  call.Player().Member("extraTag").Set(call.body["key"].AsString(), call.body["value"]);
  return {};
}

Json SetExtendRecord(Call& call) {
  const std::string& category = call.body["category"].AsString();
  Json& stored = call.Player().Member("extendRecord").Member(category);
  if (category == "quellarn") {
    stored.Add(Json::Object{{"itemId", call.body["content"]}});
  } else {
    stored = call.body["content"];
  }
  return {};
}

Json GetMetadataHash(Call& call) { return Json::Object{{"shasum", call.gameDataHash}}; }

const Routes kUserRoutes("metagame.userHandler",
                         {
                             {"createUser", CreateUser},
                             {"getUser", GetUser},
                             {"setUserNickname", Booked(SetUserNickname)},
                             {"setExtraTag", SetExtraTag},
                             {"setExtendRecord", Once(SetExtendRecord)},
                             {"getUserPublicProfile", GetUserPublicProfile},
                             {"setUserCountryFlag", Keep({{"flagId", "countryFlagId"}})},
                         });

const Routes kMetagameRoutes("metagame.metagameHandler",
                             {
                                 {"getMetadataHash", GetMetadataHash},
                                 {"clearBotFlag", Always(R"({"valid": true, "banned": false})")},
                                 {"getBattleHistory", Always(R"({"battleHistories": []})")},
                             });

}  // namespace
}  // namespace LocalServer
