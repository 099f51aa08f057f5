/*
 * Checks that a consent library's raw text events reach subscribers as typed values, by providing
 * a counting library as the service, initializing the helper and raising the events by hand.
 */
#include "platform/consent/gdpr_helper.h"
#include "platform/support/customer_support.h"
#include "support/engine/world_test.h"

namespace ZRV::Modules {
namespace {

using ConsentTest = WorldTest;

TEST_F(ConsentTest, TheLibraryStartsOnceAndItsTextsBecomeValues) {
  struct Counting : ConsentLibrary {
    void Init() override { ++starts; }
    int starts = 0;
  };
  const auto library = std::make_shared<Counting>();
  world.Provide<ConsentLibrary>(library);
  GDPRHelper::Initialize();
  GDPRHelper::Initialize();
  EXPECT_EQ(library->starts, 1);

  std::string heard;
  GDPRHelper::OnConsentResolvedAction().Bind(
      &Add(), [&](GDPRConsentStatus status) { heard += EnumName(status) + " "; });
  GDPRHelper::OnShouldAskForConsentUpdatedAction().Bind(
      &Add(), [&](bool ask) { heard += ask ? "yes " : "no "; });
  // 7 and x both arrive as ConsentUnknown, so a text without a known status still reaches the
  // listener.
  for (const char* text : {"2", "7", "x"}) library->OnConsentResolved.Raise(text);
  // Case is ignored for TRUE, while 1 counts as no.
  for (const char* text : {"TRUE", "false", "1"}) library->OnShouldAskForConsentUpdated.Raise(text);
  EXPECT_EQ(heard, "ConsentGranted ConsentUnknown ConsentUnknown yes no no ");
}

TEST_F(ConsentTest, TheHelpDesksSettingsShipEmpty) {
  EXPECT_EQ(CustomerSupportModule::CustomerSupportData::Data().apiKey, "");
}

}  // namespace
}  // namespace ZRV::Modules
