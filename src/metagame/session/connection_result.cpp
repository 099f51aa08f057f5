/*
 * Turns the server's handshake answer into a typed result. `Read` copies the known keys into the
 * record one after another, gathers mismatches in a single `Reading`, and translates the status
 * text last. The record is returned only if no key failed.
 */
#include "metagame/session/connection_result.h"

#include "engine/fields/mapping.h"

namespace {

// The match is exact, and a text not listed here counts as `Success`. So does the empty text that
// remains when the answer has no "status".
ConnectionResult StatusOf(std::string_view status) {
  if (status == "update_available") return ConnectionResult::WrongVersion;
  if (status == "newer") return ConnectionResult::Redirect;
  if (status == "maintenance") return ConnectionResult::Maintenance;
  return ConnectionResult::Success;
}

}  // namespace

Expected<ConnectorConnectionResult> ConnectorConnectionResult::Read(const Json& answer) {
  Reading reading;
  auto read = [&]<class T>(std::string_view key, T& value) {
    const Json* member = answer.Find(key);
    // The field then keeps its default: without "httpPort" the port stays 0.
    if (!member) return;
    const Reading::Inside inside(reading, key);
    // Stricter than in records: no null and no fraction.
    if (std::is_integral_v<T> && !member->IsBool() && !member->IsInteger()) {
      return reading.Mismatch(std::same_as<T, bool> ? "true or false" : "a whole number", *member);
    }
    reading.Read(value, *member);
  };

  ConnectorConnectionResult result;
  std::string status;
  read("status", status);
  read("stagingConnector", result.RedirectUrl);
  read("accessToken", result.AccessToken);
  read("metagameHash", result.MetagameHash);
  read("httpHost", result.HttpAddress.Host);
  read("httpPort", result.HttpAddress.Port);
  read("date", result.ServerTime);
  read("chatUrl", result.ChatHostInfo.ChatServer);
  read("chatHistoryUrl", result.ChatHostInfo.HistoryServer);
  read("chatSSL", result.ChatHostInfo.UseSsl);
  read("minKills", result.ChatHostInfo.MinKills);
  read("minBattles", result.ChatHostInfo.MinBattles);
  result.Status = StatusOf(status);
  if (Expected<> all = reading.Result(); !all) return std::unexpected(all.error());
  return result;
}
