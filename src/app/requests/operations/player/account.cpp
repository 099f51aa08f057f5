// The player's name and flag, the links to social accounts, and what the server stores for
// features.
#include "metagame/records/user/account.h"

#include "app/per_world.h"
#include "app/requests/accounts.h"
#include "app/requests/operations/required_answer.h"
#include "metagame/session/metagame_handler_client.h"

using HandlerResponses::AccountLinkData;

namespace {

// The routes spell a network in two ways.
struct SocialNetwork {
  // keyPrefix forms the names of the id and token keys, linkName goes into the link and look-up
  // routes, and removeName into the remove routes. The strings are case-sensitive parts of the
  // requests, so they must stay exactly as the routes expect.
  std::string_view keyPrefix, linkName, removeName;
};

// These two networks are spelled alike in both kinds of route.
constexpr SocialNetwork kFacebook{"fb", "Facebook", "Facebook"}, kApple{"apple", "Apple", "Apple"};
// These two differ in one capital. Game Center is linked through linkGamecenterAccount but removed
// through removeGameCenterAccount, so the two names cannot be merged into one.
constexpr SocialNetwork kGameCenter{"gamecenter", "Gamecenter", "GameCenter"},
    kGooglePlay{"googleplay", "Googleplay", "GooglePlay"};

// For kFacebook this gives the keys fbId and fbToken, for kGooglePlay googleplayId and
// googleplayToken. The same pair is used for linking, removing and looking up.
Json::Object Identity(const SocialNetwork& network, std::string_view id, std::string_view token) {
  return {{fmt::format("{}Id", network.keyPrefix), id},
          {fmt::format("{}Token", network.keyPrefix), token}};
}

// Common path of AddLink and RemoveLink, which differ only in the route they pass. The message
// built on the first line is thrown away: the call is there for its check, which must come before
// the request is made. The result is a code and not a bool, so the caller can tell one refusal
// from another.
TaskPtr<UrResponseCode> ChangeLink(MetagameHandlerClient& client, std::string route,
                                   Json::Object identity) {
  client.CreateUserIdMessage("userId");  // Throws if no user is signed in.
  return client.CallWith<UrResponseCode>(
      {.route = std::move(route), .keys = std::move(identity)},
      [](const MetagameResponse& response) {
        // This must run before the outcome is mapped, since the mapping below looks up a code in
        // the body and so counts on there being an answer.
        RequireAnswer(response);
        // Success never looks at the body's code. For a refusal the number is converted as it is,
        // without a check that it matches a named code, so callers should be ready for values they
        // do not list.
        return response.succeeded ? UrResponseCode::SUCCESS
                                  : UrResponseCode{response.body["code"].AsInt()};
      });
}

TaskPtr<UrResponseCode> AddLink(MetagameHandlerClient& client, const SocialNetwork& network,
                                std::string_view id, std::string_view token) {
  // With kGameCenter the route becomes metagame.userHandler.linkGamecenterAccount, and the keys
  // are gamecenterId and gamecenterToken.
  return ChangeLink(client, fmt::format("metagame.userHandler.link{}Account", network.linkName),
                    Identity(network, id, token));
}

TaskPtr<UrResponseCode> RemoveLink(MetagameHandlerClient& client, const SocialNetwork& network,
                                   std::string_view id, std::string_view token) {
  // Uses removeName where AddLink uses linkName. Removing also sends the id and the token, not
  // just the network.
  return ChangeLink(client, fmt::format("metagame.userHandler.remove{}Account", network.removeName),
                    Identity(network, id, token));
}

// Only builds the request; FindAccount sends it. The request carries no user key, because the
// account is sought by its social identity. It is returned by value so that a caller can still add
// keys, as the Facebook look-up does.
MetagameRequest LookUp(const SocialNetwork& network, std::string_view id, std::string_view token) {
  return {.route = fmt::format("metagame.userHandler.getUserWith{}Id", network.linkName),
          .keys = Identity(network, id, token),
          .user = UserKey::None};
}

// A refusal is null: there is no account. Without an answer there may be one, so that faults.
Reply<AccountLinkData> FindAccount(MetagameHandlerClient& client, MetagameRequest lookUp) {
  // The outcome is a pointer so that a refusal can be told from an account: callers get null for
  // "no such account" and must test for it.
  return client.CallWith<std::shared_ptr<AccountLinkData>>(
      std::move(lookUp),
      [](const MetagameResponse& response) { return ReadAnswer<AccountLinkData>(response); });
}

}  // namespace

// Gives a reference to a flag held per world, so callers can reset it as well as read it.
// SetUserNickname overwrites it each time an answer is handled.
bool& App::NameWasRefused() { return PerWorld<NameWasRefused>(); }

