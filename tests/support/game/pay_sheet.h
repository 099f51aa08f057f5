#pragma once

#include "commerce/billing/local_billing.h"
#include "support/game/game_test.h"

// The billing of an `AppTest`.
LocalBilling& TestBilling();
// Waits for the pay sheet, makes this choice on it, and plays until "please wait" has gone.
void AnswerPaySheet(AppTest& test, LocalBilling::Choice choice = LocalBilling::Choice::Pay);
