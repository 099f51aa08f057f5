/*
 * Stores a closing date in the settings and compares it with the server's clock. Each change is
 * saved at once.
 */
#include "app/menus/gate.h"

#include "app/session.h"
#include "core/server_clock.h"
#include "engine/storage/settings.h"
#include "engine/world/world.h"
#include "platform/environment/app_environment.h"

namespace App {

Gate::Gate(std::string_view name) : _key(fmt::format("{}_{}", name, Env().PublicGUID())) {}

std::optional<DateTime> Gate::ClosedUntil() const {
  return DateTime::Parse(Service<Settings>().GetString(_key));
}

// A missing date counts as the earliest one, hence open.
bool Gate::IsOpen() const { return ServerClock::Now() > ClosedUntil().value_or(DateTime::Min()); }

void Gate::CloseUntil(DateTime date) const {
  Service<Settings>().SetString(_key, date.ToString());
  Service<Settings>().Save();
}

// Counts from midnight: on 5 March at 14:00, one day closes until 6 March 00:00, three days until
// 8 March 00:00.
void Gate::CloseForDays(int days) const { CloseUntil(ServerClock::Now().Date().AddDays(days)); }

void Gate::Open() const {
  Service<Settings>().DeleteKey(_key);
  Service<Settings>().Save();
}

bool Gate::PassOnce() const {
  if (!IsOpen()) return false;
  CloseForGood();
  return true;
}

bool Gate::PassOnceADay() const {
  if (!IsOpen()) return false;
  CloseForToday();
  return true;
}

}  // namespace App
