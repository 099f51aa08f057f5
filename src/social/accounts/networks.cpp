// The three platforms, and the server's routes for each.
#include "app/requests/accounts.h"
#include "social/accounts/apple_platform.h"
#include "social/accounts/facebook_platform.h"
#include "social/accounts/google_play_platform.h"
#include "social/accounts/link_account.h"

LIVES_WITH_APPLICATION(FacebookLinkAccount);
LIVES_WITH_APPLICATION(GooglePlayLinkAccount);
LIVES_WITH_APPLICATION(AppleLinkAccount);

// The base gets one description: the platform's name, a flag, the member of AccountLinks that
// belongs to the network, and three requests that look up a user by identity, link the account and
// remove the link. All entries must belong to the same network, because nothing here compares
// them.
FacebookLinkAccount::FacebookLinkAccount()
    : LinkAccountBase({"FacebookPlatform", false, &AccountLinks::facebook,
                       App::GetUserWithFacebookId, App::LinkFacebookAccount,
                       App::RemoveFacebookAccount}) {}
GooglePlayLinkAccount::GooglePlayLinkAccount()
    : LinkAccountBase({"GooglePlayGames.PlayGamesPlatform", true, &AccountLinks::googlePlay,
                       App::GetUserWithGooglePlayId, App::LinkGooglePlayAccount,
                       App::RemoveGooglePlayAccount}) {}
// Apple passes null where the other two name a member of AccountLinks, so code that reads this
// entry has to allow for null.
AppleLinkAccount::AppleLinkAccount()
    : LinkAccountBase({"ApplePlatform", false, nullptr, App::GetUserWithAppleId,
                       App::LinkAppleAccount, App::RemoveAppleAccount}) {}

Social::SocialPlatform& FacebookLinkAccount::CreatePlatform() {
  return Object().AddComponent<Social::FacebookPlatform>();
}
Social::SocialPlatform& GooglePlayLinkAccount::CreatePlatform() {
  return Object().AddComponent<Social::GooglePlayPlatform>();
}
Social::SocialPlatform& AppleLinkAccount::CreatePlatform() {
  return Object().AddComponent<Social::ApplePlatform>();
}
