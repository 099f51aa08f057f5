#pragma once

#include <optional>

// Tells whether this phone is in fact an emulator on a computer; a service.
class DetectEmulatorManager {
 public:
  static DetectEmulatorManager& Instance();

  // The answer is determined at the first call, and then kept.
  bool DetectEmulator();

 private:
  std::optional<bool> _isEmulator;
};
