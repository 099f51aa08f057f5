#include "garage/home/garage_home.h"

class GarageBottonBar;

const ui::ScreenKey Screens::GarageHome{
    "GarageHome", ui::Windows<GarageBottonBar>(), {.firstLevel = true}};
