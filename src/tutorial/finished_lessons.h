#pragma once

namespace App {

// The profile has a flag for each chapter of the tutorial. This sets the flags of the chapters
// whose last step is on record, and the profile tells the server.
void FinishLessons();

}  // namespace App
