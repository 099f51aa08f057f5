/*
 * Picks the best-fit range of a text from a list by language, at the start and again whenever the
 * language changes.
 */
#include "ui/texts/localized_text_size_manager.h"

#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "platform/localization/localization_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(LocalizedTextSizeManager);

void LocalizedTextSizeManager::Wire(Wiring& w) { w.Needs<Text>(); }

void LocalizedTextSizeManager::OnStart() {
  LocalizationManager::LanguageChanged().Bind(this, &LocalizedTextSizeManager::UpdateTextSize);
  UpdateTextSize();
}

void LocalizedTextSizeManager::UpdateTextSize() {
  UpdateTextSizeWithLanguage(LocalizationManager::CurrentLanguage());
}

void LocalizedTextSizeManager::UpdateTextSizeWithLanguage(std::string_view language) {
  const auto found = std::ranges::find(textSizes, language, &TextSize::lang);
  // A language that is not listed clears the last size, so the previous language's range does not
  // linger.
  if (!textSizes.empty())
    _curSize = found != textSizes.end() ? std::optional(*found) : std::nullopt;
  const TextSize size = _curSize.value_or(TextSize());
  // Each end falls back by itself: a min of 0 and a max of 30 give 12 to 30 with the initial
  // defaults.
  GetComponent<Text>()->SetBestFitRange(size.min != 0 ? size.min : minSize,
                                        size.max != 0 ? size.max : maxSize);
}
