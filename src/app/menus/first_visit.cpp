/*
 * Marks a window as opened by the mere presence of a setting, whose key starts with the player's
 * public id.
 */
#include "app/menus/first_visit.h"

#include "app/session.h"
#include "engine/storage/settings.h"
#include "profile/local_profile.h"

namespace App {
namespace {

std::string OwnKey(std::string_view key) {
  return UserProfile().PublicId().ToString() + std::string(key);
}

}  // namespace

bool HasOpened(std::string_view key) { return Service<Settings>().HasKey(OwnKey(key)); }

void NoteOpened(std::string_view key) {
  if (!HasOpened(key)) Service<Settings>().SetString(OwnKey(key), "True");
}

}  // namespace App
