// For the layers and tools that work on the definitions.
#include "data/catalogue.h"
#include "standard.h"
