/*
 * Answers the pay sheet of the app's local billing on behalf of a test.
 */
#include "support/game/pay_sheet.h"

#include "app/overlays/app_overlays.h"
#include "app/overlays/processing.h"
#include "app/root/app_root.h"
#include "commerce/billing/billing_sheet.h"

LocalBilling& TestBilling() { return dynamic_cast<LocalBilling&>(Service<BillingPlugin>()); }

void AnswerPaySheet(AppTest& test, LocalBilling::Choice choice) {
  // If no sheet comes, this leaves the function before the sheet is used.
  ASSERT_TRUE(test.PlayUntil([] { return static_cast<bool>(TestBilling().Sheet()); }, 5));
  TestBilling().Sheet()->Choose(choice);
  EXPECT_TRUE(test.PlayUntil([] { return !AppRoot::Get().Overlays().processing->ActiveSelf(); }));
}
