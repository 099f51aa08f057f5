#pragma once

#include "engine/canvas/fwd.h"
#include "engine/world/component.h"
#include "platform/localization/localization_key.h"

namespace ZRV::Modules {

// Keeps the label of its object showing a key in the current language, until code writes another
// text into the label.
class LocalizedText : public Component {
 public:
  static constexpr std::string_view kMissingKey = "<MISSING KEY>";

  const LocalizationKey& Key() const { return _localizationKey; }
  void SetKey(LocalizationKey key);
  // Without it, spaces become no-break spaces, so the label never wraps between words.
  void SetNewLineAllow(bool allow);

  void SetParameters(std::vector<std::string> parameters);
  template <class... Args>
  requires(std::constructible_from<FormatArgument, Args>&&...) void SetParameters(
      const Args&... parameters) {
    SetParameters(std::vector<std::string>{FormatArgument(parameters).ToString()...});
  }

  void UpdateTextContent();
  void UpdateTextContentWithLanguage(std::string_view language);

  static std::string PrintPathToMissingKey(const SceneObject& object) { return object.Path(); }

 protected:
  void OnAssembled() override { UpdateTextContent(); }
  void OnCreated() override;
  void OnEnabled() override { Refresh(); }

 private:
  void Refresh();

  LocalizationKey _localizationKey;
  std::vector<std::string> _parameters;
  bool _newLineAllow = true;
  Ref<Text> _text;
  std::optional<std::string> _shown;  // What it last wrote into the label.
  FIELDS(_localizationKey, _parameters, _newLineAllow)
};

}  // namespace ZRV::Modules

using ZRV::Modules::LocalizedText;
