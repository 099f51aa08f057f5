#include "garage/home/garage_home.h"

class ChestSlotsWindow;
class GarageBottonBar;

const ui::ScreenKey Screens::GarageHome{
    "GarageHome", ui::Windows<GarageBottonBar, ChestSlotsWindow>(), {.firstLevel = true}};
