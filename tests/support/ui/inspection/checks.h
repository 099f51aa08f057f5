/*
 * Declares three checks, which append what they find to the screen's `findings`.
 */
#pragma once

#include "support/ui/inspection/screen_contents.h"

namespace ui {

void CheckPictures(ScreenContents& screen);
void CheckTexts(ScreenContents& screen, std::string_view language);
void CheckControls(ScreenContents& screen);

}  // namespace ui
