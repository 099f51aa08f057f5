// Turns the server's rewards into the client's, and adds rewards up.
#pragma once

#include "metagame/records/common/local_annex.h"

namespace Utils {

// Leaves out unknown ids, and `ammo` and the VIP days, for which a local annex has no field.
LocalAnnex ConvertLocalAnnex(const HandlerResponses::Email::Annex& annex);
// An unknown chest keeps its place, as none.
HandlerResponses::Email::LocalNewMissionReward ConvertLocalReward(
    const HandlerResponses::Email::NewMissionReward& rewards);

// Adds `added` into `sum`.
void EmailAnnexMerge(HandlerResponses::Email::Annex& sum,
                     const HandlerResponses::Email::Annex& added);
void EmailAnnexMerge(LocalAnnex& sum, const LocalAnnex& added);

// The copy shares no entry with the original.
LocalAnnex Clone(const LocalAnnex& annex);

}  // namespace Utils
