// The player's account: the nickname, stored data, and links to accounts elsewhere.
#pragma once

#include "app/requests/forward.h"

namespace App {

// Changing the nickname in the profile does not send it; this does. A failure causes a reconnect,
// so `NameWasRefused` tells whether the server has refused the last name, or has not answered.
inline constexpr auto UpdateUserName = Forward<&MetagameHandlerClient::SetUserNickname>;
bool& NameWasRefused();
inline constexpr auto GetPlayerStoredData = Forward<&MetagameHandlerClient::GetPlayerStoredData>;

// Each of the following takes the other account's id and token.
inline constexpr auto LinkFacebookAccount = Forward<&MetagameHandlerClient::LinkFacebookAccount>;
inline constexpr auto GetUserWithFacebookId =
    Forward<&MetagameHandlerClient::GetUserWithFacebookId>;
inline constexpr auto RemoveFacebookAccount =
    Forward<&MetagameHandlerClient::RemoveFacebookAccount>;

inline constexpr auto LinkAppleAccount = Forward<&MetagameHandlerClient::LinkAppleAccount>;
inline constexpr auto GetUserWithAppleId = Forward<&MetagameHandlerClient::GetUserWithAppleId>;
inline constexpr auto RemoveAppleAccount = Forward<&MetagameHandlerClient::RemoveAppleAccount>;

inline constexpr auto LinkGameCenterAccount =
    Forward<&MetagameHandlerClient::LinkGameCenterAccount>;
inline constexpr auto GetUserWithGameCenterId =
    Forward<&MetagameHandlerClient::GetUserWithGameCenterId>;
inline constexpr auto RemoveGameCenterAccount =
    Forward<&MetagameHandlerClient::RemoveGameCenterAccount>;

inline constexpr auto LinkGooglePlayAccount =
    Forward<&MetagameHandlerClient::LinkGooglePlayAccount>;
inline constexpr auto GetUserWithGooglePlayId =
    Forward<&MetagameHandlerClient::GetUserWithGooglePlayId>;
inline constexpr auto RemoveGooglePlayAccount =
    Forward<&MetagameHandlerClient::RemoveGooglePlayAccount>;

}  // namespace App
