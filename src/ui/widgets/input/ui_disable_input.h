// Blocks all touches on the canvas for as long as anybody has a reason to.
#pragma once

namespace UIDisableInput {

void Disable();
// True takes one reason away; false is `Disable`.
void Enable(bool enable = true);

}  // namespace UIDisableInput
