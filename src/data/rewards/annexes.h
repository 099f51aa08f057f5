// Turns the server's rewards into the client's, and adds rewards up.
#pragma once

#include "metagame/records/common/local_annex.h"

namespace Utils {

// Leaves out unknown ids, `ammo`, the point currency and the VIP days.
LocalAnnex ConvertLocalAnnex(const HandlerResponses::Email::Annex& annex);
// An unknown chest keeps its place, as none.
HandlerResponses::Email::LocalNewMissionReward ConvertLocalReward(
    const HandlerResponses::Email::NewMissionReward& rewards);

// Adds `added` into `sum`, but for its pass score, point currency, random cards and VIP days.
void EmailAnnexMerge(HandlerResponses::Email::Annex& sum,
                     const HandlerResponses::Email::Annex& added);
void EmailAnnexMerge(LocalAnnex& sum, const LocalAnnex& added);

// Without the point currency and the random cards; a plain copy keeps them.
LocalAnnex Clone(const LocalAnnex& annex);

}  // namespace Utils
