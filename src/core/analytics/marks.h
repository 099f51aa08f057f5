// Stored marks that keep an event from being recorded twice. They last as long as the installation.
#pragma once

#include "core/analytics/params.h"

namespace Analytics {

// Sets the mark, and tells whether it is new.
bool Once(Text key);
// The same for a mark that is stored as its own key.
bool OnceAsText(Text key);

}  // namespace Analytics
