// What the dialogs of the errand boy share.
#pragma once

#include "Orders/NPCOrderUI.h"
#include "Toolkit/PoppingDialog.h"

using DeliveryCharacterUI = NPCOrderCharacterUI;
using DeliveryBuyCharacterUI = NPCOrderCharacterUI;
using DeliveryDialog = PoppingDialog;
