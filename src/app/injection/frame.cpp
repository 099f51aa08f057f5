/*
 * Gives the sections their shared helpers for warnings, for turning server rewards into local
 * ones, and for reaching the tunables.
 */
#include "app/injection/frame.h"

#include "core/types/convert_all.h"
#include "data/rewards/annexes.h"
#include "data/tunables/user_local_profile_data.h"

namespace Injection {

using HandlerResponses::Email::Annex;

void WarnNotFound(std::string_view kind, UniqueId id) {
  if (kind != kSilent) Log::Warning("{} json {} not found", kind, id);
}

// The fixed answer lets a writer log and refuse in one statement, `return Unsound(...)`;
// `Frame::ApplyOne` then doesn't report the definition.
bool Unsound(UniqueId id, std::string_view flaw) {
  Log::Warning("Skipped the entry {} of the game data: {}", id, flaw);
  return false;
}

LocalAnnex Local(const Annex& annex) { return Utils::ConvertLocalAnnex(annex); }

// Keeps a missing reward missing, so the caller can still tell it from a reward that is present.
std::optional<LocalAnnex> Local(const std::optional<Annex>& annex) {
  return annex ? std::optional(Local(*annex)) : std::nullopt;
}

std::vector<LocalAnnex> Local(const std::vector<Annex>& annexes) {
  return ConvertAll(annexes, Utils::ConvertLocalAnnex);
}

UserLocalProfileData& Frame::Tunables() const { return *catalogue.userProfileData; }

}  // namespace Injection
