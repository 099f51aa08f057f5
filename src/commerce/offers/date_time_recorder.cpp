/*
 * Stores dates on the device and answers whether something may be shown again. Dates of offers go
 * through Save and Load into the settings, under a key built from the offer's id. The functions
 * that take a key or a player id work on an App::Gate instead, which holds the date until which it
 * is closed. Saving and loading must build the same key, so each pair shares one key function.
 */
#include "commerce/offers/date_time_recorder.h"

#include <utility>

#include "app/menus/gate.h"
#include "app/session.h"
#include "core/server_clock.h"
#include "data/packs/remote_offer_data.h"
#include "data/store/discount_offer.h"
#include "engine/base/strings.h"
#include "engine/storage/settings.h"
#include "engine/world/world.h"
#include "metagame/records/store/offer_streak.h"
#include "metagame/records/store/user_offers.h"
#include "profile/local_profile.h"

namespace DateTimeRecorder {
namespace {

std::string GetRemoteOfferKey(const RemoteOfferItem& item) {
  return item.UniqueId().ToString() + "_remoteOfferDate";
}

// The player's id is part of the key, so two players on one device keep separate dates. A change
// to the key's format would leave the dates already stored out of reach.
std::string GetUserOfferKey(const HandlerResponses::UserOfferMetadata& offer) {
  return App::UserProfile().PublicId().ToString() + offer.packId.ToString() + "_userOfferDate";
}

std::string GetDiscountOfferKey(const DiscountOffer& offer) {
  return App::UserProfile().PublicId().ToString() + offer.UniqueId.ToString() +
         "_discountOfferDate";
}

std::string GetOfferStreakKey(const OfferStreakData& offer) {
  return offer.eventId.ToString() + "_streakEventDate";
}

// An exact date is stored as the decimal text of its ticks, with its kind in the two highest bits.
constexpr int kKindShift = 62;

void Save(const std::string& key, DateTime date) {
  const uint64_t kind = std::to_underlying(date.Kind());
  // The ticks must fit in the lower 62 bits, or they would run into the kind. Kind 1 with 5 ticks
  // gives 4611686018427387909. Kinds 2 and 3 set the sign bit, so their text is a negative number.
  const auto binary = static_cast<int64_t>(kind << kKindShift | date.Ticks());
  Service<Settings>().SetString(key, std::to_string(binary));
  Service<Settings>().Save();
}

// Earlier versions stored the text of the date.
DateTime Load(const std::string& key, DateTime defaultValue) {
  const std::string text = Service<Settings>().GetString(key);
  const auto binary = ParseNumber<int64_t>(text);
  // Text that is not a whole number is tried as a date, and only if that fails too does the
  // default apply.
  if (!binary) return DateTime::Parse(text).value_or(defaultValue);
  // Unsigned, so that the shift below fills with zeros: a negative number of kind 2 yields 2 and
  // not -2.
  const auto bits = static_cast<uint64_t>(*binary);
  return DateTime::FromTicks(static_cast<int64_t>(bits & ((uint64_t{1} << kKindShift) - 1)),
                             static_cast<DateTimeKind>(bits >> kKindShift));
}

}  // namespace

void SaveRemoteOffer(const RemoteOfferItem& item, DateTime date) {
  Save(GetRemoteOfferKey(item), date);
}

DateTime LoadRemoteOffer(const RemoteOfferItem& item, DateTime defaultValue) {
  return Load(GetRemoteOfferKey(item), defaultValue);
}

void SaveUserOffer(const HandlerResponses::UserOfferMetadata& offer, DateTime date) {
  Save(GetUserOfferKey(offer), date);
}

DateTime LoadUserOffer(const HandlerResponses::UserOfferMetadata& offer, DateTime defaultValue) {
  return Load(GetUserOfferKey(offer), defaultValue);
}

void SaveDiscountOffer(const DiscountOffer& offer, DateTime date) {
  Save(GetDiscountOfferKey(offer), date);
}

DateTime LoadDiscountOffer(const DiscountOffer& offer, DateTime defaultValue) {
  return Load(GetDiscountOfferKey(offer), defaultValue);
}

void SaveOfferStreak(const OfferStreakData& offer, DateTime date) {
  Save(GetOfferStreakKey(offer), date);
}

DateTime LoadOfferStreak(const OfferStreakData& offer, DateTime defaultValue) {
  return Load(GetOfferStreakKey(offer), defaultValue);
}

void SaveEveryday(std::string_view key) { App::Gate(key).CloseForToday(); }

void SaveTime(std::string_view key, int minute) {
  SaveActivityTime(key, ServerClock::Now().AddMinutes(minute));
}

void SaveActivityTime(std::string_view key, DateTime date) { App::Gate(key).CloseUntil(date); }

bool CanShowActivity(std::string_view key) { return App::Gate(key).IsOpen(); }

// An open gate alone is not enough, since a gate without a date is open too. ShowActivity rules
// out that case.
bool IsVipActivityExpired(std::string_view key) {
  return !ShowActivity(key) && CanShowActivity(key);
}

bool ShowActivity(std::string_view key) { return !App::Gate(key).ClosedUntil(); }

// Here the gate serves only as a store for the date. Closed until the present moment, it does not
// stay shut.
void SaveStartBanTime(UniqueId playerId) {
  SaveActivityTime(playerId.ToString(), ServerClock::Now());
}

// Without a stored date the answer is false. For a block at 12:00, a message of 12:01 gives true
// and one of exactly 12:00 gives false.
bool IsStartBanTimeExpired(UniqueId playerId, DateTime messageTime) {
  const std::optional<DateTime> start = App::Gate(playerId.ToString()).ClosedUntil();
  return start && messageTime > *start;
}

}  // namespace DateTimeRecorder
