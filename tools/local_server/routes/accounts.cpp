// Links between a player and his accounts on social platforms. Their tokens are taken on trust.
#include "local_server/routes.h"
#include "local_server/world/hooks.h"

namespace LocalServer {
namespace {

// The codes that the client knows for an account's links.
constexpr int kNoAccount = 445, kAccountSynced = 446, kFacebookTaken = 447, kOtherTaken = 448,
              kMissingFields = 449;

// The client reads why a link was refused from the answer's own code.
Json RefuseLink(std::string_view why, int code) {
  // `Run` leaves this code in place, since it adds 200 only to an answer without one.
  return Json::Object{{"code", code}, {"error", why}};
}

std::optional<UniqueId> OwnerOf(Call& call, const std::string& key, const Json& identity) {
  // Without this, a request that lacks the identity could match the first player who has no such
  // link, as both values would be null.
  if (!identity.IsString()) return std::nullopt;
  for (const UniqueId id : call.RealPlayers()) {
    if (call.Peek(id)[key] == identity) return id;
  }
  return std::nullopt;
}

// An identity belongs to one account, and an account to one identity of each network.
Handler Link(std::string key, int taken) {
  return [key, taken](Call& call) -> Json {
    const Json& identity = call.body[key];
    if (!identity.IsString() || identity.AsString().empty())
      return RefuseLink("no identity", kMissingFields);
    const std::optional<UniqueId> owner = OwnerOf(call, key, identity);
    // An identity without an owner skips this test, but `Player` below still demands that somebody
    // is signed in.
    if (owner && *owner != call.PlayerId()) return RefuseLink("the identity is taken", taken);
    Json& linked = call.Player().Member(key);
    // The same identity may be linked again and changes nothing. An account linked to "a" that
    // sends "b" gets `kAccountSynced`, and has to unlink "a" first.
    if (linked.IsString() && linked != identity)
      return RefuseLink("the account has another identity", kAccountSynced);
    linked = identity;
    return {};
  };
}

// Nobody needs to be signed in for this. An identity that is missing or is not text finds no owner
// and gets `kNoAccount`.
Handler FindLinked(std::string key) {
  return [key](Call& call) -> Json {
    if (const std::optional<UniqueId> id = OwnerOf(call, key, call.body[key]))
      return Json::Object{{"userId", *id}, {"publicId", call.PublicIdOf(*id)}};
    return Refusal{"no account associated", kNoAccount};
  };
}

// With the key gone, the account can take another identity, and another account can take this one.
Handler Unlink(std::string key) {
  return [key](Call& call) {
    call.Player().Remove(key);
    return Json();
  };
}

// The routes of one network must share the same key. With two spellings, a link would be made
// under one and looked for or removed under the other.
const Routes kRoutes("metagame.userHandler",
                     {
                         {"linkFacebookAccount", Link("fbId", kFacebookTaken)},
                         {"linkAppleAccount", Link("appleId", kOtherTaken)},
                         {"linkGamecenterAccount", Link("gamecenterId", kOtherTaken)},
                         {"linkGoogleplayAccount", Link("googleplayId", kOtherTaken)},
                         {"getUserWithFacebookId", FindLinked("fbId")},
                         {"getUserWithAppleId", FindLinked("appleId")},
                         {"getUserWithGamecenterId", FindLinked("gamecenterId")},
                         {"getUserWithGoogleplayId", FindLinked("googleplayId")},
                         {"removeFacebookAccount", Unlink("fbId")},
                         {"removeAppleAccount", Unlink("appleId")},
                         {"removeGameCenterAccount", Unlink("gamecenterId")},
                         {"removeGooglePlayAccount", Unlink("googleplayId")},
                     });

// Flags are only ever raised here: an account without a link gets no flag, and not a false one.
// Two keys share "gamecenterSync", so either link is enough to set it.
const OnUserAnswer kTellLinks([](Ledger&, Json& answer) {
  Json& user = answer.Member("user");
  for (const auto& [key, flag] : {std::pair("fbId", "facebookSync"),
                                  {"appleId", "gamecenterSync"},
                                  {"gamecenterId", "gamecenterSync"},
                                  {"googleplayId", "googleplaySync"}}) {
    if (user[key].IsString()) user.Set(flag, true);
  }
});

}  // namespace
}  // namespace LocalServer
