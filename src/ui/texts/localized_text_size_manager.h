#pragma once

#include "ui/widget.h"

// Sets the best-fit range of the text on its object by the language: translations differ in length.
class LocalizedTextSizeManager final : public ui::Widget {
 public:
  struct TextSize {
    std::string lang;
    int min = 0, max = 0;  // 0 leaves the default.
    FIELDS(lang, min, max)
  };

  std::vector<TextSize> textSizes;
  int minSize = 12, maxSize = 20;

  // None while the defaults hold.
  const std::optional<TextSize>& CurSize() const { return _curSize; }
  void UpdateTextSize();
  void UpdateTextSizeWithLanguage(std::string_view language);
  void Preview(std::string_view language) { UpdateTextSizeWithLanguage(language); }

 private:
  void Wire(Wiring& w) override;
  void OnStart() override;

  std::optional<TextSize> _curSize;
  FIELDS(textSizes, minSize, maxSize)
};
