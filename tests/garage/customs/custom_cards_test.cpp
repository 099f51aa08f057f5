/*
 * Drives a customs row, a popup about a wrong tier and the model preview in a garage that has been
 * entered by the fixture. The tests change what these depend on, such as a slot variable, an
 * inventory entry or the clock, and then check that the view follows. Nothing is checked right
 * after a change of time or model: a short wait comes first, so that the update can run.
 */
#include "garage/customs/custom_cards.h"

#include "app/clock.h"
#include "data/catalogue.h"
#include "data/customs/tank_customs_data.h"
#include "data/gear/drone_data.h"
#include "data/tanks/tank_item.h"
#include "garage/customs/equip_custom_item.h"
#include "garage/customs/ui_model_controller.h"
#include "garage/customs/wearing.h"
#include "profile/inventory/consumable_inventory.h"
#include "profile/inventory/inventory.h"
#include "support/game/claims_test.h"

namespace {

struct CustomCardsTest : ClaimsTest {
  CustomCardsTest() { Enter(); }

  std::shared_ptr<TankPatternItem> OwnTiger() {
    const auto tiger = Catalogue::Current().Find<TankPatternData>("Tiger")->CreatePatternItem();
    // Two hours is less than the three that the row's test lets pass later, so this piece is sure
    // to run out there.
    tiger->SetExpireTime(App::ServerTime().AddHours(2));
    Profile().Inventory().Add(tiger, true);
    tiger->SetId(UniqueId::Generate());
    return tiger;
  }
};

TEST_F(CustomCardsTest, ARowPutsACustomOnTheSlotsTankAndTakesItOff) {
  const auto tiger = OwnTiger();
  auto& row = ui.Build<CustomsComplexItem>();
  // Both are captured by reference, so the test can change the slot under the row and count the
  // calls about the expiry.
  int slot = 1, expired = 0;
  row.Setup(
      tiger, Catalogue::Current().Find<DronePowerUpData>("Nightjar")->CreateItem(),
      [&] { return slot; }, [&] { ++expired; });
  ui.Tap(row, "_leftItem/_equipButton");
  EXPECT_EQ(WornCustom(CustomsKind::Parrern, 1), tiger);
  ui.Picture("customs_row");
  // The row reads the slot through its callback, so RefreshCellView has to follow each change.
  // Seen from slot 0, the Tiger on slot 1 is worn elsewhere, hence the button to replace.
  slot = 0;
  row.RefreshCellView();
  EXPECT_TRUE(ui.Visible(row, "_leftItem/_replaceButton"));
  slot = 1;
  row.RefreshCellView();
  ui.Tap(row, "_leftItem/_unequipButton");
  EXPECT_EQ(WornCustom(CustomsKind::Parrern, 1), nullptr);
  PassTime(TimeSpan::FromHours(3));
  Wait(1);
  // Exactly one call: a callback that is raised again during the waited second would fail here.
  EXPECT_EQ(expired, 1);
}

TEST_F(CustomCardsTest, TheWrongTierIsExplainedUntilTheItemIsGone) {
  HandlerResponses::UserInventoryItem entry{
      .type = HandlerResponses::ConsumableType::Pattern,
      .id = UniqueId::Generate(),
      .itemId = Catalogue::Current().Find<TankPatternData>("Galaxy")->UniqueId(),
      .expiresAt = App::ServerTime().AddDays(2),
      .requiredTier = 3,
      .valid = true};
  Profile().ConsumableInventory().Add(entry);
  const auto popup = ui::Get<WrongTierCustomItemPopup>();
  popup->Setup(entry);
  Stack().AppendWindow(popup);
  ui.Settle();
  ui.Picture("customs_wrong_tier");
  // The popup was set up with this same entry, and the removal alone has to close it, as no button
  // is tapped.
  Profile().ConsumableInventory().Remove(entry);
  ui.Settle();
  EXPECT_FALSE(popup->Active());
}

TEST_F(CustomCardsTest, TheLastModelThatIsChosenIsPreviewed) {
  auto& preview = App::Get<UIModelController>();
  preview.SetCameraRenderTexture(320, 180, true);
  preview.SelectTank(Profile().EquippedTank());
  // Follows the tank without a wait between them, so the drone must win even if the tank's model
  // is still on its way.
  preview.SelectDrone(Catalogue::Current().Find<DronePowerUpData>("Halcyon")->CreateItem());
  Wait(1);
  ASSERT_TRUE(preview.TankInstance());
  EXPECT_EQ(preview.TankInstance()->name, "Halcyon(Clone)");
  EXPECT_TRUE(preview.CurrentRenderTexture());
  preview.Close();
  Wait(0.1);
  EXPECT_EQ(preview.TankInstance(), nullptr);
}

}  // namespace
