/*
 * Turns the user record of a sign-in into the current profile and renews what depends on it. The
 * profile is built and made current first; clan war, client, crash reports, playing modes and tech
 * tree follow. Last come the checks that compare the record with the finished profile and correct
 * slots on which they differ. It runs again with each new record, so leftovers of the last one
 * must be cleared or replaced.
 */
#include "app/requests/records/profile_builder.h"
#include "app/root/app_root.h"
#include "app/root/sign_in.h"
#include "app/services.h"
#include "app/session.h"
#include "app/sync/clan_sync.h"
#include "app/sync/profile_sync.h"
#include "core/analytics/crash_report.h"
#include "data/catalogue.h"
#include "data/clans/player_clan_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/modes/mode_data.h"
#include "data/modes/playing_modes.h"
#include "engine/device/device.h"
#include "events/integral_war/integral_war_manager.h"
#include "events/missions/missions_manager.h"
#include "garage/tech_tree/tech_tree_utils.h"
#include "metagame/records/user/user_profile.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/local_profile.h"
#include "social/clans/clan_state.h"

namespace App {
namespace {

using Record = HandlerResponses::UserProfile;

// An absent value becomes a null pointer, a present one a copy that does not depend on the record.
template <class T>
std::shared_ptr<T> Shared(const std::optional<T>& value) {
  return value ? std::make_shared<T>(*value) : nullptr;
}

void ReloadClan(const User::LocalProfile& profile) {
  // A clan without approved members is left alone, like no clan at all.
  if (!profile.PlayerClan() || profile.PlayerClan()->Approved.empty()) return;
  MissionsManager().GetClaimdMissionRewardIdsData();
  UpdatePlayerClan();
}

void DescribeToCrashReports(const User::LocalProfile& profile) {
  Log::Info("User public id:{}", profile.PublicId());
  CrashlyticsWrapper::SetKeyValue("PublicId", profile.PublicId().ToString());
  CrashlyticsWrapper::SetKeyValue("LoadedLocalProfile", profile.ToString("P"));
  CrashlyticsWrapper::SetKeyValue("NetworkReachability", EnumName(Service<Device>().reachability));
}

void LoadPlayingModes(const Record& record) {
  // Without this, the modes of the last sign-in would stay beside the new ones.
  PlayingModes().Reset();
  for (const HandlerResponses::UserPlayingMode& entry : record.playModes) {
    PlayingModes().AddPlayingMode(PlayingMode::Of(entry));
    // An entry without a mode, or with one that the catalogue lacks, gives null here. It has been
    // added above all the same and only misses the integral war.
    const Def<ModeData> mode =
        entry.modeId ? Catalogue::Current().modes.Get(*entry.modeId) : nullptr;
    if (mode && mode->GameMode() == TankNetwork::GameMode::IntegralWar)
      IntegralWarManager().CopyTo(entry);
  }
}

// Whether a slot names a piece that the player does not own. The profile has left that slot empty.
bool HasUnownedSlot(const auto& owned, const std::vector<UniqueId>& equipped) {
  // With 7 owned and the slots 7, empty and 9, the 9 makes this true. Empty slots never count.
  return std::ranges::any_of(equipped, [&](UniqueId id) {
    return !id.IsEmpty() && std::ranges::count(owned, id, &HandlerResponses::UserCustom::id) == 0;
  });
}

// Each kind is judged by itself, so only those with such a slot are updated.
void CheckEquippedExpire(const Record& record) {
  if (HasUnownedSlot(record.patterns, record.equippedPatterns)) UpdateEquipPattern();
  if (HasUnownedSlot(record.decals, record.equippedDecals)) UpdateEquipDecal();
  if (HasUnownedSlot(record.drones, record.equippedDrones)) UpdateEquippedDrone();
  if (HasUnownedSlot(record.trails, record.equippedTrails)) UpdateEquipTrail();
}

// A card that stands in the deck twice leaves both slots.
void BattleDeckCheck(const Record& record, User::LocalProfile& profile) {
  if (!record.battleDeck) return;
  bool emptied = false;
  for (Def<PowerUpCardData>& card : profile.BattleDeck()) {
    // Counts in the record, which stays unchanged. Counted in the profile, the second copy would
    // look single once the first was cleared. A deck of A, B, A thus becomes empty, B, empty.
    if (!card || std::ranges::count(*record.battleDeck, std::optional(card->UniqueId())) < 2)
      continue;
    card = nullptr;
    emptied = true;
  }
  // One update after the loop covers all cleared slots.
  if (emptied) UpdatePowerUpCardSlot();
}

}  // namespace

void InitializeUserProfile(const Record& record) {
  const std::shared_ptr<User::LocalProfile> profile = HandlerResponses::CreateLocal(record);
  // Comes before the exchange of the profiles, so that putting in the new one is not taken for
  // changes by the player.
  StopSendingChanges();
  AppRoot::Get().SetProfile(profile);
  SetClanWar(Shared(record.clanWar));
  ClanWarDate() = Shared(record.clanWarDate);
  GetMetagameHandlerClient().SetUser(profile);
  ReloadClan(*profile);
  DescribeToCrashReports(*profile);
  LoadPlayingModes(record);
  TechTreeUtils::InitNodeInfos();
  // The checks wait until the new profile is current and the client has it, as their updates
  // concern that profile.
  CheckEquippedExpire(record);
  BattleDeckCheck(record, *profile);
}

}  // namespace App
