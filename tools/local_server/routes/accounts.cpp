// Links between a player and his accounts on social platforms. Their tokens are taken on trust.
#include "local_server/routes.h"
#include "metagame/records/common/error.h"

namespace LocalServer {
namespace {

constexpr int kNoAccount = std::to_underlying(HandlerErrorCode::UrNoAccountAssociated);

Handler Link(std::string key) { return Keep({{key, key}}); }

Handler FindLinked(std::string key) {
  return [key](Call& call) -> Json {
    for (const UniqueId id : call.RealPlayers()) {
      if (call.body[key].IsString() && call.Peek(id)[key] == call.body[key])
        return Json::Object{{"userId", id}, {"publicId", call.PublicIdOf(id)}};
    }
    return Refusal{"no account associated", kNoAccount};
  };
}

Handler Unlink(std::string key) {
  return [key](Call& call) {
    call.Player().Remove(key);
    return Json();
  };
}

const Routes kRoutes("metagame.userHandler",
                     {
                         {"linkFacebookAccount", Link("fbId")},
                         {"linkAppleAccount", Link("appleId")},
                         {"linkGamecenterAccount", Link("gamecenterId")},
                         {"linkGoogleplayAccount", Link("googleplayId")},
                         {"getUserWithFacebookId", FindLinked("fbId")},
                         {"getUserWithAppleId", FindLinked("appleId")},
                         {"getUserWithGamecenterId", FindLinked("gamecenterId")},
                         {"getUserWithGoogleplayId", FindLinked("googleplayId")},
                         {"removeFacebookAccount", Unlink("fbId")},
                         {"removeAppleAccount", Unlink("appleId")},
                         {"removeGameCenterAccount", Unlink("gamecenterId")},
                         {"removeGooglePlayAccount", Unlink("googleplayId")},
                     });

}  // namespace
}  // namespace LocalServer
