/*
 * Writes the translated text into the label and remembers what it wrote. Setters rewrite the label
 * at once, while Refresh, run on creation, enabling and a language change, first checks that the
 * label is still its own. Without a label nothing is written or remembered.
 */
#include "platform/localization/localized_text.h"

#include "engine/base/strings.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "platform/localization/localization_manager.h"

namespace ZRV::Modules {

REGISTER_COMPONENT(LocalizedText);

void LocalizedText::SetKey(LocalizationKey key) {
  _localizationKey = std::move(key);
  UpdateTextContent();
}

void LocalizedText::SetNewLineAllow(bool allow) {
  _newLineAllow = allow;
  UpdateTextContent();
}

void LocalizedText::SetParameters(std::vector<std::string> parameters) {
  _parameters = std::move(parameters);
  UpdateTextContent();
}

void LocalizedText::UpdateTextContent() {
  UpdateTextContentWithLanguage(LocalizationManager::CurrentLanguage());
}

void LocalizedText::UpdateTextContentWithLanguage(std::string_view language) {
  if (!_text) _text = GetComponent<Text>();
  if (!_text) return;
  std::string text = _localizationKey
                         ? _localizationKey.GetLocalizedWithLanguage(language, _parameters)
                         : std::string(kMissingKey);
  // Spaces that came in with the parameters are replaced too; the missing-key text keeps its own.
  if (_localizationKey && !_newLineAllow) text = Replace(text, " ", "\u00a0");
  _shown = text;
  _text->SetText(std::move(text));
}

void LocalizedText::Refresh() {
  // A label that no longer equals the last written text belongs to other code and is left alone.
  if (!_text || !_shown || _text->GetText() == *_shown) UpdateTextContent();
}

void LocalizedText::OnCreated() {
  LocalizationManager::LanguageChanged().Bind(this, &LocalizedText::Refresh);
  Refresh();
}

}  // namespace ZRV::Modules
