// When the offer of unlimited energy runs.
#include "engine/json/json.h"
#include "local_server/world/calendar.h"
#include "local_server/world/hooks.h"

namespace LocalServer {
namespace {

// Writes into the config the dates of a two-day offer that recurs every fourteen days: those of
// the current run or, between runs, of the next one.
constexpr Schedule kEnergyOffer{.every = Days(14), .lasts = Days(2), .offset = Days(9)};

const OnConfig kDateEnergyOffer([](Json& config, DateTime now) {
  const Period period = kEnergyOffer.RunningOrNext(now);
  config.Set("UnlimitedEnergy",
             Json::Object{{"Enabled", true}, {"StartDate", period.start}, {"EndDate", period.end}});
});

}  // namespace
}  // namespace LocalServer
