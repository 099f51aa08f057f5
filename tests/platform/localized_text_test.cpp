/*
 * Checks a component that writes localized text into the label on its own object, renews it when
 * key, parameters or language change, and leaves alone a text that other code has set.
 */
#include "platform/localization/localized_text.h"

#include "engine/canvas/text/text.h"
#include "platform/localization/localization_manager.h"
#include "platform/localization/text_table.h"
#include "support/engine/world_test.h"

namespace {

using LocalizedTextTest = WorldTest;

TEST_F(LocalizedTextTest, FollowsKeyParametersAndLanguage) {
  Service<TextTable>().Set("en", "tier", "Tier {0}");
  Service<TextTable>().Set("ru", "tier", "Уровень {0}");
  const Text& label = Add<Text>();
  LocalizedText& localized = label.Object().AddComponent<LocalizedText>();
  EXPECT_EQ(label.GetText(), "<MISSING KEY>");

  localized.SetKey("tier");
  localized.SetParameters(3);
  EXPECT_EQ(label.GetText(), "Tier 3");

  // With line breaks disallowed, the space before the 3 becomes a non-breaking one.
  localized.SetNewLineAllow(false);
  LocalizationManager::SetPreferredLanguage("ru");
  EXPECT_EQ(label.GetText(), "Уровень\u00a03");
}

TEST_F(LocalizedTextTest, KeepsWhatCodeHasWritten) {
  SceneObject& object = world.Create("Label");
  // The object stays inactive while it is built, so the label has its text before the component
  // becomes active.
  object.SetActive(false);
  Text& label = object.AddComponent<Text>();
  object.AddComponent<LocalizedText>().SetKey("free");
  label.SetText("300 gems");

  object.SetActive(true);
  LocalizationManager::SetPreferredLanguage("ru");
  EXPECT_EQ(label.GetText(), "300 gems");
}

}  // namespace
