// For the tests of the layers below the game.
#include <gmock/gmock.h>

#include "standard.h"
