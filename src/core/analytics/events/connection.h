// Start-up, signing in, and the connections to the servers.
#pragma once

#include "core/analytics/events/tutorial.h"
#include "engine/time/date_time.h"

namespace Analytics {

inline constexpr const Funnel34Step& OnEnterConnectionScreen = SendOnEnterConnectionScreenTutorial;
inline constexpr const Funnel34Step& OnConnectionAttempt = SendOnConnectionAttemptTutorial;
inline constexpr const Funnel34Step& OnConnectionSuccess = SendOnConnectionSuccessTutorial;
inline constexpr const Funnel34Step& ClientStartupStarted = SendClientStartupStartedTutorial;

void SendDeviceActiviateThinkingLogEvent(DateTime activateTime);
// 0 for none, 1 for the carrier's network, 2 for a local one.
void SetInternetReachability(int reachability);

inline constexpr ServiceEvent<Text> ConnectingToServer{"ConnectingUrl", {"connecting_Url"}};
void FailedToConnectToServer(Text networkState);
// Takes the connector's refusal, which must hold no token.
void FailedToConnectToMetagame(Text connectionTask);
void ConnectedToMetagame();

inline constexpr OneTimeEvent CreatedUser{"CreatedUser"};
inline constexpr OneTimeEvent GotUserProfile{"GotUserProfile"};
inline constexpr ServiceEvent<Text> SendCreateUserThinkingLogEvent{"register", {"area_name"}};
// The text is not recorded.
void SendCreateUserErrorThinkingLogEvent(Text errorInfo);
void SendUserLoginThinkingLogEvent(bool firstLogin);

// The server has thrown the player out.
void RepeatLogin(Text reasonStr);
inline constexpr ServiceEvent<> ServerUnderMaintenance{
    "serverUnderMaintenance", {}, "<color=#ff0000>serverUnderMaintenance</color>"};
inline constexpr CurrencyEvent Reconnection{"Resync_Server"};
inline constexpr CurrencyEvent ConnectAbnormal{"Connect_Has_Been_Abnormal"};

// The battle room.
inline constexpr ServiceEvent<> OnStartClientRoom{"OnStartClientRoom"};
inline constexpr ServiceEvent<> OnClientConnect{"OnClientConnect"};
inline constexpr ServiceEvent<> ConnectionTimeout{"ConnectionTimeout"};
void OnClientError(int errorCode);

inline constexpr Silent OnConnectionResult, ForcedUpdate, Maintenance, Banned,
    ClientStartupCompleted, ConnectedToGate, GotServerTime, WhatsNewForcedDisplay,
    OnClientDisconnect, ConnectRoom, ScreenOpenTime, AttemptRequestWithDisposedClient;

}  // namespace Analytics
