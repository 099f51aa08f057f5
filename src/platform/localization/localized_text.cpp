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
  if (!_text) return;
  if (!_localizationKey) return _text->SetText(std::string(kMissingKey));
  const std::string text = _localizationKey.GetLocalizedWithLanguage(language, _parameters);
  _text->SetText(_newLineAllow ? text : Replace(text, " ", "\u00a0"));
}

void LocalizedText::OnCreated() {
  _text = GetComponent<Text>();
  LocalizationManager::LanguageChanged().Bind(this, &LocalizedText::UpdateTextContent);
  UpdateTextContent();
}

}  // namespace ZRV::Modules
