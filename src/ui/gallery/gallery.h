#pragma once

#include "core/fwd.h"

// A tour of the UI framework and the theme, which needs no server.
void OpenGallery(World& world);
