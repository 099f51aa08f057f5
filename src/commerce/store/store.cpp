#include "commerce/store/store.h"

#include "engine/base/pending.h"

void Store::Init(User::LocalProfile& buyer, const Json& payload) { Pending("the store"); }
