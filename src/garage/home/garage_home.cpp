#include "garage/home/garage_home.h"

class GarageHomeWindow;

const ui::ScreenKey Screens::GarageHome{
    "GarageHome", ui::Windows<GarageHomeWindow>(), {.firstLevel = true}};
