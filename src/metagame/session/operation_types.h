// The enumerations of the client's operations.
#pragma once

#include "core/fwd.h"
#include "engine/base/enum_names.h"

// How a change of a social link has ended; any other code of the server comes as its number.
enum class UrResponseCode {
  SUCCESS = 0,
  UR_INVALID_TOKEN = 444,
  UR_NO_ACCOUNT_ASSOCIATED,
  TANKS_ACCOUNT_ALREADY_SYNCED,
  UR_FB_ACCOUNT_ALREADY_ASSOCIATED,
  UR_GC_ACCOUNT_ALREADY_ASSOCIATED,
  MISSING_FIELDS
};
template <>
inline constexpr engine::EnumRange engine::kEnumRange<UrResponseCode>{0, 449};

enum class AbuseReason {
  RealLifeThreat,
  ChildSolicitationOrViolence,
  SexualObsceneOrVulgarContent,
  HateSpeechOrDerogatoryReligiousReferences,
  HarassmentOrStalking,
  SpamOrAdvertising,
  CheatOrHackInfo,
  OffensiveLanguageOrContent,
  ScrollingOrExcessiveChat
};
