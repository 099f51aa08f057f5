/*
 * Remembers in the device's settings until when a campaign is blocked, and which games have been
 * seen as installed. A block is stored as the text of its end in UTC, under a key made from the
 * campaign's name. Setting a block overwrites the previous one, and a check compares the stored
 * end with the present time.
 */
#include "commerce/other_games/cross/campaign.h"

#include "core/device/app_date_time.h"
#include "engine/base/strings.h"
#include "engine/storage/settings.h"

namespace ZRV::Modules {

namespace {

std::string BlockKey(const std::string& campaign) { return "cross-ad-" + campaign; }
std::string InstalledKey(const std::string& game) { return "advertisementStateCache" + game; }

// "MM/dd/yyyy HH:mm", whatever the device's language.
void Block(const std::string& campaign, int hours) {
  const DateTime end = AppDateTime::UtcNow().AddHours(hours);
  Service<Settings>().SetString(BlockKey(campaign), end.Format("MM/dd/yyyy HH:mm"));
  Service<Settings>().Save();
}

// The length must be 16: ten characters for the date, a space and five for the time. The month and
// the year are checked before `DaysInMonth` uses them, so 02/30 is rejected by its day.
std::optional<DateTime> ReadBlock(const std::string& text) {
  int year, month, day, hour, minute;
  if (text.size() != 16 ||
      std::sscanf(text.c_str(), "%2d/%2d/%4d %2d:%2d", &month, &day, &year, &hour, &minute) != 5)
    return std::nullopt;
  if (month < 1 || month > 12 || year < 1 || day < 1 || day > DateTime::DaysInMonth(year, month) ||
      hour < 0 || hour > 23 || minute < 0 || minute > 59)
    return std::nullopt;
  return DateTime(year, month, day, hour, minute);
}

}  // namespace

// Text that can't be read counts as no block.
bool AdvertisementPeriodBlockage::IsOnBlockPeriod(const std::string& campaignName) {
  const auto end = ReadBlock(Service<Settings>().GetString(BlockKey(campaignName)));
  return end && *end > AppDateTime::UtcNow();
}
void AdvertisementPeriodBlockage::UpdateBlockagePeriod(const std::string& campaignName) {
  Block(campaignName, BlockagePeriodDurationInHours);
}
void AdvertisementPeriodBlockage::BlockIndefinitely(const std::string& campaignName) {
  Block(campaignName, LongPeriodInHours);
}
// With 0 hours the end is the current minute without its seconds: at 10:15:40 it is 10:15, which
// is not later than now.
void AdvertisementPeriodBlockage::ResetBlockagePeriod(const std::string& campaignName) {
  Block(campaignName, 0);
}

void SettingsStateCache::SetGameWasInstalledOnce(const std::string& gameName) {
  Service<Settings>().SetInt(InstalledKey(gameName), 1);
}
bool SettingsStateCache::WasGameInstalledOnce(const std::string& gameName) {
  return Service<Settings>().GetInt(InstalledKey(gameName)) == 1;
}

}  // namespace ZRV::Modules