TaskPtr<bool> MetagameHandlerClient::SetUserNickname(std::string_view name) {
  return CallWith<bool>(
      {.route = "metagame.userHandler.setUserNickname", .keys = {{"name", name}}, .raises = true},
      [](const Response& response) {
        // Separates a refused name from a failed request. Success gives false, a failure with a
        // body gives true, and a failure with a null body gives false. The returned bool is false
        // in both failures, so a caller that wants to explain one must look at this flag. A later
        // success clears it.
        App::NameWasRefused() = !response.succeeded && !response.body.IsNull();
        return response.succeeded;
      });
}

TaskPtr<bool> MetagameHandlerClient::SetUserFlag(UniqueId flagId) {
  return ReportChange("metagame.userHandler.setUserCountryFlag", {{"flagId", flagId}});
}

TaskPtr<Json> MetagameHandlerClient::GetPlayerStoredData() {
  return CallFor<Json>({.route = "metagame.userHandler.getPlayerStoredDate"});
}

TaskPtr<bool> MetagameHandlerClient::SetExtendRecord(std::string_view category,
                                                     Json::Array content) {
  // Passes the array on as a general Json value, so both methods end at the same route with the
  // same two keys. A change to the other method affects this one too.
  return SetExtendRecordToNewMission(category, std::move(content));
}

TaskPtr<bool> MetagameHandlerClient::SetExtendRecordToNewMission(std::string_view category,
                                                                 Json content) {
  // Content may be any Json value and is moved into the request unchanged; a null one is still
  // sent, as nothing filters the keys here.
  return ReportChange("metagame.userHandler.setExtendRecord",
                      {{"category", category}, {"content", std::move(content)}});
}

TaskPtr<UrResponseCode> MetagameHandlerClient::LinkFacebookAccount(std::string_view id,
                                                                   std::string_view token) {
  return AddLink(*this, kFacebook, id, token);
}

TaskPtr<UrResponseCode> MetagameHandlerClient::RemoveFacebookAccount(std::string_view id,
                                                                     std::string_view token) {
  return RemoveLink(*this, kFacebook, id, token);
}

Reply<AccountLinkData> MetagameHandlerClient::GetUserWithFacebookId(std::string_view id,
                                                                    std::string_view token) {
  Request request = LookUp(kFacebook, id, token);
  // Of the four look-ups, only this one adds the asker's public id. It is appended by hand because
  // LookUp leaves the user out, and it is read during the call, not when the answer comes.
  request.keys.push_back({"publicId", Asker().PublicId()});
  return FindAccount(*this, std::move(request));
}

TaskPtr<UrResponseCode> MetagameHandlerClient::LinkAppleAccount(std::string_view id,
                                                                std::string_view token) {
  return AddLink(*this, kApple, id, token);
}

TaskPtr<UrResponseCode> MetagameHandlerClient::RemoveAppleAccount(std::string_view id,
                                                                  std::string_view token) {
  return RemoveLink(*this, kApple, id, token);
}

Reply<AccountLinkData> MetagameHandlerClient::GetUserWithAppleId(std::string_view id,
                                                                 std::string_view token) {
  // Sends the Apple id and token alone, with nothing about the asking player.
  return FindAccount(*this, LookUp(kApple, id, token));
}

TaskPtr<UrResponseCode> MetagameHandlerClient::LinkGameCenterAccount(std::string_view id,
                                                                     std::string_view token) {
  return AddLink(*this, kGameCenter, id, token);
}

TaskPtr<UrResponseCode> MetagameHandlerClient::RemoveGameCenterAccount(std::string_view id,
                                                                       std::string_view token) {
  return RemoveLink(*this, kGameCenter, id, token);
}

Reply<AccountLinkData> MetagameHandlerClient::GetUserWithGameCenterId(std::string_view id,
                                                                      std::string_view token) {
  // The look-up takes the spelling of the link route, so this asks getUserWithGamecenterId, with a
  // small c, although the method's own name has a capital.
  return FindAccount(*this, LookUp(kGameCenter, id, token));
}

TaskPtr<UrResponseCode> MetagameHandlerClient::LinkGooglePlayAccount(std::string_view id,
                                                                     std::string_view token) {
  return AddLink(*this, kGooglePlay, id, token);
}

TaskPtr<UrResponseCode> MetagameHandlerClient::RemoveGooglePlayAccount(std::string_view id,
                                                                       std::string_view token) {
  // Goes to removeGooglePlayAccount, whereas the link above goes to linkGoogleplayAccount.
  return RemoveLink(*this, kGooglePlay, id, token);
}

Reply<AccountLinkData> MetagameHandlerClient::GetUserWithGooglePlayId(std::string_view id,
                                                                      std::string_view token) {
  return FindAccount(*this, LookUp(kGooglePlay, id, token));
}
