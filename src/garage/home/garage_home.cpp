#include "garage/home/garage_home.h"

class ChestSlotsWindow;
class GarageBottonBar;
class GarageLeftPanel;
class GarageRightPanel;
class VIPOfferController;

const ui::ScreenKey Screens::GarageHome{
    "GarageHome",
    ui::Windows<GarageBottonBar, ChestSlotsWindow, GarageLeftPanel, GarageRightPanel,
                VIPOfferController>(),
    {.firstLevel = true}};
