// Blocks all touches on the canvas until every call of `Disable` has been matched by one of
// `Enable`.
#pragma once

namespace UIDisableInput {

void Disable();
// Ends one call of `Disable`. `Enable(false)` is the same as `Disable`.
void Enable(bool enable = true);

}  // namespace UIDisableInput
