// What players have written, made fit for a label that reads tags.
#pragma once

#include "core/fwd.h"
#include "engine/base/strings.h"

namespace Utils {

// An empty pair of tags behind each "<" keeps it from opening one, and shows nothing.
inline std::string EscapeTags(std::string_view text) { return Replace(text, "<", "<<b></b>"); }
// Keeps a name on one line.
inline std::string WithoutBreaks(std::string_view text) { return Replace(text, " ", "\u00A0"); }

}  // namespace Utils
