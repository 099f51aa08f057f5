#pragma once

#include "ui/screens/keys.h"
#include "ui/window.h"

// The ladder of military ranks, as a row of cards.
class RankListWindow final : public GameScreen::Window {};

namespace Screens {
inline const ui::ScreenKey RankWindow{
    "RankWindow", ui::Windows<RankListWindow>(), {.title = "ranks.title", .fullScreen = true}};
}
