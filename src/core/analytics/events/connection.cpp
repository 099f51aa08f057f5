/*
 * Reports the way from the first start to a signed-in player, and the errors met on it or in the
 * battle room. A failed connection goes through ReportFailure to both the module and the service.
 * The two outcomes of connecting to the metagame also report a step of the tutorial, after their
 * own event.
 */
#include "core/analytics/events/connection.h"

#include "core/analytics/module.h"
#include "core/analytics/player.h"
#include "core/analytics/services/services.h"
#include "engine/world/world.h"

namespace Analytics {
namespace {

// The first failure on an installation is a module event too. The service event gets the keys that
// the module event has added, in place of the common properties.
void ReportFailure(Text name, Params parameters) {
  // This call must stay first and must not be given the parameters by std::move: it adds its keys
  // to them, and the next line sends what it has left there.
  LogEvent(name, parameters, true);
  ThinkingLogEvent(name, parameters);
}

}  // namespace

void SendDeviceActiviateThinkingLogEvent(DateTime activateTime) {
  Track("device_activiate",
        {{"device_activate_time", activateTime},
         {"first_check_id", Service<EventService>().DeviceId()},
         {"is_debugUser", false}},
        /*firstOnly=*/true);
}

void SetInternetReachability(int reachability) {
  // This changes a header value of the module and sends no event itself.
  ZRV::Modules::Analytics::SetHeaderModifier("conn", reachability);
}

void FailedToConnectToServer(Text networkState) {
  ReportFailure("FailedToConnectToServer", {{"NetworkState", networkState}});
}

void FailedToConnectToMetagame(Text connectionTask) {
  ReportFailure("FailedToConnectToMetagame", {{"ConnectionTaskResult", connectionTask}});
  FailedToConnectToMetagameTutorial();
}

void ConnectedToMetagame() {
  LogEvent("ConnectedToMetagame", {}, true);
  ConnectedToMetagameTutorial();
}

void SendCreateUserErrorThinkingLogEvent(Text errorInfo) {
  Track("CreateUserError");
  SendCreateUserErrorTutorial();
}

void SendUserLoginThinkingLogEvent(bool firstLogin) {
  // The balance goes as text, not as a number. Sending an int instead would change the type of an
  // existing property.
  ThinkingLogEvent("login",
                   {{"first_login", firstLogin},
                    {"current_currencoin_num", std::to_string(PlayerOrBlank().pointCurrency)}});
}

void RepeatLogin(Text reasonStr) {
  ThinkingLogEvent("repeatLogin", {{"reasonStr", reasonStr}});
  Log::Debug("<color=#ff0000>repeatLogin</color>");
}

void OnClientError(int errorCode) {
  // The code goes as text here too, as in StartMatchError.
  ThinkingLogEvent("OnClientError",
                   {{"Error", std::to_string(errorCode)}, {"countryCode", CountryCode()}});
}

}  // namespace Analytics
