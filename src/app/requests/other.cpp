/*
 * Defines App::RestorePurchases, which hands Pending a fixed text and nothing more.
 */
#include "app/requests/other.h"

#include "engine/base/pending.h"

void App::RestorePurchases() { Pending("the handling of orders"); }
