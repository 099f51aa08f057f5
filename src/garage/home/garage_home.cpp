/*
 * Builds the key of the garage's home screen from its name, its windows and its first-level flag.
 * The windows serve only as template arguments, so forward declarations are enough.
 */
#include "garage/home/garage_home.h"

class ChestSlotsWindow;
class GarageBottonBar;
class GarageLeftPanel;
class GarageRightPanel;
class GarageSideBar;
class RightSideHomeWindow;
class TopPlayersBarWindow;
class VIPOfferController;

const ui::ScreenKey Screens::GarageHome{
    "GarageHome",
    ui::Windows<GarageBottonBar, ChestSlotsWindow, GarageLeftPanel, GarageRightPanel, GarageSideBar,
                RightSideHomeWindow, TopPlayersBarWindow, VIPOfferController>(),
    {.firstLevel = true}};
