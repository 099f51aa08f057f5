/*
 * Ties the store to the application's lifetime and marks its Init as pending.
 */
#include "commerce/store/store.h"

#include "engine/base/pending.h"

LIVES_WITH_APPLICATION(Store);

void Store::Init(User::LocalProfile& buyer, const Json& payload) { Pending("the store"); }
