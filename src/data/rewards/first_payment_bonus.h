#pragma once

#include "metagame/records/common/local_annex.h"

// What a player gets once, for a first payment of any kind.
HandlerResponses::Email::LocalAnnex FirstPaymentBonus();
