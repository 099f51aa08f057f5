#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "core/fwd.h"
#include "engine/time/date_time.h"

namespace App {

// Lets something happen only once, or once a day. A gate is a date in the device's settings, kept
// for each player under its name, and is open while the server's time is later than that date. A
// date that is missing or unreadable leaves it open.
//   if (App::Gate("CheckIn").IsOpen())
//     screens.EnqueueWindow(popup, priority, [](auto&) { App::Gate("CheckIn").CloseForToday(); });
class Gate {
 public:
  explicit Gate(std::string_view name);

  bool IsOpen() const;
  // The stored date, if there is one that can be read.
  std::optional<DateTime> ClosedUntil() const;

  void CloseUntil(DateTime date) const;
  // Days end at midnight of the server's clock, so one day means the rest of today.
  void CloseForDays(int days) const;
  void CloseForToday() const { CloseForDays(1); }
  void CloseForGood() const { CloseUntil(DateTime::Max()); }
  void Open() const;

  // Each tells whether the gate was open, and closes it if so.
  bool PassOnce() const;
  bool PassOnceADay() const;

 private:
  std::string _key;  // It holds the login secret, so it is never shown or logged.
};

}  // namespace App
