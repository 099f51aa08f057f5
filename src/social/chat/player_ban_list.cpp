/*
 * Keeps the end of each mute by player and stores the list as one JSON object in the settings. An
 * ended mute stays in memory until the next Load, because IsBanned compares the end with the
 * server's time on each call. Ban changes just the memory and raises BanSpeak, so Save has to
 * follow if the mute is to be stored.
 */
#include "social/chat/player_ban_list.h"

#include "app/clock.h"
#include "commerce/offers/date_time_recorder.h"
#include "engine/json/json.h"
#include "engine/storage/settings.h"
#include "engine/world/world.h"

void PlayerBanList::Ban(UniqueId player, DateTime end) {
  // What was said since the mute began stays hidden when the mute is prolonged.
  if (!IsBanned(player)) DateTimeRecorder::SaveStartBanTime(player);
  // Replaces an earlier end instead of adding to it, so a mute can also be shortened.
  _bannedPlayers[player] = end;
  BanSpeak.Raise();
}

bool PlayerBanList::IsBanned(UniqueId player) const {
  const auto found = _bannedPlayers.find(player);
  return found != _bannedPlayers.end() && found->second > App::ServerTime();
}

void PlayerBanList::Save() const {
  if (_bannedPlayers.empty()) return;
  Json json = Json::Object{};
  for (const auto& [player, end] : _bannedPlayers) json.Set(player.ToString(), end.ToString());
  Service<Settings>().SetString(BannedSaveKey, json.ToString());
  Service<Settings>().Save();
}

void PlayerBanList::Load() {
  if (!Service<Settings>().HasKey(BannedSaveKey)) return;
  _bannedPlayers.clear();
  // A stored text that cannot be parsed leaves the list empty, as it was cleared before.
  const Json stored =
      Json::Parse(Service<Settings>().GetString(BannedSaveKey)).value_or(Json::Object{});
  for (const auto& [player, end] : stored.Members()) {
    const std::optional<DateTime> date = DateTime::Parse(end.AsString());
    // Entries with an unreadable date or an end in the past are left out.
    if (date && *date >= App::ServerTime()) _bannedPlayers[UniqueId::ParseOrEmpty(player)] = *date;
  }
}

std::vector<UniqueId> PlayerBanList::BannedIds() const {
  std::vector<UniqueId> ids;
  for (const auto& [player, end] : _bannedPlayers) ids.push_back(player);
  return ids;
}
