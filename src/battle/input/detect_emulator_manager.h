#pragma once

#include <optional>

// Tells a phone from a computer that plays one; a service.
class DetectEmulatorManager {
 public:
  static DetectEmulatorManager& Instance();

  // Found out at the first call.
  bool DetectEmulator();

 private:
  std::optional<bool> _isEmulator;
};
