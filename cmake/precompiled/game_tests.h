// For the tests of the game layer.
#include <gmock/gmock.h>

#include "game.h"
